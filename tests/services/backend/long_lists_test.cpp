// What a player does to a thousand things at once still fits into datagrams.
#include "../../rules/heroes/hero_game.h"
#include "connection_test.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/migrations.h"
#include "rules/heroes/roster/hero_dismissal.h"

namespace morvane::services {
namespace {

using LongListsTest = ConnectionTest;

TEST_F(LongListsTest, ReachTheServer) {
  HeroGame authored;
  const GearItemConfig& sword = authored.DefineGear("sword", GearSlotType::Weapon, GearRarity::Crude, 10);
  Start();
  GearManager gear(authored.config, game->db);
  HeroManager heroes(authored.config, gear);
  std::vector<GearRef> items;
  HeroList squires;
  for (int round = 0; round < 40; ++round) {
    RewardsContainer gift;
    for (int i = 0; i < 25; ++i) {
      GearData item = sword.GenerateGearData(authored.random);
      item.enchantments = {{HeroAttributeType::Dodge, 0.0145, 99}};
      gift.AddReward(item);
      gift.AddReward(HeroData{authored.random.Guid(), "squire", 1, Rarity::Common});
      items.push_back(std::make_shared<GearData>(item));
      squires.push_back(std::make_shared<HeroData>(gift.heroRewards.back()));
    }
    ASSERT_TRUE(game->db.ApplyTransaction(ClaimQuestRewardTransaction_v3{std::to_string(round), "", gift}));
  }

  // The disk fails after the first parts.
  files.failAt = files.steps + 3;
  ASSERT_FALSE(GearMigration_v0_29_0::DoMigration(game->db));
  files.failAt = -1;
  ASSERT_TRUE(game->db.Live().statistics.tutorial.ContainsId("GearMigration_AttributeRework"));
  ASSERT_TRUE(GearMigration_v0_29_0::ShouldMigrate(game->db.Live()));
  ASSERT_TRUE(GearMigration_v0_29_0::DoMigration(game->db));
  EXPECT_FALSE(GearMigration_v0_29_0::ShouldMigrate(game->db.Live()));
  for (const GearRef& item : items) ASSERT_EQ(gear.Find(item->instanceId)->data->enchantments.at(0).step, 4);
  const auto material = DismantleGear(gear, items), dust = DismissHeroes(heroes, squires);
  ASSERT_TRUE(material && dust);
  const Inventory& left = game->db.Live().inventory;
  EXPECT_EQ(left.gear.gearDataList.size() + left.heroes.heroes.size(), 0);
  EXPECT_EQ(left.currencies.GetItem(InventoryItemType::UpgradeMaterial), material->itemRewards.at(0).amount);
  EXPECT_EQ(left.currencies.GetItem(InventoryItemType::HeroDust), dust->itemRewards.at(0).amount);
  EXPECT_TRUE(PlayUntilSynced());
}

}  // namespace
}  // namespace morvane::services
