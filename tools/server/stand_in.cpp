#include "server/stand_in.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>

#include "foundation/build_info.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"
#include "gamestate/transaction.h"
#include "services/backend/account/token.h"
#include "services/backend/account/user_service.h"
#include "services/backend/messages/admin_message.h"
#include "services/backend/sync/partitions.h"

namespace morvane::server {

static constexpr int kMessagesOfPage = 20;

template <class T>
static SocketDatagram Reply(T fields) {
  return SocketDatagram::Of(std::move(fields));
}

StandIn::StandIn(const Clock& clock, const std::string& file) : store(file), clock_(clock) { Restart(); }

// ---- connections

std::shared_ptr<StandIn::Peer> StandIn::Accept(std::function<void(std::string)> send) {
  std::erase_if(peers_, [](const auto& peer) { return peer.expired(); });
  const auto peer = std::make_shared<Peer>(Peer{std::move(send)});
  peers_.push_back(peer);
  return peer;
}

void StandIn::Restart() {
  key_ = SecureRandomBytes(32);
  for (const auto& held : std::exchange(peers_, {})) {
    if (const auto peer = held.lock()) peer->isDropped = true;
  }
}

void StandIn::Receive(Peer& from, std::string_view text) {
  const std::optional<SocketDatagram> request = ReadDatagram(text);
  if (!request || text.size() > kLongestDatagram) return Send(from, SocketDatagram::Error("No datagram", 400));
  Received(*request);
  std::optional<SocketDatagram> reply = intercept ? intercept(*request) : std::nullopt;
  try {
    if (!reply) reply = Answer(from, *request);
  } catch (const std::exception& e) { reply = SocketDatagram::Error(e.what(), 503); }
  if (!reply) return;
  reply->datagramId = request->datagramId;
  Send(from, *reply);
}

void StandIn::Push(const std::string& user, const SocketDatagram& datagram) {
  for (const auto& held : peers_) {
    if (const auto peer = held.lock(); peer && peer->user == user) Send(*peer, datagram);
  }
}

void StandIn::Send(Peer& to, const SocketDatagram& datagram) {
  std::string text = WriteDatagram(datagram).value();
  if (text.size() <= chunkSize) return to.send(std::move(text));
  for (std::string& chunk : InChunks(text, chunkSize, std::to_string(++chunked_))) to.send(std::move(chunk));
}

std::vector<std::string> InChunks(std::string_view text, size_t size, const std::string& id) {
  std::vector<std::string> chunks;
  while (!text.empty()) {
    size_t end = std::min(size, text.size());
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;  // not inside a character
    chunks.emplace_back(text.substr(0, end));
    text.remove_prefix(end);
  }
  const auto count = static_cast<int32_t>(chunks.size());
  for (int32_t i = 0; i < count; ++i) chunks[i] = *WriteDatagram(Reply(ChunkedData{id, i, count, chunks[i]}));
  return chunks;
}

// ---- requests

std::optional<SocketDatagram> StandIn::Answer(Peer& from, const SocketDatagram& request) {
  if (request.As<TelemetryBatch>() || request.As<DeliverLogs>()) return {};
  if (request.As<Ping>()) return Reply(Pong{});
  if (request.As<GetConfig>()) {
    return Reply(GetConfigResult{{std::string(kGameVersion), "stand-in", ToBase64(ToBytes(config))}});
  }
  if (request.As<RegisterUser>()) {
    const std::string user = store.AddUser();
    return Reply(RegisterResult{user, store.NewPassword(user), HandleOf(user)});
  }
  if (const auto* login = request.As<LoginPassword>()) return LogIn(*login);
  if (const auto* account = request.As<IdTokenLookup>()) return LookUp("token " + account->idToken);
  if (const auto* account = request.As<GameCenterLookup>()) return LookUp("player " + account->playerId);

  const std::optional<std::string> user = UserOf(request.authToken);
  return user ? AnswerUser(from, *user, request) : SocketDatagram::Error("Not logged in", 401);
}

SocketDatagram StandIn::AnswerUser(Peer& from, const std::string& user, const SocketDatagram& request) {
  if (request.As<RegisterConnection>()) {
    from.user = user;
    return Reply(RegisterConnectionResult{HandleOf(user)});
  }
  if (request.As<SetProperties>()) return Reply(SetPropertiesResult{"ok"});
  if (request.As<GetLastTransactionId>()) return Reply(LastTransactionId{store.Game(user).version});
  if (const auto* batch = request.As<ApplyTransactions>()) return Apply(user, *batch);
  if (const auto* wanted = request.As<GetUserPartition>()) return Partition(user, wanted->partitionId);
  if (const auto* list = request.As<ListMessages>()) return List(user, list->nextMessageId);
  if (const auto* hide = request.As<HideMessage>()) {
    store.HideMessage(user, hide->messageId);
    return Reply(HideMessageResult{"ok"});
  }
  if (const auto* account = request.As<IdTokenSetReferenceId>()) {
    store.Link("token " + account->idToken, user);
    return Reply(SetReferenceIdResult{"ok"});
  }
  if (const auto* account = request.As<GameCenterSetReferenceId>()) {
    store.Link("player " + account->playerId, user);
    return Reply(SetReferenceIdResult{"ok"});
  }
  return SocketDatagram::Error("Unknown request", 400);
}

// ---- users

SocketDatagram StandIn::LogIn(const LoginPassword& login) {
  const int32_t now = ToUnixtime(clock_.UtcNow());
  if (!store.LogIn(login.userId, login.password, now)) return SocketDatagram::Error("Wrong user or password", 401);
  std::string payload = ToBase64(*ToJson(TokenPayload{.userId = login.userId, .exp = now + tokenSeconds}));
  std::erase(payload, '=');
  SocketDatagram reply = Reply(TokenUpdate{});
  reply.authToken = Sign("e30." + payload);
  return reply;
}

std::string StandIn::Sign(const std::string& text) const {
  uint8_t signature[32];
  HMAC(EVP_sha256(), key_.data(), static_cast<int>(key_.size()), reinterpret_cast<const uint8_t*>(text.data()),
       text.size(), signature, nullptr);
  return text + "." + ToBase64({reinterpret_cast<const char*>(signature), 30});
}

std::optional<std::string> StandIn::UserOf(const std::string& token) const {
  const std::string right = Sign(token.substr(0, token.rfind('.')));
  if (right.size() != token.size() || CRYPTO_memcmp(right.data(), token.data(), token.size()) != 0) return {};
  const TokenPayload payload = TokenPayload::Of(token).value();
  return FromUnixtime(payload.exp) < clock_.UtcNow() ? std::nullopt : std::optional(payload.userId);
}

SocketDatagram StandIn::LookUp(const std::string& identity) {
  const std::optional<std::string> user = store.LinkedUser(identity);
  return Reply(user ? LookupResult{true, *user, store.NewPassword(*user), store.LastLogin(*user)} : LookupResult{});
}

// ---- progress

// All of the batch, or nothing.
SocketDatagram StandIn::Apply(const std::string& user, const ApplyTransactions& batch) {
  if (!refusal_.empty()) return SocketDatagram::Error(std::exchange(refusal_, {}), 400);
  std::vector<Transaction> transactions;
  if (!FromJson(FromBase64(batch.transactions).value_or(""), transactions)) {
    return SocketDatagram::Error("Cannot parse transactions", 400);
  }
  StoredGame game = store.Game(user);
  for (const Transaction& next : transactions) {
    if (next.Id() == 0) return SocketDatagram::Error("ERR_UNKNOWN_CMD", 400);
    if (next.databaseVersion != game.version) return SocketDatagram::Error("ERR_UNEXPECTED_TRANSACTION_ID", 400);
    if (next.previousToken.value_or("") != game.database.SequenceToken().value_or("")) {
      return SocketDatagram::Error("ERR_UNEXPECTED_SEQUENCE_TOKEN", 400);
    }
    try {
      next.Apply(game.database, true);
    } catch (const std::exception&) {}  // on the device, too, one that fails half-way counts as applied
    game.database.SetSequenceToken(next.nextToken);
    game.gameVersion = next.gameVersion;
    ++game.version;
  }
  store.SetGame(user, game);
  return Reply(LastTransactionId{game.version});
}

SocketDatagram StandIn::Partition(const std::string& user, const std::string& partitionId) const {
  StoredGame game = store.Game(user);
  SocketDatagram reply = SocketDatagram::Error("Unknown partition", 400);
  ForEachPartition(game.database, [&](std::string_view id, auto& partition) {
    if (id != partitionId) return;
    partition.databaseVersion = game.version;
    partition.gameVersion = savedVersion_.empty() ? game.gameVersion : savedVersion_;
    reply = Reply(UserPartition{ToJson(partition).value(), partitionId});
  });
  return reply;
}

bool StandIn::Holds(const std::string& user, const GameDatabase& game) const {
  const auto asSent = [](GameDatabase database) {
    std::vector<std::optional<std::string>> texts;
    ForEachPartition(database, [&](std::string_view, auto& partition) {
      partition.databaseVersion = 0;
      partition.gameVersion.clear();
      texts.push_back(ToJson(partition));
    });
    return texts;
  };
  return asSent(store.Game(user).database) == asSent(game);
}

// ---- messages

static constexpr std::string_view kExchange = "exchange";  // kept as "USER TEXT"

std::string StandIn::Post(const std::string& user, std::string type, std::string data) {
  const std::string id = store.AddMessage(
      {.userId = user, .timestamp = ToUnixtime(clock_.UtcNow()), .type = std::move(type), .data = std::move(data)});
  Push(user, Reply(NewMessage{ToHandOut(store.Messages(user, id, 1).at(0))}));
  return id;
}

SocketDatagram StandIn::List(const std::string& user, const std::string& from) {
  ListMessagesResult page = {store.Messages(user, from, kMessagesOfPage + 1)};
  if (page.messages.size() > kMessagesOfPage) {
    page.nextMessageId = page.messages.back().messageId;
    page.messages.pop_back();
  }
  for (UserMessageData& message : page.messages) message = ToHandOut(std::move(message));
  return Reply(std::move(page));
}

// An exchange of the user hands over a password. It is made when the message goes out, so that it is never stored.
UserMessageData StandIn::ToHandOut(UserMessageData stored) {
  if (stored.type != kExchange) return stored;
  const std::string user = stored.data.substr(0, stored.data.find(' '));
  const AdminCommand exchange = {ExchangeUserCmd{"Live", user, store.NewPassword(user)}};
  stored.data = AdminMessage{stored.data.substr(user.size() + 1), {exchange}}.ToPayload();
  stored.type = AdminMessage::kType;
  return stored;
}

// ---- what it is told

const char* const StandIn::kHelp = R"(  message TEXT          sends every user a message
  gift 50 Gems TEXT     one with a reward: Gems, XP, Gold, SummoningScroll, ...
  exchange HANDLE TEXT  one that gives every other user's device the game of this one
  again                 pushes the messages that are not hidden once more
  remote KEY VALUE      sets a remote value, which games ask for when they start
  logs start|stop       the log stream
  refuse ERR_VALIDATION refuses the next batch of transactions with these words
  version 9.0.0         claims that all games were saved by this version)";

