/*
 * Turns clicks, slider drags, toggles and held keys into volume, mute, joystick and language
 * changes. RegisterValues fills the widgets and then binds them. Pointer changes go straight to
 * their own handlers, while arrows and pressed keys meet in ItemPanelCheckRight, which picks the
 * setting from m_PanelType and the current row. A held key comes through KeepVoice. The sound
 * handlers end in ShowVoice, which writes the widgets anew from the values Audio holds. The voice
 * and language lists must be found before RegisterValues runs, as it dereferences both.
 */
#include "engine/scene/Time.h"
#include "engine/scene/files/Files.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/settings/SettingPanel.h"

// What acts as soon as it is changed: the volumes, the stick on the screen, the language.

namespace {

using Language = LocalSymbolData::Language;

constexpr int VolumeSteps = 20;
constexpr float VolumeStep = 1.0f / VolumeSteps;
constexpr int SlowRepeat = 5, FastRepeat = 2;  // frames between the steps of a key that is held
constexpr float FastAfter = 2;                 // seconds of stepping
constexpr int ArrowRepeat = 30;                // frames
constexpr float MutedKnob = 60;

AudioMananger& Audio() { return AudioMananger::Instance(); }

/// Only silence shows as 0. Steps that were added up may lie a hair above their number.
int ShownVolume(float volume) { return int(std::ceil(volume * VolumeSteps - 0.001f)); }

}

// Each widget gets its present value before its handler is bound, so that showing the stored
// settings doesn't count as a change by the player.
void SettingPanel::RegisterValues() {
  const Object& voice = Self().Child("Voice");
  ShowVoice();
  m_Bindings.Add(voice.Child("BGM/Slider").Get<Slider>().m_Changed, this, &SettingPanel::SetVoiceBGM);
  m_Bindings.Add(voice.Child("BSE/Slider").Get<Slider>().m_Changed, this, &SettingPanel::SetVoiceBSE);
  m_Bindings.Add(voice.Child("MUTE/Button").Get<Button>().m_Clicked, this, &SettingPanel::OnClick_MuteBtn);
  // The place in this list is the stored mode: Button is 0, Static 1, Dynamic 2. Another order
  // would give saved settings another meaning.
  for (int mode = 0; const char* name : {"Button", "Static", "Dynamic"}) {
    Toggle& toggle = voice.Child("MUTE/JoystickToggle").Child(name).Get<Toggle>();
    toggle.SetOn(Audio().IsStaticJoystick == mode);
    m_Bindings.Add(toggle.m_Changed, this, &SettingPanel::OnJoystickToggle, mode++);
  }
  if (const Object* toggles = voice.TryChild("Lang/LangToggle"))
    for (const Language language : {Language::Chinese, Language::English}) {
      Toggle& toggle = toggles->Child(ToText(language)).Get<Toggle>();
      toggle.SetOn(SystermMgr::Instance().Language == language);
      m_Bindings.Add(toggle.m_Changed, this, &SettingPanel::OnLanguageToggle, language);
    }
  BindArrows(*m_VoiceSetSelect, EPanelType::Voice);
  BindArrows(*m_LanguageSelect, EPanelType::Language);
  // Null where the screen's group is left out.
  if (m_DisplaySetSelect) BindArrows(*m_DisplaySetSelect, EPanelType::DisplaySettings);
}

void SettingPanel::BindArrows(const HandleSelect& rows, EPanelType group) {
  // Rows without arrows are counted too, so i stays the row's place in Items(), which SetControl
  // expects later.
  for (int i = 0; const auto& row : rows.Items()) {
    for (const bool isRight : {false, true})
      if (const Object* arrow = row->Self().TryChild(isRight ? "rightChoosebtn" : "leftChoosebtn"))
        m_Bindings.Add(arrow->Get<Button>().m_Clicked, this, &SettingPanel::OnClick_Arrow, group, i, isRight);
    ++i;
  }
}

void SettingPanel::OnClick_Arrow(EPanelType group, int index, bool isRight) {
  if (m_PanelType != group) {  // its arrows can be seen before it has been entered
    // Before the first step, because EnterDisplay notes the mode and size that an unconfirmed
    // change goes back to.
    if (group == EPanelType::DisplaySettings) EnterDisplay();
    m_PanelType = group;
  }
  if (index >= int(CurRows()->Items().size())) return;  // the size of a window that there isn't
  CurRows()->SetControl(true, index);
  ItemPanelCheckRight(isRight);
}

