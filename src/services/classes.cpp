#include "services/classes.h"

#include "services/platform/notification.h"

namespace morvane::services {

AssetClasses ServiceAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<NotificationStyle>("NotificationStyle"),
  };
  return classes;
}

}  // namespace morvane::services
