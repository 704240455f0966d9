// What players do with heroes and gear, by their fingers.
#include "hero_view_test.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/summon/summoning.h"
#include "ui/screens/loading_screen.h"
#include "views/common/cards/gear_card.h"
#include "views/common/cards/hero_card.h"
#include "views/common/return_records.h"

namespace morvane::views {
namespace {

struct HeroScreensTest : HeroViewTest {
  template <class Card>
  size_t Cards() {
    return Menu().GetCurrentScreen()->Object().AllBelow<Card>().size();
  }
  void BeginWithHeroes() {
    Begin();
    for (const char* type : {"warrior", "archer", "mage", "guardian", "support", "thief", "baker", "cupid"}) {
      Own(type, static_cast<int32_t>(3 + rules->heroes.GetAvailableHeroes().size() * 2));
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
  const HeroRef warrior = rules->heroes.GetAvailableHeroes().front();
  ASSERT_EQ(warrior->heroId, "warrior");
  const int32_t level = warrior->level;
  Tap("hero.upgradeButton");
  EXPECT_EQ(warrior->level, level + 1);
  Tap("hero.autoEquip");
  EXPECT_EQ(warrior->gear.size(), 2);
  Look("hero_dressed");
}

TEST_F(HeroScreensTest, AnItemGoesWithThePageBelowIt) {
  BeginWithHeroes();
  const HeroRef warrior = rules->heroes.GetAvailableHeroes().front();
  OpenHeroes();
  Play(0.5f);
  OpenHero(warrior, {warrior}, HeroScreenMode::Upgrade);
  Play(0.5f);
  OpenGearDetail({.item = OwnGear("rusty_sword", 3), .owner = warrior});
  Play(0.5f);
  Tap("hero.closeButton");
  Play(1);
  EXPECT_EQ(TopScreen(), "heroes");
  EXPECT_EQ(Menu().ScreenCount(), 1);
}

TEST_F(HeroScreensTest, AllCanBeSeen) {
  BeginWithHeroes();
  GiveMoney(5000);
  const HeroRef warrior = rules->heroes.GetAvailableHeroes().front();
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
      {"gear_detail",
       [&] {
         OpenGearDetail({.item = sword, .owner = warrior, .all = {sword, refined}});
       }},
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

TEST_F(HeroScreensTest, DismissesAllButTheLast) {
  Begin();
  for (int i = 0; i < 3; ++i) Own("warrior", 1 + i);
  OpenHeroDismiss();
  Play(0.5f);
  Tap("hero_dismiss.autoAssignBtn");
  Look("hero_dismiss_all");
  Tap("hero_dismiss.dismissBtn");
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 3);  // without heroes the dungeon stands still
  Tap("hero_card.button");
  Tap("hero_dismiss.dismissBtn");
  Play(0.5f);
  Look("hero_dismiss_question");  // two of them are trained
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 3);
  Tap("hero_dismiss_question.okButton");
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 1);
  EXPECT_EQ(db.Live().inventory.currencies.GetItem(InventoryItemType::HeroDust), 20);
  Play(0.5f);
  EXPECT_EQ(TopScreen(), "reward_screen");
  Look("hero_dismiss_reward");
}

TEST_F(HeroScreensTest, FusesTwoAlike) {
  Begin();
  const HeroRef strong = Own("warrior", 12);
  Own("warrior", 5);
  Own("mage", 5);
  OpenFusing();
  Play(0.5f);
  const auto isReady = [this] { return Part("fusing.fusingBtn").Get<StatefulButton>()->State(); };
  Tap("hero_card.button");
  Look("fusing_target");
  for (const bool isChosen : {true, false, true}) {
    Tap("hero_card.button#2");
    EXPECT_EQ(isReady(), isChosen);
    Play(0.5f);
  }
  Look("fusing_ready");
  Tap("fusing.fusingBtn");
  Look("fusing_question");
  Tap("fusing_question.fuseButton");
  Play(0.5f);
  EXPECT_EQ(strong->rarity, Rarity::CommonPlus);
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 2);
  Look("fusing_result");
  EXPECT_EQ(TopScreen(), "fusing_result");
  PressBack();
  Look("fusing_after");
  EXPECT_FALSE(isReady());
}

// A common hero ends at Rare+. From then on he can help others, and only then is he listed.
TEST_F(HeroScreensTest, GivesAwayWhoIsAsRareAsHeCanBe) {
  Begin();
  const HeroRef drummer = Own("drummer", 1, Rarity::RarePlus);
  for (const char* type : {"support", "warrior"}) Own(type, 1, Rarity::RarePlus);
  OpenFusing();
  Play(0.5f);
  EXPECT_EQ(Cards<HeroCard>(), 2);  // the drummer, and the place for the chosen hero
  Tap("hero_card.button");
  Tap("hero_card.button#2");
  Tap("hero_card.button#3");
  Tap("fusing.fusingBtn");
  Play(1);  // a second tap at once is ignored: nobody has read the question by then
  Tap("fusing_question.fuseButton");
  Play(0.5f);
  EXPECT_EQ(drummer->rarity, Rarity::Epic);
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 1);
}

