/*
 * Builds a SkeletonData from the words of a text file. Read goes through the entries in order:
 * those of the figure fill bones, slots and skins, and the first pose or clip closes the figure by
 * laying out the row of rest values. From then on poses and keys are full rows of that length, and
 * clips are turned into curves by DrawCurves. Poses and keys are kept by name beside the data,
 * because later entries build on them. At the end the bounds are measured over the finished clips.
 * Errors go out through Fail, which does not return.
 */
#include <map>
#include <span>

#include "engine/base/Fields.h"
#include "engine/render/pictures/Picture.h"
#include "engine/skeleton/ClipCurves.h"
#include "engine/skeleton/SkeletonText.h"

namespace {

// Initialising this constant makes the call that ties the ending .skeleton to SkeletonData::Read.
const bool skeletonReaderRegistered = Assets::Kind<SkeletonData>({".skeleton"}, SkeletonData::Read);

constexpr float PixelsPerUnit = 100;
constexpr float LongestClip = 100000;  // frames
// The start of a stretch is among them and its end is not, since the next stretch begins there.
constexpr int BoundsSamples = 4;       // between two keys

constexpr std::pair<std::string_view, Way> WayNames[] = {
    {"steady", Way::Steady}, {"speeding", Way::Speeding}, {"braking", Way::Braking}, {"sudden", Way::Sudden}};

using Data = SkeletonData;
using Bone = Data::Bone;
using Slot = Data::Slot;
using Attachment = Data::Attachment;
using Word = SkeletonText::Word;

/// Reads a skeleton's file from top to bottom, word by word.
class SkeletonReader {
 public:
  SkeletonReader(const AssetFile& file, SkeletonData& data) : m_Path(file.file.string()), m_Text(file), m_Data(data) {}

  void Read() {
    // This must come before any entry: ReadSlot puts a slot's attachments into skins[0], one list
    // per slot, so that both share an index.
    m_Data.skins.push_back({"default", {}});
    for (const auto& entry : m_Text.Entries()) {
      m_Words = entry;
      m_Next = 0;
      ReadEntry();
      // The readers stop at a word that they cannot use, so a leftover word is a mistake in the
      // entry and is reported here.
      if (!AtEnd()) m_Words[m_Next].Fail(m_Words[m_Next].Quoted() + " is too much here");
    }
    // A file without poses and clips has not closed its figure yet, and FindBounds needs the rest
    // values.
    FinishFigure();
    FindBounds();
  }

 private:
  void ReadEntry() {
    using Kind = std::pair<std::string_view, void (SkeletonReader::*)()>;
    static constexpr Kind figure[] = {{"pictures", &SkeletonReader::ReadFolder}, {"size", &SkeletonReader::ReadSize},
                                      {"bone", &SkeletonReader::ReadBone},       {"slot", &SkeletonReader::ReadSlot},
                                      {"skin", &SkeletonReader::ReadSkin},       {"dye", &SkeletonReader::ReadDye},
                                      {"stretch", &SkeletonReader::ReadStretch}};
    static constexpr Kind motion[] = {{"pose", &SkeletonReader::ReadPose},
                                      {"clip", &SkeletonReader::ReadClip},
                                      {"clips", &SkeletonReader::ReadClips}};
    const Word kind = Take("an entry");
    for (const auto& [name, read] : figure)
      if (kind.text == name) {
        // Filled rest values mean that the figure is closed. The places in a row depend on the
        // number of bones and slots: with 2 bones and 1 slot, Shown is at 5 * 2 + 4 * 1 = 14, and
        // a third bone would move it to 19, so that the rows already made would be read wrongly.
        if (!m_Data.rest.empty()) kind.Fail(kind.Quoted() + " comes too late: poses and clips stand below the figure");
        return (this->*read)();
      }
    for (const auto& [name, read] : motion)
      if (kind.text == name) {
        FinishFigure();
        return (this->*read)();
      }
    kind.Fail(kind.Quoted() + " is no entry");
  }

