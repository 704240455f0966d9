#include "services/backend/backend.h"

#include "services/backend/socket/address.h"

namespace morvane::services {

static const Logger kLog("Backend");

Backend::Backend(TransactionDBManager& db, SecretStore& secrets, Files& files, const Clock& clock,
                 const Settings& settings)
    : logs(clock),
      socket(*settings.network, clock),
      user(socket, clock, settings.platform),
      account(user, db, secrets, clock),
      remote(socket, files, clock, db),
      sync(socket, user, account, db, files, clock),
      notSynced(db, files, clock),
      messages(socket, user, db, clock),
      telemetry(socket, user, clock),
      logStream(socket, logs, clock),
      db_(db),
      secrets_(secrets),
      authoredValues_(settings.authoredValues) {
  // Whoever began to wait during the download waits for a transaction of the game that has been replaced.
  replaced_ = db.StateChanged.Connect([this] {
    if (db_.CurrentState() != TransactionDBManager::State::Server_Recovery) return;
    acknowledged.Clear();
    sync.FollowRestore();
  });
  socket.SetSocketURL(GetSocketURL(settings.url));
  HasServer() ? secrets.Reopen() : GoWithoutServer();
}

void Backend::GoWithoutServer() {
  socket.SetSocketURL("");
  if (authoredValues_) remote.Use(*authoredValues_);
}

void Backend::LoadRemoteValues() {
  // No server could check such a game: its log no longer reaches back to the beginning.
  if (HasServer() && db_.IsLocal()) {
    kLog.Warn("This game began without a server and stays on this computer. Another data folder begins one with it.");
    GoWithoutServer();
  }
  if (HasServer()) remote.Initialize();
}

void Backend::SignIn() {
  if (!HasServer()) return;
  logStream.Initialize();
  account.SignIn();
}

void Backend::StartSync() {
  sync.ResumeSyncing();
  if (HasServer()) sync.Initialize();
}

void Backend::StartTelemetry() {
  telemetry.Initialize([this] {
    const bool hasBegun = db_.IsReady() && db_.LatestLiveTransaction() > 0;
    return hasBegun ? db_.Live().statistics.meta.mvid.value_or("") : "";
  });
}

void Backend::SignOut() {
  sync.Reset();
  account.SignOut();
  acknowledged.Clear();
  messages.Reset();
}

Restore Backend::BeginRestore(UserData whose, const std::string& letter) {
  std::function<void()> hideLetter;
  if (!letter.empty() && user.HasAuthToken()) {  // only the player's own token can hide it
    hideLetter = [this, letter, token = user.AuthToken()] { messages.HideMessage(letter, token); };
  }
  SignOut();
  return Restore(socket, user, db_, secrets_, std::move(whose), std::move(hideLetter));
}

void Backend::Step(float seconds) {
  socket.Step();
  user.Step();
  account.Step();
  remote.Step();
  sync.Step();
  if (db_.IsReady())
    acknowledged.ProcessUpdates(HasServer() ? db_.LatestAckTransaction() : db_.LatestLiveTransaction());
  messages.Step();
  telemetry.Step(seconds);
  logStream.Step();
}

}  // namespace morvane::services
