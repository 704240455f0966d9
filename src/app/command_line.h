#pragma once
// What the game is started with. `morvane --help` explains it.
#include <initializer_list>
#include <span>
#include <string>

namespace morvane::app {

struct Arguments {
  std::string data, server, account, picture;
  bool noIntro = false, verbose = false, help = false, version = false;
};

// The words after the program's name. Throws `std::invalid_argument`, which names the wrong one.
Arguments ReadArguments(std::span<const char* const> words);
std::string HelpText();

// Goes to the folder that holds the content: the program's own, or one above it. The `paths` are made absolute first,
// since the player wrote them for the folder that he was in.
void GoToContent(std::initializer_list<std::string*> paths);

}  // namespace morvane::app
