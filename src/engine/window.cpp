#include "engine/window.h"

#include <SDL.h>

namespace morvane::engine {

void ShowMessageBox(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

std::filesystem::path ProgramFolder() {
  char* const path = SDL_GetBasePath();
  const std::filesystem::path folder = path ? path : ".";
  SDL_free(path);
  return std::filesystem::absolute(folder);
}

}  // namespace morvane::engine
