#include "ui/screens/passing_panel.h"

#include "engine/scene/scene_object.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"

namespace morvane::ui {

static int32_t CountScreens() {
  const ScreenController* menu = ScreenController::MenuInstance();
  return menu ? menu->ScreenCount() : 0;
}

void PassingPanel::OnEnable() {
  screens_ = CountScreens();
  for (const auto& beside : Object().Parent()->Children()) {
    if (beside.get() != &Object() && beside->Get<PassingPanel>()) beside->SetActive(false);
  }
  if (auto* backButton = BackButtonStack::Instance()) {
    back_ = backButton->AddCallback([this] { Object().SetActive(false); });
  }
}

// What it stands on may only hide for a while, such as the counters of the dungeon: it does not come back with them.
void PassingPanel::OnDisable() {
  back_.End();
  Object().SetActive(false);
}

void PassingPanel::Update() {
  if (CountScreens() != screens_) Object().SetActive(false);
}

}  // namespace morvane::ui
