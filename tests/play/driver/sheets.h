#pragma once
// Sheets for whoever draws: many pictures or all moves of a figure at once, as the game itself draws them. Both are
// templates, written here as a designer would write them by hand.
#include <string>
#include <string_view>
#include <vector>

namespace morvane::app {

// Each picture of a folder below content/pictures/, `height` points high. Prints their names, row by row.
std::string PictureSheet(const std::string& folder, int height, bool inBlack);

// The figure once for each move and tenth of a second: the first row is its first move. A boss needs double room.
inline constexpr int kMoments = 10;
std::string MoveSheet(std::string_view figure, int moves, float room);

}  // namespace morvane::app
