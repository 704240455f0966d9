#pragma once
// Every kind of datagram that the game sends or handles, each request followed by its reply. Fields stand in the order
// in which they are sent. A new kind also gets a line in the table in datagram.cpp.
#include <vector>

#include "services/backend/socket/datagram.h"

namespace morvane::services {

inline constexpr bool kAuthenticated = true;

// ---- the connection itself

struct Ping {
  static constexpr DatagramKind kKind = {"ping", ""};
  void Serialize(Archive&) {}
};
struct Pong {
  static constexpr DatagramKind kKind = {"pong", ""};
  void Serialize(Archive&) {}
};
// A piece of the text of a long datagram.
struct ChunkedData {
  static constexpr DatagramKind kKind = {"chunkedData", ""};
  std::string id;
  int32_t idx = 0;
  int32_t length = 0;  // how many chunks there are
  std::string chunk;
  void Serialize(Archive& ar) {
    ar("id", id);
    ar("idx", idx);
    ar("length", length);
    ar("chunk", chunk);
  }
};

// ---- the user

struct RegisterUser {
  static constexpr DatagramKind kKind = {"auth", "register"};
  std::string thirdPartyId;
  void Serialize(Archive& ar) { ar("thirdPartyId", thirdPartyId); }
};
struct RegisterResult {
  static constexpr DatagramKind kKind = {"auth", "registerResult"};
  std::string userId;
  std::string password;
  std::string handle;
  void Serialize(Archive& ar) {
    ar("userId", userId);
    ar("password", password);
    ar("handle", handle);
  }
};
struct LoginPassword {
  static constexpr DatagramKind kKind = {"auth", "loginPassword_v2"};
  std::string userId;
  std::string password;
  std::string platform;
  void Serialize(Archive& ar) {
    ar("userId", userId);
    ar("password", password);
    ar("platform", platform);
  }
};
// The token is the datagram's `authToken`.
struct TokenUpdate {
  static constexpr DatagramKind kKind = {"auth", "tokenUpdate"};
  void Serialize(Archive&) {}
};
// From now on the server may push datagrams.
struct RegisterConnection {
  static constexpr DatagramKind kKind = {"user", "registerConnection", kAuthenticated};
  void Serialize(Archive&) {}
};
struct RegisterConnectionResult {
  static constexpr DatagramKind kKind = {"user", "registerConnectionResult"};
  std::string messageToken;
  void Serialize(Archive& ar) { ar("messageToken", messageToken); }
};
struct UserProperty {
  std::string key;
  std::string value;
  void Serialize(Archive& ar) {
    ar("key", key);
    ar("value", value);
  }
};
struct SetProperties {
  static constexpr DatagramKind kKind = {"user", "setProperties", kAuthenticated};
  std::vector<UserProperty> properties;
  void Serialize(Archive& ar) { ar("properties", properties); }
};
struct SetPropertiesResult {
  static constexpr DatagramKind kKind = {"user", "setPropertiesResult"};
  std::string result;
  void Serialize(Archive& ar) { ar("result", result); }
};

// ---- remote values

struct GetConfig {
  static constexpr DatagramKind kKind = {"serverConfig", "getConfig"};
  std::string version;  // of the game
  void Serialize(Archive& ar) { ar("version", version); }
};
struct ServerConfig {
  std::string version;
  std::string id;
  std::string payload;  // `ServerConfigData` in Base64
  void Serialize(Archive& ar) {
    ar("version", version);
    ar("id", id);
    ar("payload", payload);
  }
};
struct GetConfigResult {
  static constexpr DatagramKind kKind = {"serverConfig", "getConfigResult"};
  ServerConfig config;
  void Serialize(Archive& ar) { ar("config", config); }
};

// ---- the player's progress

struct GetLastTransactionId {
  static constexpr DatagramKind kKind = {"gameDB", "getLastTransactionId", kAuthenticated};
  void Serialize(Archive&) {}
};
struct ApplyTransactions {
  static constexpr DatagramKind kKind = {"gameDB", "applyTransactions", kAuthenticated};
  std::string transactions;  // a JSON list in Base64
  void Serialize(Archive& ar) { ar("transactions", transactions); }
};
// Answers the two above.
struct LastTransactionId {
  static constexpr DatagramKind kKind = {"gameDB", "lastTransactionId"};
  uint64_t transactionId = 0;  // how many the server has
  void Serialize(Archive& ar) { ar("transactionId", transactionId); }
};
struct GetUserPartition {
  static constexpr DatagramKind kKind = {"gameDB", "getUserPartition", kAuthenticated};
  std::string partitionId;
  std::string userId;  // empty: the token's user
  void Serialize(Archive& ar) {
    ar("partitionId", partitionId);
    ar("userId", userId);
  }
};
struct UserPartition {
  static constexpr DatagramKind kKind = {"gameDB", "userPartition"};
  std::string partition;  // JSON
  std::string partitionId;
  void Serialize(Archive& ar) {
    ar("partition", partition);
    ar("partitionId", partitionId);
  }
};

// ---- messages for the player

struct UserMessageData {
  std::string sender;
  std::string userId;
  std::string messageId;
  int32_t timestamp = 0;  // unix seconds
  std::string state;      // "new" or "hidden"
  std::string type;       // "adminMessage"
  std::string data;       // a record in Base64
  void Serialize(Archive& ar) {
    ar("sender", sender);
    ar("userId", userId);
    ar("messageId", messageId);
    ar("timestamp", timestamp);
    ar("state", state);
    ar("type", type);
    ar("data", data);
  }
};
struct ListMessages {
  static constexpr DatagramKind kKind = {"userMessages", "list", kAuthenticated};
  std::string userId;
  std::string nextMessageId;
  void Serialize(Archive& ar) {
    ar("userId", userId);
    ar("nextMessageId", nextMessageId);
  }
};
struct ListMessagesResult {
  static constexpr DatagramKind kKind = {"userMessages", "listResult"};
  std::vector<UserMessageData> messages;
  std::string nextMessageId;  // empty on the last page
  void Serialize(Archive& ar) {
    ar("messages", messages);
    ar("nextMessageId", nextMessageId);
  }
};
struct HideMessage {
  static constexpr DatagramKind kKind = {"userMessages", "hide", kAuthenticated};
  std::string messageId;
  void Serialize(Archive& ar) { ar("messageId", messageId); }
};
struct HideMessageResult {
  static constexpr DatagramKind kKind = {"userMessages", "hideResult"};
  std::string result;
  void Serialize(Archive& ar) { ar("result", result); }
};
// Pushed.
struct NewMessage {
  static constexpr DatagramKind kKind = {"userMessages", "newMessage"};
  UserMessageData message;
  void Serialize(Archive& ar) { ar("message", message); }
};

// ---- accounts of the platform's two games services

struct IdTokenLookup {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "googleLookup"};
  std::string idToken;
  void Serialize(Archive& ar) { ar("idToken", idToken); }
};
// Who the player is at the games service, and its proof.
struct GameCenterAccount {
  std::string playerId;
  std::string salt;
  std::string timestamp;
  std::string certificate;
  std::string signature;
  void Serialize(Archive& ar) {
    ar("playerId", playerId);
    ar("salt", salt);
    ar("timestamp", timestamp);
    ar("certificate", certificate);
    ar("signature", signature);
  }
};
struct GameCenterLookup : GameCenterAccount {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "gameCenterLookup"};
};
struct LookupResult {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "lookupResult"};
  bool isKnownUser = false;
  std::string userId;
  std::string password;
  int32_t lastLogin = 0;  // unix seconds
  void Serialize(Archive& ar) {
    ar("isKnownUser", isKnownUser);
    ar("userId", userId);
    ar("password", password);
    ar("lastLogin", lastLogin);
  }
};
struct IdTokenSetReferenceId {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "googleSetReferenceId", kAuthenticated};
  std::string idToken;
  void Serialize(Archive& ar) { ar("idToken", idToken); }
};
struct GameCenterSetReferenceId : GameCenterAccount {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "gameCenterSetReferenceId", kAuthenticated};
};
struct SetReferenceIdResult {
  static constexpr DatagramKind kKind = {"thirdPartyAccounts", "setReferenceIdResult"};
  std::string result;  // "ok"
  void Serialize(Archive& ar) { ar("result", result); }
};

