#pragma once
// A notice that the operating system shows while the game is away.
#include "rules/dungeon/config/notification_text.h"

namespace morvane::services {

// What it is drawn with: on a phone by the names of its resources.
struct NotificationStyle final : Asset {
  std::string smallIcon;
  std::string largeIcon;
  std::string backgroundImg;
  std::string buttonImg;
  std::string androidCustomLayout;
  PictureRef desktopIcon;
  void Serialize(Archive& ar) override;
};

struct Notification {
  int32_t id = 0;
  int32_t seconds = 0;  // from now
  std::string title;
  std::string text;
  std::string buttonText;
  std::string name;  // tells which one brought the player back
  AssetRef<NotificationStyle> style;
};

}  // namespace morvane::services