TEST_F(HeroScreensTest, BuysAndEnchants) {
  BeginWithHeroes();
  GiveMoney(5000);
  OpenGearShop();
  Play(0.5f);
  Tap("gear_offer.button");
  Look("gear_shop_item");
  EXPECT_EQ(rules->gear.All().size(), 0);
  Tap("gear_shop_item.purchaseBtn");
  Play(1);
  EXPECT_EQ(rules->gear.All().size(), 1);
  PressBack();
  Play(1);
  Look("gear_shop_sold");

  const GearRef sword = OwnGear("flame_sword", 25, true);
  Menu().PopAllScreens();
  Play(1);
  OpenGearEnchant(sword);
  Play(0.5f);
  Tap("gear_enchant.enchantBtn");
  Look("gear_enchant_result");
  ASSERT_EQ(TopScreen(), "gear_enchant_result");
  EXPECT_TRUE(sword->IsEnchanted());
  const int32_t gems = db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems);
  Tap("gear_enchant_result.enchantBtn");
  Look("gear_enchant_again");
  EXPECT_EQ(db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), gems - 30);
}

TEST_F(HeroScreensTest, Summons) {
  Begin();
  GiveMoney(3);
  OpenSummon();
  Play(0.5f);
  Tap("summon_card.summonScrollBtn");
  Play(1);
  ASSERT_EQ(ui->lifecycle.State(), SceneMapping::Summoning);
  for (int i = 1; i <= 4; ++i) {
    Play(1.4f);
    Shot("summoning_" + std::to_string(i));
  }
  Play(2);
  Shot("summoning_revealed");
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 1);
  Tap("summoning_v2.spawnAnotherScrollsBtn");
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), 2);
  Play(1.5f);
  Shot("summoning_another");
}

TEST_F(HeroScreensTest, WithNothingYet) {
  Begin();
  const std::pair<const char*, void (*)()> screens[] = {
      {"heroes", [] { OpenHeroes(); }},
      {"fusing", [] { OpenFusing(); }},
      {"hero_dismiss", [] { OpenHeroDismiss(); }},
      {"gear_inventory", [] { OpenGearInventory(); }},
      {"gear_dismantle", [] { OpenGearDismantle(); }},
      {"summon", [] { OpenSummon(); }},
  };
  for (const auto& [name, open] : screens) {
    open();
    Look(std::string(name) + "_empty");
    PressBack();
    Play(0.5f);
  }
  OpenSummon();
  Play(0.5f);
  Tap("summon_card.infoButton");
  Look("summon_chances");
  Play(8);
  Tap("summon_card.summonGemBtn");
  Look("summon_refused");
  EXPECT_TRUE(rules->heroes.GetAvailableHeroes().empty());
}

