#pragma once
#include <map>
#include <memory>
#include <set>

#include "game/story/ideas/IdeaData.h"

class ScriptList;

/// An idea while it is played: which options are on offer, for how long, and which have been used. NewIdeaPage shows
/// it. What else it remembers of options lasts for one opening.
class Idea {
 public:
  using Option = IdeaData::SIdeaSelectInfo;
  enum class EState { original, active, finished, unknow };

  explicit Idea(const IdeaData::SIdeaInfo& info);
  Idea(const Idea&) = delete;

  const int ID;
  const bool BeHold, Reset;
  const IdeaData::Options SelectList;

  EState State = EState::original;
  std::set<std::string> Answered;  // options that she has had an answer to, in this opening or an earlier one
  void SetState(EState state);
  /// As if it had never been opened.
  void Clear();

  /// Puts all options of a level, 0 to 2, on offer too.
  void SetCurDepth(int depth);
  bool IsShow(const Option& option) const;
  /// Puts on offer what comes after this option; none when it is the end of its line.
  const IdeaData::Options* FollowUps(const std::string& name);

  /// Starts the option's script; none for a name that it doesn't have.
  std::shared_ptr<ScriptList> RunCheckScript(const std::string& name);
  /// The option has been played, which may unlock others.
  void CheckScriptListEnd(const std::string& name);

  /// An option's time runs while it is on the page.
  void DoUpdate();

 private:
  static constexpr int Levels = 3;

  std::vector<const Option*> m_Levels[Levels];
  OrderedMap<std::string, const Option*> CurShowList;
  std::set<std::string> SelectDeleteTag;  // used up, or struck out
  std::set<std::string> m_AllShowTag;     // played, or unlocked
  std::set<std::string> m_TimeIsUp;
  std::map<std::string, float> m_allSelectTime;
};
ENUM_NAMES(Idea::EState, original, active, finished, unknow)
