#pragma once
// A run through a labyrinth, from floor to floor and node to node, and the shop of all labyrinths.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

// ---- the run

struct LabyrinthInitializeTransaction {
  std::string labyrinthId;
  int32_t timestamp = 0;  // unix seconds

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("time", timestamp);
  }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ResetLabyrinth(labyrinthId, timestamp)) run->hasStarted = true;
  }
};

// How strong the player's heroes are when the run begins.
struct LabyrinthDifficultyRatingSet {
  std::string labyrinthId;
  float averageLevel = 0;
  float averageBaseRarity = 0;
  float averageFusionRarity = 0;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("lv", averageLevel);
    ar("ra", averageBaseRarity);
    ar("fu", averageFusionRarity);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    run->heroRating = {averageLevel, averageBaseRarity, averageFusionRarity};
  }
};

struct LabyrinthInitializeFloorTransaction {
  std::string labyrinthId;
  std::string nodeId;  // where the player begins
  int32_t floorNumber = 0;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("nid", nodeId);
    ar("fn", floorNumber);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    LabyrinthFloor& floor = run->floor;
    floor = {};
    floor.floorNumber = floorNumber;
    floor.SetVisited(nodeId);
    floor.initialized = true;
  }
};

struct LabyrinthHeroHealthSetTransaction {
  std::string labyrinthId;
  std::vector<HeroStateData> healthInfo;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("hi", healthInfo);
  }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) run->SetHealthInfos(healthInfo);
  }
};

// The formation in which the player last went into a battle of this run.
struct LabyrinthHeroFormationSet {
  std::string labyrinthId;
  std::vector<std::string> formationList;  // instance ids by slot

  LabyrinthHeroFormationSet() = default;
  LabyrinthHeroFormationSet(std::string id, std::vector<std::string> bySlot)
      : labyrinthId(std::move(id)), formationList(MarkEmptySlots(std::move(bySlot))) {}
  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("fl", formationList);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    run->inventory.heroes.lastFormation = formationList;
  }
};

struct LabyrinthUsePhoenixAshTransaction {
  std::string labyrinthId;
  std::vector<HeroStateData> heroStates;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("hl", heroStates);
  }
  void Apply(GameDatabase& db) const {
    db.inventory.currencies.UseItem(InventoryItemType::PhoenixAsh, 1);
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) run->SetHealthInfos(heroStates);
  }
};

struct LabyrinthUseSpyGlassTransaction {
  std::string labyrinthId;

  void Serialize(Archive& ar) { ar("id", labyrinthId); }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) run->floor.usedSpyGlass = true;
    db.inventory.currencies.UseItem(InventoryItemType::SpyGlass, 1);
  }
};

// ---- the nodes of a floor

struct LabyrinthNodeSelectTransaction {
  std::string labyrinthId;
  std::string nodeId;

  void Serialize(Archive& ar) {
    ar("lid", labyrinthId);
    ar("nid", nodeId);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    LabyrinthFloor& floor = run->floor;
    floor.SetVisited(nodeId);
    floor.currentNodeState = LabyrinthFloor::NodeState::PathSelected;
  }
};

// Who fights there, drawn once.
struct LabyrinthNodeInfoSetBattleTransaction {
  std::string labyrinthId;
  std::string nodeId;
  std::vector<BattleEnemyWave> waves;

  void Serialize(Archive& ar) {
    ar("lid", labyrinthId);
    ar("nid", nodeId);
    ar("waves", waves);
  }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) run->floor.GetNode(nodeId).waves = waves;
  }
};

// What is offered there, drawn once.
struct LabyrinthNodeInfoSetArtifactsTransaction {
  std::string labyrinthId;
  std::string nodeId;
  std::vector<std::string> artifacts;

  void Serialize(Archive& ar) {
    ar("lid", labyrinthId);
    ar("nid", nodeId);
    ar("art", artifacts);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    run->floor.GetNode(nodeId).artifacts = artifacts;
  }
};

