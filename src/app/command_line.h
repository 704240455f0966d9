#pragma once
// What the game is started with. `morvane --help` explains it.
#include <span>
#include <string>

namespace morvane::app {

struct Arguments {
  std::string data, server, account, show, picture;
  bool noIntro = false, verbose = false, help = false, version = false;
};

// The words after the program's name. Throws `std::invalid_argument`, which names the wrong one.
Arguments ReadArguments(std::span<const char* const> words);
std::string HelpText();

}  // namespace morvane::app
