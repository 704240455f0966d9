#include "monkey.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/scene/part_names.h"
#include "sight.h"

namespace morvane::app {

std::string Monkey::Place(const Engine& engine) {
  const std::vector<Reachable> things = FindReachable(engine);
  const glm::ivec2 size = engine.renderer.Size();
  glm::ivec2 at = {luck_.Below(size.x), luck_.Below(size.y)};
  if (!things.empty() && luck_.Unit() < 0.85f) {
    const auto pick = [&] { return things[static_cast<size_t>(luck_.Below(static_cast<int32_t>(things.size())))]; };
    const Reachable one = pick(), other = pick();
    const auto touches = [this](const Reachable& thing) -> int& { return touched_[PartName(*thing.thing)]; };
    const Reachable& chosen = touches(one) <= touches(other) ? one : other;
    ++touches(chosen);
    at = chosen.at;
    aim = NameOf(engine, *chosen.thing);
  }
  return fmt::format("{},{}", at.x, at.y);
}

std::string Monkey::NextStep(const Engine& engine) {
  static constexpr const char* kSeldom[] = {"pause 1s", "pause 10m", "away 2s", "away 3h", "kill", "kill"};
  const float chance = luck_.Unit();
  if (chance < 0.15f) return last_;  // impatient
  aim.clear();
  if (chance < 0.70f) return last_ = "tap " + Place(engine);
  if (chance < 0.75f) return last_ = "key Escape";
  if (chance < 0.80f) return last_ = fmt::format("hold {} {:.1f}", Place(engine), luck_.Between(0.2f, 4.f));
  if (chance < 0.85f) {
    const std::string from = Place(engine);
    return last_ = fmt::format("drag {} {} {}", from, luck_.Between(-300, 300), luck_.Between(-600, 600));
  }
  if (chance < 0.86f) return last_ = fmt::format("pinch {} {:.1f}", Place(engine), luck_.Between(0.2f, 4.f));
  if (chance < 0.89f) return last_ = "press " + Place(engine);
  if (chance < 0.92f) return last_ = "lift";
  if (chance < 0.99f) return last_ = fmt::format("wait {:.1f}", luck_.Between(0.1f, 3.f));
  return last_ = kSeldom[luck_.Below(std::size(kSeldom))];
}

template <class Type, class Value>
static std::string FindDebt(const IdStore<Type, Value>& amounts) {
  const EnumNames names = NamesOf(Type{});
  for (int i = 0; i < names.count; ++i) {
    const auto amount = static_cast<double>(amounts.Get(static_cast<Type>(names.ValueAt(i))));
    if (!std::isfinite(amount) || amount < 0) return fmt::format("the player has {} {}", amount, names.names[i]);
  }
  return "";
}

static bool IsFinite(const glm::vec3& v) { return std::isfinite(v.x + v.y + v.z); }

std::string FindFault(const Game& game) {
  std::string fault;
  const auto note = [&fault](std::string what) {
    if (fault.empty()) fault = std::move(what);
  };
  const InventoryCurrencies& wallet = game.database.Live().inventory.currencies;
  note(FindDebt(wallet.items));
  note(FindDebt(wallet.currencies));
  note(FindDebt(wallet.hardCurrencies));
  note(FindDebt(wallet.energies));
  for (const Location& location : game.database.Live().locations.locations) {
    for (const LocationDungeon& dungeon : location.dungeons) note(FindDebt(dungeon.currencies));
  }
  game.engine.world.Root().Walk([&](const SceneObject& thing) {
    if (!IsFinite(thing.place.position) || !IsFinite(thing.place.scale)) note(thing.name + " stands nowhere");
  });
  return fault;
}

}  // namespace morvane::app