// Made before the battle, applied when it is won.
struct LabyrinthNodeCurrentClearBattleTransaction {
  std::string labyrinthId;
  std::string nodeId;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("lid", labyrinthId);
    ar("nid", nodeId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) {
      run->floor.currentNodeState = LabyrinthFloor::NodeState::BattleCleared;
    }
    rewards->ApplyRewards(db, 4);
  }
};

template <int32_t Version>
struct LabyrinthNodeSelectAndClaimReward {
  std::string trackingContext;  // since the second version
  std::string labyrinthId;
  std::string nodeId;
  std::vector<HeroStateData> healthInfo;
  Shared<LabyrinthRewardsContainer> labyrinthRewardContainer;  // what stays in this run
  Shared<RewardsContainer> rewardContainer;

  LabyrinthNodeSelectAndClaimReward() = default;
  LabyrinthNodeSelectAndClaimReward(std::string context, std::string labyrinth, std::string node)
      : trackingContext(std::move(context)), labyrinthId(std::move(labyrinth)), nodeId(std::move(node)) {
    labyrinthRewardContainer->id = labyrinthId;
  }
  void Serialize(Archive& ar) {
    if (Version >= 2) ar("track", trackingContext);
    ar("lid", labyrinthId);
    ar("nid", nodeId);
    ar("hi", healthInfo);
    ar("lrew", labyrinthRewardContainer);
    ar("rew", rewardContainer);
  }
  void Apply(GameDatabase& db) const {
    if (LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId)) {
      run->floor.SetVisited(nodeId);
      run->floor.currentNodeState = LabyrinthFloor::NodeState::RewardClaimed;
      run->SetHealthInfos(healthInfo);
    }
    labyrinthRewardContainer->ApplyRewards(db);
    rewardContainer->ApplyRewards(db, Version >= 2 ? 5 : 4);
  }
};
using LabyrinthNodeSelectAndClaimRewardTransaction = LabyrinthNodeSelectAndClaimReward<1>;
using LabyrinthNodeSelectAndClaimRewardTransaction_v2 = LabyrinthNodeSelectAndClaimReward<2>;

// ---- the shop

struct LabyrinthShopResetTransaction {
  int32_t timestamp = 0;  // unix seconds
  int32_t gemCost = 0;    // when the player did not want to wait

  void Serialize(Archive& ar) {
    ar("time", timestamp);
    ar("co", gemCost);
  }
  void Apply(GameDatabase& db) const {
    db.labyrinth.ResetShop(timestamp);
    db.labyrinth.shop.initialized = true;
    if (gemCost > 0) UseGems(db, gemCost);
  }
};

// The heroes stay with the player when the run is over.
struct LabyrinthShopPurchaseHeroWithAncientCoinTransaction {
  std::string itemId;
  int32_t ancientCoinCost = 0;
  std::vector<HeroData> heroes;

  void Serialize(Archive& ar) {
    ar("id", itemId);
    ar("her", heroes);
    ar("aco", ancientCoinCost);
  }
  void Apply(GameDatabase& db) const {
    CountOneMore(db.labyrinth.shop.GetItemPurchase(itemId).purchaseCount);
    if (ancientCoinCost > 0) db.inventory.currencies.UseItem(InventoryItemType::AncientCoin, ancientCoinCost);
    for (const HeroData& hero : heroes) db.inventory.heroes.SetHero(hero);
  }
};

struct LabyrinthShopPurchaseRewardWithGemsTransaction {
  std::string itemId;
  int32_t gemCost = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("id", itemId);
    ar("co", gemCost);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    CountOneMore(db.labyrinth.shop.GetItemPurchase(itemId).purchaseCount);
    if (gemCost > 0) UseGems(db, gemCost);
    rewards->ApplyRewards(db, 4);
  }
};

}  // namespace morvane::gamestate
