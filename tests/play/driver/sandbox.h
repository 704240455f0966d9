#pragma once
// Any battle, for whoever balances fights or draws fighters. Each call answers what is wrong with the words, or "".
#include <string>
#include <string_view>

namespace morvane::app {

class Game;

// "20 guardian mage against 18 rat rat, rat_king at library_battlefield": heroes and enemies by level, and each wave
// after a comma.
std::string OpenFight(Game& game, std::string_view words);
// The same in the sandbox: it begins at once, and has no end.
std::string OpenSandbox(Game& game, std::string_view words);
// Whom a tap on the sandbox's ground brings in: "20 mage", "against 18 rat", without a name the dummy, or "nobody".
std::string ChooseSpawn(Game& game, std::string_view words);

}  // namespace morvane::app
