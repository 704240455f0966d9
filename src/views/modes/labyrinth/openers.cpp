#include "views/modes/labyrinth/openers.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/labyrinth/entry/labyrinth_screen.h"
#include "views/modes/labyrinth/shop/shop_screen.h"

namespace morvane::views {

static const LabyrinthScreensConfig& Screens() { return Rules().Section<LabyrinthScreensConfig>(); }
static const LabyrinthConfig& Labyrinths() { return Rules().Section<LabyrinthConfig>(); }
static bool IsOpen() { return Labyrinths().IsUnlocked(Rules().db.Live()); }

static std::optional<std::string> WhyLocked() {
  return IsOpen() ? std::nullopt : std::optional(Labyrinths().LockedLocaText(Rules().config));
}

static void OpenLabyrinth(const LinkRequest& request) {
  if (!IsOpen()) return Menu().PushScreen(Screens().labyrinthLockedScreen, {}, request.closed);
  Menu().PushScreen(Screens().labyrinthScreen, {}, request.closed);
}

static void OpenLabyrinthShop(const LinkRequest& request) {
  Menu().PushScreen(Screens().labyrinthShopScreen, {}, request.closed);
}

static bool CanBeginRun() {
  const LabyrinthInstanceConfig* labyrinth = Labyrinths().GetConfig("default.v1");
  return labyrinth && IsOpen() && !labyrinth->CanBeContinued(Rules().db.Live(), Rules().clock.UtcNow());
}

static bool IsNewStockDue() { return IsOpen() && !LabyrinthShopManager(Rules()).IsShopStillValid(); }

void AddLabyrinth(CommonViews& views, LocaTextFillManager& texts) {
  views.links.Add(ScreenLink::Labyrinth, OpenLabyrinth, WhyLocked);
  views.links.Add(ScreenLink::LabyrinthShop, OpenLabyrinthShop);
  views.highlights.SetCondition("labyrinthEnterHighlight", CanBeginRun);
  views.highlights.SetCondition("labyrinthShopRestockedHighlight", IsNewStockDue);
  texts.Add("labyrinthConfig.dungeonUnlockNumber",
            [] { return Labyrinths().GetDungeonUnlockNumberLoca(Rules().config); });
}

void LabyrinthScreensConfig::Serialize(Archive& ar) {
  ar("labyrinthScreen", labyrinthScreen);
  ar("labyrinthShopScreen", labyrinthShopScreen);
  ar("labyrinthLockedScreen", labyrinthLockedScreen);
}

}  // namespace morvane::views