TEST_F(HeroScreensTest, LibraryShowsEveryKind) {
  BeginWithHeroes();
  OpenHeroLibrary();
  Play(0.5f);
  Tap("library_card.button#2");
  Look("hero_view");
  EXPECT_EQ(TopScreen(), "hero");
  Tap("hero.next");
  Look("hero_view_next");
  PressBack();
  Play(0.5f);
  Tap("library_class.heroCardInfoButton");
  Look("class_info");
  EXPECT_EQ(TopScreen(), "warrior_info");
}

// The player paid elsewhere while the curtain fell: nobody comes, and the screen goes on.
TEST_F(HeroScreensTest, SurvivesAFailedSummon) {
  Begin();
  GiveMoney(1);
  OpenSummon();
  Play(0.5f);
  Tap("summon_card.summonScrollBtn");
  const auto& pool = *ui->lifecycle.Config().Get<SummoningConfig>().defaultPoolConfig;
  while (SummonHeroX1(rules->heroes, pool, SummonType::Scroll, random)) continue;
  const size_t count = rules->heroes.GetAvailableHeroes().size();
  Play(1);
  EXPECT_EQ(TopScreen(), "summon");
  EXPECT_FALSE(LoadingScreenContext::BlocksInput());
  GiveMoney(1);
  Play(3);  // until the notice has gone
  Tap("summon_card.summonScrollBtn");
  Play(1);
  EXPECT_EQ(rules->heroes.GetAvailableHeroes().size(), count + 1);
}

// A roster of months: long names, large numbers, and lists that must not make anybody wait.
TEST_F(HeroScreensTest, CarriesALargeRoster) {
  Begin();
  GiveMoney(2000000000);
  RewardsContainer gift;
  const auto& types = rules->heroes.characters.characterConfigList;
  for (int i = 0; i < 300; ++i) { gift.AddReward(*Hero(types[i % types.size()]->heroId, 50, Rarity::EpicPlus)); }
  const auto& items = rules->gear.config.gearItemConfig;
  for (int i = 0; i < 600; ++i) gift.AddReward(*Item(items[i % items.size()]->name, 30, true));
  Give(gift);
  const HeroRef lead = rules->heroes.GetOrderedHeroList().front();
  AutoEquip(rules->gear, *lead);
  OpenHeroes();
  EXPECT_GT(Cards<HeroCard>(), 20);  // as many as can be seen
  EXPECT_LT(Cards<HeroCard>(), 60);
  Look("heroes_full");
  OpenHero(lead, rules->heroes.GetOrderedHeroList(), HeroScreenMode::Upgrade);
  Look("hero_full");
  OpenHeroStats(lead);
  Look("hero_stats_full");
  OpenGearInventory();
  EXPECT_GT(Cards<GearCard>(), 20);
  EXPECT_LT(Cards<GearCard>(), 60);
  Look("gear_inventory_full");
  OpenGearSwap(GearSlotType::Weapon, lead);
  Tap("gear_candidate.button");
  Look("gear_swap_full");
}

// One after the other, the best last. Without a pool there is no other one to be had.
TEST_F(HeroScreensTest, RevealsManyAndReturns) {
  Begin();
  records.StoreConfig(SummonContextConfig{.returnScene = SceneMapping::Boot,
                                          .type = SummonType::AncientCoin,
                                          .heroes = {Hero("baker", 1), Hero("cupid", 1)}});
  ui->lifecycle.SwitchState(SceneMapping::Summoning);
  Play(2);
  PressBack();  // skips
  Play(0.2f);
  Shot("summoning_skipped");
  Play(1.5f);
  Shot("summoning_rare");
  Tap("summoning_v2.nextBtn");
  Shot("summoning_epic_flash");
  Play(2);
  Shot("summoning_epic");
  Tap("summoning_v2.claimBtn");
  Play(1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Boot);
}

}  // namespace
}  // namespace morvane::views
