#include "services/platform/desktop/desktop.h"

namespace morvane::services {

static constexpr std::string_view kCenter = "center:";

Desktop::Desktop(Timer& timer, const Clock& clock, const Settings& settings)
    : later_(timer, clock),
      games_(later_, settings.account.starts_with(kCenter) ? "" : settings.account),
      gameCenter_(later_, settings.account.starts_with(kCenter) ? settings.account.substr(kCenter.size()) : ""),
      notifications_(clock, settings.showWindow),
      everyFrame_(timer.EveryFrame.Connect([this] { browser.Step(); })) {
  browser.takesExamples = settings.takesExamples;
}

Device Desktop::Complete(Device chosen) {
  const auto fill = [](auto*& place, auto& own) {
    if (!place) place = &own;
  };
  fill(chosen.mediation, houseAds);
  fill(chosen.games, games_);
  fill(chosen.gameCenter, gameCenter_);
  fill(chosen.notifications, notifications_);
  fill(chosen.support, helpPages_);
  fill(chosen.review, reviews_);
  fill(chosen.attribution, tracking_);
  fill(chosen.analytics, tracking_);
  fill(chosen.social, tracking_);
  fill(chosen.advertisingId, tracking_);
  return chosen;
}

}  // namespace morvane::services
