#include "views/common/hud/dungeon_hud.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/templates/templates.h"
#include "foundation/ports.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/active_delvehold.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/navigation.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// ---- money

void CurrencyHud::Awake() {
  Listen(gemButton_->Clicked, [] {
    TrackEvent("currencyHud/gemsClicked");
    Open(ScreenLink::Shop, {.anchor = ShopAnchor::Gems, .hidesNavigation = true});
  });
  Listen(mainCurrencyButton_->Clicked, [this] {
    if (mainCurrencyInfoToggle_->IsEnabled()) return;  // it handles the tap itself
    TrackEvent("currencyHud/mainCurrencyClicked");
    Open(ScreenLink::CrystalRefill);
  });
}

void CurrencyHud::OnEnable() {
  const bool canBeHad = DungeonGlobalConfig::CrystalRefillEnabled();
  mainCurrencyInfoToggle_->SetEnabled(!canBeHad);
  mainCurrencyPlusImage_->SetActive(canBeHad);
}

void CurrencyHud::Serialize(Archive& ar) {
  ar("cash", cash_);
  ar("gemButton", gemButton_);
  ar("mainCurrencyButton", mainCurrencyButton_);
  ar("mainCurrencyInfoToggle", mainCurrencyInfoToggle_);
  ar("mainCurrencyPlusImage", mainCurrencyPlusImage_);
}

// ---- the dungeon

void DungeonHud::Awake() {
  const auto leadsTo = [this](const Part<StatefulButton>& button, ScreenLink link) {
    Listen(button->Clicked, [link] { Open(link); });
  };
  leadsTo(adButton_, ScreenLink::Shrines);
  leadsTo(settingsButton_, ScreenLink::Settings);
  leadsTo(statsButton_, ScreenLink::Statistics);
  leadsTo(adventureButton_, ScreenLink::Adventure);
}

void DungeonHud::Update() {
  const ScreenController* menu = ScreenController::MenuInstance();
  const bool hasRoom = isInDungeon_ && !isForcedToHide_;
  currencyHud_->Object().SetActive(hasRoom);
  const bool isVisible = hasRoom && (!menu || menu->ScreenCount() == 0);
  if (isVisible && !container_->IsActive()) SelectInNavigation(NavState::Home);
  container_->SetActive(isVisible);
  if (!isVisible) return;
  ShowFinished(ActiveDelvehold::Instance() && ActiveDelvehold::Instance()->IsFinished());
  if (const Dungeon* dungeon = CurrentDungeon()) adventureButton_->Text()->SetText(dungeon->adventure.GetStarCount());
  AddSessionBoostDisplays();
}

void DungeonHud::AddSessionBoostDisplays() {
  const GameRules* game = GameRules::Instance();
  if (!game) return;
  for (const auto& boost : game->boosts.Config().timedSessionAdBoostConfig) {
    Ref<SessionBoostDisplay>& display = activeSessionBoostDisplays_.at(static_cast<size_t>(boost->adBoostType));
    if (display || !game->boosts.session.IsActive(boost->adBoostType)) continue;
    display = &Templates::Instance()->Copy(boost->sessionBoostDisplay, *sessionBoosts_);
    display->OnShow(boost->adBoostType);
  }
}

// A finished dungeon has no more use for cash, and raises the income of all others.
void DungeonHud::ShowFinished(bool isFinished) {
  if (isFinished == finishedContainer_->IsActive()) return;
  finishedContainer_->SetActive(isFinished);
  statsButton_->Object().SetActive(!isFinished);
  currencyHud_->ShowCash(!isFinished);
  if (!isFinished) return;
  finishedConversionBoostText_->Object().SetActive(CurrentDungeon()->location.GainsFromBoost());
  const float boost = Rules().Section<DungeonGlobalConfig>().dungeonFinishedBoost;
  finishedConversionBoostText_->SetText(ToFormattedString(boost * 100));
}

void DungeonHud::Serialize(Archive& ar) {
  ar("container", container_);
  ar("currencyHud", currencyHud_);
  ar("finishedContainer", finishedContainer_);
  ar("finishedConversionBoostText", finishedConversionBoostText_);
  ar("sessionBoosts", sessionBoosts_);
  ar("adButton", adButton_);
  ar("settingsButton", settingsButton_);
  ar("statsButton", statsButton_);
  ar("adventureButton", adventureButton_);
}

// ---- small parts

void SessionBoostDisplay::Update() {
  const SessionBoostManager& boosts = Rules().boosts.session;
  timerDisplay_->Show(boosts.GetDuration(boostType_));
  if (!boosts.IsActive(boostType_)) Object().Destroy();
}

void BoostTimerView::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<GlobalBoostUpdatedMessage>([this](const GlobalBoostUpdatedMessage& news) {
    if (news.globalBoostType == boostType_) Object().SetActive(true);
  }));
}

void BoostTimerView::Update() {
  const GameRules* game = GameRules::Instance();
  const TimeSpan left = game ? game->boosts.GetDuration(boostType_) : TimeSpan();
  if (left <= TimeSpan()) return Object().SetActive(false);
  timerText_->Show(left, Countdown::Form::Clock);
}

void BoostTimerView::Serialize(Archive& ar) {
  ar("boostType", boostType_);
  ar("timerText", timerText_);
}

void AreaBlocker::Start() {
  Dungeon* dungeon = CurrentDungeon();
  const DungeonArea* area = dungeon ? dungeon->FindArea(areaId_) : nullptr;
  Object().SetActive(Eval(unlocked_, area && area->IsUnlocked()));
}

void AreaBlocker::Serialize(Archive& ar) {
  ar("areaId", areaId_);
  ar("unlocked", unlocked_);
}

// ---- links in texts

static void OpenUpgrade(const std::string& link) {
  Dungeon* dungeon = CurrentDungeon();
  if (!dungeon || TutorialIsActive()) return;
  if (link == "area") {
    const DungeonArea* last = nullptr;
    for (const DungeonArea& area : dungeon->areas) {
      if (area.IsUnlocked()) last = &area;
    }
    if (!last) return;
    Open(ScreenLink::UpgradeArea, {.id = last->Id()});
  } else if (link == "wisp") {
    Open(ScreenLink::UpgradeWisp);
  } else if (link == "crystal") {
    Open(ScreenLink::UpgradeCrystal);
  } else {
    return;
  }
  TrackEvent("efficiency/quicklink");
}

void OpenDungeonHyperlinks::Awake() { Listen(Object().Get<LocalizableText>()->LinkClicked, OpenUpgrade); }

}  // namespace morvane::views
