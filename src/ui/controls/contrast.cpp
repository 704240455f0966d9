#include "ui/controls/contrast.h"

#include <algorithm>
#include <cmath>

namespace morvane::ui {

static float Luminance(Color color) {
  const auto linear = [](uint8_t channel) {
    const float share = channel / 255.f;
    return share <= 0.04045f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

float Contrast(Color a, Color b) {
  const float first = Luminance(a), second = Luminance(b);
  return (std::max(first, second) + 0.05f) / (std::min(first, second) + 0.05f);
}

Color TextTone(Color color) {
  const auto lighter = [](uint8_t channel) { return static_cast<uint8_t>(channel + (255 - channel + 15) / 16); };
  while (Contrast(color, kCardColor) < kLeastContrast) {
    color = {lighter(color.r), lighter(color.g), lighter(color.b), color.a};
  }
  return color;
}

}  // namespace morvane::ui
