// Starts the game:
//
//   morvane [--data DIR] [--server URL] [--show TEMPLATE] [--picture FILE]
#include <cstdio>
#include <stdexcept>

#include "app/game.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/text/number_format.h"
#include "services/backend/account/keyring.h"

using namespace morvane;
using namespace morvane::app;

struct Arguments {
  std::string data, server, show, picture;
};

static Arguments Read(int count, char** words) {
  Arguments arguments;
  for (int i = 1; i < count; i += 2) {
    const std::string_view name = words[i];
    std::string* const value = name == "--data"      ? &arguments.data
                               : name == "--server"  ? &arguments.server
                               : name == "--show"    ? &arguments.show
                               : name == "--picture" ? &arguments.picture
                                                     : nullptr;
    if (!value || i + 1 == count)
      throw std::invalid_argument("morvane [--data DIR] [--server URL] [--show TEMPLATE] [--picture FILE]");
    *value = words[i + 1];
  }
  return arguments;
}

// A picture is one of a new game: it leaves the player's progress alone.
static std::unique_ptr<Files> OpenFiles(const Arguments& arguments) {
  if (arguments.data.empty() && !arguments.picture.empty()) return std::make_unique<MemoryFiles>();
  const std::filesystem::path folder =
      arguments.data.empty() ? DataFolder("morvane") : std::filesystem::path(arguments.data);
  auto files = std::make_unique<DiskFiles>(folder);
  if (!files->Lock()) throw std::runtime_error("The game is already running.");
  return files;
}

static std::unique_ptr<SecretStore> OpenSecrets(const Files& files) {
  if (const auto* disk = dynamic_cast<const DiskFiles*>(&files)) return std::make_unique<Keyring>(disk->Folder());
  return std::make_unique<SecretStore>();
}

// The real game, off screen and as fast as it can, until its main scene stands.
static void TakePicture(Game& game, const std::string& file) {
  constexpr float kFrame = 1 / 30.f;
  constexpr int kMostFrames = 1000;
  for (int i = 0; !game.HasStarted(); ++i) {
    if (i == kMostFrames) throw std::runtime_error("The game does not start.");
    game.engine.Frame(kFrame, false);
  }
  for (int i = 0; i < 30; ++i) game.engine.Frame(kFrame, false);
  if (!SavePng(game.engine.TakePicture(), file)) throw std::runtime_error("Cannot write " + file);
}

int main(int count, char** words) try {
  Logger::SetMaxLogSeverity(LogSeverity::Info);
  SetNumberSeparators(ReadSystemSeparators());
  const Arguments arguments = Read(count, words);
  const bool playsForPicture = !arguments.picture.empty();
  const std::unique_ptr<Files> files = OpenFiles(arguments);
  SystemClock clock;
  const std::unique_ptr<SecretStore> secrets = OpenSecrets(*files);
  Game game(clock, *files, *secrets,
            {.offScreen = playsForPicture,
             .show = arguments.show,
             .intro = !playsForPicture && arguments.show.empty(),
             .server = arguments.server});
  if (playsForPicture) {
    TakePicture(game, arguments.picture);
  } else {
    game.engine.Run(game.clock);
  }
  return 0;
} catch (const std::exception& e) {
  std::fprintf(stderr, "%s\n", e.what());
  return 1;
}
