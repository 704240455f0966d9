#pragma once
// Everything of this folder that lives as long as the game. `Game` holds one object, and so does each test of views.
#include "foundation/base/event_bus.h"
#include "services/platform/ads/mediation_manager.h"
#include "services/platform/consent/consent.h"
#include "services/platform/device.h"
#include "services/platform/games/account_link.h"
#include "services/platform/tracking/tracking_libraries.h"

namespace morvane::services {

class PlatformServices : public One<PlatformServices> {
 public:
  PlatformServices(const Device& device, const AssetStore& content, Files& files, const Clock& clock, Timer& timer,
                   Random& random, GlobalEventBus& bus);

  // ---- steps of the start, once consent is given. A start that runs again in the same process passes them at once.
  void StartAds(const std::string& installId, Done done);
  void SignIn(AccountDirectory& accounts, bool isFirstStart, Done done);
  void StartTracking();
  void ReportMatchingIds();  // to the telemetry, those that are known and all that follow

  // The player is back: no notice comes any more, and the one that has brought him is reported.
  void NoteReturn();
  // `wasErrand`: he had only left for a purchase or a video.
  void OnResume(bool wasErrand);

  DSGVOManager_v2 consent;
  TrackingHub tracking;
  DeviceIdManager deviceId;
  SocialManager social;
  RewardedAdsManager ads;
  MediationManager mediation;
  GamesService games;
  GamesServiceContext gamesLink;
  GameCenterContext gameCenterLink;
  NotificationManager notifications;
  SupportDesk support;
  ReviewManager reviews;

 private:
  AttributionManager attribution_;
  AnalyticsManager analytics_;
  LibraryBase libraries_;
  bool rewardedAdsDone_ = false, trackingHubDone_ = false;
  Connection purchases_, matchingIds_;
};

}  // namespace morvane::services
