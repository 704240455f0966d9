#include "services/classes.h"

#include "services/backend/remote/server_config.h"
#include "services/backend/socket/address.h"
#include "services/platform/ads/mediation_manager.h"
#include "services/platform/games/games_service.h"
#include "services/platform/notifications/notification.h"
#include "services/platform/support/application_links.h"
#include "services/platform/support/support_desk.h"
#include "services/platform/tracking/tracking_libraries.h"
#include "services/store/house_store.h"

namespace morvane::services {

AssetClasses ServiceAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<ConnectionConfig>("ConnectionConfig"),
      AssetClassOf<ServerConfigData>("ServerConfigData"),
      AssetClassOf<NotificationStyle>("NotificationStyle"),
      AssetClassOf<ApplicationLinks>("ApplicationLinks"),
      AssetClassOf<LibraryInitializerFunctionsConfig>("LibraryInitializerFunctionsConfig"),
      AssetClassOf<MediationConfig>("MediationConfig"),
      AssetClassOf<AttributionConfig>("AttributionConfig"),
      AssetClassOf<GamesServiceConfig>("GamesServiceConfig"),
      AssetClassOf<SupportDeskConfig>("SupportDeskConfig"),
      AssetClassOf<StorePrices>("StorePrices"),
  };
  return classes;
}

}  // namespace morvane::services
