#pragma once
// The messages that the server keeps for the player. They are pushed when they are new, and listed every ten minutes.
//
// Opening a message is recorded in the progress, so it pays once, however often it comes. The server is told to hide it
// only when it has that record too: a restore in between takes the gift away, and must bring the message back. One that
// gives the device another account does nothing else, and is hidden when the restore of that game has succeeded.
#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/account/user_service.h"
#include "services/backend/messages/admin_message.h"

namespace morvane::services {

enum class UserMessageState : uint8_t { Unknown, New, Hidden };

struct UserMessage {
  explicit UserMessage(const UserMessageData& data);

  std::string senderId, receiverId, messageId;
  DateTime timestamp;
  UserMessageState state;
  std::optional<AdminMessage> payload;  // none when this game cannot read it: it is left for a newer one
  std::optional<uint64_t> recordedBy;   // once it was opened: the transaction that records it, or a later one

  bool WaitsToBeOpened() const { return payload && !recordedBy; }
  // The account that this device is to take, for `Backend::BeginRestore`; null when it keeps its own.
  const ExchangeUserCmd* ExchangedUser() const { return payload ? payload->ExchangedUser() : nullptr; }
};

class UserMessagesService {
 public:
  UserMessagesService(SocketService& socket, const UserService& user, TransactionDBManager& db, const Clock& clock);

  void Reset();       // forgets all messages, and takes no more
  void Initialize();  // at every boot

  const std::vector<UserMessage>& Messages() const { return messages_; }  // listed ones: the newest first
  const UserMessage* GetMessage(std::string_view messageId) const;        // null when there is none
  bool HasNewMessages() const;
  Signal<> NewMessageReceived;

  // Carries out its commands, and answers what it has given. None when it does not wait to be opened, exchanges the
  // user, or could not be stored.
  [[nodiscard]] std::optional<RewardsContainer> Apply(const std::string& messageId);
  void HideMessage(const std::string& messageId, const std::string& authToken = {});

  void Step();  // once a frame

 private:
  void Retrieve(const std::string& nextMessageId);
  void TakePage(const SocketDatagram& reply);
  void FinishRetrieval();
  bool Add(const UserMessageData& data);

  SocketService& socket_;
  const UserService& user_;
  TransactionDBManager& db_;
  const Clock& clock_;

  std::vector<UserMessage> messages_;
  std::optional<double> lastRetrieval_;  // none until it is initialised
  RequestHandle retrieval_;
  std::vector<std::string> pagesAskedFor_;
  std::vector<UserMessageData> retrieved_;
  std::vector<RequestHandle> hidings_;
  Connection pushes_;
};

}  // namespace morvane::services
