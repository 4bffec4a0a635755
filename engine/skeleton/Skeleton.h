#pragma once
#include <span>

#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/skeleton/SkeletonData.h"

struct Vertex;

/// Shows a skeleton and plays its clips:
///
///   <Skeleton data="Skeletons/MC" clip="idle" order="1"/>
///
/// Switched off, it is not drawn, yet its clip goes on. Bones stand where the clip has them as soon as it plays or its
/// time is written.
class Skeleton final : public Renderer {
 public:
  const std::shared_ptr<SkeletonData>& Data() const { return m_Data; }
  void SetData(std::shared_ptr<SkeletonData> data);

  // --- playing
  /// Begins a clip at its start. One that the data doesn't have is logged once and leaves everything as it is: false.
  bool Play(std::string_view clip, bool loop);
  /// The clip that was last played, or none.
  const SkeletonData::Clip* Clip() const { return m_Clip; }
  /// Seconds since the clip's start. They grow on over the laps of a loop and past the end of a single run, which
  /// holds its last pose.
  double TrackTime() const { return m_TrackTime; }
  void SetTrackTime(double seconds);

  bool m_Loop = true;
  float m_TimeScale = 1;
  /// The clip has come to its end, or to that of a lap. Handlers may play another clip or destroy the skeleton.
  Event<> m_Completed;

  // --- bones
  /// None when the data has no such bone or slot.
  const SkeletonData::Bone* Bone(std::string_view name) const { return m_Data ? m_Data->FindBone(name) : nullptr; }
  const SkeletonData::Slot* Slot(std::string_view name) const { return m_Data ? m_Data->FindSlot(name) : nullptr; }
  /// Where a bone of this skeleton is now, as seen from its object.
  const SkeletonData::Place& PlaceOf(const SkeletonData::Bone& bone) const { return Places()[size_t(bone.index)]; }
  const SkeletonData::Place& PlaceOf(const SkeletonData::Slot& slot) const { return Places()[size_t(slot.bone)]; }

  void OnWake() override;
  void OnDisable() override;
  void OnDestroy() override;
  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override;

  // --- its look
  /// Around all that the figure is made of at rest lies a line of this colour, which parts it from what is behind it.
  Color m_Rim{0, 0, 0, 0};
  /// Where the data's skin of this name says nothing, and without one, slots look as in the first.
  std::string m_Skin;
  /// This slot of its data is left out, since a SkeletonSlot draws it.
  const SkeletonData::Slot* m_Apart = nullptr;
  /// What a slot shows now, and where; none when it shows nothing.
  const Picture* Lay(const SkeletonData::Slot& slot, std::span<Vertex, 4> corners) const;

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("data", m_Data);
    f("skin", m_Skin);
    f("clip", m_FirstClip);
    f("loop", m_Loop);
    f("timeScale", m_TimeScale);
  }

 private:
  friend class Skeletons;
  void Advance(float seconds);
  void Evaluate() const;
  const std::vector<SkeletonData::Place>& Places() const {
    if (m_Stale) Evaluate();
    return m_Places;
  }
  const SkeletonData::Attachment* Shown(const SkeletonData::Slot& slot) const;

  std::shared_ptr<SkeletonData> m_Data;
  std::string m_FirstClip;

  const SkeletonData::Clip* m_Clip = nullptr;
  double m_TrackTime = 0;
  int m_Completions = 0;  // of this run

  // Worked out when somebody looks.
  mutable bool m_Stale = true;
  mutable std::vector<float> m_Values;
  mutable std::vector<SkeletonData::Place> m_Places;
  std::vector<float> m_From;  // what the figure looked like before a clip that has no pose for its start
  bool m_Arriving = false;    // on the way from there to the first key
  bool m_WasAway = false;     // nobody saw its last pose: the next clip begins without one
  std::vector<int> m_DrawOrder;
};
