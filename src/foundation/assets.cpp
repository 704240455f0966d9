#include "foundation/assets.h"

#include "foundation/curve.h"
#include "foundation/feature_switch.h"
#include "foundation/main_config.h"
#include "foundation/notification.h"
#include "foundation/text.h"
#include "foundation/time_format.h"

namespace morvane::foundation {

AssetClasses FoundationAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<FeatureSwitchConfig>("FeatureSwitchConfig"),
      AssetClassOf<FnMultiplierListAsset>("FnMultiplierListAsset"),
      AssetClassOf<LocalizableTextPropertyAsset>("LocalizableTextPropertyAsset"),
      AssetClassOf<MainConfig>("MainConfig"),
      AssetClassOf<NotificationStyle>("NotificationStyle"),
      AssetClassOf<NotificationTextBalancing>("NotificationTextBalancing"),
      AssetClassOf<TimeFormatUtil>("TimeFormatUtil"),
  };
  return classes;
}

}  // namespace morvane::foundation
