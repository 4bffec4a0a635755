/*
 * Reads the table of moves and turns a move's key text into timed presses. The KeyPlayer
 * constructor lays out all taps on a count of frames, and Step then plays them against its own
 * counter.
 */
#include "game/devtools/MoveDemo.h"

#include "engine/input/Input.h"
#include "game/core/CSVReader.h"
#include "game/core/ResourceMgr.h"

std::vector<MoveDemo> MoveDemo::All() {
  const auto table = ResourceMgr::Instance().Load<TextAsset>(ResourceType::Config, "MoveDemos");
  if (!table) throw ContentError("there is no table MoveDemos");
  CSVReader csv(table->text);
  csv.SetKeyRow(1);
  std::vector<MoveDemo> all;
  // Row 1 names the columns, so the records begin at row 2.
  for (int row = 2; row < csv.MaxRow(); ++row) all.push_back(csv.GetRecord<MoveDemo>(row));
  return all;
}

KeyPlayer::KeyPlayer(std::string_view keys, bool toRight) {
  int frame = 0;
  // "A 10 D" taps A at frame 0 and D at 15: 5 for the tap and 10 for the wait. To the left it is D
  // at 0 and A at 15.
  for (const auto word : Split(keys, ' ')) {
    int wait = 0;
    Key key{};
    if (FromText(word, wait)) {
      frame += wait;
    } else if (FromText(word, key)) {
      if (!toRight && (key == Key::A || key == Key::D)) key = key == Key::A ? Key::D : Key::A;
      m_Taps.push_back({frame, key});
      frame += TapFrames;
    } else {
      throw ContentError(fmt::format("neither a key nor a number: \"{}\"", word));
    }
  }
}

// A key goes down in its tap's frame and up 3 frames later, which leaves 2 frames free before the
// next tap, so the same key twice makes two presses. Stopping before IsOver can leave a key down.
void KeyPlayer::Step() {
  for (const auto& [frame, key] : m_Taps) {
    if (frame == m_Frame) Input::Press(key);
    if (frame + DownFrames == m_Frame) Input::Release(key);
  }
  ++m_Frame;
}
