#pragma once
// What screens and cameras ask of the tutorials above them. `app/` plugs the real ones in; these defaults are quiet.
#include <string_view>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/flow/command.h"

namespace morvane::ui {

class Tutorials : public One<Tutorials> {
 public:
  virtual ~Tutorials() = default;
  // The guide teaches. What `PushCommands` runs only shows something, such as a new area.
  virtual bool TutorialIsActive() const { return false; }
  virtual bool CanStartTutorial() const { return false; }  // also while any script runs
  virtual bool AllAreDone() const { return false; }        // whatever the player's records say
  // Runs a script in place of the one that runs. The context is for the log.
  virtual void PushCommands(Commands /*commands*/, std::string_view /*context*/) {}
  Signal<> TutorialFinished;  // and no other one began
};

inline bool TutorialIsActive() { return Tutorials::Instance() && Tutorials::Instance()->TutorialIsActive(); }
inline bool CanStartTutorial() { return Tutorials::Instance() && Tutorials::Instance()->CanStartTutorial(); }

}  // namespace morvane::ui
