#pragma once
// How well words stand out from what lies behind them.
#include "foundation/base/color.h"

namespace morvane::ui {

inline constexpr float kLeastContrast = 4.5f;
inline constexpr Color kCardColor{0x36, 0x44, 0x6f};  // the lightest of the dark boards

// From 1 for the same colour to 21 for black and white.
float Contrast(Color a, Color b);
// The colour of a frame, made light enough for words on a card.
Color TextTone(Color color);

}  // namespace morvane::ui
