#pragma once
// Whether words have room where they stand. Other languages need more of it than English.
#include <optional>
#include <string>

#include "engine/widgets/label.h"

namespace morvane::ui {

// What is wrong with a text that was laid out; none when it fits.
std::optional<std::string> FindMisfit(Label& words);
// The part that something sticks out of, such as a row that is too narrow for its cards; null when it has room.
const SceneObject* FindBurstHolder(const Widget& part);

}  // namespace morvane::ui
