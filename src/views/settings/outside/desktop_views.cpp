#include "views/settings/outside/desktop_views.h"

#include "engine/engine.h"
#include "services/platform/desktop/desktop.h"
#include "ui/screens/screen_controller.h"
#include "views/common/notice_dialog.h"
#include "views/settings/openers.h"
#include "views/settings/outside/interlude.h"

namespace morvane::views {

DesktopViews::DesktopViews(Desktop& desktop) {
  interlude_ = desktop.houseAds.InterludeWanted.Connect([&desktop] {
    Engine& engine = *Engine::Instance();
    engine.templates.Copy(TheSettingsConfig().interlude, engine.world.ActiveScene()).Play(desktop.houseAds);
  });
  failedLink_ = desktop.browser.Failed.Connect([](const std::string& link) {
    if (ScreenController* menu = ScreenController::MenuInstance()) {
      menu->PushScreen(TheSettingsConfig().linkBox, {.text = link});
    }
  });
}

}  // namespace morvane::views
