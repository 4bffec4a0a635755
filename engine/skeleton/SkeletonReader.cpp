#include <map>

#include "engine/base/Fields.h"
#include "engine/render/Picture.h"
#include "engine/skeleton/ClipCurves.h"

namespace {

const bool registered = Assets::Kind<SkeletonData>({".skeleton"}, SkeletonData::Read);

constexpr float PixelsPerUnit = 100;
constexpr float LongestClip = 100000;  // frames
constexpr int BoundsSamples = 4;       // between two keys

struct Word {
  std::string_view text;
  int line;
};

constexpr std::pair<std::string_view, Way> WayNames[] = {
    {"steady", Way::Steady}, {"speeding", Way::Speeding}, {"braking", Way::Braking}, {"sudden", Way::Sudden}};

using Data = SkeletonData;
using Bone = Data::Bone;
using Slot = Data::Slot;
using Attachment = Data::Attachment;

/// Reads a skeleton's file from top to bottom, word by word.
class SkeletonReader {
 public:
  SkeletonReader(std::string path, std::string text, SkeletonData& data)
      : m_Path(std::move(path)), m_Text(std::move(text)), m_Data(data) {
    int number = 0;
    for (std::string_view line : Split(m_Text, '\n')) {
      ++number;
      line = line.substr(0, line.find("//"));
      const bool indented = line.find_first_not_of(Blanks) != 0;
      for (size_t at = 0; (at = line.find_first_not_of(Blanks, at)) != line.npos;) {
        const size_t end = std::min(line.find_first_of(Blanks, at), line.size());
        if (m_Entries.empty() || (!indented && at == 0)) m_Entries.push_back(m_Words.size());
        m_Words.push_back({line.substr(at, end - at), number});
        at = end;
      }
    }
    m_Entries.push_back(m_Words.size());
  }

  void Read() {
    m_Data.skins.push_back({"default", {}});
    for (size_t i = 0; i + 1 < m_Entries.size(); ++i) {
      m_Next = m_Entries[i];
      m_End = m_Entries[i + 1];
      ReadEntry();
      if (!AtEnd()) Fail(m_Words[m_Next], Quoted(m_Words[m_Next]) + " is too much here");
    }
    FinishFigure();
    FindBounds();
  }

 private:
  static constexpr std::string_view Blanks = " \t\r";

  void ReadEntry() {
    static constexpr std::pair<std::string_view, void (SkeletonReader::*)()> figure[] = {
        {"pictures", &SkeletonReader::ReadFolder},
        {"bone", &SkeletonReader::ReadBone},
        {"slot", &SkeletonReader::ReadSlot},
        {"skin", &SkeletonReader::ReadSkin}};
    const Word kind = Take("an entry");
    for (const auto& [name, read] : figure)
      if (kind.text == name) {
        if (!m_Data.rest.empty()) Fail(kind, Quoted(kind) + " comes too late: poses and clips stand below the figure");
        return (this->*read)();
      }
    if (kind.text != "pose" && kind.text != "clip") Fail(kind, Quoted(kind) + " is no entry");
    FinishFigure();
    kind.text == "pose" ? ReadPose() : ReadClip();
  }

  // --- words
  [[noreturn]] void Fail(const Word& at, const std::string& what) const {
    throw ContentError(m_Path + ":" + std::to_string(at.line) + ": " + what);
  }
  static std::string Quoted(const Word& word) { return "\"" + std::string(word.text) + "\""; }

  bool AtEnd() const { return m_Next == m_End; }
  Word Take(const char* what) {
    if (AtEnd()) Fail(m_Words[m_End - 1], std::string(what) + " is missing");
    return m_Words[m_Next++];
  }
  bool Skip(std::string_view text) {
    const bool found = !AtEnd() && m_Words[m_Next].text == text;
    m_Next += found;
    return found;
  }
  /// Takes the next word if it is such a value.
  template <class T>
  bool TakeIf(T& value) {
    const bool found = !AtEnd() && FromText(m_Words[m_Next].text, value);
    m_Next += found;
    return found;
  }
  template <class T>
  T TakeValue(const char* what) {
    T value{};
    if (TakeIf(value)) return value;
    const Word word = Take(what);
    Fail(word, Quoted(word) + " is not " + what);
  }
  template <class T>
  std::string TakeNewName(const std::vector<T>& others) {
    const Word name = Take("a name");
    for (const T& other : others)
      if (other.name == name.text) Fail(name, "there are two of the name " + Quoted(name));
    return std::string(name.text);
  }

