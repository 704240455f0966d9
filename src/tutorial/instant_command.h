#pragma once
#include "foundation/flow/command.h"

namespace morvane::tutorial {

// Does its work at once.
class InstantCommand : public ICommand {
 public:
  bool IsFinished() const override { return true; }
};

}  // namespace morvane::tutorial
