// What players do with heroes and gear, by their fingers.
#include "hero_view_test.h"

namespace morvane::views {
namespace {

struct HeroScreensTest : HeroViewTest {
  void BeginWithHeroes() {
    Begin();
    for (const char* type : {"warrior", "archer", "mage", "guardian", "support", "thief", "baker", "cupid"}) {
      Own(type, static_cast<int32_t>(3 + heroes->GetAvailableHeroes().size() * 2));
    }
  }
};

TEST_F(HeroScreensTest, LevelsAHero) {
  BeginWithHeroes();
  GiveMoney(5000);
  OwnGear("rusty_sword", 3);
  OwnGear("barrel_armor", 3);
  OpenHeroes();
  Look("heroes");
  Tap("hero_card.button#8");
  Look("hero");
  const HeroRef warrior = heroes->GetAvailableHeroes().front();
  ASSERT_EQ(warrior->heroId, "warrior");
  const int32_t level = warrior->level;
  Tap("hero.upgradeButton");
  EXPECT_EQ(warrior->level, level + 1);
  Tap("gear_panel.autoEquip");
  EXPECT_EQ(warrior->gear.size(), 2);
  Look("hero_dressed");
}

TEST_F(HeroScreensTest, AllCanBeSeen) {
  BeginWithHeroes();
  GiveMoney(5000);
  const HeroRef warrior = heroes->GetAvailableHeroes().front();
  const GearRef sword = OwnGear("rusty_sword", 3), refined = OwnGear("flame_sword", 25, true);
  for (const char* type : {"oak_barrel", "soup_pot", "curtain_ring", "nightcap", "star_wand"}) OwnGear(type, 7);
  Own("warrior", 1);
  const std::pair<const char*, std::function<void()>> screens[] = {
      {"hero_house", [] { OpenVillageHeroes(); }},
      {"hero_stats", [&] { OpenHeroStats(warrior); }},
      {"hero_library", [] { OpenHeroLibrary(); }},
      {"fusing", [] { OpenFusing(); }},
      {"hero_dismiss", [] { OpenHeroDismiss(); }},
      {"summon", [] { OpenSummon(); }},
      {"gear_detail", [&] { OpenGearDetail({.item = sword, .owner = warrior, .all = {sword, refined}}); }},
      {"gear_swap", [&] { OpenGearSwap(GearSlotType::Weapon, warrior); }},
      {"gear_inventory", [] { OpenGearInventory(); }},
      {"gear_upgrade", [&] { OpenGearUpgrade(sword); }},
      {"gear_refine", [&] { OpenGearRefine(sword); }},
      {"gear_enchant", [&] { OpenGearEnchant(refined); }},
      {"gear_dismantle", [] { OpenGearDismantle(); }},
      {"gear_dismantle_single", [&] { OpenGearDismantle(sword, nullptr); }},
      {"gear_shop_screen", [] { OpenGearShop(); }},
  };
  for (const auto& [name, open] : screens) {
    open();
    Look(name);
    EXPECT_EQ(TopScreen(), name);
    PressBack();
    Play(0.5f);
    EXPECT_EQ(TopScreen(), "");
  }
}

}  // namespace
}  // namespace morvane::views
