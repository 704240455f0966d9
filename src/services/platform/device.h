#pragma once
// The places where a platform plugs its libraries in. `desktop/` has something for each of them; tests put their own
// where they want to listen. All answer on the main thread, and outlive the services above them.
#include "services/platform/ads/mediation_sdk.h"
#include "services/platform/games/games_sdks.h"
#include "services/platform/notifications/notification_manager.h"
#include "services/platform/support/reviews.h"
#include "services/platform/support/support_desk.h"
#include "services/platform/tracking/tracking_sdks.h"

namespace morvane::services {

struct Device {
  MediationSdk* mediation = nullptr;
  GamesSdk* games = nullptr;
  GameCenterSdk* gameCenter = nullptr;
  NotificationCenter* notifications = nullptr;
  SupportSdk* support = nullptr;
  ReviewSdk* review = nullptr;
  AttributionSdk* attribution = nullptr;
  AnalyticsSdk* analytics = nullptr;
  SocialSdk* social = nullptr;
  AdvertisingIdSdk* advertisingId = nullptr;
};

}  // namespace morvane::services
