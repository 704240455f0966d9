#pragma once
// A small game with heroes and gear, ready to play:
//
//   HeroGame game;
//   const HeroRef hero = game.AddHero(game.squire, 3);
//   game.Give({.itemRewards = {{InventoryItemType::Gold, 100}}});
#include "../../gamestate/running_game.h"
#include "foundation/content/random_streak.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/progress.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/shop/gear_shop_config.h"

namespace morvane::rules {

// How often a chance that grows with every failure succeeds in the long run.
inline double NominalChance(const PseudoRandomBoolFn& chance) {
  double meanLength = 0;  // from one success to the next
  double unlucky = 1;
  for (int counter = 1; unlucky > 1e-9; ++counter) {
    meanLength += unlucky;
    unlucky *= std::max(0.0, 1 - chance.CalculateChance(counter));
  }
  return 1 / meanLength;
}

// What designers would write.
struct HeroContent {
  HeroContent() {
    DefineHero(squire, "squire", HeroClassType::Warrior, Rarity::Common);
    DefineHero(drummer, "drummer", HeroClassType::Warrior, Rarity::Common);
    DefineHero(witch, "witch", HeroClassType::Mage, Rarity::Rare);
    DefineHero(dragon, "dragon", HeroClassType::Mage, Rarity::Epic);

    for (auto rarity = Rarity::Common; rarity <= Rarity::EpicPlus; rarity = static_cast<Rarity>(int(rarity) + 1)) {
      HeroRarityConfig& config = tables.rarities.emplace_back();
      config.baseRarity = rarity;
      config.maximumRarity = rarity == Rarity::Common ? Rarity::RarePlus : Rarity::EpicPlus;
      config.maxLevel = 20;
    }
    const EnumNames names = NamesOf(HeroAttributeType::Unknown);
    for (int i = 1; i < names.count; ++i) tables.attributes.emplace_back().type = HeroAttributeType(names.ValueAt(i));

    management.heroUpgradeXpCostFn = {.baseValue = 10.9, .growth = 10};  // 20, 30, ... from level 1
    management.heroUpgradeValorCostFn = {.type = BalancingBaseFnType::Const, .baseValue = 5};
    management.heroMilestoneList = {3, 10};
    management.heroDismissConfig.dustPerCommonHero = 7;

    for (const GearRarity rarity : {GearRarity::Crude, GearRarity::Common, GearRarity::Rare, GearRarity::Epic}) {
      GearRarityConfig& config = gear.gearRarityConfig.emplace_back();
      config.rarity = rarity;
      config.maxLevel = 3;
      config.maxLevelRefined = 5;
      config.enchantmentUnlockCost = 10;
      config.enchantmentRerollCost = 4;
      config.refinementCost = 20;
      config.dismantleMaterialGain = 6;
      config.shopGoldCost = 100;
      config.shopGemCost = 25;
      config.upgradeCostGold = {.type = BalancingBaseFnType::Const, .baseValue = 3};
      config.upgradeCostMaterial = {.baseValue = 5, .growth = 5};  // 10, 15, ... from level 1
    }
    gear.dismantleInvestedCurrencyRatio = 0.5f;
    gear.gearEnchantmentConfig = {{HeroAttributeType::Dodge, 0.1, 0.5, 4}};

    config.Add(characters);
    config.Add(tables);
    config.Add(management);
    config.Add(gear);
    config.Add(shop);
  }
  HeroContent(const HeroContent&) = delete;

  // An item whose power is `strength` at level 1 and 1 more with each level.
  const GearItemConfig& DefineGear(const std::string& id, GearSlotType slot, GearRarity rarity, double strength) {
    auto item = std::make_unique<GearItemConfig>();
    item->id = id;
    item->slot = slot;
    item->rarity = rarity;
    item->classRestriction = HeroClassType::Warrior;
    item->weightRestriction = GearWeightType::Heavy;
    item->balancing = {{HeroAttributeType::Strength, {.levelOffset = 1, .baseValue = strength, .growth = 1}}};
    gear.gearItemConfig.push_back(item.get());
    return *items.emplace_back(std::move(item));
  }

  HeroConfig squire, drummer, witch, dragon;
  Characters characters;
  HeroTables tables;
  HeroManagementConfig management;
  GearMainConfig gear;
  GearShopConfig shop;
  MainConfig config;
  std::vector<std::unique_ptr<GearItemConfig>> items;

 private:
  void DefineHero(HeroConfig& hero, const char* id, HeroClassType heroClass, Rarity rarity) {
    hero.heroId = id;
    hero.classType = heroClass;
    hero.baseRarity = rarity;
    hero.balancing.maxHp = {{}, 100, 1000, {}};
    characters.characterConfigList.push_back(&hero);
  }
};

struct HeroGame : HeroContent {
  HeroGame() { Apply(InitGameTransaction{.installDate = 1, .installVersion = "1.0.0"}); }

  void Apply(Transaction transaction) {
    if (!db.ApplyTransaction(std::move(transaction))) throw std::runtime_error("refused");
  }
  void Give(RewardsContainer rewards) { Apply(TutorialSetIdWithRewardTransaction_v2{"gift", "", rewards}); }
  void GiveItem(InventoryItemType type, int32_t amount) { Give({.itemRewards = {{type, amount}}}); }
  void GiveGems(int32_t amount) { Give({.hardCurrencyRewards = {{HardCurrencyType::Gems, amount}}}); }
  void SetCurrency(InventoryCurrencyType type, double balance) { Give({.currencyRewards = {{type, 0, balance}}}); }

  HeroRef AddHero(const HeroConfig& type, int32_t level = 1) { return AddHero(type, level, type.baseRarity); }
  HeroRef AddHero(const HeroConfig& type, int32_t level, Rarity rarity) {
    const HeroData hero(random.Guid(), type.heroId, level, rarity);
    Give({.heroRewards = {hero}});
    return Live().inventory.heroes.heroes.Share(hero.id);
  }
  GearRef AddGear(const GearItemConfig& type, int32_t level = 1, bool refined = false) {
    const GearData item = type.GenerateGearData(random, level, refined);
    Give({.gearRewards = {item}});
    return Live().inventory.gear.gearDataList.Share(item.instanceId);
  }
  void Unlock(const std::string& dungeonId) { Apply(DungeonUnlockTransaction_v2{"location_01", dungeonId, 0, 1}); }

  const GameDatabase& Live() const { return db.Live(); }
  int32_t Item(InventoryItemType type) const { return Live().inventory.currencies.GetItem(type); }
  int32_t Gems() const { return Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems); }
  double Currency(InventoryCurrencyType type) const { return Live().inventory.currencies.GetCurrency(type); }
  void BreakDisk() { files.failAt = files.steps; }

  Random random{1};
  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  RunningGame running{files, secrets};
  TransactionDBManager& db = running.db;
  GearManager gearManager{config, db};
  HeroManager heroes{config, gearManager};
};

}  // namespace morvane::rules
