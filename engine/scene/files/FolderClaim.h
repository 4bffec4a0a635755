#pragma once
#include <filesystem>

/// Keeps other programs out of a folder that they claim, too, until this one ends in whatever way. It leaves nothing
/// behind there.
class FolderClaim {
 public:
  explicit FolderClaim(const std::filesystem::path& folder);
  ~FolderClaim();
  FolderClaim(const FolderClaim&) = delete;

  /// Somebody else has it. Where folders can't be claimed, nobody has.
  bool IsRefused() const { return m_IsRefused; }

 private:
  int m_Handle;
  bool m_IsRefused;
};
