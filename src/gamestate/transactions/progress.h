#pragma once
// The new game, and what the player does once: tutorials, quests, messages from the studio.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

struct InitGameTransaction {
  int32_t installDate = 0;  // unix seconds
  std::string installVersion;
  std::string abGroup;
  std::string mvid;  // the id of this installation
  std::string platform;
  double startingCash = 0;  // not stored: LIVE is saved as soon as it is applied

  void Serialize(Archive& ar) {
    ar("id", installDate);
    ar("iv", installVersion);
    ar("ab", abGroup);
    ar("mv", mvid);
    ar("pl", platform);
    if (ar.IsJson()) ar("sc", startingCash);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.meta = {installVersion, abGroup, platform, mvid, installDate};
    db.inventory.currencies.AddItem(InventoryItemType::SummoningScroll, 1);

    LocationDungeon& dungeon = db.locations.GetDungeon("location_01", "dungeon_01");
    dungeon.SetLeaveTime(installDate);
    dungeon.SetCurrency(DungeonCurrencyType::MainCurrency, startingCash);
    dungeon.GetArea("area_01").battleLevel = -1;

    db.statistics.villageSiege.SetLastCollected(installDate);
    db.statistics.villageSiege.SetProgress(1, 0);
  }
};

// Tutorials, and other steps that are taken once.
struct TutorialSetIdTransaction {
  std::string tutorialId;

  void Serialize(Archive& ar) { ar("id", tutorialId); }
  void Apply(GameDatabase& db) const { db.statistics.tutorial.SetId(tutorialId); }
};

template <int32_t Version>
struct TutorialSetIdWithReward {
  std::string tutorialId;
  std::string trackingId = "tutorialReward";  // since the second version
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("id", tutorialId);
    if (Version >= 2) ar("track", trackingId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.tutorial.SetId(tutorialId);
    rewards->ApplyRewards(db, Version >= 2 ? 5 : 1);
  }
};
using TutorialSetIdWithRewardTransaction = TutorialSetIdWithReward<1>;
using TutorialSetIdWithRewardTransaction_v2 = TutorialSetIdWithReward<2>;

template <int32_t RewardRule>
struct ClaimQuestReward {
  std::string id;  // of the quest
  std::string trackingId;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("tid", trackingId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.quests.GetQuest(id).claimed = true;
    rewards->ApplyRewards(db, RewardRule);
  }
};
using ClaimQuestRewardTransaction = ClaimQuestReward<1>;
using ClaimQuestRewardTransaction_v2 = ClaimQuestReward<2>;
using ClaimQuestRewardTransaction_v3 = ClaimQuestReward<5>;

// Each message gives its rewards once, and its heroes whenever it is opened.
template <int32_t Version>
struct AdminMessageOpened {
  std::string messageId;
  Shared<RewardsContainer> rewards;
  std::vector<HeroData> heroes;  // since the second version

  void Serialize(Archive& ar) {
    ar("mid", messageId);
    ar("rew", rewards);
    if (Version >= 2) ar("heroes", heroes);
  }
  void Apply(GameDatabase& db) const {
    if (!db.statistics.messageIds.ContainsId(messageId)) {
      db.statistics.messageIds.SetId(messageId);
      rewards->ApplyRewards(db, Version);
    }
    for (const HeroData& hero : heroes) db.inventory.heroes.SetHero(hero);
  }
};
using AdminMessageTransaction = AdminMessageOpened<1>;
using AdminMessageTransaction_v2 = AdminMessageOpened<2>;

}  // namespace morvane::gamestate
