#include "views/modes/village/openers.h"

#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/village/hunt/hunt_screen.h"
#include "views/modes/village/hunt/selection_screen.h"
#include "views/modes/village/siege/siege_screen.h"

namespace morvane::views {

static const VillageScreensConfig& Screens() { return Rules().Section<VillageScreensConfig>(); }

// ---- doors

static std::optional<std::string> WhyNoHunts() {
  const VillageHunt hunt(Rules());
  return hunt.IsOpen() ? std::nullopt : std::optional(hunt.HuntLockedLoca());
}

static void OpenHunts(const LinkRequest& request) {
  if (WhyNoHunts()) return Menu().PushScreen(Screens().huntLockedScreen, {}, request.closed);
  Menu().PushScreen(Screens().villageSiegeHuntScreen, {}, request.closed);
}

// A hunt may be gone, switched off, or over for today, by the time the player comes back from it.
static void OpenHuntLevels(const LinkRequest& request) {
  const VillageHunt hunt(Rules());
  const VillageSiegeHuntModeConfig* mode = hunt.config.GetHunt(request.id);
  if (!mode || !hunt.IsOpen() || !HuntOf(*mode).IsActive()) return;
  Menu().PushScreen(Screens().huntSelectionScreen, {mode}, request.closed);
}

static void OpenSiege(const LinkRequest& request) {
  Menu().PushScreen(Screens().villageSiegeScreen, {}, request.closed);
}

// ---- marks

static bool IsXpFull() { return VillageSiege(Rules()).IsXpFull(); }

static bool IsStaminaFull() {
  const VillageHunt hunt(Rules());
  return hunt.IsOpen() && hunt.stamina.IsFull();
}

// ---- all of it

void AddVillage(CommonViews& views, LocaTextFillManager& texts) {
  views.links.Add(ScreenLink::VillageSiege, OpenSiege);
  views.links.Add(ScreenLink::VillageHunt, OpenHunts, WhyNoHunts);
  views.links.Add(ScreenLink::HuntSelection, OpenHuntLevels);
  views.highlights.SetCondition("villageSiegeXpFull", IsXpFull);
  views.highlights.SetCondition("villageRoyalHuntStaminaFull", IsStaminaFull);
  texts.Add("villageSiegeHuntConfig.huntLockedLoca", [] { return VillageHunt(Rules()).HuntLockedLoca(); });
}

void VillageScreensConfig::Serialize(Archive& ar) {
  ar("villageSiegeScreen", villageSiegeScreen);
  ar("villageSiegeHuntScreen", villageSiegeHuntScreen);
  ar("huntSelectionScreen", huntSelectionScreen);
  ar("huntLockedScreen", huntLockedScreen);
}

}  // namespace morvane::views
