// Starts the game. `morvane --help` tells with what.
#include <cstdio>
#include <stdexcept>

#include "app/command_line.h"
#include "app/game.h"
#include "engine/platform.h"
#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/memory_files.h"
#include "foundation/storage/record_file.h"
#include "foundation/text/number_format.h"
#include "services/backend/account/keyring.h"

using namespace morvane;
using namespace morvane::app;

// The terminal shows what is wrong, and what goes wrong again and again only once: a server may be away for days. The
// rest is still kept for the support desk.
static void SetUpLog(bool isVerbose) {
  Logger::SetMaxLogSeverity(isVerbose ? LogSeverity::Debug : LogSeverity::Info);
  if (isVerbose) return;
  constexpr size_t kRemembered = 32;
  SetLogSink([terminal = SetLogSink(nullptr), shown = std::deque<std::string>()](LogSeverity severity,
                                                                                 std::string_view line) mutable {
    if (severity < LogSeverity::Warning || std::ranges::find(shown, line) != shown.end()) return;
    terminal(severity, line);
    shown.emplace_back(line);
    if (shown.size() > kRemembered) shown.pop_front();
  });
}

// A picture is one of a new game: it leaves the player's progress alone.
static std::unique_ptr<Files> OpenFiles(const Arguments& arguments) {
  if (arguments.data.empty() && !arguments.picture.empty()) return std::make_unique<MemoryFiles>();
  const std::filesystem::path folder =
      arguments.data.empty() ? DataFolder("morvane") : std::filesystem::path(arguments.data);
  auto files = std::make_unique<DiskFiles>(folder);
  if (!std::filesystem::is_directory(folder)) {
    throw std::runtime_error("There is no folder for your progress: " + folder.string());
  }
  if (!files->Lock()) throw std::runtime_error("The game is already running.");
  return files;
}

static std::unique_ptr<SecretStore> OpenSecrets(const Files& files, const std::string& server) {
  if (const auto* disk = dynamic_cast<const DiskFiles*>(&files))
    return std::make_unique<Keyring>(disk->Folder(), server);
  return std::make_unique<SecretStore>();
}

// The window comes back as the player left it.
struct WindowMemory {
  WindowPlace place;
  void Serialize(Archive& ar) {
    ar.Version(1, "WindowMemory");
    ar("width", place.size.x);
    ar("height", place.size.y);
    ar("isMaximised", place.isMaximised);
  }
};
static constexpr char kWindowFile[] = "window.dat";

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

static void Play(Arguments arguments) {
  SetUpLog(arguments.verbose);
  SetNumberSeparators(ReadSystemSeparators());
  GoToContent({&arguments.data, &arguments.picture});
  const bool playsForPicture = !arguments.picture.empty();
  const std::unique_ptr<Files> files = OpenFiles(arguments);
  SystemClock clock;
  const std::unique_ptr<SecretStore> secrets = OpenSecrets(*files, arguments.server);
  WindowMemory window;
  if (!playsForPicture) LoadRecord(*files, kWindowFile, window);
  Game game(clock, *files, *secrets,
            {.size = window.place.size,
             .isMaximised = window.place.isMaximised,
             .offScreen = playsForPicture,
             .intro = !playsForPicture && !arguments.noIntro,
             .desktop = {.account = arguments.account},
             .server = arguments.server});
  if (playsForPicture) return TakePicture(game, arguments.picture);
  const Connection left = game.engine.Paused.Connect([&](bool isPaused) {
    window.place = game.engine.renderer.Place();
    if (isPaused) SaveRecord(*files, kWindowFile, window);
  });
  game.engine.Run(game.clock);
}

int main(int count, char** words) {
  bool wantsWindow = false;
  try {
    const Arguments arguments = ReadArguments({words + 1, words + count});
    if (arguments.help || arguments.version) {
      std::fputs((arguments.help ? HelpText() : "Morvane " + GetVersionWithBuildHashText() + "\n").c_str(), stdout);
      return 0;
    }
    wantsWindow = arguments.picture.empty();
    Play(arguments);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    if (wantsWindow) ShowMessageBox("Morvane", error.what());  // whoever clicked on an icon sees no terminal
    return 1;
  }
}
