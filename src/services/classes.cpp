#include "services/classes.h"

#include "services/backend/remote/server_config.h"
#include "services/backend/socket/address.h"
#include "services/platform/notification.h"
#include "services/store/house_store.h"

namespace morvane::services {

AssetClasses ServiceAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<ConnectionConfig>("ConnectionConfig"),
      AssetClassOf<ServerConfigData>("ServerConfigData"),
      AssetClassOf<NotificationStyle>("NotificationStyle"),
      AssetClassOf<StorePrices>("StorePrices"),
  };
  return classes;
}

}  // namespace morvane::services
