#include "gamestate/database/keep_aside.h"

#include "foundation/base/log.h"

namespace morvane::gamestate {

bool KeepAside(Files& files, const std::string& name) {
  if (!files.Exists(name)) return true;
  for (int number = 1; number <= kMostKeptFiles; ++number) {
    const std::string aside = name + ".old" + (number > 1 ? std::to_string(number) : "");
    if (files.Exists(aside)) continue;
    Logger("TransactionDBBase").Error("Kept aside: " + aside);
    return files.Rename(name, aside);
  }
  return false;
}

}  // namespace morvane::gamestate