void SettingPanel::ItemPanelCheckRight(bool isRight) {
  // Null while no group of rows has the keys, as in the list of groups; the press then does
  // nothing, not even a sound.
  const HandleSelect* rows = CurRows();
  if (!rows) return;
  if (m_PanelType == EPanelType::DisplaySettings)
    ChangeDisplay(isRight ? 1 : -1);
  else if (m_PanelType == EPanelType::Voice)
    SetVoice(isRight ? VolumeStep : -VolumeStep, true);
  else if (RowOf(*rows) == "lang")
    UIManager::Instance().SetLanguage(
        BaseDataMananger::Instance().LSData().ChangeLanguage(SystermMgr::Instance().Language, isRight));
  // Reached whether or not the value could still move: a volume that is already 1 stays there, but
  // the press is answered.
  UIPageBase::PlayUIAudio(EUIAudioType::UIConfig_switch);
  PlayArrow(isRight);
}

// --- sound

void SettingPanel::ShowVoice() const {
  const Object& voice = Self().Child("Voice");
  for (const auto& [row, volume] : {std::pair("BGM", Audio().MusicValue()), {"BSE", Audio().SoundValue()}}) {
    voice.Child(row).Child("Slider").Get<Slider>().SetValue(volume);
    voice.Child(row).Child("info").Get<Text>().SetText(ToText(ShownVolume(volume)));
  }
  Object& knob = voice.Child("MUTE/Button/Slider");
  // Only x tells the state, 60 when muted and 0 when not; y stays as the template has it.
  knob.SetAnchoredPosition({Audio().Mute() ? MutedKnob : 0, knob.AnchoredPosition().y});
  Write("Voice/MUTE/info", Audio().Mute() ? "SwitchON" : "SwitchOFF");
}

/// A pointer has changed something in this row, and the arrows go on from there.
void SettingPanel::ChooseVoiceRow(std::string_view row) {
  m_PanelType = EPanelType::Voice;
  m_VoiceSetSelect->SetControl(true, m_VoiceSetSelect->GetIndexByName(row));
}

// Unlike a step in SetVoice, a drag doesn't call SetMute.
void SettingPanel::SetVoiceBGM(float value) {
  ChooseVoiceRow("BGM");
  Audio().SetMusicValue(value);
  ShowVoice();
}

void SettingPanel::SetVoiceBSE(float value) {
  ChooseVoiceRow("BSE");
  Audio().SetSoundValue(value);
  ShowVoice();
}

void SettingPanel::OnClick_MuteBtn() {
  ChooseVoiceRow("MUTE");
  Audio().SetMute(!Audio().Mute());
  // Asked after the flip, so the click that unmutes is heard and the one that mutes is silent.
  if (!Audio().Mute()) UIPageBase::PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  ShowVoice();
}

// One step of the current row. A single press is forced and acts at once; a held key calls this
// again and again, and acts only on the frames chosen below.
void SettingPanel::SetVoice(float delta, bool forced) {
  m_HoldTime += Time::Delta();
  const std::string& row = RowOf(*m_VoiceSetSelect);
  // In the first 2 seconds a step comes on frames divisible by 5, later on even ones. From 0 to 1
  // takes 20 steps, so about 100 frames at the slow rate. MUTE never repeats, or holding the key
  // would flip it back and forth.
  const bool steps = row != "MUTE" && Time::Frame() % (m_HoldTime > FastAfter ? FastRepeat : SlowRepeat) == 0;
  if (!forced && !steps) return;
  // The clamp keeps the ends: 0.98 + 0.05 gives 1, not 1.03.
  if (row == "BGM") Audio().SetMusicValue(std::clamp(Audio().MusicValue() + delta, 0.0f, 1.0f));
  if (row == "BSE") Audio().SetSoundValue(std::clamp(Audio().SoundValue() + delta, 0.0f, 1.0f));
  // Stepping a volume unmutes; on the MUTE row either direction flips the state. Other rows leave
  // it alone.
  if (row == "BGM" || row == "BSE" || row == "MUTE") Audio().SetMute(row == "MUTE" && !Audio().Mute());
  ShowVoice();
}

void SettingPanel::KeepVoice(bool isRight) {
  if (!IsOn() || m_PanelType != EPanelType::Voice) return;
  SetVoice(isRight ? VolumeStep : -VolumeStep, false);
  // The arrow answers on every 30th frame only, far less often than the volume steps.
  if (Time::Frame() % ArrowRepeat == 0) PlayArrow(isRight);
}

// --- the stick and the language

void SettingPanel::OnJoystickToggle(bool on, int mode) {
  // The toggle that goes off reports too; only the one that comes on carries the new mode.
  if (!on) return;
  Audio().IsStaticJoystick = mode;
  Preferences::Set("Joystick", float(mode));
  // Prompt bars listen to this and choose their pictures and visibility again in AdjustAgain.
  CheckKeyboardInput::Instance().PromptsChanged();
}

void SettingPanel::OnLanguageToggle(bool on, Language language) {
  if (on) UIManager::Instance().SetLanguage(language);
}
