#pragma once

class ScriptList;

/// A script that waits for a text to be read. It waits only as long as it runs and stands on the step that showed the
/// text: one that the player has skipped meanwhile loses no later step.
class WaitingScript {
 public:
  WaitingScript() = default;
  /// None is nobody.
  explicit WaitingScript(const ScriptList* list);

  bool Waits() const { return List(); }
  /// Lets it go on; false when it didn't wait.
  bool Release();

 private:
  ScriptList* List() const;

  int m_Id = 0;
  int m_Pos = 0;
};
