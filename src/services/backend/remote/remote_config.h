#pragma once
// Answers `RemoteValue(key, fallback)` for the player's A/B group. With a server the values are those that it sent
// last, which are asked for once at each start; without one they are the authored ones.
#include "foundation/base/random.h"
#include "foundation/ports.h"
#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/remote/server_config.h"
#include "services/backend/socket/socket_service.h"

namespace morvane::services {

class RemoteConfig final : public RemoteValues {
 public:
  RemoteConfig(SocketService& socket, Files& files, const Clock& clock, const TransactionDBManager& db);
  ~RemoteConfig() override;

  void Initialize();  // takes what the server sent last time, and asks it. Later calls do nothing
  void Use(const ServerConfigData& config);
  bool HasConfigLoaded() const { return isLoaded_; }

  const TypedValue* Find(std::string_view key) const override;
  // The group of the saved game; before there is a game, the one that was drawn last.
  std::string_view ABGroup() const override;
  std::string DrawABGroup(Random& random);

  void Step();  // once a frame

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  template <class T>
  using Table = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

  void Fetch();
  void Take(const ServerConfig& config);

  SocketService& socket_;
  Files& files_;
  const Clock& clock_;
  const TransactionDBManager& db_;

  bool isLoaded_ = false;
  Table<TypedValue> values_;
  Table<Table<TypedValue>> overrides_;  // by group
  std::vector<ServerConfigData::Group> groups_;
  std::string drawnGroup_{kNoABGroup};

  bool isInitialized_ = false;
  RequestHandle fetch_;
  std::optional<double> fetchAgainAt_;
  int32_t failures_ = 0;
  std::future<bool> saving_;
};

}  // namespace morvane::services
