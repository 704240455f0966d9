#pragma once
// An id or an address that differs from platform to platform: `{android: a, ios: b, other: c}`, or just `c`.
#include "foundation/build_info.h"

namespace morvane::services {

struct PerPlatform {
  std::string android, ios, other;

  const std::string& Here() const {
    return kPlatform == Platform::Android ? android : kPlatform == Platform::IOS ? ios : other;
  }
  void Serialize(Archive& ar) {
    ar("android", android);
    ar("ios", ios);
    ar.Main("other", other);
  }
};

}  // namespace morvane::services
