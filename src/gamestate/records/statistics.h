#pragma once
// What the game knows about the player besides possessions and progress in the world.
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/ports.h"
#include "gamestate/records/gear_shop.h"
#include "gamestate/records/partition.h"
#include "gamestate/records/record_list.h"

namespace morvane::gamestate {

// Written once, at the first start of the game.
struct StatisticsMeta {
  std::optional<std::string> installVersion;
  std::optional<std::string> abGroup;
  std::optional<std::string> platform;
  std::optional<std::string> mvid;  // the id of this installation
  int32_t installDate = 0;          // unix seconds

  DateTime FirstStart() const { return FromUnixtime(installDate); }
  std::vector<int32_t> InstallVersion() const { return VersionNumbers(installVersion.value_or("")); }
  std::string_view ABGroup() const { return abGroup ? *abGroup : kNoABGroup; }
  void Serialize(Archive& ar);
};

class IdSet {
 public:
  bool ContainsId(std::string_view id) const { return std::ranges::count(entries_, id) > 0; }
  void SetId(const std::string& id) {
    if (!ContainsId(id)) entries_.push_back(id);
  }

 protected:
  void Serialize(Archive& ar, const char* logName);

 private:
  std::vector<std::string> entries_;
};
// Tutorials and other steps that happen once in a player's life.
struct StatisticsTutorial : IdSet {
  void Serialize(Archive& ar) { IdSet::Serialize(ar, "StatisticsTutorial"); }
};
// Messages from the studio whose gifts were taken.
struct StatisticsMessageIds : IdSet {
  void Serialize(Archive& ar) { IdSet::Serialize(ar, "StatisticsMessageIds"); }
};

// How long the player has been without luck, for each draw whose chance grows meanwhile (`PseudoRandomBoolFn`).
struct RandomState {
  std::string id;
  int32_t lastSuccess = 1;  // 1 after a success and 1 more after each failure

  void Reset() { lastSuccess = 1; }
  void Increase() { lastSuccess += lastSuccess < INT32_MAX; }
  void Serialize(Archive& ar);
};
struct RandomStateManager {
  RecordList<RandomState> states;

  const RandomState& GetState(std::string_view id) const { return states.Get(id); }
  RandomState& GetState(std::string_view id) { return states.Get(id); }
  void Serialize(Archive& ar);
};

struct StatisticsVillageSiege {
  int32_t lastCollected = 0;  // unix seconds
  int32_t campaign = 0;
  int32_t level = 0;

  DateTime LastCollected() const { return FromUnixtime(lastCollected); }
  void SetLastCollected(int32_t time) { lastCollected = std::max(lastCollected, time); }
  void SetProgress(int32_t newCampaign, int32_t newLevel) {
    campaign = newCampaign;
    level = newLevel;
  }
  void Serialize(Archive& ar);
};

struct StatisticsQuestsEntry {
  std::string id;
  double progress = 0;
  bool claimed = false;
  void Serialize(Archive& ar);
};
struct StatisticsQuests {
  RecordList<StatisticsQuestsEntry> quests;

  const StatisticsQuestsEntry& GetQuest(std::string_view id) const { return quests.Get(id); }
  StatisticsQuestsEntry& GetQuest(std::string_view id) { return quests.Get(id); }
  void Serialize(Archive& ar);
};

// How many videos for gems were watched today. The caller says which day it is, in unix seconds.
struct StatisticsFreeGemsAd {
  int32_t lastWatched = 0;
  int32_t watchCount = 0;

  int32_t GetWatchCount(int32_t day) const { return day == lastWatched ? watchCount : 0; }
  void IncreaseWatchCount(int32_t day);
  void Serialize(Archive& ar);
};

// How many videos were watched since the last reward for watching.
struct StatisticsWatchBoostForGems {
  int32_t lastReward = 0;  // unix seconds
  int32_t watchCount = 0;

  DateTime LastReward() const { return FromUnixtime(lastReward); }
  void IncreaseCount(int32_t watchTime);
  void ResetLastReward(int32_t rewardTime);
  void Serialize(Archive& ar);
};

struct StatisticsTimedEventsEntry {
  std::string id;
  int32_t startDate = 0;  // unix seconds
  int32_t endDate = 0;    // 0 while it runs

  DateTime StartDate() const { return FromUnixtime(startDate); }
  DateTime EndDate() const { return FromUnixtime(endDate); }
  bool HasEndDate() const { return endDate > 0; }
  void Serialize(Archive& ar);
};
// Special offers.
struct StatisticsTimedEvents {
  RecordList<StatisticsTimedEventsEntry> events;

  const StatisticsTimedEventsEntry* GetEvent(std::string_view id) const { return events.Find(id); }
  void StartEvent(const std::string& id, int32_t startDate) { events.Get(id) = {id, startDate, 0}; }
  void StopEvent(std::string_view id, int32_t endDate);
  void Serialize(Archive& ar);
};

struct StatisticsVillageSiegeHuntProgress {
  std::string id;
  int32_t level = 0;

  void SetLevel(int32_t reached) { level = std::max(level, reached); }
  void Serialize(Archive& ar);
};
struct StatisticsVillageSiegeHunt {
  RecordList<StatisticsVillageSiegeHuntProgress> hunts;

  const StatisticsVillageSiegeHuntProgress& GetHunt(std::string_view id) const { return hunts.Get(id); }
  StatisticsVillageSiegeHuntProgress& GetHunt(std::string_view id) { return hunts.Get(id); }
  void Serialize(Archive& ar);
};

struct Statistics : Partition {
  StatisticsMeta meta;
  StatisticsTutorial tutorial;
  RandomStateManager random;
  StatisticsVillageSiege villageSiege;
  StatisticsQuests quests;
  StatisticsMessageIds messageIds;
  StatisticsFreeGemsAd freeGemsAd;
  StatisticsWatchBoostForGems watchBoostForGems;
  StatisticsTimedEvents timedEvents;
  StatisticsVillageSiegeHunt villageSiegeHunt;
  GearShop gearShop;
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
