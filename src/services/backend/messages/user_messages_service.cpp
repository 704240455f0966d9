#include "services/backend/messages/user_messages_service.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("UserMessagesService");
static constexpr double kSecondsBetweenRetrievals = 600;
// Limits for what the server sends.
static constexpr size_t kMostPages = 100;
static constexpr size_t kMostMessages = 1000;
static constexpr size_t kLongestLetter = 32 << 10;  // bytes

// Base64 adds a third, and the datagram's other fields need room too.
static bool CanBeSent(const AdminMessageTransaction_v2& transaction) {
  const std::optional<std::string> json = ToJson(transaction);
  return json && json->size() < kLongestDatagram * 2 / 3;
}

static bool IsTooLong(const UserMessageData& data) {
  size_t bytes = 0;
  for (const auto* text : {&data.sender, &data.userId, &data.messageId, &data.state, &data.type, &data.data}) {
    bytes += text->size();
  }
  return bytes > kLongestLetter;
}

UserMessage::UserMessage(const UserMessageData& data)
    : senderId(data.sender),
      receiverId(data.userId),
      messageId(data.messageId),
      timestamp(FromUnixtime(data.timestamp)),
      state(data.state == "new"      ? UserMessageState::New
            : data.state == "hidden" ? UserMessageState::Hidden
                                     : UserMessageState::Unknown),
      payload(data.type == AdminMessage::kType ? AdminMessage::FromPayload(data.data) : std::nullopt) {}

// Of an unexpected reply only the kind is told: it may hold a password.
static void LogFailure(const SocketService& socket, const std::string& doing, const SocketDatagram& reply) {
  const std::string when = " while " + doing + " UserMessages: ";
  kLog.Error(reply.IsError() ? "Received Error" + when + std::to_string(reply.errorCode) + ": " + reply.errorText
                             : "Received unexpected Response" + when + socket.ForLog(reply.KindName()));
}

UserMessagesService::UserMessagesService(SocketService& socket, const UserService& user, TransactionDBManager& db,
                                         const Clock& clock)
    : socket_(socket), user_(user), db_(db), clock_(clock) {
  pushes_ = socket.AddDatagramCallback<NewMessage>([this](const NewMessage& push) {
    if (lastRetrieval_ && Add(push.message)) NewMessageReceived();
  });
}

void UserMessagesService::Reset() {
  messages_.clear();
  lastRetrieval_.reset();
  retrieval_.CancelRequest();
  pagesAskedFor_.clear();
  retrieved_.clear();
}

void UserMessagesService::Initialize() {
  Reset();
  lastRetrieval_ = clock_.SteadySeconds();
}

void UserMessagesService::Step() {
  if (!lastRetrieval_ || !socket_.HasSocketURL()) return;
  if (!retrieval_.IsRunning() && clock_.SteadySeconds() - *lastRetrieval_ > kSecondsBetweenRetrievals) Retrieve("");
  const auto done = std::ranges::find_if(messages_, [this](const UserMessage& message) {
    return message.recordedBy && *message.recordedBy <= db_.LatestAckTransaction();
  });
  if (done != messages_.end()) HideMessage(std::string(done->messageId));
}

// ---- what comes

void UserMessagesService::Retrieve(const std::string& nextMessageId) {
  pagesAskedFor_.push_back(nextMessageId);
  retrieval_ = socket_.QueueDatagram(ListMessages{.nextMessageId = nextMessageId},
                                     [this](const SocketDatagram& reply) { TakePage(reply); });
}

void UserMessagesService::TakePage(const SocketDatagram& reply) {
  const ListMessagesResult* const page = reply.As<ListMessagesResult>();
  if (!page) {
    LogFailure(socket_, "retrieving", reply);
    return FinishRetrieval();
  }
  for (const UserMessageData& data : page->messages) {
    if (retrieved_.size() < kMostMessages && !IsTooLong(data)) retrieved_.push_back(data);
  }
  // The last page has an empty `nextMessageId`, like the request for the first page.
  const bool isLast = std::ranges::count(pagesAskedFor_, page->nextMessageId) > 0;
  if (isLast || pagesAskedFor_.size() == kMostPages) return FinishRetrieval();
  Retrieve(page->nextMessageId);
}

void UserMessagesService::FinishRetrieval() {
  lastRetrieval_ = clock_.SteadySeconds();
  pagesAskedFor_.clear();
  bool isAnyNew = false;
  for (const UserMessageData& data : std::exchange(retrieved_, {})) isAnyNew |= Add(data);
  if (!isAnyNew) return;
  std::ranges::stable_sort(messages_, std::greater(), &UserMessage::timestamp);
  NewMessageReceived();
}

bool UserMessagesService::Add(const UserMessageData& data) {
  const bool isForAnother = !data.userId.empty() && data.userId != user_.UserId();  // the user before a restore
  if (isForAnother || IsTooLong(data) || GetMessage(data.messageId) || messages_.size() == kMostMessages) return false;
  UserMessage& message = messages_.emplace_back(data);
  if (message.payload && !CanBeSent(ToTransaction(data.messageId, message.payload->commands, db_.Live()))) {
    kLog.Error("A message gives more than one transaction can carry.");  // opening it would stop the sync for good
    message.payload.reset();
  }
  const bool isRecorded = db_.Live().statistics.messageIds.ContainsId(data.messageId);
  if (isRecorded && !message.ExchangedUser()) message.recordedBy = db_.LatestLiveTransaction();
  return true;
}

const UserMessage* UserMessagesService::GetMessage(std::string_view messageId) const {
  const auto found = std::ranges::find(messages_, messageId, &UserMessage::messageId);
  return found == messages_.end() ? nullptr : &*found;
}

bool UserMessagesService::HasNewMessages() const {
  return std::ranges::count(messages_, UserMessageState::New, &UserMessage::state) > 0;
}

// ---- what becomes of it

std::optional<RewardsContainer> UserMessagesService::Apply(const std::string& messageId) {
  const auto message = std::ranges::find(messages_, messageId, &UserMessage::messageId);
  if (message == messages_.end() || !message->WaitsToBeOpened() || message->ExchangedUser()) return {};
  const AdminMessageTransaction_v2 transaction = ToTransaction(messageId, message->payload->commands, db_.Live());
  if (!db_.ApplyTransaction(transaction)) return {};
  message->recordedBy = db_.LatestLiveTransaction();
  return *transaction.rewards;
}

void UserMessagesService::HideMessage(const std::string& messageId, const std::string& authToken) {
  std::erase_if(hidings_, [](const RequestHandle& hiding) { return !hiding.IsRunning(); });
  const auto answered = [this](const SocketDatagram& reply) {
    if (!reply.As<HideMessageResult>()) LogFailure(socket_, "hiding", reply);
  };
  hidings_.push_back(socket_.QueueDatagram(services::HideMessage{messageId}, answered, authToken));
  std::erase_if(messages_, [&messageId](const UserMessage& message) { return message.messageId == messageId; });
}

}  // namespace morvane::services