  // --- words
  bool AtEnd() const { return m_Next == m_Words.size(); }
  // At the end of an entry the last word is blamed, which takes for granted that an entry has at
  // least one.
  Word Take(const char* what) {
    if (AtEnd()) m_Words.back().Fail(std::string(what) + " is missing");
    return m_Words[m_Next++];
  }
  // Adding the bool moves on by one word when it matches and by none otherwise, so a failed
  // attempt leaves the word to the next reader.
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
    // A value that does not fit has not been consumed. Take then either fetches it for the message
    // or reports that it is missing.
    T value{};
    if (TakeIf(value)) return value;
    const Word word = Take(what);
    word.Fail(word.Quoted() + " is not " + what);
  }
  template <class T>
  std::string TakeNewName(const std::vector<T>& others) {
    // Lookups by name return the first match, so a second bone or slot of the same name could not
    // be reached.
    const Word name = Take("a name");
    for (const T& other : others)
      if (other.name == name.text) name.Fail("there are two of the name " + name.Quoted());
    return std::string(name.text);
  }

  // --- the figure
  void ReadFolder() { m_Folders.insert(m_Folders.begin(), std::string(Take("a folder").text) + "/"); }
  // Kept until FinishFigure, so the entry may stand above or below the bones.
  void ReadSize() { m_Size = TakeValue<float>("a size"); }

  void ReadBone() {
    // The index is the position in the list. As a parent is looked up among the bones read so far,
    // it must stand above its children, which is the order that PlaceBones relies on.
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
    name.Fail("there is no bone " + name.Quoted());
  }
  const Slot& TakeSlot() {
    const Word name = Take("a slot");
    if (const Slot* slot = m_Data.FindSlot(name.text)) return *slot;
    name.Fail("there is no slot " + name.Quoted());
  }

  // A slot's usual depth is its index, so half a step fits between neighbours: over slot 2 is 2.5,
  // in front of 2 and behind 3. The other slot's depth at rest counts, even if a pose has moved
  // it.
  float TakeDepth(bool over) { return TakeSlot().depth + (over ? 0.5f : -0.5f); }

  void ReadSlot() {
    Slot slot{TakeNewName(m_Data.slots), int(m_Data.slots.size()), 0};
    slot.bone = TakeBone().index;
    const bool over = Skip("over");
    slot.depth = over || Skip("under") ? TakeDepth(over) : float(slot.index);
    if (Skip("color")) slot.color = TakeValue<Color>("a colour");
    // The dash only decides what is shown at rest. In "- sword 8,60" the sword still becomes
    // attachment 0, and a pose can ask for it.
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
    // Slots may have been added since this skin's last entry, so its lists grow to the present
    // number. Those it says nothing about stay empty.
    skin->slots.resize(m_Data.slots.size());
    ReadAttachments(skin->slots[size_t(slot.index)]);
  }

  void ReadDye() {
    const Color dye = TakeValue<Color>("a colour");
    while (!AtEnd()) {
      // Colours are multiplied into the slot before FinishFigure copies them to the rest values.
      // Two dyes add up: 0.8 dyed with 0.5 twice becomes 0.2.
      Color& color = m_Data.slots[size_t(TakeSlot().index)].color;
      color = {color.r * dye.r, color.g * dye.g, color.b * dye.b, color.a * dye.a};
    }
  }

  void ReadStretch() {
    const auto stretch = TakeValue<Vector2>("a width and a length, like 1.5,1");
    // Corners are measured from the bone, so the picture's distance from the joint stretches too:
    // with 1.5,1 a corner at 0.2,-0.4 moves to 0.3,-0.4. Other skins and the outlines of boxes
    // keep their size.
    while (!AtEnd())
      for (Attachment& one : m_Data.skins[0].slots[size_t(TakeSlot().index)])
        for (Vector2& corner : one.corners) corner *= stretch;
  }

