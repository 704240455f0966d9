#pragma once
// Heroes: summoned, levelled, fused, dismissed, equipped and sent into battle.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

template <int kVersion>  // both do the same, under two numbers
struct HeroUpgrade {
  std::string id;  // of the hero
  int32_t level = 0;
  double xpCost = 0;
  double valorCost = 0;
  double xpBalance = 0;  // afterwards
  double valorBalance = 0;

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("lv", level);
    ar("xpc", xpCost);
    ar("vac", valorCost);
    ar("xpb", xpBalance);
    ar("vab", valorBalance);
  }
  void Apply(GameDatabase& db) const {
    if (HeroData* hero = db.inventory.heroes.GetHero(id)) hero->level = level;
    db.inventory.currencies.SetCurrency(InventoryCurrencyType::XP, xpBalance);
    db.inventory.currencies.SetCurrency(InventoryCurrencyType::Valor, valorBalance);
  }
};
using HeroUpgradeTransaction = HeroUpgrade<1>;
using HeroUpgradeTransaction_v2 = HeroUpgrade<2>;

// Up to the third version an epic hero ended both streaks.
inline void UpdateSummonLuck(GameDatabase& db, const std::string& poolId, Rarity rarity, int32_t version) {
  const std::string common = poolId + "_Common";
  const std::string rare = poolId + "_Rare";
  if (rarity == Rarity::Common) UpdateRandomStates(db, {}, {common});
  if (rarity == Rarity::Rare) UpdateRandomStates(db, {common}, {rare});
  if (rarity != Rarity::Epic) return;
  if (version < 4) UpdateRandomStates(db, {common}, {});
  UpdateRandomStates(db, {rare}, {});
}

template <int32_t Version>
struct HeroSummon {
  std::string poolId;
  int32_t scrollCost = 0;
  int32_t gemCost = 0;
  int32_t heroDustCost = 0;  // since the fourth version
  std::vector<HeroData> heroes;
  std::vector<std::string> tutorialIds;  // noted as done

  void Serialize(Archive& ar) {
    ar("id", poolId);
    if (ar.IsJson()) ar("heroes", heroes);
    ar("sco", scrollCost);
    ar("gco", gemCost);
    if (Version >= 4) ar("hdco", heroDustCost);
    if (!ar.IsJson()) ar("heroes", heroes);
    ar("tut", tutorialIds);
  }
  void Apply(GameDatabase& db) const {
    if (scrollCost > 0) db.inventory.currencies.UseItem(InventoryItemType::SummoningScroll, scrollCost);
    if (gemCost > 0) UseGems(db, gemCost);
    if (heroDustCost > 0) db.inventory.currencies.UseItem(InventoryItemType::HeroDust, heroDustCost);
    for (const HeroData& hero : heroes) {
      db.inventory.heroes.SetHero(hero);
      UpdateSummonLuck(db, poolId, hero.rarity, Version);
    }
    for (const std::string& id : tutorialIds) db.statistics.tutorial.SetId(id);
  }
};
using HeroSummonTransaction_v3 = HeroSummon<3>;
using HeroSummonTransaction_v4 = HeroSummon<4>;

// The sacrifices make the target rarer. What was spent on them comes back in part.
struct HeroFusingTransaction {
  std::string targetId;
  std::vector<std::string> sacrificeIds;
  Shared<RewardsContainer> compensation;

  void SetCompensation(double xp, double xpBalance, double valor, double valorBalance) {
    compensation->AddReward(CurrencyBalance{InventoryCurrencyType::XP, xp, xpBalance});
    compensation->AddReward(CurrencyBalance{InventoryCurrencyType::Valor, valor, valorBalance});
  }
  void Serialize(Archive& ar) {
    ar("tid", targetId);
    ar("sids", sacrificeIds);
    ar("rew", compensation);
  }
  void Apply(GameDatabase& db) const {
    for (const std::string& id : sacrificeIds) db.inventory.heroes.RemoveHeroData(id);
    compensation->ApplyRewards(db, 1);
    if (HeroData* hero = db.inventory.heroes.GetHero(targetId)) {
      hero->rarity = static_cast<Rarity>(static_cast<int64_t>(hero->rarity) + 1);
    }
  }
};

struct HeroDismissTransaction {
  std::vector<std::string> dismissIds;
  Shared<RewardsContainer> compensation;

  void Serialize(Archive& ar) {
    ar("sids", dismissIds);
    ar("rew", compensation);
  }
  void Apply(GameDatabase& db) const {
    for (const std::string& id : dismissIds) db.inventory.heroes.RemoveHeroData(id);
    compensation->ApplyRewards(db, 3);
  }
};

// The formation in which the player last went into battle.
struct HeroFormationSet {
  std::vector<std::string> formationList;  // instance ids by slot

  HeroFormationSet() = default;
  explicit HeroFormationSet(std::vector<std::string> bySlot) : formationList(MarkEmptySlots(std::move(bySlot))) {}
  void Serialize(Archive& ar) { ar("fl", formationList); }
  void Apply(GameDatabase& db) const { db.inventory.heroes.lastFormation = formationList; }
};

// The kinds of hero that the player has owned.
struct HeroCollectionAdd {
  std::vector<std::string> heroList;

  HeroCollectionAdd() = default;
  explicit HeroCollectionAdd(std::vector<std::string> heroIds) : heroList(std::move(heroIds)) {
    std::erase(heroList, "");
  }
  void Serialize(Archive& ar) { ar("hl", heroList); }
  void Apply(GameDatabase& db) const {
    for (const std::string& id : heroList) db.inventory.heroes.AddToHeroCollection(id);
  }
};

// Takes the item off whoever wears it and puts it on the hero, or clears the slot.
struct HeroGearSetTransaction {
  std::string heroId;
  GearSlotType gearSlotType = GearSlotType::None;
  std::string gearId;  // empty: nothing is worn there

  void Serialize(Archive& ar) {
    ar("hid", heroId);
    ar("gid", gearId);
    ar("gst", gearSlotType);
  }
  void Apply(GameDatabase& db) const {
    HeroData* hero = db.inventory.heroes.GetHero(heroId);
    if (!gearId.empty()) db.inventory.heroes.RemoveGear(gearId);
    if (!hero) return;
    if (gearId.empty()) {
      hero->RemoveGear(gearSlotType);
    } else {
      hero->SetGear(gearSlotType, gearId);
    }
  }
};

// Heroes of games that began before version 0.17 may be below the rarity of their kind.
struct Migration_0_17_0_Transaction {
  struct Migration {
    std::string heroId;
    Rarity rarity = Rarity::Unknown;
    void Serialize(Archive& ar) {
      ar("hid", heroId);
      ar("rar", rarity);
    }
  };
  std::vector<Migration> migrations;

  void Serialize(Archive& ar) { ar("mig", migrations); }
  void Apply(GameDatabase& db) const {
    for (const Migration& entry : migrations) {
      if (HeroData* hero = db.inventory.heroes.GetHero(entry.heroId)) hero->rarity = entry.rarity;
    }
    db.statistics.tutorial.SetId("migration_0.17.0");
  }
};

}  // namespace morvane::gamestate
