// Starts the game:
//
//   morvane [--data DIR] [--show TEMPLATE] [--picture FILE]
#include <cstdio>
#include <stdexcept>

#include "app/game.h"
#include "engine/platform.h"

using namespace morvane;
using namespace morvane::app;

struct Arguments {
  std::string data, show, picture;
};

static Arguments Read(int count, char** words) {
  Arguments arguments;
  for (int i = 1; i < count; i += 2) {
    const std::string_view name = words[i];
    std::string* const value = name == "--data"      ? &arguments.data
                               : name == "--show"    ? &arguments.show
                               : name == "--picture" ? &arguments.picture
                                                     : nullptr;
    if (!value || i + 1 == count)
      throw std::invalid_argument("morvane [--data DIR] [--show TEMPLATE] [--picture FILE]");
    *value = words[i + 1];
  }
  return arguments;
}

// A picture is one of a new game: it leaves the player's progress alone.
static std::unique_ptr<Files> OpenFiles(const Arguments& arguments) {
  if (!arguments.data.empty()) return std::make_unique<DiskFiles>(arguments.data);
  if (!arguments.picture.empty()) return std::make_unique<MemoryFiles>();
  return std::make_unique<DiskFiles>(DataFolder("morvane"));
}

// The real game, off screen and as fast as it can, until its main scene stands.
static bool TakePicture(Game& game, const std::string& file) {
  constexpr float kFrame = 1 / 30.f;
  while (!game.HasStarted()) game.engine.Frame(kFrame, false);
  for (int i = 0; i < 30; ++i) game.engine.Frame(kFrame, false);
  return SavePng(game.engine.TakePicture(), file);
}

int main(int count, char** words) try {
  const Arguments arguments = Read(count, words);
  const bool playsForPicture = !arguments.picture.empty();
  const std::unique_ptr<Files> files = OpenFiles(arguments);
  SystemClock clock;
  SecretStore secrets;
  Game game(clock, *files, secrets, {.offScreen = playsForPicture, .show = arguments.show});
  if (playsForPicture) return TakePicture(game, arguments.picture) ? 0 : 1;
  game.engine.Run();
  return 0;
} catch (const std::exception& e) {
  std::fprintf(stderr, "%s\n", e.what());
  return 1;
}