  void ReadAttachments(std::vector<Attachment>& all) {
    while (!AtEnd()) {
      const Word word = Take("a picture");
      Attachment one;
      // The folder is cut off, so "wintry/body" in a skin goes by the name "body", and Find meets
      // it under the same name as in the first skin.
      one.name = word.text.substr(word.text.rfind('/') + 1);
      if (word.text == "box") {
        // The first word that is no place ends the outline and is left for the next attachment.
        for (Vector2 corner; TakeIf(corner);) one.box.push_back(corner);
        if (one.box.size() < 3) word.Fail("a box needs three corners or more, like 0,0 1,0 1,1");
      } else {
        ReadPicture(word, one);
      }
      for (const auto& other : all)
        if (other.name == one.name) word.Fail("the slot has two of the name " + word.Quoted());
      all.push_back(std::move(one));
    }
  }

  void ReadPicture(const Word& word, Attachment& one) {
    // The first folder that has the picture wins. The list ends with an empty one, so a picture
    // may also be named by its whole path.
    for (const std::string& folder : m_Folders)
      if (!one.picture) one.picture = Assets::Load<Picture>(folder + std::string(word.text));
    if (!one.picture) word.Fail("there is no picture " + m_Folders.front() + std::string(word.text));
    const Vector2 size = one.picture->size;
    Vector2 pin = size * 0.5f;  // counted from the upper left corner, as in the drawing
    TakeIf(pin);
    const float angle = Skip("turn") ? Radians(TakeValue<float>("an angle")) : 0;
    const float scale = Skip("scale") ? TakeValue<float>("a size") : 1;
    const float c = std::cos(angle), s = std::sin(angle);
    auto corner = [&](float x, float y) {
      // Pixels count downwards and units upwards, hence the exchanged order for y. In a picture of
      // 60 by 100 pinned at 30,80, the lower left corner 0,100 comes to -0.3,-0.2; "turn 90" then
      // makes it 0.2,-0.3.
      const Vector2 place = Vector2(x - pin.x, pin.y - y) * (scale / PixelsPerUnit);
      return Vector2(c * place.x - s * place.y, s * place.x + c * place.y);
    };
    one.corners = {corner(0, size.y), corner(size.x, size.y), corner(size.x, 0), corner(0, 0)};
  }

  void FinishFigure() {
    // May be called again for each pose or clip. The check for bones below makes sure that the row
    // is not empty once it has been laid out, or this test would not notice that the work is done.
    if (!m_Data.rest.empty()) return;
    if (m_Data.bones.empty()) throw ContentError(m_Path + ": there is no bone");
    m_Data.rest.resize(Data::BoneValues * m_Data.bones.size() + Data::SlotValues * m_Data.slots.size());
    for (const Bone& bone : m_Data.bones) {
      // Only bones without a parent get the figure's size, because children take it over through
      // their parent's axes. Given to a child as well, 1.3 would become 1.69. Angles and ways stay
      // 0 here, since PlaceBones adds them to the bone's own.
      const float size = bone.parent < 0 ? m_Size : 1;
      m_Data.rest[m_Data.At(Data::ScaleX, bone.index)] = size;
      m_Data.rest[m_Data.At(Data::ScaleY, bone.index)] = size;
    }
    for (const Slot& slot : m_Data.slots) {
      m_Data.rest[m_Data.At(Data::Red, slot.index)] = slot.color.r;
      m_Data.rest[m_Data.At(Data::Green, slot.index)] = slot.color.g;
      m_Data.rest[m_Data.At(Data::Blue, slot.index)] = slot.color.b;
      m_Data.rest[m_Data.At(Data::Alpha, slot.index)] = slot.color.a;
      m_Data.rest[m_Data.At(Data::Shown, slot.index)] = float(slot.shown);
      m_Data.rest[m_Data.At(Data::Depth, slot.index)] = slot.depth;
    }
    m_Poses["rest"] = m_Data.rest;
  }

