// Heroes and gear on cards.
#include "view_test.h"
#include "views/common/gear_card.h"
#include "views/common/hero_card.h"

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
  for (const char* type : {"sample_support", "sample_archer", "sample_guardian", "sample_mage", "sample_warrior"}) {
    ShowHero({x, 90}, Hero(type, 12));
    x += 104;
  }
  ShowHero({62, 230}, Hero("sample_archer", 25, Rarity::CommonPlus));
  ShowHero({166, 230}, Hero("sample_thief", 31, Rarity::RarePlus));
  ShowHero({270, 230}, Hero("sample_mage", 50, Rarity::EpicPlus));
  ShowHero({374, 230}, Hero("sample_rat", 3));
  ShowHero({478, 230}, Hero("sample_king", 100));

  const HeroRef mage = Hero("sample_mage", 12);
  ShowHero({62, 370}, mage).SetDisplayModeSelected();
  ShowHero({166, 370}, mage).SetDisplayModeLocked();
  ShowHero({270, 370}, mage).SetDisplayModeAssigned(true, 2);
  ShowHero({374, 370}, mage).SetDisplayModeNotAvailable();
  ShowHero({478, 370}, mage).SetFormationStar(true);

  ShowHero({62, 510}, mage).SetBadge(true);
  ShowHero({166, 510}, mage).SetNewMark(true);
  ShowHero({270, 510}, mage).SetSupportHero(true);
  Show<HeroCard>("hero_card", {374, 510}).OnShow(content.Find<HeroConfig>("sample_thief"));
  HeroCard& empty = Show<HeroCard>("hero_card", {478, 510});
  empty.SetDefaultPortrait();
  empty.SetDetailsActive(false);

  const HeroRef warrior = Hero("sample_warrior", 24);
  const std::vector<HeroStateData> wounded = {{warrior->id, 0.4f, 6}}, dead = {{warrior->id, 0, 0}};
  ShowHero({62, 650}, warrior, "wounded_hero_card").SetHealthState(wounded);
  ShowHero({166, 650}, warrior, "wounded_hero_card").SetHealthStateWithHealPreview(wounded, 0.3f);
  ShowHero({270, 650}, warrior, "wounded_hero_card").SetHealthState(dead);
  ShowHero({374, 650}, mage, "wounded_hero_card").SetHealthState({});
  Play(0.1f);
  Shot("hero_cards");
}

TEST_F(CardsTest, Gear) {
  Begin();
  float x = 62;
  for (const char* type : {"sample_spoon", "sample_barrel", "sample_hat", "sample_ring", "sample_sword"}) {
    Show<GearCard>("gear_card", {x, 90}).OnShow(Item(type, 7));
    Show<GearCard>("gear_card", {x, 220}).OnShow(Item(type, 17, true));
    x += 104;
  }
  GearData enchanted = *Item("sample_sword", 30, true);
  enchanted.enchantments = {{HeroAttributeType::Strength, 3, 2}};
  const GearRef sword = std::make_shared<GearData>(enchanted);
  GearCard& card = Show<GearCard>("gear_card", {62, 350});
  card.OnShow(sword);
  card.ShowMaxLevel(true);
  GearCard& offer = Show<GearCard>("gear_card", {166, 350});
  offer.OnShow(Item("sample_hat"));
  offer.SetTopBanner(GearCard::TopBannerMode::StockMode);
  offer.SetStock(1, 1);
  GearCard& chosen = Show<GearCard>("gear_card", {270, 350});
  chosen.OnShow(Item("sample_ring"));
  chosen.SetSelected(true);
  GearCard& locked = Show<GearCard>("gear_card", {374, 350});
  locked.OnShow(Item("sample_barrel"));
  locked.SetLocked(true);
  Play(0.1f);
  Shot("gear_cards");
}

}  // namespace
}  // namespace morvane::views
