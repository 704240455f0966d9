#include "views/common/hud/hud_icons.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "foundation/base/event_bus.h"
#include "foundation/time/clock.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/shop/gem_sale.h"
#include "ui/guidance/tutorials.h"
#include "views/common/arrival_events.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// ---- the row

static constexpr size_t kMostIcons = 3;

void AbstractHudIcon::Awake() {
  Listen(Object().Get<StatefulButton>()->Clicked, [this] { ButtonOnClicked(); });
}

void HudIconManager::Start() {
  GlobalEventBus& bus = *GlobalEventBus::Instance();
  Keep(bus.Listen<HudIconsChanged>([this](const auto&) { isStale_ = true; }));
  Keep(bus.Listen<NonConsumablesUpdatedMessage>([this](const auto&) { isStale_ = true; }));
  Keep(bus.Listen<ArrivedInDungeon>([this](const auto&) { isStale_ = true; }));
  if (auto* tutorials = Tutorials::Instance()) Listen(tutorials->TutorialFinished, [this] { isStale_ = true; });
}

// Unless an event has made the row stale, it only changes when the time of an icon is over.
void HudIconManager::Update() {
  const bool anyIsOver = std::ranges::any_of(
      icons_, [](const Part<AbstractHudIcon>& icon) { return icon->Object().IsActive() && !icon->CanShow(); });
  if (std::exchange(isStale_, false) || anyIsOver) UpdateIcons();
}

void HudIconManager::UpdateIcons() {
  std::vector<AbstractHudIcon*> shown;
  for (const Part<AbstractHudIcon>& icon : icons_) {
    icon->Object().SetActive(false);
    if (!CanStartTutorial() && icon->CanShow()) shown.push_back(icon.Get());
  }
  std::ranges::stable_sort(shown, {}, &AbstractHudIcon::priority);
  if (shown.size() > kMostIcons) shown.resize(kMostIcons);
  for (AbstractHudIcon* icon : shown) icon->Object().SetActive(true);
}

// ---- the icons

EnumNames NamesOf(PermanentBundleIcon::BundleType) {
  static constexpr const char* names[] = {"Other", "NoAds"};
  return MakeNames(names);
}

bool PermanentBundleIcon::CanShow() const {
  const GameRules* game = GameRules::Instance();
  if (!game) return false;
  const auto has = [game](PremiumBoostType type) { return game->boosts.HasBoost(type); };
  if (bundleType_ == BundleType::NoAds) return !has(PremiumBoostType::NoAds);
  return !has(PremiumBoostType::Manager_10h) || !has(PremiumBoostType::DoubleIncome);
}

void PermanentBundleIcon::ButtonOnClicked() {
  if (bundleType_ == BundleType::NoAds) return Open(ScreenLink::PermanentNoAds);
  Open(ScreenLink::Shop, {.anchor = ShopAnchor::Permanent});
}

void PermanentBundleIcon::Serialize(Archive& ar) {
  AbstractHudIcon::Serialize(ar);
  ar("bundleType", bundleType_);
}

// In a finished dungeon cash buys nothing any more.
bool QuickCurrencyRefillIcon::CanShow() const {
  const ActiveDelvehold* here = ActiveDelvehold::Instance();
  return DungeonGlobalConfig::CrystalRefillEnabled() && here && !here->IsFinished();
}
void QuickCurrencyRefillIcon::ButtonOnClicked() { Open(ScreenLink::CrystalRefill); }

bool ShopSaleIcon::CanShow() const { return ShopSaleManager::DefaultGemsHasUpsell(*Clock::Instance()); }
void ShopSaleIcon::ButtonOnClicked() { Open(ScreenLink::Shop, {.anchor = ShopAnchor::Gems}); }
void ShopSaleIcon::Update() { timer_->Show(ShopSaleManager::GetDefaultGemsSaleDuration(*Clock::Instance())); }

void ShopSaleIcon::Serialize(Archive& ar) {
  AbstractHudIcon::Serialize(ar);
  ar("timer", timer_);
}

bool SpecialOfferBundleIcon::CanShow() const {
  return config_ && GameRules::Instance() && config_->IsActive(Rules().db.Live());
}
void SpecialOfferBundleIcon::ButtonOnClicked() { Open(ScreenLink::SpecialOffer, {.id = config_->offerId}); }

void SpecialOfferBundleIcon::Update() {
  if (!CanShow()) return;
  const DateTime now = Clock::Instance()->UtcNow();
  timer_->Show(config_->GetEndDate(Rules().db.Live(), now) - now);
}

void SpecialOfferBundleIcon::Serialize(Archive& ar) {
  AbstractHudIcon::Serialize(ar);
  ar("config", config_);
  ar("timer", timer_);
}

}  // namespace morvane::views
