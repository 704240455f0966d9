#pragma once
// Where the newest version of the game is to be had. A section of the main configuration.
#include "foundation/browser.h"
#include "foundation/content/asset.h"
#include "services/platform/per_platform.h"

namespace morvane::services {

struct ApplicationLinks final : Asset {
  PerPlatform link;

  bool HasStore() const { return Browser::Instance()->HasPage(link.Here()); }
  void OpenLink() const { Browser::Instance()->Open(link.Here()); }
  void Serialize(Archive& ar) override {
    ar("iosLink", link.ios);
    ar("androidLink", link.android);
    ar("otherLink", link.other);
  }
};

}  // namespace morvane::services
