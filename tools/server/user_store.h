#pragma once
// What the stand-in keeps, in one SQLite file. What a call has written is committed when it returns; what fails throws.
#include <optional>
#include <string>
#include <vector>

#include "gamestate/records/game_database.h"
#include "services/backend/socket/datagrams.h"

struct sqlite3;

namespace morvane::server {
using namespace services;

struct StoredGame {
  GameDatabase database;
  uint64_t version = 0;             // how many transactions were applied
  std::string gameVersion = "0.0";  // of the game that made the last one
  void Serialize(Archive& ar);
};

class UserStore {
 public:
  explicit UserStore(const std::string& file);  // or ":memory:"
  ~UserStore();
  UserStore(const UserStore&) = delete;
  UserStore& operator=(const UserStore&) = delete;

  std::string AddUser();                   // answers his id
  std::vector<std::string> Users() const;  // the oldest first
  // Only digests of passwords are kept, so each is told once. Those that were told before stay valid.
  std::string NewPassword(const std::string& user);
  bool LogIn(const std::string& user, const std::string& password, int32_t now);
  int32_t LastLogin(const std::string& user) const;

  StoredGame Game(const std::string& user) const;
  void SetGame(const std::string& user, const StoredGame& game);

  // An identity is an account of a games service.
  void Link(const std::string& identity, const std::string& user);
  std::optional<std::string> LinkedUser(const std::string& identity) const;

  std::string AddMessage(const UserMessageData& message);  // answers its id
  // Those that are not hidden, from that id on.
  std::vector<UserMessageData> Messages(const std::string& user, const std::string& from, int count) const;
  void HideMessage(const std::string& user, const std::string& messageId);

 private:
  using Row = std::vector<std::string>;
  std::vector<Row> Run(const char* statement, const Row& values = {}) const;

  sqlite3* db_ = nullptr;
};

}  // namespace morvane::server
