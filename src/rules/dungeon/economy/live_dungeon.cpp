#include "rules/dungeon/economy/live_dungeon.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

static constexpr float kBetweenWisps = 1.75f;  // seconds
static constexpr float kUnloading = 1;
static constexpr float kFastBattles = 2;

// ---- areas

LiveArea::LiveArea(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero, Random& random)
    : area(where), battle(where, fighters, nextHero, random), crystals(where.Db().crystals) {}

static int SizeOf(double crystals, double perMinute, int sizes) {
  return crystals > 0 ? std::clamp(ToInt(crystals / perMinute + 0.5), 0, sizes - 1) : 0;
}

int LiveArea::GetPileSize(int sizes) const { return SizeOf(crystals, area.dungeon.wisps.GetCarryPerMinute(1), sizes); }

int LiveDungeon::GetStockSize(int sizes) const {
  const Fountain& building = dungeon.fountain;
  return SizeOf(fountain.crystals, building.GetConversionAmountPerMinute(building.Level(), 1), sizes);
}

LiveDungeon::LiveDungeon(Dungeon& which, const NextIdleHero& nextHero) : dungeon(which) {
  GameRules& game = dungeon.game;
  fountain.crystals = dungeon.fountain.Crystals();
  for (DungeonArea& area : dungeon.areas) {
    if (!area.IsUnlocked()) break;
    areas.emplace_back(area, game.Section<IdleBattleConfig>(), nextHero, game.random);
  }
  const bool isFast = game.boosts.session.IsActive(SessionBoostType::Boost_FastBattle);
  for (LiveArea& area : areas) {
    area.battle.SetSpeed(isFast ? kFastBattles : 1);
    area.battle.Start();
  }
  boostActivated_ = game.boosts.session.BoostActivated.Connect(
      [this](SessionBoostType boost) { SetBattleSpeed(boost, kFastBattles); });
  boostDeactivated_ =
      game.boosts.session.BoostDeactivated.Connect([this](SessionBoostType boost) { SetBattleSpeed(boost, 1); });
  dungeon.live = this;
}
LiveDungeon::~LiveDungeon() { dungeon.live = nullptr; }

void LiveDungeon::SetBattleSpeed(SessionBoostType boost, float speed) {
  if (boost != SessionBoostType::Boost_FastBattle) return;
  for (LiveArea& area : areas) area.battle.SetSpeed(speed);
}
void LiveDungeon::StopBattles() {
  for (LiveArea& area : areas) area.battle.Stop();
}

LiveArea* LiveDungeon::FindArea(std::string_view areaId) {
  const auto found = std::ranges::find_if(areas, [areaId](const LiveArea& live) { return live.area.Id() == areaId; });
  return found == areas.end() ? nullptr : &*found;
}
void LiveDungeon::SetCrystals(const SimulationResult& crystals) {
  fountain.crystals = crystals.crystalFountainBalance;
  if (fountain.crystals <= 0) fountain.isConverting = false;  // it would pay nothing, and show it
  for (const AreaSnapshot& pile : crystals.areaSnapshots) {
    if (LiveArea* live = FindArea(pile.id)) live->crystals = pile.crystals;
  }
}

void LiveDungeon::Update(float seconds) {
  for (LiveArea& live : areas) {
    if (const int fallen = live.battle.Update(seconds)) live.crystals += fallen * live.area.GetIncomePerInterval();
  }
  SpawnWisps(seconds);
  for (Wisp& wisp : wisps) Update(wisp, seconds);
  Convert(seconds);
}

// ---- wisps

// One comes or goes at a time.
void LiveDungeon::SpawnWisps(float seconds) {
  if (wispLevel_ != dungeon.wisps.Level()) {
    wispLevel_ = dungeon.wisps.Level();
    for (Wisp& wisp : wisps) UpdateStats(wisp);
  }
  sinceLastWisp_ += seconds;
  if (sinceLastWisp_ <= kBetweenWisps) return;
  for (const bool isAdView : {false, true}) {
    const auto count = static_cast<int32_t>(std::ranges::count(wisps, isAdView, &Wisp::isAdView));
    const int32_t wanted = isAdView ? dungeon.wisps.GetBoostCount() : dungeon.wisps.GetCount();
    if (count == wanted) continue;
    sinceLastWisp_ = 0;
    return count < wanted ? AddWisp(isAdView) : RemoveWisp(isAdView);
  }
}

