#pragma once
#include "foundation/flow/condition.h"
#include "foundation/flow/stored_version.h"

namespace morvane::foundation {

// A condition without fields.
class PlainCondition : public ICondition {
 public:
  void Serialize(Archive& ar) override { StoredVersion(ar, 1); }
};

}  // namespace morvane::foundation
