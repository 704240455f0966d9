#pragma once
// Calls into the game, whose exceptions are logged with the place where they happened while the frame goes on.
#include <exception>
#include <string>
#include <string_view>

#include "foundation/base/log.h"

namespace morvane::engine {

template <class Work>
void Guarded(std::string_view where, std::string_view what, const Work& work) {
  try {
    work();
  } catch (const std::exception& e) {
    Logger("World").Error(std::string(where) + ": " + std::string(what) + ": " + e.what());
  }
}

}  // namespace morvane::engine
