#pragma once
// The game's side of the server, in one object that lives as long as the process. Nothing in it ever makes the player
// wait, and all of it may be called in a game without a server, where it does nothing. See docs/server.md.
#include "services/backend/account/account.h"
#include "services/backend/messages/user_messages_service.h"
#include "services/backend/remote/remote_config.h"
#include "services/backend/restore/restore.h"
#include "services/backend/socket/web_socket.h"
#include "services/backend/sync/game_db_service.h"
#include "services/backend/sync/not_synced_tracker.h"
#include "services/backend/sync/transaction_wait_util.h"
#include "services/backend/telemetry/log_stream_service.h"
#include "services/backend/telemetry/telemetry_context.h"

namespace morvane::services {

class Backend : public One<Backend> {
 public:
  struct Settings {
    std::string url;  // as `webSocketURL`; empty: there is no server. The database must have been told the same
    Network* network = &RealNetwork();
    const ServerConfigData* authoredValues = nullptr;  // for a game without a server
    std::string platform;
  };
  Backend(TransactionDBManager& db, SecretStore& secrets, Files& files, const Clock& clock, const Settings& settings);

  // ---- for every boot, in this order, once the database is ready. None of them waits
  void LoadRemoteValues();  // also finds out whether this game is one that stays without a server
  void SignIn();
  void StartSync();
  void StartTelemetry();

  // Forgets the user, his messages, the sync and whoever waits for it, and ignores all replies that are still on
  // their way. The next boot begins anew.
  void SignOut();
  // Signs out, and fetches the game of this user to take the place of the one that is here. The letter that asked for
  // it is hidden when that is done, and not before: it may be the only way to that game.
  Restore BeginRestore(UserData whose, const std::string& letter = {});

  bool HasServer() const { return socket.HasSocketURL(); }  // whether it answers or not
  void Step(float seconds);                                 // once a frame

  EngineLogCollector logs;
  SocketService socket;
  UserService user;
  Account account;
  RemoteConfig remote;
  GameDBService sync;
  TransactionWaitUtil acknowledged;
  GameDbNotSyncedTracker notSynced;
  UserMessagesService messages;
  TelemetryContext telemetry;
  LogStreamService logStream;

 private:
  void GoWithoutServer();

  TransactionDBManager& db_;
  SecretStore& secrets_;
  const ServerConfigData* const authoredValues_;
  Connection replaced_;
};

}  // namespace morvane::services
