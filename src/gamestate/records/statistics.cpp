#include "gamestate/records/statistics.h"

namespace morvane::gamestate {

void StatisticsMeta::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsMeta");
  ar("installVersion", installVersion);
  ar("abGroup", abGroup);
  ar("platform", platform);
  ar("mvid", mvid);
  ar("installDate", installDate);
}

void IdSet::Serialize(Archive& ar, const char* logName) {
  ar.Version(1, logName);
  ar("entries", entries_);
  if (ar.Reading()) KeepFirst(entries_, std::identity());
}

void RandomState::Serialize(Archive& ar) {
  ar.Version(1);
  ar("id", id);
  ar("lastSuccess", lastSuccess);
}
void RandomStateManager::Serialize(Archive& ar) {
  ar.Version(1, "RandomStateManager");
  ar("states", states.Stored());
  if (ar.Reading()) states.KeepFirst();
}

void StatisticsVillageSiege::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsVillageSiege");
  ar("campaign", campaign);
  ar("level", level);
  ar("lastCollected", lastCollected);
}

void StatisticsQuestsEntry::Serialize(Archive& ar) {
  ar.Version(1);
  ar("id", id);
  ar("progress", progress);
  ar("claimed", claimed);
}
void StatisticsQuests::Serialize(Archive& ar) {
  ar.Version(1);
  ar("questEntries", quests.Stored());
  if (ar.Reading()) quests.KeepFirst();
}

void StatisticsFreeGemsAd::IncreaseWatchCount(int32_t day) {
  watchCount = GetWatchCount(day);
  watchCount += watchCount < INT32_MAX;
  lastWatched = day;
}
void StatisticsFreeGemsAd::Serialize(Archive& ar) {
  ar.Version(1);
  ar("lastWatched", lastWatched);
  ar("watchCount", watchCount);
}

void StatisticsWatchBoostForGems::IncreaseCount(int32_t watchTime) {
  if (watchTime > lastReward) watchCount += watchCount < INT32_MAX;
}
void StatisticsWatchBoostForGems::ResetLastReward(int32_t rewardTime) {
  if (rewardTime <= lastReward) return;
  lastReward = rewardTime;
  watchCount = 0;
}
void StatisticsWatchBoostForGems::Serialize(Archive& ar) {
  ar.Version(1);
  ar("lastReward", lastReward);
  ar("watchCount", watchCount);
}

void StatisticsTimedEventsEntry::Serialize(Archive& ar) {
  ar.Version(1, "TimedEventEntry");
  ar("id", id);
  ar("startDate", startDate);
  ar("endDate", endDate);
}
void StatisticsTimedEvents::StopEvent(std::string_view id, int32_t endDate) {
  if (StatisticsTimedEventsEntry* event = events.Find(id)) event->endDate = endDate;
}
void StatisticsTimedEvents::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsTimedEvents");
  ar("eventEntries", events.Stored());
  if (ar.Reading()) events.KeepFirst();
}

void StatisticsVillageSiegeHuntProgress::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsVillageSiegeHuntProgress");
  ar("id", id);
  ar("level", level);
}
void StatisticsVillageSiegeHunt::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsVillageSiegeHunt");
  ar("hunts", hunts.Stored());
}

void Statistics::Serialize(Archive& ar) {
  const int32_t version = ar.Version(8, "Statistics");
  SerializeHeader(ar);
  ar("meta", meta);
  ar("tutorial", tutorial);
  ar("random", random);
  ar("villageSiege", villageSiege);
  if (version >= 2) ar("quests", quests);
  if (version >= 3) ar("messageIds", messageIds);
  if (version >= 4) ar("freeGemsAd", freeGemsAd);
  if (version >= 5) ar("watchBoostForGems", watchBoostForGems);
  if (version >= 6) ar("timedEvents", timedEvents);
  if (version >= 7) ar("villageSiegeHunt", villageSiegeHunt);
  if (version >= 8) ar("gearShop", gearShop);
}

}  // namespace morvane::gamestate
