#pragma once
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <vector>

/// What the keys of a keyboard or the controls of a pad did, sorted into frames.
template <class Control>
class Presses {
 public:
  /// From the first on a stick or trigger counts as pressed, and until it is back at the other: a hand trembles.
  static constexpr float Threshold = 0.3f, LetsGoAt = 0.25f;

  void Set(Control control, float value) { m_Coming.push_back({control, value}); }

  void NextFrame() {
    m_Down.clear();
    m_Up.clear();
    // A press that follows a release waits for the next frame, and so does all that the control does afterwards.
    size_t waiting = 0;
    for (size_t i = 0; i < m_Coming.size(); ++i) {
      const auto [control, value] = m_Coming[i];
      const bool down = std::abs(value) > (Held(control) ? LetsGoAt : Threshold);
      const bool waits =
          (down && WentUp(control)) || std::any_of(m_Coming.begin(), m_Coming.begin() + waiting,
                                                   [&](const Change& c) { return c.control == control; });
      if (waits) {
        m_Coming[waiting++] = m_Coming[i];
        continue;
      }
      if (down != Held(control)) (down ? m_Down : m_Up).push_back(control);
      m_States[control] = {value, down};
    }
    m_Coming.resize(waiting);
  }

  bool Held(Control control) const { return StateOf(control).held; }
  bool WentDown(Control control) const { return Contains(m_Down, control); }
  bool WentUp(Control control) const { return Contains(m_Up, control); }
  /// In the order in which they went down.
  const std::vector<Control>& Down() const { return m_Down; }
  float Value(Control control) const { return StateOf(control).value; }

  void ReleaseAll() {
    for (const auto& [control, state] : m_States)
      if (state.value != 0) Set(control, 0);
  }

 private:
  struct Change {
    Control control;
    float value;
  };
  struct State {
    float value = 0;
    bool held = false;
  };
  State StateOf(Control control) const {
    const auto found = m_States.find(control);
    return found == m_States.end() ? State() : found->second;
  }
  static bool Contains(const std::vector<Control>& list, Control control) {
    return std::find(list.begin(), list.end(), control) != list.end();
  }

  std::vector<Change> m_Coming;
  std::vector<Control> m_Down, m_Up;
  std::unordered_map<Control, State> m_States;
};
