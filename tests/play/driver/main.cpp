// play_driver FILE [--data DIR] [--server URL] [--language ru] [--frames]: plays a text, and says at which line it
// got stuck.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "app/command_line.h"
#include "foundation/base/log.h"
#include "foundation/text/printable.h"
#include "player.h"

using namespace morvane;
using namespace morvane::app;

// The sanitizer of g++ 12 guesses where a loaded library keeps its thread-local data. With the graphics driver the
// guess can be wrong, and the search for leaks crashes at the end of a text that went well.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Nothing of this machine may change how the game runs.
static void SetSurroundings() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("LANG", "en_US", 1);
  setenv("TZ", "UTC", 1);
  setenv("PATH", "", 1);  // a link in the game would open a browser
  SetLogSink([](LogSeverity severity, std::string_view line) {
    if (severity >= LogSeverity::Warning) std::printf("%s\n", Printable(line).c_str());
  });
  // The graphics driver leaks a little, which the sanitizer only overlooks while the driver is loaded.
  [[maybe_unused]] static const Renderer& forEver = *new Renderer({.offScreen = true});
}

struct Options {
  std::string file, dataFolder, server, language;
  bool measuresFrames = false;
};

static int Play(Options options) {
  const std::string& file = options.file;
  std::ifstream text(file);
  if (!text) {
    std::printf("cannot read %s\n", file.c_str());
    return 1;
  }
  GoToContent({&options.dataFolder});
  Player player(options.dataFolder, options.server);
  player.measuresFrames = options.measuresFrames;
  player.language = options.language;
  int number = 0;
  for (std::string line; std::getline(text, line);) {
    ++number;
    line.erase(0, line.find_first_not_of(" \t"));
    if (line.empty() || line[0] == '#') continue;
    try {
      player.Do(line);
    } catch (const std::exception& fault) {
      std::printf("%s:%d: %s: %s\n", file.c_str(), number, line.c_str(), fault.what());
      player.TakePicture(std::filesystem::path(file).stem().string() + "_stuck.png");
      return 1;
    }
  }
  for (const std::string& misfit : player.misfits) std::printf("%s\n", misfit.c_str());
  return player.misfits.empty() ? 0 : 1;
}

int main(int count, char** words) {
  Options options;
  const std::map<std::string_view, std::string*> values = {
      {"--data", &options.dataFolder}, {"--server", &options.server}, {"--language", &options.language}};
  bool isClear = true;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    if (word == "--frames") {
      options.measuresFrames = true;
    } else if (values.contains(word) && i + 1 < count) {
      *values.at(word) = words[++i];
    } else {
      isClear &= options.file.empty();
      options.file = word;
    }
  }
  if (options.file.empty() || !isClear) {
    std::printf("%s FILE [--data DIR] [--server URL] [--language ru] [--frames]\n", words[0]);
    return 1;
  }
  SetSurroundings();
  return Play(options);
}
