#include "services/backend/restore/restore.h"

#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "services/backend/sync/partitions.h"

namespace morvane::services {

static constexpr std::string_view kPartitionIds[] = {kPartitionId<Inventory>, kPartitionId<Locations>,
                                                     kPartitionId<Statistics>, kPartitionId<Labyrinth>};
static constexpr int32_t kMostRepeats = 3;
static constexpr ptrdiff_t kMostRecords = 500'000;  // of a partition; "[{},{},..." would take gigabytes

// None when it begins with no number, or with one that no game has.
static std::optional<std::vector<int32_t>> LeadingNumbers(std::string_view version) {
  if (version.empty()) return VersionNumbers("0");
  version = version.substr(0, version.find_first_not_of("0123456789."));
  if (version.ends_with('.')) version.remove_suffix(1);
  if (!ParseVersion(version)) return {};
  return VersionNumbers(version);
}

bool IsNewerVersion(std::string_view version, std::string_view running) {
  const auto numbers = LeadingNumbers(version);
  return !numbers || numbers > LeadingNumbers(running);
}

Restore::Restore(SocketService& socket, UserService& login, TransactionDBManager& db, SecretStore& secrets,
                 UserData user, std::function<void()> whenRestored)
    : socket_(socket), db_(db), secrets_(secrets), user_(std::move(user)), whenRestored_(std::move(whenRestored)) {
  if (!secrets.IsOpen()) secrets.Reopen();
  request_ = login.LoginAs(user_.userId.value_or(""), user_.password, [this](const SocketDatagram& reply) {
    if (!reply.As<TokenUpdate>() || reply.authToken.empty()) {
      result_ = {Outcome::LoginFailed, reply.errorCode};
      return;
    }
    authToken_ = reply.authToken;
    Download(0);
  });
}

void Restore::Download(size_t index) {
  stage_ = static_cast<Stage>(static_cast<size_t>(Stage::Inventory) + index);
  request_ = socket_.QueueDatagram(
      GetUserPartition{.partitionId = std::string(kPartitionIds[index])},
      [this, index](const SocketDatagram& reply) { Take(index, reply); }, authToken_);
}

void Restore::Take(size_t index, const SocketDatagram& reply) {
  const UserPartition* const sent = reply.As<UserPartition>();
  if (!sent) {
    result_ = {Outcome::DownloadFailed, reply.errorCode, kPartitionIds[index]};
    return;
  }
  if (sent->partitionId != kPartitionIds[index]) {
    result_ = {Outcome::Invalid};
    return;
  }
  texts_[index] = sent->partition;
  if (index + 1 < texts_.size()) return Download(index + 1);
  stage_ = Stage::Storing;
  reading_ = std::async(socket_.HowToReadLongMessages(), [this] { return ReadPartitions(); });
}

bool Restore::ReadPartitions() {
  downloaded_ = {.user = user_};
  if (std::ranges::any_of(texts_,
                          [](const std::string& text) { return std::ranges::count(text, '{') > kMostRecords; })) {
    return false;
  }
  bool isReadable = true;
  auto text = texts_.begin();
  ForEachPartition(downloaded_, [&](std::string_view, auto& partition) { isReadable &= FromJson(*text++, partition); });
  return isReadable;
}

void Restore::Step() {
  if (reading_.valid() && reading_.wait_for(std::chrono::seconds(0)) != std::future_status::timeout) {
    Check(reading_.get());
  } else if (waitsForKeyring_ && !secrets_.IsBusy()) {
    Store();
  }
}

void Restore::Check(bool isReadable) {
  const bool isOneState = TransactionDBManager::IsOneState(downloaded_);
  if (IsFromNewerGame()) {  // which may well be why it cannot be read
    result_ = {Outcome::NewerVersion};
  } else if (isReadable && !isOneState && repeats_++ < kMostRepeats) {
    Download(0);  // another device has played in between
  } else if (!isReadable || !isOneState ||
             (TransactionDBManager::IsEmpty(downloaded_) && db_.LatestLiveTransaction() > 0)) {
    result_ = {Outcome::Invalid};
  } else {
    db_.PrepareUserCredentials(user_.userId.value_or(""), user_.password);
    waitsForKeyring_ = true;
  }
}

void Restore::Store() {
  waitsForKeyring_ = false;
  // A keyring that has just failed is not asked again, for now the frame would wait for it.
  const bool isStored = secrets_.IsOpen() && db_.RestoreFromServer(std::move(downloaded_));
  result_ = {isStored ? Outcome::Restored : Outcome::NotStored};
  if (isStored && whenRestored_) whenRestored_();
  const UserData& stays = db_.Live().user;  // the keyring must name the user whose game this is, whichever it is now
  if (result_->outcome == Outcome::NotStored && stays.HasCredentials()) {
    db_.PrepareUserCredentials(*stays.userId, stays.password);
  }
}

bool Restore::IsFromNewerGame() const {
  std::string_view highest = "0.0";
  ForEachPartition(downloaded_, [&highest](std::string_view, const Partition& partition) {
    if (LeadingNumbers(highest) && IsNewerVersion(partition.gameVersion, highest)) highest = partition.gameVersion;
  });
  LogPlain(LogSeverity::Info, "Highest version is: " + socket_.ForLog(highest));
  return IsNewerVersion(highest, kGameVersion);
}

}  // namespace morvane::services
