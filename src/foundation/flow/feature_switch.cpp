#include "foundation/flow/feature_switch.h"

namespace morvane::foundation {

void FeatureSwitchConfig::Serialize(Archive& ar) {
  ar("forceDisable", forceDisable);
  ar.Main("conditions", conditions);
}

void FeatureSwitchCondition::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2);
  if (version >= 2) ar("comp", comp);
  if (version >= 1) ar.Main("featureSwitch", featureSwitch);
}

}  // namespace morvane::foundation
