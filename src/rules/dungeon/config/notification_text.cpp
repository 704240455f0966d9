#include "rules/dungeon/config/notification_text.h"

namespace morvane::rules {

void NotificationTextBalancing::Serialize(Archive& ar) {
  ar("title", title);
  ar("text", text);
  ar("buttonText", buttonText);
}

}  // namespace morvane::rules