  // --- the figure
  void ReadFolder() { m_Folder = std::string(Take("a folder").text) + "/"; }

  void ReadBone() {
    Bone bone{TakeNewName(m_Data.bones), int(m_Data.bones.size()), -1};
    if (!AtEnd()) {
      bone.parent = TakeBone().index;
      bone.position = TakeValue<Vector2>("a place, like 0.1,0.5");
      TakeIf(bone.angle);
    }
    m_Data.bones.push_back(std::move(bone));
  }
  const Bone& TakeBone() {
    const Word name = Take("a bone");
    if (const Bone* bone = m_Data.FindBone(name.text)) return *bone;
    Fail(name, "there is no bone " + Quoted(name));
  }
  const Slot& TakeSlot() {
    const Word name = Take("a slot");
    if (const Slot* slot = m_Data.FindSlot(name.text)) return *slot;
    Fail(name, "there is no slot " + Quoted(name));
  }

  void ReadSlot() {
    Slot slot{TakeNewName(m_Data.slots), int(m_Data.slots.size()), 0};
    slot.bone = TakeBone().index;
    if (Skip("color")) slot.color = TakeValue<Color>("a colour");
    const bool empty = Skip("-");
    auto& attachments = m_Data.skins[0].slots.emplace_back();
    ReadAttachments(attachments);
    slot.shown = empty || attachments.empty() ? -1 : 0;
    m_Data.slots.push_back(std::move(slot));
  }

  void ReadSkin() {
    const std::string_view name = Take("a name").text;
    const Slot& slot = TakeSlot();
    auto& skins = m_Data.skins;
    auto skin = std::find_if(skins.begin(), skins.end(), [&](const auto& s) { return s.name == name; });
    if (skin == skins.end()) skin = skins.insert(skin, {std::string(name), {}});
    skin->slots.resize(m_Data.slots.size());
    ReadAttachments(skin->slots[size_t(slot.index)]);
  }

  void ReadAttachments(std::vector<Attachment>& all) {
    while (!AtEnd()) {
      const Word word = Take("a picture");
      Attachment one;
      one.name = word.text.substr(word.text.rfind('/') + 1);
      if (word.text == "box") {
        for (Vector2 corner; TakeIf(corner);) one.box.push_back(corner);
        if (one.box.size() < 3) Fail(word, "a box needs three corners or more, like 0,0 1,0 1,1");
      } else {
        ReadPicture(word, one);
      }
      for (const auto& other : all)
        if (other.name == one.name) Fail(word, "the slot has two of the name " + Quoted(word));
      all.push_back(std::move(one));
    }
  }

  void ReadPicture(const Word& word, Attachment& one) {
    one.picture = Assets::Load<Picture>(m_Folder + std::string(word.text));
    if (!one.picture) Fail(word, "there is no picture " + m_Folder + std::string(word.text));
    const Vector2 size = one.picture->size;
    Vector2 pin = size * 0.5f;  // counted from the upper left corner, as in the drawing
    TakeIf(pin);
    const float angle = Skip("turn") ? Radians(TakeValue<float>("an angle")) : 0;
    const float scale = Skip("scale") ? TakeValue<float>("a size") : 1;
    const float c = std::cos(angle), s = std::sin(angle);
    auto corner = [&](float x, float y) {
      const Vector2 place = Vector2(x - pin.x, pin.y - y) * (scale / PixelsPerUnit);
      return Vector2(c * place.x - s * place.y, s * place.x + c * place.y);
    };
    one.corners = {corner(0, size.y), corner(size.x, size.y), corner(size.x, 0), corner(0, 0)};
  }

  void FinishFigure() {
    if (!m_Data.rest.empty()) return;
    if (m_Data.bones.empty()) throw ContentError(m_Path + ": there is no bone");
    m_Data.rest.resize(Data::BoneValues * m_Data.bones.size() + Data::SlotValues * m_Data.slots.size());
    for (const Bone& bone : m_Data.bones) {
      m_Data.rest[m_Data.At(Data::ScaleX, bone.index)] = 1;
      m_Data.rest[m_Data.At(Data::ScaleY, bone.index)] = 1;
    }
    for (const Slot& slot : m_Data.slots) {
      m_Data.rest[m_Data.At(Data::Red, slot.index)] = slot.color.r;
      m_Data.rest[m_Data.At(Data::Green, slot.index)] = slot.color.g;
      m_Data.rest[m_Data.At(Data::Blue, slot.index)] = slot.color.b;
      m_Data.rest[m_Data.At(Data::Alpha, slot.index)] = slot.color.a;
      m_Data.rest[m_Data.At(Data::Shown, slot.index)] = float(slot.shown);
      m_Data.rest[m_Data.At(Data::Depth, slot.index)] = float(slot.index);
    }
    m_Poses["rest"] = m_Data.rest;
  }

