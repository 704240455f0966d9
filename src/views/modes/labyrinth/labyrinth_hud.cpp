#include "views/modes/labyrinth/labyrinth_hud.h"

#include "engine/scene/scene_object.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::views {

void LabyrinthTimer::Update() {
  if (const LabyrinthRun* run = LabyrinthContext::FindRun()) timer_->Show(run->GetRemainingTimeSpan());
}

static LabyrinthContext& Context() { return *LabyrinthContext::Instance(); }

static void OpenShop() {
  Context().OpenLabyrinth();
  Open(ScreenLink::LabyrinthShop);
}

void LabyrinthHud::Awake() {
  Connect(*dungeonButton_, [] { Context().Leave(); });
  Connect(*labyrinthButton_, [] { Context().OpenLabyrinth(); });
  Connect(*heroesButton_, [] { Context().OpenHeroesScreen(); });
  Connect(*artifactButton_, [] { Context().OpenArtifactsScreen(); });
  Connect(*gemShopButton_, OpenShop);
  Connect(*phoenixAshButton_, [] { Context().OpenPhoenixAshScreen(); });
  Connect(*spyGlassButton_, [] { Context().OpenSpyGlassScreen(); });
  itemsButton_->takesDoubleClicks = false;
  Listen(itemsButton_->Clicked, [this] { taps_.Take([this] { items_->SetActive(!items_->IsActive()); }); });
  Listen(switchCamera_->Clicked, [] { Context().OpenOverviewScreen(); });

  GlobalEventBus& bus = *GlobalEventBus::Instance();
  Keep(bus.Listen<ShowNavigation>([this](const auto&) { ShowBar(true); }));
  Keep(bus.Listen<HideNavigation>([this](const auto&) { ShowBar(false); }));
  Keep(bus.Listen<SetNavState>([this](const SetNavState& event) { Select(static_cast<NavState>(event.state)); }));
  ShowBar(true);
  Select(NavState::Home);
}

void LabyrinthHud::Connect(StatefulButton& button, std::function<void()> open) {
  Listen(button.Clicked, [this, open = std::move(open)] {
    items_->SetActive(false);
    taps_.Take(open);
  });
}

void LabyrinthHud::Update() {
  taps_.Step(isBarShown_);
  const LabyrinthRun* run = LabyrinthContext::FindRun();
  if (!run) return;
  topHudContainer_->SetActive(Menu().ScreenCount() == 0);
  stageText_->SetText(run->Stored().floor.floorNumber);
}

void LabyrinthHud::ShowBar(bool show) {
  isBarShown_ = show;
  botNavMenuAnimator_->SetBool("isShowing", show);
  switchCamera_->Object().SetActive(show);  // or it would take the camera away from the opening chest
  items_->SetActive(false);
}

void LabyrinthHud::Select(NavState state) {
  items_->SetActive(false);
  MarkTab(*labyrinthButton_, state == NavState::Home);
  MarkTab(*heroesButton_, state == NavState::Hero);
  MarkTab(*artifactButton_, state == NavState::Artifact);
  MarkTab(*itemsButton_, state == NavState::Items);
  MarkTab(*gemShopButton_, state == NavState::Shop);
}

void LabyrinthHud::Serialize(Archive& ar) {
  ar("topHudContainer", topHudContainer_);
  ar("stageText", stageText_);
  ar("switchCamera", switchCamera_);
  ar("botNavMenuAnimator", botNavMenuAnimator_);
  ar("dungeonButton", dungeonButton_);
  ar("labyrinthButton", labyrinthButton_);
  ar("heroesButton", heroesButton_);
  ar("artifactButton", artifactButton_);
  ar("itemsButton", itemsButton_);
  ar("gemShopButton", gemShopButton_);
  ar("items", items_);
  ar("phoenixAshButton", phoenixAshButton_);
  ar("spyGlassButton", spyGlassButton_);
}

}  // namespace morvane::views
