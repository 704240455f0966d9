#include "foundation/classes.h"

#include "foundation/content/curve.h"
#include "foundation/content/main_config.h"
#include "foundation/flow/feature_switch.h"
#include "foundation/text/text.h"
#include "foundation/text/time_format.h"

namespace morvane::foundation {

AssetClasses FoundationAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<FeatureSwitchConfig>("FeatureSwitchConfig"),
      AssetClassOf<FnMultiplierListAsset>("FnMultiplierListAsset"),
      AssetClassOf<LocalizableTextPropertyAsset>("LocalizableTextPropertyAsset"),
      AssetClassOf<MainConfig>("MainConfig"),
      AssetClassOf<TimeFormatUtil>("TimeFormatUtil"),
  };
  return classes;
}

}  // namespace morvane::foundation