// ---- what the game reports. Nothing answers these

struct TelemetryBatch {
  static constexpr DatagramKind kKind = {"telemetry", "batch"};
  std::string mvid;
  int32_t time = 0;     // unix seconds
  std::string payload;  // a JSON list
  void Serialize(Archive& ar) {
    ar("mvid", mvid);
    ar("time", time);
    ar("payload", payload);
  }
};
struct LogEntry {
  int32_t ts = 0;  // unix seconds
  int32_t ty = 0;  // 0 error, 2 warning, 3 anything else, 4 exception
  std::string log;
  std::string st;  // an exception's stack
  void Serialize(Archive& ar) {
    ar("ts", ts);
    ar("ty", ty);
    ar("log", log);
    ar("st", st);
  }
};
struct DeliverLogs {
  static constexpr DatagramKind kKind = {"logs", "deliver"};
  std::string messageToken;
  std::vector<LogEntry> logs;
  void Serialize(Archive& ar) {
    ar("messageToken", messageToken);
    ar("logs", logs);
  }
};
// Pushed, like the next.
struct StartLogStream {
  static constexpr DatagramKind kKind = {"logs", "startStream"};
  std::string recipientToken;
  void Serialize(Archive& ar) { ar("recipientToken", recipientToken); }
};
struct StopLogStream {
  static constexpr DatagramKind kKind = {"logs", "stopStream"};
  void Serialize(Archive&) {}
};

}  // namespace morvane::services