  // --- poses
  void ReadPose() {
    const Word name = Take("a name");
    float number;
    if (m_Data.FindBone(name.text) || m_Data.FindSlot(name.text) || FromText(name.text, number))
      Fail(name, "a pose cannot be called like a bone, a slot or a number");
    if (m_Poses.contains(name.text)) Fail(name, "there are two poses of the name " + Quoted(name));
    PoseKey key = StillKey();
    TakePose(key);
    ReadChanges(key);
    m_Poses.emplace(name.text, std::move(key.values));
  }

  /// Speaks of everything, and leaves it at rest.
  PoseKey StillKey() const { return {0, Way::Smooth, m_Data.rest, std::vector<bool>(m_Data.rest.size(), true)}; }

  /// The pose that a key or another pose begins with, if it names one.
  bool TakePose(PoseKey& key) {
    const bool swap = Skip("swap");
    const auto pose = AtEnd() ? m_Poses.end() : m_Poses.find(m_Words[m_Next].text);
    if (pose == m_Poses.end()) {
      if (swap) Fail(m_Words[m_Next - 1], "there is no pose to swap");
      return false;
    }
    ++m_Next;
    key.values = pose->second;
    key.named.assign(key.values.size(), true);
    if (swap) SwapSides(key.values);
    return true;
  }

  void SwapSides(std::vector<float>& values) const {
    for (const Bone& front : m_Data.bones) {
      if (!front.name.ends_with('F')) continue;
      const Bone* back = m_Data.FindBone(front.name.substr(0, front.name.size() - 1) + "B");
      if (!back) continue;
      for (int value = 0; value < Data::BoneValues; ++value)
        std::swap(values[m_Data.At(Data::BoneValue(value), front.index)],
                  values[m_Data.At(Data::BoneValue(value), back->index)]);
    }
  }

  /// Pairs of a name and a value, up to the end or the time of the next key.
  void ReadChanges(PoseKey& key) {
    for (float time; !AtEnd() && !FromText(m_Words[m_Next].text, time);) ReadChange(key);
  }

  void ReadChange(PoseKey& key) {
    const Word word = Take("a bone or slot");
    const size_t dot = std::min(word.text.find('.'), word.text.size());
    const std::string_view name = word.text.substr(0, dot), what = word.text.substr(dot);
    const Bone* bone = m_Data.FindBone(name);
    const Slot* slot = m_Data.FindSlot(name);
    if (!bone && !slot) Fail(word, "there is no pose, bone or slot " + Quoted({name, 0}));

    auto set = [&](size_t place, float value) {
      key.values[place] = value;
      key.named[place] = true;
    };
    auto setBone = [&](Data::BoneValue value, float number) { set(m_Data.At(value, bone->index), number); };
    auto setSlot = [&](Data::SlotValue value, float number) { set(m_Data.At(value, slot->index), number); };

    float number;
    if (bone && what.empty() && TakeIf(number)) {
      setBone(Data::Angle, number);
    } else if (bone && (what == ".x" || what == ".y")) {
      setBone(what == ".x" ? Data::X : Data::Y, TakeValue<float>("a length"));
    } else if (bone && (what == ".scale" || what == ".scaleX" || what == ".scaleY")) {
      number = TakeValue<float>("a size");
      if (what != ".scaleY") setBone(Data::ScaleX, number);
      if (what != ".scaleX") setBone(Data::ScaleY, number);
    } else if (slot && what.empty()) {
      setSlot(Data::Shown, float(TakeShown(*slot)));
    } else if (slot && what == ".color") {
      const Color color = TakeValue<Color>("a colour");
      setSlot(Data::Red, color.r);
      setSlot(Data::Green, color.g);
      setSlot(Data::Blue, color.b);
      setSlot(Data::Alpha, color.a);
    } else if (slot && what == ".alpha") {
      setSlot(Data::Alpha, TakeValue<float>("a number"));
    } else if (slot && (what == ".over" || what == ".under")) {
      setSlot(Data::Depth, float(TakeSlot().index) + (what == ".over" ? 0.5f : -0.5f));
    } else {
      Fail(word, Quoted(word) + (what.empty() ? " needs an angle" : " is nothing that can change"));
    }
  }

