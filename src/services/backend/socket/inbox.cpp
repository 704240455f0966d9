#include "services/backend/socket/inbox.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("WSS");
static constexpr size_t kLongMessage = 64 << 10;
static constexpr int32_t kMostChunks = 10'000;
static constexpr size_t kMostUnfinished = 4;

// Work is counted in bytes of plain text, so that it is the same in every run.
static constexpr size_t kWorkOfFrame = 512 << 10;
static constexpr size_t kWorkOfMessage = 8 << 10;
static constexpr size_t kWorkOfValue = 16;

bool Inbox::Read(Transport& from, const std::function<void(SocketDatagram)>& receive) {
  bool wasHeard = false;
  for (size_t work = 0; work < kWorkOfFrame;) {
    if (!reading_.valid()) {
      std::optional<std::string> text = from.Receive();
      if (!text) break;
      Parts whole;
      whole.push_back(std::move(*text));
      work += BeginReading(std::move(whole));
    }
    if (reading_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) break;

    std::optional<SocketDatagram> datagram = reading_.get();
    if (!datagram) {
      kLog.Error("Couldn't deserialize a datagram from: " + std::to_string(readingSize_) + " bytes");
      continue;
    }
    wasHeard = true;
    if (datagram->type != ChunkedData::kKind.type) {
      receive(std::move(*datagram));
    } else if (const ChunkedData* chunk = datagram->As<ChunkedData>()) {
      if (Parts all = Collect(*chunk); !all.empty()) work += BeginReading(std::move(all));
    }
  }
  return wasHeard;
}

// Answers how much of the frame's work this takes.
size_t Inbox::BeginReading(Parts parts) {
  readingSize_ = 0;
  for (const std::string& part : parts) readingSize_ += part.size();
  const bool isLong = readingSize_ > kLongMessage;
  size_t work = kWorkOfMessage + std::min(readingSize_, kLongMessage);
  if (!isLong) {
    for (const std::string& part : parts) work += kWorkOfValue * static_cast<size_t>(std::ranges::count(part, ','));
  }
  reading_ = std::async(isLong ? longMessages_ : std::launch::deferred, [parts = std::move(parts)]() mutable {
    std::string text;
    for (const std::string& part : std::exchange(parts, {})) text += part;
    return ReadDatagram(text);
  });
  return work;
}

// Answers all chunks of the message once it is whole.
Inbox::Parts Inbox::Collect(const ChunkedData& chunk) {
  kLog.Debug("Received chunkData: (" + std::to_string(chunk.idx) + " of " + std::to_string(chunk.length) + ")");
  if (chunk.idx < 0 || chunk.idx >= chunk.length || chunk.length > kMostChunks || chunk.id.size() > 256) return {};
  auto message = std::ranges::find(unfinished_, chunk.id, &Chunks::id);
  if (message == unfinished_.end()) {
    if (unfinished_.size() == kMostUnfinished) unfinished_.erase(unfinished_.begin());
    message = unfinished_.insert(unfinished_.end(), {chunk.id, chunk.length});
  }
  if (chunk.length != message->length || message->texts.contains(chunk.idx)) return {};

  message->bytes += chunk.chunk.size();
  if (message->bytes > kLongestMessage) {
    kLog.Error("Dropped a chunked datagram that is too long.");
    unfinished_.erase(message);
    return {};
  }
  message->texts[chunk.idx] = chunk.chunk;
  if (std::ssize(message->texts) < message->length) return {};

  Parts all;
  for (auto& [index, text] : message->texts) all.push_back(std::move(text));
  unfinished_.erase(message);
  return all;
}

}  // namespace morvane::services
