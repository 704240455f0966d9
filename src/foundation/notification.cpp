#include "foundation/notification.h"

namespace morvane::foundation {

void NotificationStyle::Serialize(Archive& ar) {
  ar("smallIcon", smallIcon);
  ar("largeIcon", largeIcon);
  ar("backgroundImg", backgroundImg);
  ar("buttonImg", buttonImg);
  ar("androidCustomLayout", androidCustomLayout);
}

void NotificationTextBalancing::Serialize(Archive& ar) {
  ar("title", title);
  ar("text", text);
  ar("buttonText", buttonText);
}

}  // namespace morvane::foundation