  int TakeShown(const Slot& slot) {
    if (Skip("-")) return -1;
    const Word name = Take("a picture");
    const auto& attachments = m_Data.skins[0].slots[size_t(slot.index)];
    for (size_t i = 0; i < attachments.size(); ++i)
      if (attachments[i].name == name.text) return int(i);
    Fail(name, "the slot " + slot.name + " has no picture " + Quoted(name));
  }

  // --- clips
  void ReadClip() {
    Data::Clip clip;
    clip.name = TakeNewName(m_Data.clips);
    std::vector<PoseKey> keys;
    if (Skip("as")) {
      const Word name = Take("a clip");
      const auto* other = m_Data.FindClip(name.text);
      if (!other) Fail(name, "there is no clip " + Quoted(name));
      clip.length = other->length;
      clip.loop = other->loop;
      keys = m_Keys[other->name];
      PoseKey changes{0, Way::Smooth, m_Data.rest, std::vector<bool>(m_Data.rest.size())};
      ReadChanges(changes);
      for (PoseKey& key : keys)
        for (size_t value = 0; value < key.values.size(); ++value)
          if (changes.named[value]) key.values[value] = changes.values[value];
    } else {
      clip.length = TakeValue<float>("a length in frames");
      if (!(clip.length > 0 && clip.length <= LongestClip)) Fail(m_Words[m_Next - 1], "a clip cannot be that long");
      clip.loop = Skip("loop");
      while (!AtEnd()) ReadKey(clip, keys);
      if (keys.empty()) keys.push_back(StillKey());
    }
    DrawCurves(clip, keys, m_Data.At(Data::Shown, 0));
    m_Keys[clip.name] = std::move(keys);
    m_Data.clips.push_back(std::move(clip));
  }

  void ReadKey(const Data::Clip& clip, std::vector<PoseKey>& keys) {
    // the first one speaks of everything
    PoseKey key = StillKey();
    if (!keys.empty()) key.named.assign(key.named.size(), false);
    key.frame = TakeValue<float>("a time");
    if (key.frame < 0 || key.frame > clip.length || (!keys.empty() && key.frame <= keys.back().frame))
      Fail(m_Words[m_Next - 1], "times must rise, from 0 to the clip's length");
    for (const auto& [name, way] : WayNames)
      if (Skip(name)) key.way = way;
    TakePose(key);
    ReadChanges(key);
    keys.push_back(std::move(key));
  }

  void FindBounds() {
    std::vector<float> values = m_Data.rest;
    std::vector<Data::Place> places(m_Data.bones.size());
    bool empty = true;
    auto add = [&] {
      m_Data.PlaceBones(values, places);
      for (const Slot& slot : m_Data.slots) {
        const int shown = int(values[m_Data.At(Data::Shown, slot.index)]);
        if (shown < 0) continue;
        const Attachment& one = m_Data.skins[0].slots[size_t(slot.index)][size_t(shown)];
        if (!one.picture) continue;
        for (const Vector2 corner : one.corners) {
          const Vector2 place = places[size_t(slot.bone)](corner);
          m_Data.bounds.min = empty ? place : glm::min(m_Data.bounds.min, place);
          m_Data.bounds.max = empty ? place : glm::max(m_Data.bounds.max, place);
          empty = false;
        }
      }
    };
    add();
    for (const auto& clip : m_Data.clips)
      for (size_t i = 0; i < clip.starts.size(); ++i) {
        const float end = i + 1 < clip.starts.size() ? clip.starts[i + 1] : clip.length + clip.starts[0];
        for (int sample = 0; sample < BoundsSamples; ++sample) {
          clip.Sample(clip.starts[i] + (end - clip.starts[i]) * float(sample) / BoundsSamples, values);
          add();
        }
      }
  }

  std::string m_Path, m_Text;
  std::string m_Folder;
  std::vector<Word> m_Words;
  std::vector<size_t> m_Entries;  // the first word of each, and the end
  size_t m_Next = 0, m_End = 0;   // in the entry that is being read

  SkeletonData& m_Data;
  std::map<std::string, std::vector<float>, std::less<>> m_Poses;
  std::map<std::string, std::vector<PoseKey>> m_Keys;  // of each clip
};

}

std::shared_ptr<SkeletonData> SkeletonData::Read(const AssetFile& file) {
  auto data = std::make_shared<SkeletonData>();
  data->name = file.path.substr(file.path.rfind('/') + 1);
  SkeletonReader(file.file.string(), file.Text(), *data).Read();
  return data;
}
