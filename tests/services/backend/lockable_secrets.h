#pragma once
// A keyring that the player has not opened.
#include "gamestate/database/secret_store.h"

namespace morvane::services {

struct LockableSecrets final : SecretStore {
  bool isLocked = false;
  bool IsOpen() const override { return !isLocked; }
  std::optional<std::string> Read(const std::string& name) const override {
    return isLocked ? std::nullopt : SecretStore::Read(name);
  }
  bool Write(const std::string& name, const std::string& secret) override {
    return !isLocked && SecretStore::Write(name, secret);
  }
};

}  // namespace morvane::services
