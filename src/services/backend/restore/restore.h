#pragma once
// Replaces the game on this device by the one that the server holds for a user: logs in as that user, downloads the
// four partitions, checks them and stores them. Whatever goes wrong, the old game stays as it is.
//
//   Restore restore = backend.BeginRestore(user);
//   while (!restore.GetResult()) { ...a frame...; restore.Step(); }
//
// The game has to boot anew afterwards, whatever the result.
#include <array>
#include <future>

#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/account/user_service.h"

namespace morvane::services {

// Whether a game newer than `running` wrote this version. What follows its numbers, as in "2.0.0-beta", does not count;
// one that begins with no number at all may be anything, and so counts as newer.
bool IsNewerVersion(std::string_view version, std::string_view running);

class Restore {
 public:
  enum class Stage : uint8_t { LoggingIn, Inventory, Dungeons, Statistics, Labyrinth, Storing };
  enum class Outcome : uint8_t {
    Restored,
    LoginFailed,
    DownloadFailed,
    Invalid,       // unreadable, empty, or not of one moment
    NewerVersion,  // this game would lose what it does not know
    NotStored,     // the disk or the keyring refused
  };
  struct Result {
    Outcome outcome;
    int32_t errorCode = -1;        // the server's, when it sent one
    std::string_view partitionId;  // that did not come
  };

  // `whenRestored` is called once, when the other game lies on the disk.
  Restore(SocketService& socket, UserService& login, TransactionDBManager& db, SecretStore& secrets, UserData user,
          std::function<void()> whenRestored = {});
  Restore(const Restore&) = delete;
  Restore& operator=(const Restore&) = delete;

  void Step();  // once a frame
  Stage CurrentStage() const { return stage_; }
  const std::optional<Result>& GetResult() const { return result_; }  // none while it runs

 private:
  void Download(size_t index);
  void Take(size_t index, const SocketDatagram& reply);
  bool ReadPartitions();
  void Check(bool isReadable);
  void Store();
  bool IsFromNewerGame() const;

  SocketService& socket_;
  TransactionDBManager& db_;
  SecretStore& secrets_;
  const UserData user_;
  const std::function<void()> whenRestored_;
  Stage stage_ = Stage::LoggingIn;
  std::optional<Result> result_;
  std::string authToken_;
  int32_t repeats_ = 0;
  bool waitsForKeyring_ = false;
  RequestHandle request_;
  std::array<std::string, 4> texts_;
  GameDatabase downloaded_;
  std::future<bool> reading_;  // works on the two above, so it has to end before them
};

}  // namespace morvane::services
