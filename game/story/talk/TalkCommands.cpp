/*
 * Runs the script commands that show and close spoken lines in the dialogue box, the captions and
 * the bubbles. A command that shows something reads its words, gets its page or bubble and starts
 * the text there. One that a list waits for also hands that list over, to be let go once the words
 * are read; where nothing can be shown, the command ends the step itself. Bubbles are kept in
 * m_DialogPaoList by speaker: BubbleOf fills it on demand, and ClearDialogPao empties it.
 */
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/CaptionPage.h"
#include "game/story/talk/Dialog.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/UIManager.h"

// How scripts talk. Names and words are keys of the language tables; an actor is an id, or MC. A list waits at the
// three that are marked, until the words have been read or can't be shown.
//
//   playDialog(name,words) *          playDialogMove(name,words,actor)     closeDialog()
//   showCaptionsDialog(name,words) *  showCaptions(words,seconds)          closeCaptions()
//   dialogPaoWait(words,actor) *      dialogPaoNew(words,seconds,actor)    closeDialogPao()
//   dialogPaoWaitAndMove(words,actor,,actor for the camera,seconds)

namespace {

// It is also the delay of the words in PlayDialogMove, so they begin when the camera's time is up.
constexpr float CameraTime = 1;  // to the speaker, before his line
constexpr int Heroine = 0;       // among the bubbles

ScriptMgr& Scripts() { return ScriptMgr::Instance(); }
UIManager& Pages() { return UIManager::Instance(); }

template <class Page>
Page* Shown(UIPage id) {
  return Pages().IsShown(id) ? Pages().GetUIPage<Page>(id) : nullptr;
}

// Ends the step at once, or the list would stand still for words that nobody will see. A caller
// that is no list needs nothing.
bool NothingToWaitFor(const ScriptCaller& caller) {
  if (auto* list = caller.As<ScriptList>()) list->DialogItemEnd();
  return true;
}

// Actor 7 and 1 second become "cameraMoveToTarget(7,1)"; without an actor the camera is left
// alone.
void LookAt(const Actor* actor, float seconds) {
  if (actor) Scripts().RunScript(fmt::format("cameraMoveToTarget({},{})", actor->ActorParm().ID, seconds));
}

// --- the box

/// What was said in passing goes, or his lines would lie over each other.
void EndSmallTalk() {
  for (const auto& [speaker, bubble] : Scripts().m_DialogPaoList)
    if (bubble && !bubble->Waits()) bubble->Fade(false);
}

bool PlayDialog(const ScriptCaller& caller, const ScriptParams& param) {
  const std::string who = param.Text(0), words = param.Text(1);
  EndSmallTalk();
  auto* box = Pages().Open<Dialog>(UIPage::Dialog, true);
  if (!box) return NothingToWaitFor(caller);
  box->playDialog(who, words);
  // This comes after the words because TalkPage::Say releases the list that the page holds: one
  // set before them would go on with its line unread.
  if (const auto* list = caller.As<ScriptList>()) box->SetScriptList(list);
  return true;
}

void PlayDialogMove(const ScriptParams& param) {
  LookAt(param.AnyActor(2), CameraTime);
  if (auto* box = Pages().Open<Dialog>(UIPage::Dialog, false))
    box->playDialogLater(param.Text(0), param.Text(1), CameraTime);
}

bool CloseDialog(const ScriptCaller&, const ScriptParams&) {
  if (auto* box = Shown<Dialog>(UIPage::Dialog)) box->CloseDialog();
  return false;
}

// --- captions

void ShowCaptions(const ScriptParams& param) {
  const float time = param.Float(1);
  if (auto* page = Pages().Open<CaptionPage>(UIPage::CaptionPage, true)) page->ShowCaptions(param.Text(0), time);
}

bool ShowCaptionsDialog(const ScriptCaller& caller, const ScriptParams& param) {
  const std::string who = param.Text(0), words = param.Text(1);
  auto* page = Pages().Open<CaptionPage>(UIPage::CaptionPage, true);
  if (!page) return NothingToWaitFor(caller);
  page->ShowCaptionsByWait(who, words);
  page->SetScriptList(caller.As<ScriptList>());
  return true;
}

bool CloseCaptions(const ScriptCaller&, const ScriptParams&) {
  if (auto* page = Shown<CaptionPage>(UIPage::CaptionPage)) page->CloseCaptions();
  return false;
}

// --- bubbles

int Speaker(const ScriptParams& param, size_t index) { return param.Text(index) == "MC" ? Heroine : param.Int(index); }

// The entry is made before the bubble, so it stays empty if CreateDialogPao throws. The loops over
// the list therefore test each bubble.
DialogPaoNew& BubbleOf(int speaker) {
  Ref<DialogPaoNew>& bubble = Scripts().m_DialogPaoList[speaker];
  if (!bubble) bubble = &ScriptMgr::CreateDialogPao();
  return *bubble;
}

void DialogPaoTimed(const ScriptParams& param) {
  const float time = param.Float(1);
  const int speaker = Speaker(param, 2);
  DialogPaoNew& bubble = BubbleOf(speaker);
  // A bubble that is already on screen shows the new words at once instead of fading in again.
  bubble.DialogPaoNormal(param.Text(0), time, speaker, bubble.IsOnScreen());
}

bool DialogPaoWait(const ScriptCaller& caller, const ScriptParams& param) {
  const int speaker = Speaker(param, 1);
  DialogPaoNew& bubble = BubbleOf(speaker);
  // Without the actor no words appear, so nothing would release the list later.
  if (!bubble.DialogPaoByWait(param.Text(0), speaker, bubble.IsOnScreen())) return NothingToWaitFor(caller);
  bubble.SetScriptList(caller.As<ScriptList>());
  return true;
}

/// She has a second bubble for this, under her actor's id.
bool DialogPaoWaitAndMove(const ScriptCaller& caller, const ScriptParams& param) {
  const MyPlayer* heroine = MyPlayer::Instance();
  const int speaker = param.Text(1) == "MC" && heroine ? int(heroine->ActorParm().ID) : Speaker(param, 1);
  const float seconds = float(param.Int(4));
  LookAt(param.AnyActor(3), seconds);
  // The list's id and step are noted now, though the words come only after the seconds. If it has
  // left that step by then, WaitingScript finds nobody.
  BubbleOf(speaker).DialogPaoByWaitLater(param.Text(0), speaker, seconds, WaitingScript(caller.As<ScriptList>()));
  return true;
}

bool CloseDialogPao(const ScriptCaller&, const ScriptParams&) {
  for (const auto& [speaker, bubble] : Scripts().m_DialogPaoList)
    if (bubble) bubble->Close();
  return false;
}

// The constant is there for its initializer, which registers the commands during static
// initialization. Now wraps the functions that return nothing.
const bool talkCommandsRegistered = ScriptMgr::Register({{"playDialog", PlayDialog},
                                                         {"playDialogMove", Now<PlayDialogMove>},
                                                         {"closeDialog", CloseDialog},
                                                         {"showCaptions", Now<ShowCaptions>},
                                                         {"showCaptionsDialog", ShowCaptionsDialog},
                                                         {"closeCaptions", CloseCaptions},
                                                         {"dialogPaoNew", Now<DialogPaoTimed>},
                                                         {"dialogPaoWait", DialogPaoWait},
                                                         {"dialogPaoWaitAndMove", DialogPaoWaitAndMove},
                                                         {"closeDialogPao", CloseDialogPao}});

}

