#pragma once
// What a notification says.
#include "foundation/text/text.h"

namespace morvane::rules {

struct NotificationTextBalancing final : Asset {
  LocalizableTextProperty title;
  LocalizableTextProperty text;
  LocalizableTextProperty buttonText;  // may be empty
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
