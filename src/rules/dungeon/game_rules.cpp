#include "rules/dungeon/game_rules.h"

#include <algorithm>

#include "foundation/remote_numbers.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "rules/heroes/reward_creation.h"

namespace morvane::rules {

// ---- a location

DungeonLocation::DungeonLocation(GameRules& owner, const LocationConfig& location) : game(owner), config(location) {
  for (const AssetRef<DungeonConfig>& dungeon : location.dungeonConfigList) {
    dungeons.emplace_back(*this, *dungeon, static_cast<int32_t>(dungeons.size()) + 1);
  }
}

Dungeon* DungeonLocation::Find(std::string_view dungeonId) {
  const auto found = std::ranges::find(dungeons, dungeonId, &Dungeon::Id);
  return found == dungeons.end() ? nullptr : &*found;
}
template <class Test>
static Dungeon* FindLast(std::deque<Dungeon>& dungeons, Test test) {
  const auto found = std::find_if(dungeons.rbegin(), dungeons.rend(), test);
  return found == dungeons.rend() ? nullptr : &*found;
}
Dungeon* DungeonLocation::GetLastUnlockedDungeon() {
  return FindLast(dungeons, [](const Dungeon& dungeon) { return dungeon.IsUnlocked(); });
}
Dungeon* DungeonLocation::GetLastReachedDungeon() {
  return FindLast(dungeons, [](const Dungeon& dungeon) { return dungeon.HasMapPieces() && !dungeon.IsComingSoon(); });
}

int32_t DungeonLocation::GetUnlockedMapPieces() const {
  int32_t pieces = 0;
  for (const Dungeon& dungeon : dungeons) pieces += dungeon.adventure.GetUnlockedMapPieces();
  return pieces;
}
double DungeonLocation::GetFinishedBoost() const {
  double boost = 1;
  for (const Dungeon& dungeon : dungeons) {
    if (dungeon.IsUnlocked() && dungeon.IsFinished()) boost += game.Section<DungeonGlobalConfig>().dungeonFinishedBoost;
  }
  return boost;
}
bool DungeonLocation::GainsFromBoost() const {
  return std::ranges::any_of(dungeons, [](const Dungeon& each) { return !each.IsFinished() && !each.IsComingSoon(); });
}

// ---- the game

GameRules::GameRules(const MainConfig& mainConfig, TransactionDBManager& database, const Clock& theClock,
                     Random& theRandom)
    : config(mainConfig),
      characters(Section<Characters>()),
      db(database),
      clock(theClock),
      random(theRandom),
      gear(mainConfig, database),
      heroes(mainConfig, gear),
      gearShop(mainConfig, database, theRandom, theClock),
      boosts(Section<AdBoostConfig>(), Section<PremiumProducts>(), database, theClock) {
  for (const AssetRef<LocationConfig>& location : Section<LocationConfigList>().locationConfigList) {
    locations.emplace_back(*this, *location);
  }
  restore_ = db.StateChanged.Connect([this] {
    if (db.CurrentState() != TransactionDBManager::State::Server_Recovery) return;
    ForEachDungeon([](Dungeon& dungeon) { dungeon.ForgetUnstored(); });
    Touch();
  });
  boostActivated_ = boosts.session.BoostActivated.Connect([this](SessionBoostType) { Touch(); });
  boostDeactivated_ = boosts.session.BoostDeactivated.Connect([this](SessionBoostType) { Touch(); });
}

DungeonLocation* GameRules::Find(std::string_view locationId) {
  const auto found = std::ranges::find(locations, locationId, &DungeonLocation::Id);
  return found == locations.end() ? nullptr : &*found;
}
Dungeon* GameRules::Find(std::string_view locationId, std::string_view dungeonId) {
  DungeonLocation* location = Find(locationId);
  return location ? location->Find(dungeonId) : nullptr;
}

Dungeon* GameRules::GetDungeonToUnlock() {
  for (DungeonLocation& location : locations) {
    for (Dungeon& dungeon : location.dungeons) {
      if (!dungeon.HasMapPieces()) continue;
      if (dungeon.IsComingSoon()) return nullptr;
      if (!dungeon.IsUnlocked()) return &dungeon;
    }
  }
  return nullptr;
}

void GameRules::Update(float seconds) {
  boosts.session.Update(seconds);
  ForEachDungeon([](Dungeon& dungeon) { dungeon.StoreTaps(Dungeon::TapAge::OverASecond); });
}

uint64_t GameRules::Revision() const {
  const Seen now = {db.Revision(), RemoteRevision(), touches_};
  if (now != seen_) {
    seen_ = now;
    ++revision_;
  }
  return revision_;
}

// ---- the whole game

RewardsContainer GameRules::CreateRewards(const RewardConfig& reward) const {
  return CreateRewardsContainer(reward, config, db.Live(), random);
}

TimeSpan GameRules::GetMaxOfflineEarnings() const {
  const GlobalConfig& global = Section<GlobalConfig>();
  const TimeSpan cap = RemoteMinutes("offlineIncome.time", global.maxOfflineEarning.Timespan());
  return boosts.HasBoost(PremiumBoostType::Manager_10h) ? cap + global.maxOfflineEarningPlus10Manager.Timespan() : cap;
}

bool GameRules::AllowedToShowReview() {
  if (!DungeonConfigService::ReviewEnabled()) return false;
  const GlobalConfig& global = Section<GlobalConfig>();
  Dungeon* dungeon = Find(RemoteValue("reviews.locationId", global.reviewLocationId),
                          RemoteValue("reviews.dungeonId", global.reviewDungeonId));
  if (!dungeon || !dungeon->HasMapPieces()) return false;
  const DungeonArea* area = dungeon->FindArea(RemoteValue("reviews.areaId", global.reviewAreaId));
  return (!area || area->IsUnlocked()) && global.reviewConditionList.Evaluate();
}

}  // namespace morvane::rules
