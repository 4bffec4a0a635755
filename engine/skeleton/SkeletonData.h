#pragma once
#include <array>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/files/Assets.h"

struct Picture;

/// A figure of paper: bones, the parts that are pinned to them, and clips. Its file is written by hand. One entry a
/// line; an indented line goes on with the one above; two strokes begin a remark.
///
///   pictures Skeletons/MC                                     // the folder of the pictures below
///
///   bone root
///   bone hip     root   0,0.92                                // its parent, and where it is joined to that
///   bone armF    hip    0.03,0.5
///
///   slot body    hip    body 30,80                            // from the rearmost to the foremost. A picture and the
///   slot face    hip    calm 20,50  shout 20,50               // pixel at which it is pinned; the first one shows
///   slot weapon  armF   -  sword 8,60 turn 90 scale 0.8       // or nothing does, until a pose says "weapon sword"
///   slot BoundingBox_1  root   box 0.2,0.2 1.8,0.2 1.8,2 0.2,2
///
///   pose stand   hip.y -0.02  armF 12                         // what differs from the figure as it is drawn
///   pose guard   stand  armF 80  weapon sword                 // or from another pose above
///
///   clip idle 60 loop   0 stand   30 stand hip.y -0.04   40 face shout   44 face calm
///   clip cut  26        3 guard armF 150   5 speeding guard armF -20   26 stand
///   clip cut2 as cut    face shout                            // the same with this all along
///
/// Lengths are units of the world, pixels count from the upper left corner of a drawing (100 are a unit), times are
/// frames of 1/30 s. Angles are degrees: the figure looks to the right, and positive ones turn what hangs forward and
/// what stands back. They run as they are written, so 360 is a somersault.
///
/// A bone has an angle (armF 12), a way from its joint (.x .y) and a size (.scale .scaleX .scaleY). A slot has
/// something to show (face shout, or - for nothing), a .color or .alpha, and a place in front of or behind another one
/// (.over .under). "rest" is the figure as it is drawn. "swap guard" is the pose with its sides exchanged: bones whose
/// names end in F, for front, with those in B.
///
/// A clip has a length and keys: a time, and a pose with changes. A key without a pose touches only what it names. A
/// key is reached smoothly, or as the word after its time says: steady, speeding, braking, sudden. A loop returns to
/// its first key by itself. A clip without a key at 0 begins in whatever pose the figure has.
///
/// Slots may look different in another skin: "skin winter body wintry/body 30,80".
///
/// A figure may be like another one, and then says only what differs:
///
///   like Skeletons/PaperFigure
///   pictures Skeletons/Ox                                     // looked into first, then the other one's folder
///   size 1.3
///   bone armF    hip    -0.1,0.5                              // a bone or slot of a known name takes its place,
///   slot horns   head   under face  horns 40,60               // a new one may say where it lies among the others
///   dye #d08040  body armF                                    // multiplies the colour of slots
///   stretch 1.5,1  armF                                       // and the width and length of their pictures
///   pose stand   stand  armF 40                               // in all poses and clips that are made of it
///   clip cut 40  ...                                          // instead of the other one's
///   clips W2_ as W1_  weapon -                                // W2_x for each clip W1_x that has none yet
struct SkeletonData {
  static constexpr float FramesPerSecond = 30;

  struct Bone {
    std::string name;
    int index;
    int parent;  // −1 for those without
    Vector2 position{0, 0};
    float angle = 0;
  };
  struct Slot {
    std::string name;
    int index;
    int bone;
    Color color{};
    float depth = 0;  // at rest: the greater, the further in front
    int shown = -1;   // at rest: which of its attachments in the first skin, or none
  };
  /// What a slot can show: a picture, or the outline of a bounding box, which nobody sees. Both as seen from the bone.
  struct Attachment {
    std::string name;
    std::shared_ptr<Picture> picture;
    std::array<Vector2, 4> corners{};  // of the picture, from the lower left counter-clockwise
    std::vector<Vector2> box;
  };
  struct Skin {
    std::string name;
    std::vector<std::vector<Attachment>> slots;  // by the slot's index
    const Attachment* Find(int slot, std::string_view name) const;
  };
  /// Where a bone is, as seen from the skeleton's object: its axes and its joint.
  struct Place {
    Vector2 x{1, 0}, y{0, 1}, position{0, 0};
    Vector2 operator()(Vector2 point) const { return position + x * point.x + y * point.y; }
    /// Degrees, read off the upright axis.
    float Angle() const { return Degrees(std::atan2(-y.x, y.y)); }
  };

  /// Everything that moves is a number in one row: these for all bones, then these for all slots.
  enum BoneValue { Angle, X, Y, ScaleX, ScaleY, BoneValues };
  enum SlotValue { Red, Green, Blue, Alpha, Shown, Depth, SlotValues };
  size_t At(BoneValue value, int bone) const { return value * bones.size() + size_t(bone); }
  size_t At(SlotValue value, int slot) const { return BoneValues * bones.size() + value * slots.size() + size_t(slot); }

  struct Cubic {
    float a, b, c, d;
    float operator()(float t) const { return a + t * (b + t * (c + t * d)); }
  };
  struct Clip {
    std::string name;
    float length = 0;   // in frames
    bool loop = false;  // written as one
    float Duration() const { return length / FramesPerSecond; }

    /// The time of the first key.
    float Begin() const { return starts.front(); }
    void Sample(float frame, std::vector<float>& values) const;
    /// Never in it does a slot show anything. The argument is where the slot's Shown stands among the values.
    bool Hides(size_t shown) const { return still[shown] < 0 && !std::ranges::binary_search(moving, uint16_t(shown)); }

    Cubic arrival;                 // from 0, the pose before the clip, to 1, its first key
    std::vector<float> still;      // all values; those that move are written over it
    std::vector<uint16_t> moving;  // which these are
    std::vector<float> starts;     // the frames at which new curves begin
    std::vector<Cubic> curves;     // for each of them, those of all that moves
  };

  std::string name;         // of the file, without folder and ending
  std::vector<Bone> bones;  // parents come first
  std::vector<Slot> slots;  // from the rearmost to the foremost
  std::vector<Skin> skins;  // the first is the one of the slots' own lines
  std::vector<Clip> clips;
  std::vector<float> rest;                    // the values of the figure as it is drawn
  Bounds bounds;                              // of all pictures in all clips
  std::set<std::string, std::less<>> missed;  // clips that were asked for and are not there

  /// None when it is missing.
  const Bone* FindBone(std::string_view name) const;
  const Slot* FindSlot(std::string_view name) const;
  const Clip* FindClip(std::string_view name) const;

  void PlaceBones(const std::vector<float>& values, std::vector<Place>& places) const;

  static std::shared_ptr<SkeletonData> Read(const AssetFile& file);
};
