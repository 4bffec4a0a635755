#pragma once
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <vector>

/// What the keys of a keyboard or the controls of a pad did, sorted into frames.
template <class Control>
class Presses {
 public:
  /// From here on a stick or trigger counts as pressed.
  static constexpr float Threshold = 0.3f;

  void Set(Control control, float value) { m_Coming.push_back({control, value}); }

  void NextFrame() {
    m_Down.clear();
    m_Up.clear();
    // A press that follows a release waits for the next frame, and so does all that the control does afterwards.
    size_t waiting = 0;
    for (size_t i = 0; i < m_Coming.size(); ++i) {
      const auto [control, value] = m_Coming[i];
      const bool down = IsDown(value);
      const bool waits =
          (down && WentUp(control)) || std::any_of(m_Coming.begin(), m_Coming.begin() + waiting,
                                                   [&](const Change& c) { return c.control == control; });
      if (waits) {
        m_Coming[waiting++] = m_Coming[i];
        continue;
      }
      if (down != Held(control)) (down ? m_Down : m_Up).push_back(control);
      m_Values[control] = value;
    }
    m_Coming.resize(waiting);
  }

  bool Held(Control control) const { return IsDown(Value(control)); }
  bool WentDown(Control control) const { return Contains(m_Down, control); }
  bool WentUp(Control control) const { return Contains(m_Up, control); }
  /// In the order in which they went down.
  const std::vector<Control>& Down() const { return m_Down; }
  float Value(Control control) const {
    const auto found = m_Values.find(control);
    return found == m_Values.end() ? 0 : found->second;
  }

  void ReleaseAll() {
    for (const auto& [control, value] : m_Values)
      if (value != 0) Set(control, 0);
  }

 private:
  struct Change {
    Control control;
    float value;
  };
  static bool IsDown(float value) { return std::abs(value) > Threshold; }
  static bool Contains(const std::vector<Control>& list, Control control) {
    return std::find(list.begin(), list.end(), control) != list.end();
  }

  std::vector<Change> m_Coming;
  std::vector<Control> m_Down, m_Up;
  std::unordered_map<Control, float> m_Values;
};
