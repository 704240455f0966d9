// Heroes and gear on cards.
#include "view_test.h"
#include "views/common/cards/gear_card.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {
namespace {

struct CardsTest : ViewTest {
  HeroCard& ShowHero(glm::vec2 at, const HeroRef& hero, const char* card = "hero_card") {
    HeroCard& shown = Show<HeroCard>(card, at);
    shown.OnShow(hero);
    return shown;
  }
};

TEST_F(CardsTest, HeroesInAllStates) {
  Begin();
  float x = 62;
  for (const char* type : {"support", "archer", "guardian", "mage", "warrior"}) {
    ShowHero({x, 90}, Hero(type, 12));
    x += 104;
  }
  ShowHero({62, 230}, Hero("archer", 25, Rarity::CommonPlus));
  ShowHero({166, 230}, Hero("thief", 31, Rarity::RarePlus));
  ShowHero({270, 230}, Hero("mage", 50, Rarity::EpicPlus));
  ShowHero({374, 230}, Hero("rat", 3));
  ShowHero({478, 230}, Hero("rat_king", 100));

  const HeroRef mage = Hero("mage", 12);
  ShowHero({62, 370}, mage).SetDisplayModeSelected();
  HeroCard& locked = ShowHero({166, 370}, mage);
  locked.SetDisplayModeLocked();
  ShowHero({270, 370}, mage).SetDisplayModeAssigned(true, 2);
  ShowHero({374, 370}, mage).SetDisplayModeNotAvailable();
  ShowHero({478, 370}, mage).SetFormationStar(true);

  ShowHero({62, 510}, mage).SetBadge(true);
  ShowHero({166, 510}, mage).SetNewMark(true);
  ShowHero({270, 510}, mage).SetSupportHero(true);
  Show<HeroCard>("hero_card", {374, 510}).OnShow(content.Find<HeroConfig>("thief"));
  HeroCard& empty = Show<HeroCard>("hero_card", {478, 510});
  empty.SetDefaultPortrait();
  empty.SetDetailsActive(false);

  const HeroRef warrior = Hero("warrior", 24);
  const std::vector<HeroStateData> wounded = {{warrior->id, 0.4f, 6}}, dead = {{warrior->id, 0, 0}};
  ShowHero({62, 650}, warrior, "wounded_hero_card").SetHealthState(wounded);
  ShowHero({166, 650}, warrior, "wounded_hero_card").SetHealthStateWithHealPreview(wounded, 0.3f);
  ShowHero({270, 650}, warrior, "wounded_hero_card").SetHealthState(dead);
  ShowHero({374, 650}, mage, "wounded_hero_card").SetHealthState({});
  Play(0.1f);
  Shot("hero_cards");
  EXPECT_TRUE(locked.Object().FindBelow("lockedOverlay")->IsActiveInTree());
}

// What a card showed before it went to the pool is forgotten.
TEST_F(CardsTest, BeginsAnewFromThePool) {
  Begin();
  const TemplateRef<HeroCard> which = Which<HeroCard>("hero_card");
  HeroCard& card = ui->pools.GetTypedObject(which, Board());
  int clicks = 0;
  const Connection clicked = card.Clicked.Connect([&](HeroCard&, const HeroRef&) { ++clicks; });
  const HeroRef mage = Hero("mage", 3);
  card.OnShow(mage);
  card.OnShow(mage);
  card.SetNewMark(true);
  card.SetBadge(true);
  EXPECT_FALSE(Part("hero_card.newMark").IsActive());
  card.SetHealthState({{mage->id, 0, 0}});
  EXPECT_TRUE(Part("hero_card.deadOverlay").IsActive());
  Play(0.04f);
  Tap("hero_card.button");
  EXPECT_EQ(clicks, 1);
  card.OnHide();
  card.Release();
  ASSERT_EQ(&ui->pools.GetTypedObject(which, Board()), &card);
  EXPECT_FALSE(Part("hero_card.deadOverlay").IsActive());
  EXPECT_FALSE(Part("hero_card.exclamationMark").IsActive());
}

TEST_F(CardsTest, OnlyThoseThatLeadSomewhereAnswerToAFinger) {
  Begin();
  HeroCard& hero = ShowHero({100, 100}, Hero("mage", 3));
  GearCard& item = Show<GearCard>("gear_card", {300, 100});
  item.OnShow(Item("pearl_ring"));
  const auto sinks = [this](const char* card) {
    const SceneObject& button = Part(card);
    engine.input.Press(0, button.Get<Widget>()->ScreenPosition());
    Play(0.1f);
    const bool isHeld = button.Get<StatefulButton>()->IsHeld();
    engine.input.Lift(0, button.Get<Widget>()->ScreenPosition());
    Play(0.1f);
    return isHeld;
  };
  Play(0.1f);
  EXPECT_FALSE(sinks("hero_card.button") || sinks("gear_card.button"));
  const Connection heroes = hero.Clicked.Connect([](HeroCard&, const HeroRef&) {});
  const Connection items = item.Clicked.Connect([](const GearRef&) {});
  Play(0.1f);
  EXPECT_TRUE(sinks("hero_card.button") && sinks("gear_card.button"));
}

TEST_F(CardsTest, Gear) {
  Begin();
  float x = 62;
  for (const char* type : {"wooden_spoon", "barrel_armor", "feather_hat", "pearl_ring", "dragon_sword"}) {
    Show<GearCard>("gear_card", {x, 90}).OnShow(Item(type, 7));
    Show<GearCard>("gear_card", {x, 220}).OnShow(Item(type, 17, true));
    x += 104;
  }
  GearData enchanted = *Item("dragon_sword", 30, true);
  enchanted.enchantments = {{HeroAttributeType::Strength, 3, 2}};
  const GearRef sword = std::make_shared<GearData>(enchanted);
  GearCard& card = Show<GearCard>("gear_card", {62, 350});
  card.OnShow(sword);
  card.ShowMaxLevel(true);
  GearCard& offer = Show<GearCard>("gear_card", {166, 350});
  offer.OnShow(Item("feather_hat"));
  offer.SetTopBanner(GearCard::TopBannerMode::StockMode);
  offer.SetStock(1, 1);
  GearCard& chosen = Show<GearCard>("gear_card", {270, 350});
  chosen.OnShow(Item("pearl_ring"));
  chosen.SetSelected(true);
  GearCard& locked = Show<GearCard>("gear_card", {374, 350});
  locked.OnShow(Item("barrel_armor"));
  locked.SetLocked(true);
  Play(0.1f);
  Shot("gear_cards");
  const Label& stock = *offer.Object().FindBelow("stockText")->Get<Label>();
  EXPECT_TRUE(stock.Object().IsActiveInTree());
  EXPECT_EQ(stock.Text(), "×1");
}

}  // namespace
}  // namespace morvane::views
