#pragma once
#include <memory>
#include <vector>

#include "engine/base/Event.h"

/// Ties the events of widgets to methods, with values of the caller's own. They hold for as long as this lives.
class EventBindings {
 public:
  /// The event calls the method with its own value, if it has one, and then with those given here.
  template <class... Values, class T, class U, class... Parms, class... Bound>
  void Add(Event<Values...>& event, T* owner, void (U::*method)(Parms...), Bound... bound) {
    auto binding = std::make_shared<Binding<Values...>>();
    binding->call = {owner, [=](Values... values) { (owner->*method)(values..., bound...); }};
    event.Add(binding.get(), &Binding<Values...>::Call);
    m_Bindings.push_back(std::move(binding));
  }

 private:
  template <class... Values>
  struct Binding : Tracked {
    void Call(Values... values) { call(values...); }
    Callback<Values...> call;
  };

  std::vector<std::shared_ptr<void>> m_Bindings;
};
