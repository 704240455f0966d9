#include "services/backend/remote/remote_config.h"

#include "foundation/base/log.h"
#include "foundation/build_info.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/hashed_file.h"

namespace morvane::services {

static const Logger kLog("RemoteConfig");
static constexpr const char* kCache = "ServerConfig";
static constexpr size_t kLongestPayload = 512 << 10;  // about ten thousand values
static constexpr int32_t kFailuresBeforePause = 6;
static constexpr double kRetrySeconds = 1, kPauseSeconds = 5 * 60;

RemoteConfig::RemoteConfig(SocketService& socket, Files& files, const Clock& clock, const TransactionDBManager& db)
    : socket_(socket), files_(files), clock_(clock), db_(db) {}

RemoteConfig::~RemoteConfig() {
  if (saving_.valid()) saving_.wait();
}

// ---- reading

const TypedValue* RemoteConfig::Find(std::string_view key) const {
  if (const TypedValue* set = RemoteValues::Find(key)) return set;
  const auto find = [](const auto& table, std::string_view name) {
    const auto found = table.find(name);
    return found == table.end() ? nullptr : &found->second;
  };
  const Table<TypedValue>* ofGroup = find(overrides_, ABGroup());
  const TypedValue* overridden = ofGroup ? find(*ofGroup, key) : nullptr;
  return overridden ? overridden : find(values_, key);
}

std::string_view RemoteConfig::ABGroup() const {
  if (!db_.IsReady() || db_.LatestLiveTransaction() == 0) return drawnGroup_;
  return db_.Live().statistics.meta.ABGroup();
}

std::string RemoteConfig::DrawABGroup(Random& random) {
  const auto tickets = [](const ServerConfigData::Group& group) { return int64_t{std::max(group.tickets, 0)}; };
  int64_t total = 0;
  for (const ServerConfigData::Group& group : groups_) total += tickets(group);
  drawnGroup_ = kNoABGroup;
  ++revision;
  if (total == 0) return drawnGroup_;

  constexpr int32_t kHalf = 1 << 30;  // all tickets together may not fit into 32 bits
  const int64_t high = random.Below(kHalf);
  int64_t left = (high * kHalf + random.Below(kHalf)) % total;
  const auto drawn = std::ranges::find_if(groups_, [&](const auto& group) { return (left -= tickets(group)) < 0; });
  return drawnGroup_ = drawn->groupName;
}

// Of two values for one key the first counts.
void RemoteConfig::Use(const ServerConfigData& config) {
  values_.clear();
  overrides_.clear();
  for (const auto& [key, value] : config.configValues) values_.try_emplace(key, value);
  for (const ServerConfigData::Overrides& block : config.overrides) {
    for (const auto& [key, value] : block.overrides) overrides_[block.abGroup].try_emplace(key, value);
  }
  groups_ = config.activeABTests;
  isLoaded_ = true;
  ++revision;
}

// ---- from the server

void RemoteConfig::Initialize() {
  if (std::exchange(isInitialized_, true)) return;
  ServerConfigData cached;
  if (const std::optional<std::string> bytes = LoadSecure(files_, kCache); bytes && FromBytes(*bytes, cached)) {
    Use(cached);
    kLog.Info("Successfully loaded cached Server Config.");
  } else {
    kLog.Warn("Failed to load cached Server Config.");
  }
  Fetch();
}

void RemoteConfig::Step() {
  if (fetchAgainAt_ && clock_.SteadySeconds() >= *fetchAgainAt_) Fetch();
}

void RemoteConfig::Fetch() {
  fetchAgainAt_.reset();
  fetch_ = socket_.QueueDatagram(GetConfig{std::string(kGameVersion)}, [this](const SocketDatagram& reply) {
    if (const auto* result = reply.As<GetConfigResult>()) return Take(result->config);
    kLog.Error("Received Server Error: " + std::to_string(reply.errorCode) + " " + reply.errorText);
    failures_ = (failures_ + 1) % kFailuresBeforePause;
    fetchAgainAt_ = clock_.SteadySeconds() + (failures_ == 0 ? kPauseSeconds : kRetrySeconds);
  });
}

void RemoteConfig::Take(const ServerConfig& sent) {
  const std::string name = socket_.ForLog(sent.id) + " (" + socket_.ForLog(sent.version) + ")";
  kLog.Info("Get ServerConfig with Id: " + name);
  const std::string bytes = sent.payload.size() > kLongestPayload ? "" : FromBase64(sent.payload).value_or("");
  BinaryReader reader(bytes);
  ServerConfigData config;
  config.Serialize(reader);
  if (!reader.Ok()) {
    const std::string why = reader.Failure().empty() ? "it is damaged or too long" : reader.Failure();
    return kLog.Error("Catched Exception while deserializing Payload of config " + name + " :" + why);
  }
  kLog.Info("Successfully loaded ServerConfig: " + name);
  Use(config);
  saving_ = files_.Beside([&files = files_, bytes] {
    const bool isSaved = LoadSecure(files, kCache) == bytes || SaveSecure(files, kCache, bytes);
    if (!isSaved) kLog.Warn("The Server Config could not be cached.");
    return isSaved;
  });
}

}  // namespace morvane::services
