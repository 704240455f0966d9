#include "views/heroes/roster/hero_screen.h"

#include <algorithm>

#include "foundation/text/language.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "rules/heroes/roster/hero_leveling.h"
#include "ui/performance/performance_manager.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/currencies.h"

namespace morvane::views {

void OpenHero(HeroRef hero, HeroList all, HeroScreenMode mode, OnClosed closed) {
  if (!hero) return;
  Menu().PushScreen(HeroScreens().heroScreen, {std::move(hero), std::move(all), mode}, std::move(closed));
}

const ManageHeroScreen* CurrentHeroScreen() {
  const ScreenController* menu = ScreenController::MenuInstance();
  const auto* screen = menu ? dynamic_cast<const ManageHeroScreen*>(menu->GetCurrentScreen()) : nullptr;
  return screen && !screen->IsClosing() ? screen : nullptr;
}

void ManageHeroScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(upgradeButton_->Clicked, [this] { LevelUp(); });
    Listen(upgradeButton_->DisabledClicked, [this] { SayWhatIsMissing(); });
    Listen(next_->Clicked, [this] { Page(1); });
    Listen(prev_->Clicked, [this] { Page(-1); });
    Listen(showStatsBtn_->Clicked, [this] { OpenHeroStats(config.heroData); });
    Listen(modelStand_->Clicked, [this] { modelStand_->Cheer(); });
    if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { UpdateInfo(); });
    for (StatefulButton* button : {next_.Get(), prev_.Get()}) {
      button->Object().SetActive(config.heroDataList.size() > 1);
    }
  }
  ShowHero();
}

// Only the player's own can be changed.
bool ManageHeroScreen::IsOwned() const {
  return config.mode == HeroScreenMode::Upgrade && !config.heroData->isSupportHero;
}

void ManageHeroScreen::ShowHero() {
  HeroManager& heroes = Rules().heroes;
  modelStand_->Show(heroes.GetType(*config.heroData));
  heroes.RemoveNewHeroType(config.heroData->heroId);
  UpdateInfo();
  upgradeControls_->SetActive(IsOwned());
  manageHeroGear_->Object().SetActive(IsOwned());
  manageHeroGear_->OnShow(config.heroData);
  statList_->Object().SetActive(!IsOwned());
  if (!IsOwned()) statList_->Show(*config.heroData);
}

void ManageHeroScreen::OnHide(bool lastTime) {
  if (lastTime) modelStand_->Show(nullptr);  // sheets leave him in sight
  manageHeroGear_->OnHide();
}

// A sheet on top would still show an item of the hero before.
void ManageHeroScreen::Page(int steps) {
  if (const IScreen* top = Controller().GetCurrentScreen(); top != this) Controller().PopScreen(*top);
  const HeroList& all = config.heroDataList;
  const auto isShown = [this](const HeroRef& hero) { return hero->id == config.heroData->id; };
  const auto found = std::ranges::find_if(all, isShown);
  const auto count = static_cast<int>(all.size());
  const int index = found == all.end() ? (steps > 0 ? -1 : count) : static_cast<int>(found - all.begin());
  manageHeroGear_->OnHide();
  config.heroData = all[static_cast<size_t>((index + steps + count) % count)];
  ShowHero();
}

void ManageHeroScreen::UpdateInfo() {
  const HeroManager& heroes = Rules().heroes;
  const HeroData& hero = *config.heroData;
  header_->OnShow(hero);
  info_->SetInfo(hero);

  const InventoryCurrencies& wallet = heroes.db.Live().inventory.currencies;
  const double xp = heroes.config.GetUpgradeXpCost(hero.level), valor = heroes.config.GetDueValorCost(hero.level);
  upgradeXpCost_->SetText(ToFormattedString(wallet.GetCurrency(InventoryCurrencyType::XP)), ToFormattedString(xp));
  upgradeValorCost_->SetText(ToFormattedString(wallet.GetCurrency(InventoryCurrencyType::Valor)),
                             ToFormattedString(valor));
  const bool isMaxLevel = IsMaxLevel(heroes, hero);
  const bool isMaxRarity = IsFuseLocked(heroes, hero);
  isMaxLevel_->SetActive(isMaxLevel && !isMaxRarity);
  isMaxRarity_->SetActive(isMaxLevel && isMaxRarity);
  upgradeXpCost_->Object().SetActive(!isMaxLevel && xp > 0);
  upgradeValorCost_->Object().SetActive(!isMaxLevel && valor > 0);
}

// His gear may change on the sheets above, which leave him in sight.
void ManageHeroScreen::Update() {
  upgradeButton_->SetState(CanUpgradeHero(Rules().heroes, *config.heroData));
  const uint64_t revision = Rules().db.Revision();
  if (std::exchange(shownRevision_, revision) != revision) UpdateInfo();
}

void ManageHeroScreen::LevelUp() {
  HeroManager& heroes = Rules().heroes;
  if (UpgradeHero(heroes, *config.heroData)) {
    if (heroes.config.IsMilestone(config.heroData->level)) {
      PlayMenuSound(heroMilestoneReachedSfx_);
      modelStand_->PlayFx(heroLevelUpMilestoneFxPrefab_);
      modelStand_->Cheer();
    } else {
      PlayMenuSound(heroUpgradeSfx_);
      const PerformanceManager* performance = PerformanceManager::Instance();
      const bool isSlow = performance && performance->CurrentGraphicsLevel() == GraphicsLevel::Low;
      if (!isSlow) modelStand_->PlayFx(heroLevelUpFxPrefab_);
    }
  }
  UpdateInfo();
}

void ManageHeroScreen::SayWhatIsMissing() const {
  const HeroManager& heroes = Rules().heroes;
  const HeroData& hero = *config.heroData;
  if (IsMaxLevel(heroes, hero)) return;
  const double xp = heroes.db.Live().inventory.currencies.GetCurrency(InventoryCurrencyType::XP);
  const bool lacksXp = xp < heroes.config.GetUpgradeXpCost(hero.level);
  ShowNotEnough(LookOf(lacksXp ? InventoryCurrencyType::XP : InventoryCurrencyType::Valor));
}

void ManageHeroScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("manageHeroGear", manageHeroGear_);
  ar("modelStand", modelStand_);
  ar("header", header_);
  ar("info", info_);
  ar("statList", statList_);
  ar("upgradeXpCost", upgradeXpCost_);
  ar("upgradeValorCost", upgradeValorCost_);
  ar("isMaxLevel", isMaxLevel_);
  ar("isMaxRarity", isMaxRarity_);
  ar("heroLevelUpFxPrefab", heroLevelUpFxPrefab_);
  ar("heroLevelUpMilestoneFxPrefab", heroLevelUpMilestoneFxPrefab_);
  ar("heroUpgradeSfx", heroUpgradeSfx_);
  ar("heroMilestoneReachedSfx", heroMilestoneReachedSfx_);
  ar("upgradeControls", upgradeControls_);
  ar("upgradeButton", upgradeButton_);
  ar("next", next_);
  ar("prev", prev_);
  ar("showStatsBtn", showStatsBtn_);
}

}  // namespace morvane::views
