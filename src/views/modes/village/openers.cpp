#include "views/modes/village/openers.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/labyrinth/entry/labyrinth_screen.h"
#include "views/modes/labyrinth/shop/shop_screen.h"
#include "views/modes/village/hunt/hunt_screen.h"
#include "views/modes/village/hunt/selection_screen.h"
#include "views/modes/village/siege/siege_screen.h"

namespace morvane::views {

static const VillageScreensConfig& Screens() { return Rules().Section<VillageScreensConfig>(); }
static bool IsLabyrinthOpen() { return Rules().Section<LabyrinthConfig>().IsUnlocked(Rules().db.Live()); }

// ---- doors

static void OpenHunts(const LinkRequest& request) {
  if (!VillageHunt(Rules()).IsOpen()) return Menu().PushScreen(Screens().huntLockedScreen, {}, request.closed);
  Menu().PushScreen(Screens().villageSiegeHuntScreen, {}, request.closed);
}

// A hunt may be gone, or switched off, by the time the player comes back from it.
static void OpenHuntLevels(const LinkRequest& request) {
  const VillageHunt hunt(Rules());
  const VillageSiegeHuntModeConfig* mode = hunt.config.GetHunt(request.id);
  if (mode && hunt.IsOpen()) Menu().PushScreen(Screens().huntSelectionScreen, {mode}, request.closed);
}

static void OpenLabyrinth(const LinkRequest& request) {
  if (!IsLabyrinthOpen()) return Menu().PushScreen(Screens().labyrinthLockedScreen, {}, request.closed);
  Menu().PushScreen(Screens().labyrinthScreen, {}, request.closed);
}

static void AddLinks(ScreenLinks& links) {
  using Request = const LinkRequest&;
  links.Add(ScreenLink::VillageSiege, [](Request r) { Menu().PushScreen(Screens().villageSiegeScreen, {}, r.closed); });
  links.Add(ScreenLink::VillageHunt, OpenHunts);
  links.Add(ScreenLink::HuntSelection, OpenHuntLevels);
  links.Add(ScreenLink::Labyrinth, OpenLabyrinth);
  links.Add(ScreenLink::LabyrinthShop,
            [](Request r) { Menu().PushScreen(Screens().labyrinthShopScreen, {}, r.closed); });
}

// ---- marks

static bool IsXpFull() { return VillageSiege(Rules()).IsXpFull(); }

static bool IsStaminaFull() {
  const VillageHunt hunt(Rules());
  return hunt.IsOpen() && hunt.stamina.IsFull();
}

static bool CanBeginRun() {
  const LabyrinthInstanceConfig* labyrinth = Rules().Section<LabyrinthConfig>().GetConfig("default.v1");
  return labyrinth && IsLabyrinthOpen() && !labyrinth->CanBeContinued(Rules().db.Live(), Rules().clock.UtcNow());
}

static bool IsNewStockDue() { return IsLabyrinthOpen() && !LabyrinthShopManager(Rules()).IsShopStillValid(); }

static void AddHighlights(HighlightManager& highlights) {
  const auto add = [&highlights](std::string_view id, bool (*wantsAttention)()) {
    highlights.SetCondition(id, [wantsAttention] { return GameRules::Instance() && wantsAttention(); });
  };
  add("villageSiegeXpFull", IsXpFull);
  add("villageRoyalHuntStaminaFull", IsStaminaFull);
  add("labyrinthEnterHighlight", CanBeginRun);
  add("labyrinthShopRestockedHighlight", IsNewStockDue);
}

// ---- all of it

void AddVillage(CommonViews& views, LocaTextFillManager& texts) {
  AddLinks(views.links);
  AddHighlights(views.highlights);
  texts.Add("villageSiegeHuntConfig.huntLockedLoca", [] { return VillageHunt(Rules()).HuntLockedLoca(); });
  texts.Add("labyrinthConfig.dungeonUnlockNumber",
            [] { return Rules().Section<LabyrinthConfig>().GetDungeonUnlockNumberLoca(Rules().config); });
}

void VillageScreensConfig::Serialize(Archive& ar) {
  ar("villageSiegeScreen", villageSiegeScreen);
  ar("villageSiegeHuntScreen", villageSiegeHuntScreen);
  ar("huntSelectionScreen", huntSelectionScreen);
  ar("labyrinthScreen", labyrinthScreen);
  ar("labyrinthShopScreen", labyrinthShopScreen);
  ar("huntLockedScreen", huntLockedScreen);
  ar("labyrinthLockedScreen", labyrinthLockedScreen);
}

}  // namespace morvane::views
