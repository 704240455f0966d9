#include "engine/platform.h"

#include <SDL.h>
#include <pwd.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

#include "foundation/base/log.h"
#include "foundation/build_info.h"

namespace morvane::engine {

static const Logger kLog("Platform");

std::filesystem::path DataFolder(const std::string& program) {
  // Only absolute paths are allowed. An empty one would lead to the root, a relative one into the game's folder.
  for (const char* name : {"XDG_DATA_HOME", "HOME"}) {
    if (const char* path = std::getenv(name); path && *path != '/') unsetenv(name);
  }
  const passwd* const user = getpwuid(getuid());
  if (user && user->pw_dir) setenv("HOME", user->pw_dir, false);
  char* path = SDL_GetPrefPath(nullptr, program.c_str());
  if (!path) throw std::runtime_error(std::string("There is no folder for your progress: ") + SDL_GetError());
  std::filesystem::path folder(path);
  SDL_free(path);
  return folder;
}

std::filesystem::path ProgramFolder() {
  char* const path = SDL_GetBasePath();
  const std::filesystem::path folder = path ? path : ".";
  SDL_free(path);
  return std::filesystem::absolute(folder);
}

std::string SystemLanguage() {
  SDL_Locale* locales = SDL_GetPreferredLocales();
  const std::string language = locales && locales->language ? locales->language : "en";
  SDL_free(locales);
  return language;
}

std::string PlatformName() { return SDL_GetPlatform(); }

void ShowMessageBox(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

// Never a game controller, which has the same interface.
static SDL_Haptic* OpenPhoneVibrator() {
  if (kPlatform != Platform::Android || SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0) return nullptr;
  SDL_Haptic* const device = SDL_HapticOpen(0);
  if (device && SDL_HapticRumbleInit(device) == 0) return device;
  kLog.Warn(std::string("This phone does not vibrate: ") + SDL_GetError());
  return nullptr;
}

void Vibrate(Vibration kind) {
  static SDL_Haptic* const phone = OpenPhoneVibrator();
  if (!phone) return;
  switch (kind) {
    case Vibration::Tick: SDL_HapticRumblePlay(phone, 0.4f, 10); break;
    case Vibration::LongTick: SDL_HapticRumblePlay(phone, 0.6f, 25); break;
    case Vibration::Failure: SDL_HapticRumblePlay(phone, 1, 80); break;
  }
}

}  // namespace morvane::engine
