#include "views/dungeon/upgrades/next_level.h"

namespace morvane::views {

std::string ShowNext(const std::string& now, const std::string& next) {
  return now + " <sprite=arrow_right> <color=#7fd884>" + next + "</color>";
}

}  // namespace morvane::views
