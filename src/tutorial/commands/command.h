#pragma once
// What the commands of tutorials have in common.
#include <string>
#include <vector>

#include "foundation/flow/command.h"
#include "foundation/flow/stored_version.h"

namespace morvane::tutorial {

// Does its work at once.
class InstantCommand : public ICommand {
 public:
  bool IsFinished() const override { return true; }
};

// The same, without fields.
class PlainCommand : public InstantCommand {
 public:
  void Serialize(Archive& ar) override { StoredVersion(ar, 1); }
};

// A command or condition that names parts of the interface. The content check looks for them.
class NamesParts {
 public:
  virtual std::vector<std::string> InterfaceIds() const = 0;

 protected:
  ~NamesParts() = default;
};

// The player can press nothing but these, and perhaps not leave by the back key either.
void BlockAllBut(const std::vector<std::string>& interfaceIds, bool ignoreBackButton = true);
void Unblock();

// The same with a finger on each of them.
void PointAt(const std::vector<std::string>& interfaceIds, bool ignoreBackButton = true);
void StopPointingAt(const std::vector<std::string>& interfaceIds);

}  // namespace morvane::tutorial
