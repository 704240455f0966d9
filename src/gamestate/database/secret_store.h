#pragma once
// Keeps secrets out of plain files. The system's own store is plugged in over this one, which remembers them only while
// the game runs.
#include <map>
#include <optional>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::gamestate {

class SecretStore {
 public:
  virtual ~SecretStore() = default;
  virtual std::optional<std::string> Read(const std::string& name) const {
    const auto found = secrets_.find(name);
    return found == secrets_.end() ? std::nullopt : std::optional(found->second);
  }
  [[nodiscard]] virtual bool Write(const std::string& name, const std::string& secret) {
    secrets_[name] = secret;
    return true;
  }
  virtual void Erase(const std::string& name) { secrets_.erase(name); }

  // The system's store works in the background, and may be locked or missing.
  virtual bool IsOpen() const { return true; }
  virtual bool IsBusy() const { return false; }
  virtual void Reopen() {}
  // Begins to write. Once the store is no longer busy, `Write` answers without waiting.
  virtual void Prepare(const std::string& /*name*/, const std::string& /*secret*/) {}

 private:
  std::map<std::string, std::string> secrets_;
};

}  // namespace morvane::gamestate