// A new wisp cannot carry anything yet when it chooses its first area, and so it leaves that one out.
void LiveDungeon::AddWisp(bool isAdView) {
  Wisp& wisp = wisps.emplace_back();
  wisp.id = ++lastWispId_;
  wisp.isAdView = isAdView;
  GoOn(wisp);
  UpdateStats(wisp);
}

// What it carries is lost.
void LiveDungeon::RemoveWisp(bool isAdView) {
  const auto last = std::find_if(wisps.rbegin(), wisps.rend(), [=](const Wisp& w) { return w.isAdView == isAdView; });
  if (last->reserved > 0) last->area->reserved -= last->reserved;
  wisps.erase(last.base() - 1);
}

const Wisp& LiveDungeon::GetTutorialWisp() {
  if (wisps.empty()) AddWisp(false);
  return wisps.front();
}

// What it is doing goes on as it began.
void LiveDungeon::UpdateStats(Wisp& wisp) const {
  const Wisps& wisps = dungeon.wisps;
  const int32_t level = wisps.Level();
  wisp.travelTime = wisps.config.GetSpeedInSeconds(level);
  wisp.loadTime = wisps.config.GetLoadSpeedInSeconds(level);
  wisp.capacity = wisps.config.GetInventoryCapacity(level);
  wisp.crystals = std::min(wisp.crystals, wisp.capacity);
}

static void Begin(Wisp& wisp, Wisp::Doing doing, float duration) {
  wisp.doing = doing;
  wisp.elapsed = 0;
  wisp.duration = duration;
  ++wisp.step;
}

void LiveDungeon::Update(Wisp& wisp, float seconds) {
  using Doing = Wisp::Doing;
  wisp.elapsed += seconds;
  if (wisp.elapsed < wisp.duration) return;
  switch (wisp.doing) {
    case Doing::FlyingToArea: Load(wisp); return Begin(wisp, Doing::Loading, wisp.loadTime);
    case Doing::Loading:
      Load(wisp);  // what has come since
      wisp.area->reserved -= std::exchange(wisp.reserved, 0);
      return GoOn(wisp);
    case Doing::FlyingToFountain: Unload(wisp); return Begin(wisp, Doing::Unloading, kUnloading);
    case Doing::Choosing:
    case Doing::Unloading: return GoOn(wisp);
  }
}

// Each tour visits all areas in any order, then the fountain. An area where nothing is left to fetch costs a frame.
void LiveDungeon::GoOn(Wisp& wisp) {
  using Doing = Wisp::Doing;
  if (wisp.doing == Doing::Unloading || wisp.step == 0) {
    for (LiveArea& area : areas) wisp.plan.push_back(&area);
    dungeon.game.random.Shuffle(wisp.plan);
  }
  if (wisp.plan.empty()) return Begin(wisp, Doing::FlyingToFountain, wisp.travelTime);
  LiveArea& area = *wisp.plan.back();
  wisp.plan.pop_back();
  const double room = wisp.capacity - wisp.crystals;
  if (room <= 0 || area.crystals - area.reserved <= 0) return Begin(wisp, Doing::Choosing, 0);
  wisp.area = &area;
  wisp.reserved = room;
  area.reserved += room;
  Begin(wisp, Doing::FlyingToArea, wisp.travelTime);
}

void LiveDungeon::Load(Wisp& wisp) {
  const double amount = std::min(wisp.area->crystals, std::max(0.0, wisp.capacity - wisp.crystals));
  wisp.area->crystals -= amount;
  wisp.crystals += amount;
}
void LiveDungeon::Unload(Wisp& wisp) {
  wisp.unloaded = std::exchange(wisp.crystals, 0);
  fountain.crystals += wisp.unloaded;
}

// ---- fountain

void LiveDungeon::Convert(float seconds) {
  if (!fountain.isConverting) {
    if (fountain.crystals <= 0) return;
    fountain.isConverting = true;
    fountain.elapsed = 0;
    fountain.duration = static_cast<float>(dungeon.fountain.GetConversionDuration());
  }
  fountain.elapsed += seconds;
  if (fountain.elapsed <= fountain.duration) return;
  fountain.isConverting = false;
  const double amount = std::min(fountain.crystals, dungeon.fountain.GetConversionAmount());
  fountain.crystals -= amount;
  const double cash = amount * dungeon.GetCashBoost();
  dungeon.AddCash(cash);
  CashMade(cash);
}

}  // namespace morvane::rules
