#pragma once
// A colour. In content it is a name from ui/colors.yaml.
#include <cstdint>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

struct Color {
  uint8_t r = 255;
  uint8_t g = 255;
  uint8_t b = 255;
  uint8_t a = 255;
  bool operator==(const Color&) const = default;
};

}  // namespace morvane::foundation
