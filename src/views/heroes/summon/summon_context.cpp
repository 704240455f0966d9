#include "views/heroes/summon/summon_context.h"

#include <algorithm>

#include "engine/templates/templates.h"
#include "foundation/base/context_store.h"
#include "foundation/base/log.h"
#include "foundation/base/random.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/summon/summoning.h"
#include "ui/camera/simple_camera.h"
#include "ui/lifecycle.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/sound/audio_manager.h"
#include "views/common/reviews.h"

namespace morvane::views {

static const Logger kLog("SummonContext");
static constexpr const char* kBarComes = "Summon_ActionBar_FadeIn";
static constexpr float kPortalOpens = 5.75f;  // seconds of the intro; skipping jumps there
static constexpr float kGate = 1;             // seconds before a tap counts
static constexpr float kRoomForName = 0.2f;   // everything stands lower by this share of the stage's width

void SummonContext::Start() {
  config_ = ContextConfigStore::Instance()->GetConfig<SummonContextConfig>();
  if (!config_) {
    kLog.Error("Nobody was summoned");
    config_ = std::make_shared<SummonContextConfig>();
  }
  Keep(BackButtonStack::Instance()->SetContextCallback([this] { portalOpen_ ? Continue() : Skip(); }));
  SimpleCamera::Instance()->SetState(nullptr);  // no finger drags the stage away
  SimpleCamera::Instance()->SetLensShift({0, kRoomForName});
  AudioManager::Instance()->EnterPlace(music_);
  startupSfx_.PlayAsMenuSound();
  skipWrapper_->SetActive(config_->allowSkip);
  actionContainer_->SetActive(false);
  heroHeader_->Object().SetActive(false);
  ClosePortals();
  Listen(skipBtn_->Clicked, [this] { Skip(); });
  for (StatefulButton* button : {nextBtn_.Get(), claimBtn_.Get()}) Listen(button->Clicked, [this] { Continue(); });
  for (StatefulButton* button :
       {spawnAnotherScrollsBtn_.Get(), spawnAnotherGemsBtn_.Get(), spawnAnotherHeroDustBtn_.Get()}) {
    button->mustBeRead = true;  // it appears where the player taps to skip
    Listen(button->Clicked, [this] { SpawnAnother(); });
  }
  Listen(startDirector_->Event, [this](const std::string& event) {
    if (event == "tease") TeasePortalOpen();
    if (event != "open") return;
    portalOpen_ = true;
    Continue();
  });
  Listen(arrivalDirector_->Event, [this](const std::string& event) { Land(event); });
  LoadingScreenContext::StopLoading();
}

void SummonContext::Update() {
  summonDelay_ += FrameTime();
  if (actionBarAnimator_->State() == kBarComes) guard_.Start(*this, 0.35);
  OfferAnother();
}

void SummonContext::Skip() {
  if (!config_->allowSkip || portalOpen_ || startDirector_->Time() >= kPortalOpens) return;
  startDirector_->SetTime(kPortalOpens);
  TeasePortalOpen();
  summonDelay_ = 0;
}

// ---- the portal

void SummonContext::ClosePortals() {
  for (const auto& portal : {portalGreen_, portalBlue_, portalPurple_}) portal->SetActive(false);
  for (const auto& celebration : celebrations_) celebration->SetActive(false);
}

// Its colour tells how rare the next hero is, a moment before he comes.
void SummonContext::TeasePortalOpen() {
  if (IsLast()) return;
  const Rarity rarity = config_->heroes[currentHeroIdx_]->rarity;
  ClosePortals();
  const auto& portal = rarity >= Rarity::Epic ? portalPurple_ : rarity >= Rarity::Rare ? portalBlue_ : portalGreen_;
  portal->SetActive(true);
}

// ---- heroes

void SummonContext::Continue() {
  if (!portalOpen_) return;
  if (IsLast()) return Done();
  const HeroRef hero = config_->heroes[currentHeroIdx_];
  skipWrapper_->SetActive(false);
  portalOpenSfx_.PlayAsMenuSound();
  SpawnHero(hero);
  TeasePortalOpen();
  if (hero->rarity >= Rarity::Epic) PrepareReview();
  Celebrate(hero->rarity);
  actionContainer_->SetActive(true);
  ++currentHeroIdx_;
  UpdateButtons();
}

// Rarer heroes make a greater entrance.
void SummonContext::Celebrate(Rarity rarity) {
  static constexpr const char* kEntrances[] = {"Common", "Rare", "Epic", "Legendary"};
  const auto rank = static_cast<size_t>(std::clamp((static_cast<int>(rarity) - 1) / 2, 0, 3));
  celebrations_[rank]->SetActive(true);
  if (rank > 0) AudioManager::Instance()->PlayMusicOneShot(musicSnippets_[rank - 1]);
  flashDirector_->Play(kEntrances[rank]);
  arrivalDirector_->Play(kEntrances[rank]);
}

void SummonContext::Land(const std::string& event) {
  if (event == "thud") PlayMenuSound(landingSfx_);
  Animator* animator = currentHeroInstance_ ? currentHeroInstance_->Get<Animator>() : nullptr;
  if (event == "cheer" && animator) animator->Play("Win");
}

void SummonContext::SpawnHero(const HeroRef& hero) {
  if (currentHeroInstance_) currentHeroInstance_->Destroy();
  currentHeroInstance_ = nullptr;
  heroHeader_->Object().SetActive(true);
  heroHeader_->OnShow(*hero);
  heroInfo_->SetInfo(*hero);
  const HeroConfig* type = Rules().heroes.GetType(*hero);
  if (!type || !type->modelReference) return;
  currentHeroInstance_ = &Templates::Instance()->Copy(*type->modelReference.Get(), *anchor_);
}

void SummonContext::UpdateButtons() {
  const bool isLast = IsLast();
  if (isLast) actionBarAnimator_->Play(kBarComes);
  nextBtn_->Object().SetActive(!isLast);
  claimBtn_->Object().SetActive(isLast);
  OfferAnother();
}

// The server may change the price, and what the player has, while he looks at a hero.
void SummonContext::OfferAnother() {
  const GameDatabase& db = Rules().db.Live();
  const InventoryCurrencies& wallet = db.inventory.currencies;
  const auto update = [&](StatefulButton& button, SummonType type, int32_t balance) {
    const bool canSummon = config_->poolConfig && config_->type == type && CanSummonX1(db, *config_->poolConfig, type);
    button.Object().SetActive(IsLast() && canSummon);
    if (canSummon) button.Text()->SetText(balance, config_->poolConfig->GetCostX1(type));
  };
  update(*spawnAnotherScrollsBtn_, SummonType::Scroll, wallet.GetItem(InventoryItemType::SummoningScroll));
  update(*spawnAnotherGemsBtn_, SummonType::Gems, wallet.GetHardCurrency(HardCurrencyType::Gems));
  update(*spawnAnotherHeroDustBtn_, SummonType::HeroDust, wallet.GetItem(InventoryItemType::HeroDust));
}

void SummonContext::SpawnAnother() {
  if (summonDelay_ < kGate || guard_.Holds(*this)) return;
  const HeroRef hero = SummonHeroX1(Rules().heroes, *config_->poolConfig, config_->type, *Random::Instance());
  if (!hero) return UpdateButtons();
  summonDelay_ = 0;
  config_->heroes = {hero};
  currentHeroIdx_ = 0;
  Continue();
}

void SummonContext::Done() {
  if (isDone_ || summonDelay_ < kGate) return;
  isDone_ = true;
  LoadingScreenContext::TriggerLoading([scene = config_->returnScene] { Lifecycle::Instance()->SwitchState(scene); });
}

void SummonContext::Serialize(Archive& ar) {
  ar("music", music_);
  ar("landingSfx", landingSfx_);
  ar("musicSnippets", musicSnippets_);
  ar("startupSfx", startupSfx_);
  ar("portalOpenSfx", portalOpenSfx_);
  ar("startDirector", startDirector_);
  ar("flashDirector", flashDirector_);
  ar("arrivalDirector", arrivalDirector_);
  ar("actionBarAnimator", actionBarAnimator_);
  ar("anchor", anchor_);
  ar("actionContainer", actionContainer_);
  ar("skipWrapper", skipWrapper_);
  ar("heroHeader", heroHeader_);
  ar("heroInfo", heroInfo_);
  ar("skipBtn", skipBtn_);
  ar("nextBtn", nextBtn_);
  ar("claimBtn", claimBtn_);
  ar("spawnAnotherScrollsBtn", spawnAnotherScrollsBtn_);
  ar("spawnAnotherGemsBtn", spawnAnotherGemsBtn_);
  ar("spawnAnotherHeroDustBtn", spawnAnotherHeroDustBtn_);
  ar("portalGreen", portalGreen_);
  ar("portalBlue", portalBlue_);
  ar("portalPurple", portalPurple_);
  ar("celebrations", celebrations_);
}

}  // namespace morvane::views
