/*
 * Plays clips on a skeleton and draws its pose. Play and SetTrackTime, and Advance from the
 * Skeletons system, change the clock and mark the pose as stale. Evaluate then samples the clip
 * into m_Values, one flat list of bone and slot values, and places the bones from it. Lay turns a
 * slot into a textured quad in the world, and Draw hands these to the batch by depth. Whoever
 * reads m_Values has to bring the pose up to date through Places first.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/base/Log.h"
#include "engine/render/Batch.h"
#include "engine/render/pictures/Picture.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

COMPONENT(Skeleton);

using Data = SkeletonData;

namespace {

constexpr float RimWidth = 0.035f;
// Eight directions of about the same length: 0.7 each way makes 0.99.
constexpr Vector2 RimWays[] = {{1, 0},  {0.7f, 0.7f},   {0, 1},  {-0.7f, 0.7f},
                               {-1, 0}, {-0.7f, -0.7f}, {0, -1}, {0.7f, -0.7f}};

}

/// Lets the time of all skeletons go on.
class Skeletons : public System {
 public:
  ~Skeletons() override { s_All.clear(); }

  void Run(Phase) override {
    // By index and with the size read anew, because a listener called in Advance may wake
    // skeletons, which lengthens the list, or destroy some, which leaves gaps. The gaps go after
    // the loop, when no index depends on them.
    for (size_t i = 0; i < s_All.size(); ++i)
      if (s_All[i]) s_All[i]->Advance(Time::Delta());
    std::erase(s_All, nullptr);
  }

  static inline std::vector<Skeleton*> s_All;  // a destroyed one leaves a gap until the next run
};

static const bool skeletonRegistered = System::Register<Skeletons>(Phase::Skeletons);

void Skeleton::OnWake() {
  Skeletons::s_All.push_back(this);
  if (!m_FirstClip.empty()) Play(m_FirstClip, m_Loop);
  auto isOwn = [this](const Data::Skin& skin) { return skin.name == m_Skin; };
  if (m_Data && !m_Skin.empty() && std::none_of(m_Data->skins.begin(), m_Data->skins.end(), isOwn))
    Log::Warning("{}: {} has no skin {}", Name(), m_Data->name, m_Skin);
}

void Skeleton::OnDisable() { m_WasAway = true; }

void Skeleton::OnDestroy() {
  std::replace(Skeletons::s_All.begin(), Skeletons::s_All.end(), this, static_cast<Skeleton*>(nullptr));
}

void Skeleton::SetData(std::shared_ptr<SkeletonData> data) {
  m_Data = std::move(data);
  // These two point into the old data and must not outlive it.
  m_Apart = nullptr;
  m_Clip = nullptr;
  m_Arriving = false;
  m_Stale = true;
}

// --- playing

bool Skeleton::Play(std::string_view name, bool loop) {
  if (!m_Data) return false;
  const Data::Clip* clip = m_Data->FindClip(name);
  if (!clip) {
    // The names are remembered in the data, so skeletons that share it warn once for each.
    if (m_Data->missed.emplace(name).second) Log::Warning("{}: {} has no clip {}", Name(), m_Data->name, name);
    return false;
  }
  // A blend needs an earlier clip, no disabling since then, and a first key later than frame 0,
  // which leaves time for it.
  const bool arriving = m_Clip && !std::exchange(m_WasAway, false) && clip->Begin() > 0;
  if (arriving) {
    // Brings the old clip's pose up to date while m_Clip still points to it; afterwards the new
    // clip would be sampled.
    Places();
    m_From = m_Values;
  }
  m_Arriving = arriving;
  m_Clip = clip;
  m_Loop = loop;
  m_TrackTime = 0;
  m_Completions = 0;
  m_Stale = true;
  return true;
}

void Skeleton::SetTrackTime(double seconds) {
  m_TrackTime = std::max(seconds, 0.0);
  m_Stale = true;
  if (!m_Clip) return;
  const double laps = m_TrackTime / m_Clip->Duration();
  // Calls no listeners. In a loop, the laps skipped count as done. A clip that runs once can
  // complete again after it is set back, and one set past its end completes at the next Advance.
  m_Completions = m_Loop ? int(laps) : std::min(m_Completions, int(laps));
}

void Skeleton::Advance(float seconds) {
  if (!m_Clip || m_TimeScale == 0 || !Self().ActiveInTree()) return;
  m_TrackTime = std::max(m_TrackTime + double(seconds) * m_TimeScale, 0.0);
  m_Stale = true;
  // The blend belongs to the first lap. In later laps of a loop, the frames before the first key
  // follow the loop's own curves.
  if (m_TrackTime * Data::FramesPerSecond >= m_Clip->Begin()) m_Arriving = false;
  const int laps = int(m_TrackTime / m_Clip->Duration());
  // A long step may pass several laps at once, which is still reported as one completion. A clip
  // that runs once completes no more than once.
  const int completions = m_Loop ? laps : std::min(laps, 1);
  if (completions <= m_Completions) return;
  m_Completions = completions;
  // Comes last, when the state is settled, since a listener may play another clip.
  if (!m_Completed.Empty()) Guard(Name(), [this] { m_Completed(); });
}

// --- bones

/// The part t of the way from where the figure was to where it goes, turning the short way.
static void Arrive(const Data& data, const std::vector<float>& from, float t, std::vector<float>& values) {
  const size_t angles = data.bones.size(), steps = data.At(Data::Shown, 0);
  for (size_t i = 0; i < steps; ++i) {
    float start = from[i];
    // From 350 to 10 degrees, the start becomes -10, so halfway is 0 and not 180. Values from
    // Shown on are left out: they jump and can't be mixed.
    if (i < angles) start += 360 * std::round((values[i] - start) / 360);
    values[i] = start + (values[i] - start) * t;
  }
}

void Skeleton::Evaluate() const {
  m_Stale = false;
  if (!m_Data) throw std::runtime_error(Name() + " has no data");
  m_Places.resize(m_Data->bones.size());
  m_Values.resize(m_Data->rest.size());
  if (!m_Clip) {
    m_Values = m_Data->rest;
  } else {
    const double duration = m_Clip->Duration();
    const double time = m_Loop ? std::fmod(m_TrackTime, duration) : std::min(m_TrackTime, duration);
    const float frame = float(time * Data::FramesPerSecond), begin = m_Clip->Begin();
    // During a blend, the goal is the pose of the first key, as the clip has no earlier one of its
    // own.
    m_Clip->Sample(m_Arriving ? std::max(frame, begin) : frame, m_Values);
    if (m_Arriving && frame < begin) Arrive(*m_Data, m_From, m_Clip->arrival(frame), m_Values);
  }
  m_Data->PlaceBones(m_Values, m_Places);
}

// --- drawing

const Data::Attachment* Skeleton::Shown(const Data::Slot& slot) const {
  const int shown = int(m_Values[m_Data->At(Data::Shown, slot.index)]);
  if (shown < 0) return nullptr;
  const auto* one = &m_Data->skins[0].slots[size_t(slot.index)][size_t(shown)];
  // The number counts within the first skin. The chosen skin replaces that attachment by one of
  // the same name, and where it has none, the first skin's stays.
  for (const auto& skin : m_Data->skins)
    if (skin.name == m_Skin)
      if (const auto* other = skin.Find(slot.index, one->name)) return other;
  return one;
}

const Picture* Skeleton::Lay(const Data::Slot& slot, std::span<Vertex, 4> corners) const {
  if (m_Stale && m_Clip && m_Clip->Hides(m_Data->At(Data::Shown, slot.index))) return nullptr;  // without a pose
  // Before Shown and the colours, which read m_Values.
  const Data::Place& place = Places()[size_t(slot.bone)];
  const auto* shown = Shown(slot);
  if (!shown || !shown->picture) return nullptr;
  const auto value = [&](Data::SlotValue which) { return m_Values[m_Data->At(which, slot.index)]; };
  const Color color{value(Data::Red), value(Data::Green), value(Data::Blue), value(Data::Alpha)};
  const auto& [low, high] = shown->picture->uv;
  const Vector2 uvs[] = {low, {high.x, low.y}, high, {low.x, high.y}};
  const Matrix toWorld = Place();
  for (size_t i = 0; i < 4; ++i)
    corners[i] = {Vector3(toWorld * Vector4(place(shown->corners[i]), 0, 1)), uvs[i], color};
  return shown->picture.get();
}

void Skeleton::Draw(Batch& batch) {
  if (!m_Data) return;
  // Before the pointer below is taken, as evaluating may resize m_Values.
  Places();
  const float* depth = m_Values.data() + m_Data->At(Data::Depth, 0);
  // Equal depths keep the order of the slots, which std::sort alone doesn't promise.
  auto isBehind = [depth](int a, int b) { return depth[a] != depth[b] ? depth[a] < depth[b] : a < b; };
  m_DrawOrder.resize(m_Data->slots.size());
  for (size_t i = 0; i < m_DrawOrder.size(); ++i) m_DrawOrder[i] = int(i);
  std::sort(m_DrawOrder.begin(), m_DrawOrder.end(), isBehind);

  static constexpr uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
  Vertex corners[4];
  // All rims are drawn before the figure, which then covers them except around its outline. Slots
  // that start without an attachment get none.
  if (m_Rim.a > 0)
    for (const auto& slot : m_Data->slots) {
      const Picture* picture = slot.shown < 0 ? nullptr : Lay(slot, corners);
      if (!picture) continue;
      const Vertex drawn[] = {corners[0], corners[1], corners[2], corners[3]};
      for (const Vector2 way : RimWays) {
        for (size_t i = 0; i < 4; ++i) {
          corners[i].position = drawn[i].position + Vector3(way * RimWidth, 0);
          corners[i].color = {m_Rim.r, m_Rim.g, m_Rim.b, m_Rim.a * drawn[i].color.a};
        }
        batch.Triangles(picture->texture.get(), m_Material.get(), corners, triangles);
      }
    }
  for (const int index : m_DrawOrder) {
    const auto& slot = m_Data->slots[size_t(index)];
    const Picture* picture = &slot == m_Apart ? nullptr : Lay(slot, corners);
    if (picture) batch.Triangles(picture->texture.get(), m_Material.get(), corners, triangles);
  }
}

// Uses the fixed bounds of the data, so no pose is evaluated for it.
Bounds Skeleton::WorldBounds() const { return m_Data ? BoundsOf(Place(), m_Data->bounds) : Bounds{}; }
