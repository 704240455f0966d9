#include "views/heroes/summon/summon_screen.h"

#include <cmath>

#include "foundation/base/context_store.h"
#include "foundation/base/random.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/summon/summoning.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/effect_layer.h"
#include "ui/guidance/tutorials.h"
#include "ui/lifecycle.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/navigation.h"
#include "views/common/money/currencies.h"
#include "views/common/return_records.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenSummon(OnClosed closed) { Menu().PushScreen(HeroScreens().summonScreen, {}, std::move(closed)); }

// ---- a pool

std::array<SummonHeroCardV2::PaidButton, 3> SummonHeroCardV2::Buttons() const {
  return {{{SummonType::Scroll, summonScrollBtn_.Get()},
           {SummonType::Gems, summonGemBtn_.Get()},
           {SummonType::HeroDust, summonHeroDustBtn_.Get()}}};
}

void SummonHeroCardV2::OnShow(const SummoningPoolConfig& pool) {
  summoningPoolConfig_ = &pool;
  Listen(infoButton_->Clicked, [this] { ShowInfo(); });
  for (const PaidButton& paid : Buttons()) {
    if (!paid.button) continue;
    const SummonType type = paid.type;
    paid.button->mustBeRead = true;  // it may lie where the page was opened
    Listen(paid.button->Clicked, [this, type] { Summon(type); });
    Listen(paid.button->DisabledClicked, [this, type] { SayWhatIsMissing(type); });
  }
  Update();
}

void SummonHeroCardV2::Update() {
  if (!summoningPoolConfig_) return;
  const GameDatabase& db = Rules().db.Live();
  for (const PaidButton& paid : Buttons()) {
    if (!paid.button) continue;
    paid.button->Text()->SetText(summoningPoolConfig_->GetCostX1(paid.type));  // the server may change it
    paid.button->SetState(CanSummonX1(db, *summoningPoolConfig_, paid.type));
  }
}

void SummonHeroCardV2::ShowInfo() const {
  const SummoningPoolConfig& pool = *summoningPoolConfig_;
  if (SummoningChancePopup* popup = FXLayerManager::Instance()->ShowPopup(pool.infoPopup)) {
    popup->SetChances(pool.commonChance, pool.rareChance, pool.epicChance);
  }
}

void SummonHeroCardV2::SayWhatIsMissing(SummonType type) const {
  switch (type) {
    case SummonType::Scroll: return ShowNotEnough(LookOf(InventoryItemType::SummoningScroll));
    case SummonType::HeroDust: return ShowNotEnough(LookOf(InventoryItemType::HeroDust));
    case SummonType::Gems: return OfferGems();
    case SummonType::AncientCoin: break;
  }
  throw std::out_of_range("no summon is paid like this");
}

// The hero is paid and rolled behind the curtain. By then the screen may be gone, if the player was fast.
void SummonHeroCardV2::Summon(SummonType type) {
  if (buttonLock_) return;
  buttonLock_ = true;
  const AssetRef<SummoningPoolConfig> pool = summoningPoolConfig_;
  LoadingScreenContext::TriggerLoading([card = Ref<SummonHeroCardV2>(this), pool, type] {
    const HeroRef hero = SummonHeroX1(Rules().heroes, *pool, type, *Random::Instance());
    if (!hero) {
      LoadingScreenContext::StopLoading();
      if (!card) return;
      card->buttonLock_ = false;
      if (!CanSummonX1(Rules().db.Live(), *pool, type)) card->SayWhatIsMissing(type);  // else it was not stored
      return;
    }
    ContextConfigStore& records = *ContextConfigStore::Instance();
    records.StoreConfig(SummonReturnConfig{});
    records.StoreConfig(SummonContextConfig{.returnScene = Lifecycle::Instance()->State(),
                                            .type = type,
                                            .poolConfig = pool,
                                            .heroes = {hero},
                                            .allowSkip = !TutorialIsActive()});
    Lifecycle::Instance()->SwitchState(SceneMapping::Summoning);
  });
}

void SummonHeroCardV2::Serialize(Archive& ar) {
  ar.Optional("summonScrollBtn", summonScrollBtn_);
  ar.Optional("summonGemBtn", summonGemBtn_);
  ar.Optional("summonHeroDustBtn", summonHeroDustBtn_);
  ar("infoButton", infoButton_);
}

// ---- all pools

void SummonHeroScreenV2::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Village);  // also back from the gem shop
  if (!firstTime) return;
  const auto& summoning = Lifecycle::Instance()->Config().Get<SummoningConfig>();
  const auto add = [this](const SummoningPoolConfig& pool, SceneObject& container) {
    activeHeroSummonCards_.Add(pool.summonHeroCard, container).OnShow(pool);
  };
  add(*summoning.defaultPoolConfig, *defaultPoolTm_);
  for (const AssetRef<SummoningPoolConfig>& pool : summoning.dustSummoningConfigs) add(*pool, *heroDustPoolTm_);
}

void SummonHeroScreenV2::OnHide(bool lastTime) {
  if (!lastTime) return;
  SelectInNavigation(NavState::Home);
  activeHeroSummonCards_.Clear();
}

void SummonHeroScreenV2::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("defaultPoolTm", defaultPoolTm_);
  ar("heroDustPoolTm", heroDustPoolTm_);
}

// ---- chances

void SummoningChancePopup::OnPooledInit() {
  FullScreenFX::OnPooledInit();
  if (auto* backButton = BackButtonStack::Instance()) Keep(backButton->AddCallback([this] { Release(); }));
  Listen(clickcatcher_->Clicked, [this] { Release(); });
}

void SummoningChancePopup::SetChances(float common, float rare, float epic) {
  const auto show = [](LocalizableText& text, float chance) {
    text.SetText(ToFormattedString(std::round(chance * 100)));
  };
  show(*commonChanceText_, common);
  show(*rareChanceText_, rare);
  show(*epicChanceText_, epic);
}

void SummoningChancePopup::Serialize(Archive& ar) {
  FullScreenFX::Serialize(ar);
  ar("commonChanceText", commonChanceText_);
  ar("rareChanceText", rareChanceText_);
  ar("epicChanceText", epicChanceText_);
  ar("clickcatcher", clickcatcher_);
}

}  // namespace morvane::views