// The caller has to put the bubble into m_DialogPaoList, or neither closing nor clearing reaches
// it.
DialogPaoNew& ScriptMgr::CreateDialogPao() {
  const auto form = ResourceMgr::Instance().Load<Template>("UI/Page/DialogPaoNew");
  if (!form) throw std::runtime_error("speech bubbles have no template");
  Object* bubble = form->Instantiate();  // nothing wakes on the canvas while a comic hides it
  auto* made = bubble->Add<DialogPaoNew>();
  bubble->SetParent(Pages().AttachPoint());
  return *made;
}

void ScriptMgr::ClearDialogPao() {
  // The list is emptied before the first bubble is destroyed, so nothing that this sets off can
  // change the map under the loop.
  for (const auto& [speaker, bubble] : std::exchange(m_DialogPaoList, {}))
    if (bubble) bubble->Self().Destroy();
}

// Closes bubbles that wait for the player though no list waits for them any more, as when their
// step was skipped. Timed bubbles are left to run out, while a page goes whenever no list waits
// for it.
void ScriptMgr::CloseForgottenTalk() {
  for (const auto& [speaker, bubble] : m_DialogPaoList)
    if (bubble && bubble->Waits() && !bubble->IsWaitedFor()) bubble->Close();
  for (const UIPage id : {UIPage::Dialog, UIPage::CaptionPage})
    if (const auto* page = Shown<TalkPage>(id); page && !page->IsWaitedFor()) Pages().Close(id);
}
