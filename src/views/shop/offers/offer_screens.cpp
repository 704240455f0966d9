#include "views/shop/offers/offer_screens.h"

#include <algorithm>

#include "foundation/ports.h"
#include "rules/battle/actions/action.h"
#include "rules/dungeon/game_rules.h"
#include "views/common/screen_links.h"

namespace morvane::views {

RewardsContainer RewardsOf(const SpecialOfferConfig& offer) {
  const AssetRef<RewardConfig>& reward = offer.purchaseConfig->rewardConfig;
  return reward ? Rules().CreateRewards(*reward) : RewardsContainer();
}

// ---- the best of it

static void Say(const Part<LocalizableText>& text, const std::string& value) {
  if (text) text->SetText(value);
}

void MainReward::Show(const RewardsContainer& bundle) {
  if (!bundle.itemRewards.empty()) {
    const std::string amount = std::to_string(bundle.itemRewards.front().amount);
    for (const auto* text : {&header_, &sideIconText_, &subHeader_, &descText_}) Say(*text, amount);
  } else if (bundle.heroRewards.size() == 1) {
    ShowHero(bundle.heroRewards.front());
  }
}

void MainReward::ShowHero(const HeroData& hero) {
  const HeroManager& heroes = Rules().heroes;
  const HeroConfig* type = heroes.GetType(hero);
  if (!type) return;
  Say(header_, type->displayName.LocalizedText());
  Say(sideIconText_, type->displayName.LocalizedText());
  if (picture_) picture_->sprite = type->portraitSprite;
  if (const HeroRarityConfig* rarity = heroes.tables.GetConfig(hero.rarity))
    Say(subHeader_, rarity->name.LocalizedText());
  const AbstractAction* special = type->specialAttack.Get();
  if (!special) return;
  const HeroData beginner("", type->heroId, 1, type->baseRarity);
  Say(descText_, type->FillDescriptionPlaceholder(special->desc.LocalizedText(), beginner, heroes.battleTables));
  if (descIcon_) descIcon_->sprite = special->icon;
}

void MainReward::Serialize(Archive& ar) {
  ar.Optional("header", header_);
  ar.Optional("sideIconText", sideIconText_);
  ar.Optional("subHeader", subHeader_);
  ar.Optional("descText", descText_);
  ar.Optional("picture", picture_);
  ar.Optional("descIcon", descIcon_);
}

// ---- for sale

void SpecialOfferPurchaseScreen::OnShow(bool firstTime) {
  if (!firstTime || !config.offerConfig) return;
  const SpecialOfferConfig& offer = *config.offerConfig;
  bundle_ = RewardsOf(offer);
  headerText_->SetText(offer.offerHeader.LocalizedText());
  valueText_->SetText(offer.offerValueText);
  mainReward_->Show(bundle_);
  ShowAmounts();
  entry_->SetProduct(offer.purchaseConfig);
  Listen(entry_->Purchased, [this] { Close(true); });
  if (heroButton_) Listen(heroButton_->Clicked, [this] { OpenHero(); });
}

void SpecialOfferPurchaseScreen::ShowAmounts() {
  const auto add = [this](const auto& amounts) {
    for (const auto& amount : amounts) Templates::Instance()->Copy(rewardPrefab_, *rewardContainer_).Show(amount);
  };
  const std::vector<CurrencyBalance>& currencies = bundle_.currencyRewards;
  add(bundle_.hardCurrencyRewards);
  add(currencies);

  const auto xp = std::ranges::find(currencies, InventoryCurrencyType::XP, &CurrencyBalance::type);
  const auto valor = std::ranges::find(currencies, InventoryCurrencyType::Valor, &CurrencyBalance::type);
  const bool hasBoth = xp != currencies.end() && valor != currencies.end();
  rewardXpAndValorWorthContainer_->SetActive(hasBoth);
  if (!hasBoth) return;
  const auto& costs = Rules().Section<HeroManagementConfig>();
  rewardXpAndValorWorthText_->SetText(GetWorthInLevels(costs, xp->amount, valor->amount));
}

void SpecialOfferPurchaseScreen::Update() {
  if (!config.offerConfig) return;
  const GameRules& game = Rules();
  const DateTime now = game.clock.UtcNow();
  timerText_->Show(config.offerConfig->GetEndDate(game.db.Live(), now) - now);
}

void SpecialOfferPurchaseScreen::OpenHero() const {
  HeroList heroes;
  for (const HeroData& hero : bundle_.heroRewards) heroes.push_back(std::make_shared<HeroData>(hero));
  if (heroes.empty()) return;
  TrackEvent("specialOffer/heroClicked");
  Open(ScreenLink::Hero, {.hero = heroes.front(), .heroes = heroes, .isOnlyToLook = true});
}

void SpecialOfferPurchaseScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("headerText", headerText_);
  ar("valueText", valueText_);
  ar("timerText", timerText_);
  ar("mainReward", mainReward_);
  ar.Optional("heroButton", heroButton_);
  ar("rewardContainer", rewardContainer_);
  ar("rewardPrefab", rewardPrefab_);
  ar("rewardXpAndValorWorthContainer", rewardXpAndValorWorthContainer_);
  ar("rewardXpAndValorWorthText", rewardXpAndValorWorthText_);
  ar("entry", entry_);
}

// ---- bought

void SpecialOfferRewardScreen::OnShow(bool firstTime) {
  if (firstTime) mainReward_->Show(config.rewards);
  config.rewards.itemRewards.clear();  // they stand above the rest
  showings_ = 0;                       // all of it flies once, however often it was shown
  SimpleRewardScreen::OnShow(firstTime);
}

void SpecialOfferRewardScreen::Serialize(Archive& ar) {
  SimpleRewardScreen::Serialize(ar);
  ar("mainReward", mainReward_);
}

}  // namespace morvane::views
