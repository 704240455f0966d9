#include "services/backend/telemetry/log_collector.h"

#include <execinfo.h>

#include <exception>
#include <mutex>

#include "services/backend/socket/utf8.h"

namespace morvane::services {

static constexpr size_t kMostEntries = 2000;
static constexpr size_t kMostCharacters = 1000;
static constexpr size_t kMostCharactersOfStack = 4000;

// The calls that have led here, a line for each, as `addr2line` takes them.
static std::string CallStack() {
  std::array<void*, 48> calls;
  const int count = backtrace(calls.data(), std::ssize(calls));
  const std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(calls.data(), count), std::free);
  std::string stack;
  for (int i = 0; names && i < count; ++i) {
    const std::string_view name = names.get()[i];
    stack.append(name.substr(name.rfind('/') + 1)) += '\n';  // the folder may name the player
  }
  return std::string(FirstCharacters(stack, kMostCharactersOfStack));
}

// New lines are written over the oldest, whose memory they use again.
struct EngineLogCollector::Ring {
  std::mutex mutex;
  const Clock* clock;  // null once the collector is gone
  std::array<LogEntry, kMostEntries> entries;
  size_t oldest = 0;
  size_t count = 0;

  LogEntry& At(size_t age) { return entries[(oldest + age) % kMostEntries]; }
  void DropOldest() {
    oldest = (oldest + 1) % kMostEntries;
    --count;
  }
  void Add(LogSeverity severity, std::string_view line) {
    // An error that is logged in a `catch` tells of that exception. Where it was thrown is no longer known.
    const bool isException = severity == LogSeverity::Error && std::current_exception();
    std::string stack = isException ? CallStack() : "";
    const std::lock_guard lock(mutex);
    if (!clock) return;
    if (count == kMostEntries) DropOldest();
    LogEntry& entry = At(count++);
    entry.ts = ToUnixtime(clock->UtcNow());
    entry.ty = isException ? 4 : severity == LogSeverity::Error ? 0 : severity == LogSeverity::Warning ? 2 : 3;
    entry.log = FirstCharacters(line, kMostCharacters);
    entry.st = std::move(stack);
  }
};

struct EngineLogCollector::Sink {
  std::shared_ptr<Ring> ring;
  LogSink next;

  void operator()(LogSeverity severity, std::string_view line) const {
    ring->Add(severity, line);
    if (next) next(severity, line);
  }
};

EngineLogCollector::EngineLogCollector(const Clock& clock) : ring_(std::make_shared<Ring>()) { ring_->clock = &clock; }

// Whoever has put his own sink in front of ours keeps it, and ours only hands the lines on.
EngineLogCollector::~EngineLogCollector() {
  if (!isListening_) return;
  const LogSink first = SetLogSink(nullptr);
  const Sink* const sink = first.target<Sink>();
  SetLogSink(sink && sink->ring == ring_ ? sink->next : first);
  const std::lock_guard lock(ring_->mutex);
  ring_->clock = nullptr;
}

void EngineLogCollector::Initialize() {
  if (!std::exchange(isListening_, true)) SetLogSink(Sink{ring_, SetLogSink(nullptr)});
}

size_t EngineLogCollector::Count() const {
  const std::lock_guard lock(ring_->mutex);
  return ring_->count;
}

std::vector<LogEntry> EngineLogCollector::Entries() const {
  const std::lock_guard lock(ring_->mutex);
  std::vector<LogEntry> all;
  for (size_t age = 0; age < ring_->count; ++age) all.push_back(ring_->At(age));
  return all;
}

std::vector<LogEntry> EngineLogCollector::GetLogs(size_t maxSize, size_t maxCount) {
  const std::lock_guard lock(ring_->mutex);
  std::vector<LogEntry> taken;
  for (size_t size = 0; ring_->count > 0 && taken.size() < maxCount; ring_->DropOldest()) {
    size += ToJson(ring_->At(0))->size();
    if (size > maxSize && !taken.empty()) break;
    taken.push_back(ring_->At(0));
  }
  return taken;
}

}  // namespace morvane::services