  // --- poses
  /// A pose or clip of the skeleton that this one is like may be written anew, but no file names one twice.
  bool IsNewInItsFile(std::string_view kind, const Word& name) {
    // The file is part of the key, so the same name in two files passes and the later pose or clip
    // replaces the earlier one.
    return m_Named.emplace(name.file, kind, name.text).second;
  }

  void ReadPose() {
    const Word name = Take("a name");
    float number;
    // TakePose looks for a pose before anything else, so one called armF would hide the bone in
    // "armF 12". A number would be taken for the time of a key.
    if (m_Data.FindBone(name.text) || m_Data.FindSlot(name.text) || FromText(name.text, number))
      name.Fail("a pose cannot be called like a bone, a slot or a number");
    if (name.text == "rest" || !IsNewInItsFile("pose", name))
      name.Fail("there are two poses of the name " + name.Quoted());
    PoseKey key = StillKey();
    TakePose(key);
    ReadChanges(key);
    // Stored last, so "pose stand stand armF 40" still begins with the older pose of that name.
    // Poses and keys made from the older one hold copies and do not change.
    m_Poses[std::string(name.text)] = std::move(key.values);
  }

  /// Speaks of everything, and leaves it at rest.
  PoseKey StillKey() const { return {0, Way::Smooth, m_Data.rest, std::vector<bool>(m_Data.rest.size(), true)}; }

  /// The pose that a key or another pose begins with, if it names one.
  bool TakePose(PoseKey& key) {
    const bool swap = Skip("swap");
    const auto pose = AtEnd() ? m_Poses.end() : m_Poses.find(m_Words[m_Next].text);
    // A word that is no pose stays where it is, for ReadChanges. After "swap" there is no other
    // reading, so that fails.
    if (pose == m_Poses.end()) {
      if (swap) m_Words[m_Next - 1].Fail("there is no pose to swap");
      return false;
    }
    ++m_Next;
    key.values = pose->second;
    // A pose speaks for the whole row, also for what it leaves at rest. A key that begins with one
    // therefore fixes each value at its time.
    key.named.assign(key.values.size(), true);
    if (swap) SwapSides(key.values);
    return true;
  }

  void SwapSides(std::vector<float>& values) const {
    for (const Bone& front : m_Data.bones) {
      // Going by the front bones alone exchanges each pair once; a visit to the back bone too
      // would undo it. Slots keep their values, and so do bones without a counterpart.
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
    // A number where a name is expected belongs to the next key. In "armF 12 30 stand" ReadChange
    // has already taken the 12, so the 30 ends the changes.
    for (float time; !AtEnd() && !FromText(m_Words[m_Next].text, time);) ReadChange(key);
  }

  void ReadChange(PoseKey& key) {
    const Word word = Take("a bone or slot");
    // Without a dot, find gives npos, and the minimum turns that into the length: the name is then
    // the whole word and the rest is empty. "hip.y" splits into "hip" and ".y".
    const size_t dot = std::min(word.text.find('.'), word.text.size());
    const std::string_view name = word.text.substr(0, dot), what = word.text.substr(dot);
    const Bone* bone = m_Data.FindBone(name);
    const Slot* slot = m_Data.FindSlot(name);
    if (!bone && !slot) word.Fail("there is no pose, bone or slot " + Word{name, word.file, word.line}.Quoted());

    auto set = [&](size_t place, float value) {
      key.values[place] = value;
      // The mark tells a value that was written from one that is merely the filler of the row,
      // which could be the same number.
      key.named[place] = true;
    };
    auto setBone = [&](Data::BoneValue value, float number) { set(m_Data.At(value, bone->index), number); };
    auto setSlot = [&](Data::SlotValue value, float number) { set(m_Data.At(value, slot->index), number); };

    float number;
    // A bone and a slot may share a name. A number after it is the bone's angle; any other word
    // leaves this branch untouched and is read as what the slot shows.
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
      setSlot(Data::Depth, TakeDepth(what == ".over"));
    } else {
      word.Fail(word.Quoted() + (what.empty() ? " needs an angle" : " is nothing that can change"));
    }
  }

