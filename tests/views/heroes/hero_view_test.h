#pragma once
// A player who looks at the screens of heroes and gear, with the game's own content.
//
//   Begin();
//   Own("warrior", 12);
//   OpenHeroes();
//   Look("heroes");
#include "../common/view_test.h"
#include "foundation/base/context_store.h"
#include "gamestate/transactions/heroes.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/classes.h"
#include "views/heroes/classes.h"
#include "views/heroes/openers.h"

namespace morvane::views {

struct HeroViewTest : ViewTest {
  HeroViewTest() {
    content.AddClasses(BattleViewAssets());
    content.AddClasses(HeroViewAssets());
    engine.templates.AddClasses(BattleViewComponents());
    engine.templates.AddClasses(HeroViewComponents());
  }

  void Begin() {
    PlayerTest::Begin(R"(class: Canvas
parts: [Image: {color: night}, menu_layer, tutorial_layer, effect_layer])");
    const MainConfig& config = *content.Find<MainConfig>("main_config");
    ui->lifecycle.SetMainConfig(config);
    Apply(InitGameTransaction{.installDate = 1, .installVersion = "1.0.0", .startingCash = 1250});
    rules.emplace(config, db, clock, random);
    AddHeroLinks(views.links);
  }
  void TearDown() override {
    for (const std::string& line : content.problems.Lines()) {
      if (line.find("heroes/") != std::string::npos) ADD_FAILURE() << line;
    }
  }

  HeroRef Own(const std::string& type, int32_t level = 1, Rarity rarity = Rarity::Unknown) {
    RewardsContainer gift;
    const HeroRef hero = Hero(type, level, rarity);
    gift.AddReward(*hero);
    Give(gift);
    return db.Live().inventory.heroes.heroes.Share(hero->id);
  }
  GearRef OwnGear(const std::string& type, int32_t level = 1, bool refined = false) {
    RewardsContainer gift;
    const GearRef item = Item(type, level, refined);
    gift.AddReward(*item);
    Give(gift);
    return rules->gear.Find(item->instanceId)->data;
  }
  void GiveMoney(int32_t amount) {
    RewardsContainer gift;
    gift.AddReward(HardCurrencyAmount{HardCurrencyType::Gems, amount});
    for (const auto item : {InventoryItemType::SummoningScroll, InventoryItemType::HeroDust,
                            InventoryItemType::UpgradeMaterial, InventoryItemType::Gold}) {
      gift.AddReward(ItemAmount{item, amount});
    }
    gift.AddCurrency(db.Live(), InventoryCurrencyType::XP, amount);
    gift.AddCurrency(db.Live(), InventoryCurrencyType::Valor, amount);
    Give(gift);
  }

  void Look(const std::string& name) {
    Play(1);
    Shot(name);
  }
  std::string TopScreen() { return Menu().GetCurrentScreenId(); }

  ContextConfigStore records;
};

}  // namespace morvane::views
