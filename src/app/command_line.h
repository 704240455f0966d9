#pragma once
// What the game is started with. `morvane --help` explains it.
#include <initializer_list>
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

// The content lies beside the program or above it. The caller's paths still count from where he stands.
void GoToContent(std::initializer_list<std::string*> paths);

}  // namespace morvane::app
