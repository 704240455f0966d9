#pragma once
// Publishes events to listeners of exactly their class. The game has one bus; a labyrinth run has its own.
//
//   struct ShowNavigation {};
//   Connection c = bus.Listen<ShowNavigation>([this](const ShowNavigation&) { Show(); });
//   bus.Notify(ShowNavigation{});
#include <functional>
#include <map>
#include <memory>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/base/type_id.h"

namespace morvane::foundation {

class EventBus {
 public:
  template <class Event>
  [[nodiscard]] Connection Listen(std::function<void(const Event&)> listener) {
    return listeners_.try_emplace(TypeIdOf<Event>(), Listeners::Newcomers::Join)
        .first->second.Connect(
            [listener = std::move(listener)](const void* event) { listener(*static_cast<const Event*>(event)); });
  }

  template <class Event>
  void Notify(const Event& event) const {
    const auto found = listeners_.find(TypeIdOf<Event>());
    if (found != listeners_.end()) found->second(&event);
  }

 private:
  using Listeners = Signal<const void*>;
  std::map<TypeId, Listeners> listeners_;  // its elements never move
};

// The bus of the whole process. `Game` holds it; code without a game (a test of records) may have none.
class GlobalEventBus : public EventBus, public One<GlobalEventBus> {};

template <class Event>
void NotifyAll(const Event& event) {
  if (const auto* bus = GlobalEventBus::Instance()) bus->Notify(event);
}

}  // namespace morvane::foundation
