/*
 * Claims a folder with a lock on its own open handle, which the system drops with the process,
 * even after a crash.
 */
#include "engine/scene/files/FolderClaim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

FolderClaim::FolderClaim(const std::filesystem::path& folder)
    : m_Handle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      m_IsRefused(m_Handle >= 0 && flock(m_Handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

FolderClaim::~FolderClaim() {
  if (m_Handle >= 0) close(m_Handle);
}
