#pragma once
// The desktop's keyring. It holds the password of each data folder and server apart, so that none is ever sent to
// another server. A thread of its own talks to it; the game reads what that has fetched. A keyring that is locked is
// left so: no dialog opens.
#include <filesystem>
#include <memory>

#include "gamestate/database/secret_store.h"

namespace morvane::services {

class Keyring final : public SecretStore {
 public:
  // `server` is the address that the player has named, if any. Nothing is read before `Reopen`.
  explicit Keyring(const std::filesystem::path& dataFolder, std::string_view server = {});
  ~Keyring() override;

  std::optional<std::string> Read(const std::string& name) const override;
  // Unless it was prepared, this waits for the keyring: two seconds at most.
  [[nodiscard]] bool Write(const std::string& name, const std::string& secret) override;
  void Erase(const std::string& name) override;

  void Prepare(const std::string& name, const std::string& secret) override;
  void Reopen() override;
  bool IsOpen() const override;
  bool IsBusy() const override;

 private:
  struct Worker;
  std::unique_ptr<Worker> worker_;
};

}  // namespace morvane::services
