#include "gamestate/database/log_scan.h"

#include <algorithm>
#include <cstring>

#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"

namespace morvane::gamestate {

static constexpr char kMarker = 1;
static constexpr size_t kDiskBlock = 4096;

std::string MakeLogEntry(const Transaction& transaction) { return kMarker + Seal(ToBytes(transaction)); }

static std::optional<std::string_view> TakePayload(std::string_view& bytes) {
  if (bytes.empty() || bytes.front() != kMarker) return {};
  bytes.remove_prefix(1);
  return Unseal(bytes);
}

bool TakeLogEntry(std::string_view& bytes, Transaction& transaction) {
  const std::optional<std::string_view> payload = TakePayload(bytes);
  return payload && FromBytes(*payload, transaction);
}

// What a power cut leaves of one entry: its beginning, or room for it that was never filled.
static bool IsTornEntry(std::string_view rest) {
  if (rest.find_first_not_of('\0') == std::string_view::npos) return rest.size() <= kDiskBlock;
  int32_t size = 0;
  if (rest.size() > sizeof size) std::memcpy(&size, rest.data() + 1, sizeof size);
  return rest.front() == kMarker && rest.size() <= 1 + Seal("").size() + static_cast<size_t>(std::max(size, 0));
}

uint64_t FoundLog::End() const { return stretches.empty() ? 0 : std::ranges::max(stretches, {}, &Stretch::end).end; }

LogScan::LogScan(const Files& files, std::string file) : name(std::move(file)) {
  if (std::optional<std::string> read = files.Read(name)) {
    bytes = std::move(*read);
  } else if (files.Exists(name)) {
    found.state = FoundLog::State::Unreadable;
  }
}

bool LogScan::Next() {
  place_ = bytes.find(kMarker, place_);
  if (place_ == std::string::npos) {
    const size_t end = entries.empty() ? 0 : entries.back().place + entries.back().size;
    const std::string_view rest = std::string_view(bytes).substr(end);
    found.isTorn = !rest.empty();
    if (!IsTornEntry(rest)) found.state = FoundLog::State::Broken;
    return false;
  }
  std::string_view rest = std::string_view(bytes).substr(place_);
  const std::optional<std::string_view> payload = TakePayload(rest);
  if (!payload) {
    ++place_;
    return true;
  }
  Transaction transaction;
  if (!FromBytes(*payload, transaction)) {  // its digest is right, so it was written like this
    found.state = FoundLog::State::Newer;
    return false;
  }
  Add(transaction.databaseVersion, bytes.size() - rest.size() - place_);
  return true;
}

void LogScan::Add(uint64_t number, size_t size) {
  if (found.stretches.empty() || found.stretches.back().end != number) found.stretches.push_back({number, number});
  ++found.stretches.back().end;
  entries.push_back({place_, size, found.stretches.size() - 1});
  place_ += size;
}

}  // namespace morvane::gamestate
