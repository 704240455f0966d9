#include "services/backend/socket/datagram.h"

#include "services/backend/socket/datagrams.h"
#include "services/backend/socket/utf8.h"

namespace morvane::services {
namespace {

struct Row {
  DatagramKind kind;
  std::any (*read)(JsonReader&);
  std::optional<std::string> (*write)(const std::any&);
};

template <class T>
constexpr Row RowOf() {
  return {T::kKind,
          [](JsonReader& reader) {
            T fields;
            reader(nullptr, fields);
            return reader.Ok() ? std::any(std::move(fields)) : std::any();
          },
          [](const std::any& fields) { return ToJson(std::any_cast<const T&>(fields)); }};
}

constexpr Row kKinds[] = {
    RowOf<Ping>(),
    RowOf<Pong>(),
    RowOf<ChunkedData>(),
    RowOf<RegisterUser>(),
    RowOf<RegisterResult>(),
    RowOf<LoginPassword>(),
    RowOf<TokenUpdate>(),
    RowOf<RegisterConnection>(),
    RowOf<RegisterConnectionResult>(),
    RowOf<SetProperties>(),
    RowOf<SetPropertiesResult>(),
    RowOf<GetConfig>(),
    RowOf<GetConfigResult>(),
    RowOf<GetLastTransactionId>(),
    RowOf<ApplyTransactions>(),
    RowOf<LastTransactionId>(),
    RowOf<GetUserPartition>(),
    RowOf<UserPartition>(),
    RowOf<ListMessages>(),
    RowOf<ListMessagesResult>(),
    RowOf<HideMessage>(),
    RowOf<HideMessageResult>(),
    RowOf<NewMessage>(),
    RowOf<IdTokenLookup>(),
    RowOf<GameCenterLookup>(),
    RowOf<LookupResult>(),
    RowOf<IdTokenSetReferenceId>(),
    RowOf<GameCenterSetReferenceId>(),
    RowOf<SetReferenceIdResult>(),
    RowOf<TelemetryBatch>(),
    RowOf<DeliverLogs>(),
    RowOf<StartLogStream>(),
    RowOf<StopLogStream>(),
};

// The server's tools use these. The game only knows that they exist.
// clang-format off
constexpr std::string_view kOtherKinds[] = {
    "auth:loginPassword", "auth:adminLogin", "user:lookup", "user:lookupResult", "user:get", "user:getResult",
    "user:impersonate", "user:impersonateResult", "logs:get", "logs:getResult", "logs:startClientStream",
    "logs:startClientStreamResult", "logs:stopClientStream", "logs:stopClientStreamResult", "logs:streamData",
    "userMessages:post", "userMessages:postResult", "serverConfig:putConfig", "serverConfig:putConfigResult",
    "serverConfig:listConfigs", "serverConfig:listConfigsResult", "serverConfig:deleteConfig",
    "serverConfig:deleteConfigResult", "serverConfig:putPreset", "serverConfig:putPresetResult",
    "serverConfig:deletePreset", "serverConfig:deletePresetResult", "serverConfig:listPresets",
    "serverConfig:listPresetsResult", "migration:copyUser", "migration:copyUserResult", "migration:copyUserStateUpdate",
    "migration:getDB", "migration:dbData", "migration:copyGoogleUser", "migration:copyGoogleUserResult",
    "migration:copyGoogleUserStateUpdate", "migration:copyGameCenterUser", "migration:copyGameCenterUserResult",
    "migration:copyGameCenterUserStateUpdate", "dataStore:storeChunk", "dataStore:storeChunkResult",};
// clang-format on

const Row* FindRow(const SocketDatagram& datagram) {
  for (const Row& row : kKinds) {
    if (row.kind.type == datagram.type && row.kind.subType == datagram.subType) return &row;
  }
  return nullptr;
}

// "[{},{},{},..." would take a hundred times its length in memory. Long data, such as a partition, is one text inside.
bool HasTooManyValues(std::string_view json) {
  constexpr size_t kMostValues = 10'000;
  size_t values = 0;
  bool isInText = false;
  for (size_t i = 0; i < json.size() && values <= kMostValues; ++i) {
    if (json[i] == '\\')
      ++i;
    else if (json[i] == '"')
      isInText = !isInText;
    else if (!isInText && (json[i] == ',' || json[i] == '[' || json[i] == '{'))
      ++values;
  }
  return values > kMostValues;
}

}  // namespace

SocketDatagram SocketDatagram::Error(std::string text, int32_t code) {
  return {.type = "error", .errorText = std::move(text), .errorCode = code};
}

bool SocketDatagram::IsOfKnownKind() const {
  return IsError() || FindRow(*this) || std::ranges::count(kOtherKinds, KindName()) > 0;
}

void SocketDatagram::Serialize(Archive& ar) {
  ar("datagramId", datagramId);
  ar("type", type);
  ar("subType", subType);
  ar("errorText", errorText);
  ar("errorCode", errorCode);
  ar("authToken", authToken);
}

std::optional<std::string> WriteDatagram(const SocketDatagram& datagram) {
  std::string text = *ToJson(datagram);
  if (datagram.fields.has_value()) {
    const Row* row = FindRow(datagram);
    if (!row) throw std::logic_error(datagram.KindName() + " is not in the table of datagrams");
    const std::optional<std::string> fields = row->write(datagram.fields);
    if (!fields) return {};
    if (*fields != "{}") text.replace(text.size() - 1, 1, ",").append(*fields, 1);
  }
  return ValidUtf8(std::move(text));
}

std::optional<SocketDatagram> ReadDatagram(std::string_view text) {
  if (HasTooManyValues(text)) return {};
  JsonReader reader(text);
  SocketDatagram datagram;
  reader(nullptr, datagram);
  if (!reader.Ok()) return {};
  if (const Row* row = FindRow(datagram)) datagram.fields = row->read(reader);
  return datagram;
}

}  // namespace morvane::services
