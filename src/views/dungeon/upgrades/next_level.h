#pragma once
// What an upgrade brings, for the screens that sell it.
#include <string>

#include "rules/dungeon/economy/next_level.h"

namespace morvane::views {

std::string ShowNext(const std::string& now, const std::string& next);

// "829M → 845M", or only the first at the highest level.
template <class Upgraded>
std::string CrystalsWithNextLevel(const Upgraded& it, std::string (*write)(double)) {
  const std::string now = write(CrystalsPerMinute(it, it.Level()));
  return it.IsMaxed() ? now : ShowNext(now, write(CrystalsPerMinute(it, it.Level() + 1)));
}

}  // namespace morvane::views
