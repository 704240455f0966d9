#include "services/platform/notifications/notification.h"

namespace morvane::services {

void NotificationStyle::Serialize(Archive& ar) {
  ar("smallIcon", smallIcon);
  ar("largeIcon", largeIcon);
  ar("backgroundImg", backgroundImg);
  ar("buttonImg", buttonImg);
  ar("androidCustomLayout", androidCustomLayout);
  ar.Optional("desktopIcon", desktopIcon);
}

}  // namespace morvane::services
