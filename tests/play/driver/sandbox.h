#pragma once
// Any battle, for whoever balances fights or draws fighters.
#include <string>
#include <string_view>

namespace morvane::app {

class Game;

// "20 guardian mage against 18 rat rat, rat_king at library_battlefield": heroes and enemies by level, and each wave
// after a comma. Answers what is wrong with it, or "" when the battle opens.
std::string OpenSandbox(Game& game, std::string_view fight);

}  // namespace morvane::app