  // The index counts in the first skin and is stored as a number in the row, with -1 for nothing.
  // A name that is found in another skin alone is refused.
  int TakeShown(const Slot& slot) {
    if (Skip("-")) return -1;
    const Word name = Take("a picture");
    const auto& attachments = m_Data.skins[0].slots[size_t(slot.index)];
    for (size_t i = 0; i < attachments.size(); ++i)
      if (attachments[i].name == name.text) return int(i);
    name.Fail("the slot " + slot.name + " has no picture " + name.Quoted());
  }

  // --- clips
  void ReadClip() {
    const Word name = Take("a name");
    if (!IsNewInItsFile("clip", name)) name.Fail("there are two of the name " + name.Quoted());
    if (Skip("as")) {
      const Word other = Take("a clip");
      const auto* clip = m_Data.FindClip(other.text);
      if (!clip) other.Fail("there is no clip " + other.Quoted());
      return AddVariant(std::string(name.text), *clip, TakeChanges());
    }
    Data::Clip clip;
    clip.name = name.text;
    clip.length = TakeValue<float>("a length in frames");
    // Written as a negation so that a length that is not a number fails as well.
    if (!(clip.length > 0 && clip.length <= LongestClip)) m_Words[m_Next - 1].Fail("a clip cannot be that long");
    clip.loop = Skip("loop");
    std::vector<PoseKey> keys;
    while (!AtEnd()) ReadKey(clip, keys);
    // A clip needs a first key for Begin, so one without keys holds the figure at rest from frame
    // 0.
    if (keys.empty()) keys.push_back(StillKey());
    AddClip(std::move(clip), std::move(keys));
  }

  void ReadClips() {
    const Word prefix = Take("the beginning of their names");
    if (!Skip("as")) prefix.Fail("\"as\" is missing");
    const Word others = Take("the beginning of the others' names");
    const PoseKey changes = TakeChanges();
    const size_t count = m_Data.clips.size();
    // The count is fixed beforehand because the new clips are appended to the same list. "clips aa
    // as a" makes aa1 of a1, which begins with a itself and would otherwise be copied on without
    // end.
    for (size_t i = 0; i < count; ++i) {
      const Data::Clip& other = m_Data.clips[i];
      if (!other.name.starts_with(others.text)) continue;
      std::string name = std::string(prefix.text) + other.name.substr(others.text.size());
      if (!m_Data.FindClip(name)) AddVariant(std::move(name), other, changes);
    }
    // Nothing was added: either no name begins that way, or the new names were there already.
    if (m_Data.clips.size() == count) others.Fail("there is no clip to make of " + others.Quoted());
  }

  PoseKey TakeChanges() {
    // Nothing is named at first, unlike in StillKey. The rest values only fill the row until
    // ReadChanges marks what it writes.
    PoseKey changes{0, Way::Smooth, m_Data.rest, std::vector<bool>(m_Data.rest.size())};
    ReadChanges(changes);
    return changes;
  }

  void AddVariant(std::string name, const Data::Clip& other, const PoseKey& changes) {
    Data::Clip clip;
    clip.name = std::move(name);
    clip.length = other.length;
    clip.loop = other.loop;
    // Variants start from the kept keys, as the curves no longer tell what was written. What they
    // need of the other clip is copied before AddClip, which changes the list that it lies in.
    std::vector<PoseKey> keys = m_Keys[other.name];
    for (PoseKey& key : keys)
      for (size_t value = 0; value < key.values.size(); ++value)
        if (changes.named[value]) key.values[value] = changes.values[value];
    AddClip(std::move(clip), std::move(keys));
  }

