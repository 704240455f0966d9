#pragma once
// Deletes all that the game has stored, for developers. It does so when it is destroyed, after everything else: a game
// that ends saves once more.
#include "foundation/base/one.h"
#include "foundation/storage/files.h"

namespace morvane::services {

class SavegameReset : public One<SavegameReset> {
 public:
  explicit SavegameReset(Files& files) : files_(files) {}
  ~SavegameReset();
  void Request() { isRequested_ = true; }

 private:
  Files& files_;
  bool isRequested_ = false;
};

}  // namespace morvane::services
