#include "gamestate/records/game_database.h"

#include "foundation/base/log.h"

namespace morvane::gamestate {

void UserData::ExchangePassword(SecretStore& secrets, const std::string& name) {
  if (password.empty()) {
    password = secrets.Read(name).value_or("");
  } else if (!secrets.Write(name, password)) {
    Logger("UserData").Error("The password could not be put into the secret store.");
  }
}
void UserData::Serialize(Archive& ar) {
  ar.Version(1, "UserData");
  ar("userId", userId);
  if (ar.Reading()) {
    ar("password", password);
  } else {
    std::string none;
    ar("password", none);
  }
}

void GameDatabase::SetSequenceToken(const std::optional<std::string>& token) {
  for (Partition* partition : std::initializer_list<Partition*>{&statistics, &locations, &inventory, &labyrinth}) {
    partition->sequenceToken = token;
  }
}
void GameDatabase::CorrectTimes(DateTime now) {
  const auto correct = [now](int32_t& time) {
    const DateTime stored = FromUnixtime(time);
    if (NotFarAhead(stored, now) != stored) time = std::max(1, ToUnixtime(now));
  };
  for (Location& location : locations.locations) {
    for (LocationDungeon& dungeon : location.dungeons) correct(dungeon.leaveTime);
  }
  inventory.currencies.energyTimestamps.ForEach(correct);
  correct(labyrinth.shop.timestamp);
  correct(statistics.gearShop.timestamp);
  correct(statistics.villageSiege.lastCollected);
  correct(statistics.freeGemsAd.lastWatched);
  correct(statistics.watchBoostForGems.lastReward);
  correct(statistics.meta.installDate);
  for (StatisticsTimedEventsEntry& event : statistics.timedEvents.events) {
    correct(event.startDate);
    correct(event.endDate);
  }
  for (GlobalBoostEntry& boost : inventory.globalBoosts.boosts) {
    const TimeSpan length = boost.EndTime() - boost.StartTime();
    correct(boost.start);
    boost.end = ToUnixtime(boost.StartTime() + length);
  }
}
void GameDatabase::Serialize(Archive& ar) {
  ar.Version(1, "TransactionDB");
  ar("user", user);
  ar("statistics", statistics);
  ar("locations", locations);
  ar("inventory", inventory);
  ar("labyrinth", labyrinth);
}

}  // namespace morvane::gamestate