  void AddClip(Data::Clip clip, std::vector<PoseKey> keys) {
    DrawCurves(clip, keys, m_Data.At(Data::Shown, 0));
    // The keys are kept under the clip's name before the clip is moved away, for variants that may
    // follow.
    m_Keys[clip.name] = std::move(keys);
    // Replacing a clip removes the older one and appends the new one, so positions in the list and
    // pointers to clips do not outlast this call. Variants already made of the older clip stay as
    // they are.
    std::erase_if(m_Data.clips, [&](const Data::Clip& inherited) { return inherited.name == clip.name; });
    m_Data.clips.push_back(std::move(clip));
  }

  void ReadKey(const Data::Clip& clip, std::vector<PoseKey>& keys) {
    // the first one speaks of everything
    PoseKey key = StillKey();
    // Later keys begin with nothing named: "40 face shout" speaks of one value, and the rest
    // values around it do not count.
    if (!keys.empty()) key.named.assign(key.named.size(), false);
    key.frame = TakeValue<float>("a time");
    // Equal times are refused too, so no two keys meet at one frame. The first key may come later
    // than 0.
    if (key.frame < 0 || key.frame > clip.length || (!keys.empty() && key.frame <= keys.back().frame))
      m_Words[m_Next - 1].Fail("times must rise, from 0 to the clip's length");
    for (const auto& [name, way] : WayNames)
      if (Skip(name)) key.way = way;
    TakePose(key);
    // Must follow TakePose, which overwrites the whole row and would wipe out the changes.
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
        // Hidden slots and boxes add nothing. What is shown counts in the first skin, so the
        // pictures of other skins do not widen the bounds.
        const int shown = int(values[m_Data.At(Data::Shown, slot.index)]);
        if (shown < 0) continue;
        const Attachment& one = m_Data.skins[0].slots[size_t(slot.index)][size_t(shown)];
        if (!one.picture) continue;
        for (const Vector2 corner : one.corners) {
          const Vector2 place = places[size_t(slot.bone)](corner);
          // The first corner replaces the initial bounds. Otherwise their starting values would be
          // included even if the figure lies elsewhere.
          m_Data.bounds.min = empty ? place : glm::min(m_Data.bounds.min, place);
          m_Data.bounds.max = empty ? place : glm::max(m_Data.bounds.max, place);
          empty = false;
        }
      }
    };
    // The figure at rest counts too, which also gives bounds to data without clips.
    add();
    for (const auto& clip : m_Data.clips)
      for (size_t i = 0; i < clip.starts.size(); ++i) {
        // The last stretch runs on to the first key of the next lap: with a length of 60 and a
        // first key at 10 it ends at 70. Keys at 0 and 20 are looked at in frames 0, 5, 10 and 15.
        const float end = i + 1 < clip.starts.size() ? clip.starts[i + 1] : clip.length + clip.starts[0];
        for (int sample = 0; sample < BoundsSamples; ++sample) {
          clip.Sample(clip.starts[i] + (end - clip.starts[i]) * float(sample) / BoundsSamples, values);
          add();
        }
      }
  }

  std::string m_Path;
  SkeletonText m_Text;
  std::span<const Word> m_Words;  // of the entry that is being read
  size_t m_Next = 0;

  std::vector<std::string> m_Folders{""};  // of pictures, the last one named first
  float m_Size = 1;
  // Holds views of the words, so it depends on m_Text living as long as the reader.
  std::set<std::tuple<const SkeletonText::File*, std::string_view, std::string_view>> m_Named;

  SkeletonData& m_Data;
  // Full rows in the layout of the rest values, with "rest" itself among them.
  std::map<std::string, std::vector<float>, std::less<>> m_Poses;
  std::map<std::string, std::vector<PoseKey>> m_Keys;  // of each clip
};

}

std::shared_ptr<SkeletonData> SkeletonData::Read(const AssetFile& file) {
  auto data = std::make_shared<SkeletonData>();
  // Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the whole path becomes the
  // name.
  data->name = file.path.substr(file.path.rfind('/') + 1);
  // An error leaves this function before the return, so nobody receives a figure that is half
  // read.
  SkeletonReader(file, *data).Read();
  return data;
}
