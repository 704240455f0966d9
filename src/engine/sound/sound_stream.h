#pragma once
// A piece of music is read from its file while it is heard: to unpack it at once would stop the game for half a second.
#include <string>

namespace morvane::engine {

// Plays an Ogg file round and round on a free channel, until that is halted. False for other files. A piece goes on
// where it was left: the dungeon's song would else begin anew after every battle.
bool PlayStream(const std::string& path, int channel);

}  // namespace morvane::engine