static std::string TakeWord(std::string_view& rest) {
  const std::string word(rest.substr(0, rest.find(' ')));
  rest.remove_prefix(std::min(rest.size(), word.size() + 1));
  return word;
}

static AdminCommand TakeReward(std::string_view& rest) {
  const std::optional<int32_t> amount = ParseNumber<int32_t>(TakeWord(rest));
  const std::string what = TakeWord(rest);
  if (!amount) throw std::invalid_argument("an amount is expected");
  GiveRewardCmd_v2 reward;
  if (const auto gems = NamesOf(HardCurrencyType()).Find(what)) {
    reward.hardCurrencies = {{static_cast<HardCurrencyType>(*gems), *amount}};
  } else if (const auto currency = NamesOf(InventoryCurrencyType()).Find(what)) {
    reward.currencies = {{static_cast<InventoryCurrencyType>(*currency), static_cast<double>(*amount)}};
  } else if (const auto item = NamesOf(InventoryItemType()).Find(what)) {
    reward.items = {{static_cast<InventoryItemType>(*item), *amount}};
  } else {
    throw std::invalid_argument("there is no reward " + what);
  }
  return {reward};
}

void StandIn::Tell(std::string_view rest) {
  const std::string verb = TakeWord(rest);
  const std::vector<std::string> users = store.Users();
  if (verb == "message" || verb == "gift") {
    AdminMessage message;
    if (verb == "gift") message.commands = {TakeReward(rest)};
    message.message = rest;
    for (const std::string& user : users) Post(user, std::string(AdminMessage::kType), message.ToPayload());
  } else if (verb == "exchange") {
    const std::string handle = TakeWord(rest);
    const auto wanted = std::ranges::find(users, handle, HandleOf);
    if (wanted == users.end()) throw std::invalid_argument("there is no user " + handle);
    for (const std::string& user : users) {
      if (user != *wanted) Post(user, std::string(kExchange), *wanted + " " + std::string(rest));
    }
  } else if (verb == "again") {
    for (const std::string& user : users) {
      for (UserMessageData& message : store.Messages(user, "", 1000)) Push(user, Reply(NewMessage{ToHandOut(message)}));
    }
  } else if (const auto value = verb == "remote" ? ParseConfigValue(rest) : std::nullopt) {
    std::erase_if(config.configValues, [&](const TypedConfigValue& old) { return old.id == value->id; });
    config.configValues.push_back(*value);
  } else if (verb == "logs" && (rest == "start" || rest == "stop")) {
    for (const std::string& user : users) {
      Push(user, rest == "start" ? Reply(StartLogStream{HandleOf(user)}) : Reply(StopLogStream{}));
    }
  } else if (verb == "refuse" && !rest.empty()) {
    refusal_ = rest;
  } else if (verb == "version") {
    savedVersion_ = rest;
  } else {
    throw std::invalid_argument(std::string("the server understands:\n") + kHelp);
  }
}

}  // namespace morvane::server
