#pragma once
// Gear: improved, taken apart and bought.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

struct GearUpgradeTransaction {
  std::string gearId;  // the item's instance id, here and below
  int32_t level = 0;
  Shared<CostsContainer> costs;

  void Serialize(Archive& ar) {
    ar("gid", gearId);
    ar("lv", level);
    ar("costs", costs);
  }
  void Apply(GameDatabase& db) const {
    if (GearData* gear = db.inventory.gear.GetGear(gearId)) gear->level = level;
    costs->ApplyCosts(db);
  }
};

struct GearRefineTransaction {
  std::string gearId;
  int32_t gemCost = 0;

  void Serialize(Archive& ar) {
    ar("gid", gearId);
    ar("coGems", gemCost);
  }
  void Apply(GameDatabase& db) const {
    if (GearData* gear = db.inventory.gear.GetGear(gearId)) gear->isRefined = true;
    UseGems(db, gemCost);
  }
};

struct GearEnchantTransaction {
  std::string gearId;
  int32_t gemCost = 0;
  bool isReroll = false;
  std::vector<GearEnchantmentData> enchantments;  // in place of the old ones

  void Serialize(Archive& ar) {
    ar("gid", gearId);
    ar("coGems", gemCost);
    ar("isRe", isReroll);
    ar("ench", enchantments);
  }
  void Apply(GameDatabase& db) const {
    if (GearData* gear = db.inventory.gear.GetGear(gearId)) gear->enchantments = enchantments;
    UseGems(db, gemCost);
  }
};

struct GearDismantleTransaction {
  std::vector<std::string> dismantleIds;
  Shared<RewardsContainer> compensation;

  void Serialize(Archive& ar) {
    ar("gids", dismantleIds);
    ar("rew", compensation);
  }
  void Apply(GameDatabase& db) const {
    for (const std::string& id : dismantleIds) {
      db.inventory.heroes.RemoveGear(id);
      db.inventory.gear.RemoveGear(id);
    }
    compensation->ApplyRewards(db, 5);
  }
};

struct GearShopRestockTransaction {
  int32_t timestamp = 0;  // unix seconds
  int32_t gemCost = 0;    // when the player did not want to wait
  std::vector<GearShopEntry> shopEntries;

  void Serialize(Archive& ar) {
    ar("time", timestamp);
    ar("co", gemCost);
    ar("entries", shopEntries);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.gearShop.RestockShop(timestamp, shopEntries);
    if (gemCost > 0) UseGems(db, gemCost);
  }
};

struct GearShopPurchaseTransaction {
  std::string itemId;  // of the shop's entry
  Shared<CostsContainer> costs;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("itemId", itemId);
    ar("costs", costs);
    ar("rewards", rewards);
  }
  void Apply(GameDatabase& db) const {
    if (GearShopEntry* entry = db.statistics.gearShop.GetItemPurchase(itemId)) CountOneMore(entry->purchaseCount);
    costs->ApplyCosts(db);
    rewards->ApplyRewards(db, 5);
  }
};

// New enchantments for items whose old ones no longer exist.
struct GearMigrationV2Transaction {
  struct MigrateData {
    std::string instanceId;
    std::vector<GearEnchantmentData> enchantments;
    void Serialize(Archive& ar) {
      ar.Version(1);
      ar("instanceId", instanceId);
      ar("enchantments", enchantments);
    }
  };
  std::vector<MigrateData> migrationList;

  void Serialize(Archive& ar) { ar("migrationList", migrationList); }
  void Apply(GameDatabase& db) const {
    db.statistics.tutorial.SetId("GearMigration_AttributeRework");
    for (const MigrateData& entry : migrationList) {
      if (GearData* gear = db.inventory.gear.GetGear(entry.instanceId)) gear->enchantments = entry.enchantments;
    }
  }
};

}  // namespace morvane::gamestate
