#include "gamestate/database/transaction_log.h"

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::gamestate {

static const Logger kLog("TransactionLog");
static constexpr size_t kWorthTrimming = 256 << 10, kKeptOfConfirmed = 128 << 10;  // bytes

TransactionLog::TransactionLog(Files& files, const std::string& prefix)
    : files_(files),
      name_(prefix + "_transactions.dat"),
      backup_(prefix + "_transactions.bak"),
      lost_(prefix + "_transactions.lost") {}

// ---- opening

bool TransactionLog::Open(const LogScan& scan, std::optional<size_t> stretch) {
  index_ = {.first = stretch ? scan.found.stretches[*stretch].first : 0};
  std::string unused;
  size_t end = 0;  // of the last entry that is kept
  for (const LogScan::Entry& entry : scan.entries) {
    if (entry.stretch != stretch) continue;
    unused.append(scan.bytes, end, entry.place - end);
    end = entry.place + entry.size;
    index_.places.push_back(index_.size);
    index_.size += entry.size;
  }
  unused.append(scan.bytes, end);

  if (scan.name == backup_ && !files_.Rename(backup_, name_)) return false;
  if (files_.Exists(backup_)) files_.Remove(backup_);
  hasRest_ = !unused.empty();
  if (!hasRest_) return true;

  // A full disk often leaves half an entry. That must not keep the player out.
  const bool isOnlyTorn = scan.found.state == FoundLog::State::Whole && index_.places.size() == scan.entries.size();
  if (!isOnlyTorn) kLog.Error("Entries that cannot be used are kept in " + lost_);
  if (!files_.Append(lost_, unused) && !isOnlyTorn) return false;
  if (end == index_.size) return CutRest() || isOnlyTorn;

  std::string kept;
  for (const LogScan::Entry& entry : scan.entries) {
    if (entry.stretch == stretch) kept.append(scan.bytes, entry.place, entry.size);
  }
  return Rewrite(kept);
}

bool TransactionLog::Rewrite(std::string_view entries) {
  if (!files_.Write(backup_, entries) || !files_.Rename(backup_, name_)) {
    files_.Remove(backup_);
    return false;
  }
  hasRest_ = false;
  return true;
}

bool TransactionLog::CutRest() {
  hasRest_ = hasRest_ && files_.Exists(name_) && !files_.Resize(name_, index_.size);
  return !hasRest_;
}

// ---- then

bool TransactionLog::Append(const Transaction& transaction) {
  if (transaction.Id() == 0) {
    kLog.Error("Cannot serialize unknown transaction of type: " + transaction.Name());
    return false;
  }
  // Behind a gap or the rest of a failed attempt the next start would find nothing.
  if (!Empty() && transaction.databaseVersion != End()) return false;
  if (!CutRest()) return false;

  const std::string entry = MakeLogEntry(transaction);
  if (!files_.Append(name_, entry)) {
    kLog.Error("Could not write " + name_);
    hasRest_ = true;
    CutRest();
    return false;
  }
  if (Empty()) index_.first = transaction.databaseVersion;
  index_.places.push_back(index_.size);
  index_.size += entry.size();
  return true;
}

std::vector<Transaction> TransactionLog::Read(uint64_t from, size_t count) const {
  std::vector<Transaction> transactions;
  from = std::max(from, First());
  if (from >= End()) return transactions;
  const std::span<const uint64_t> rest = std::span(index_.places).subspan(from - First());
  const uint64_t end = count < rest.size() ? rest[count] : index_.size;
  const std::string entries = files_.ReadPart(name_, rest[0], end - rest[0]).value_or("");
  std::string_view bytes = entries;
  for (Transaction next; TakeLogEntry(bytes, next);) transactions.push_back(std::move(next));
  return transactions;
}

// Rewrites the file only when it is worth it, so that a long log drains in linear time and a short one costs nothing.
void TransactionLog::Trim(uint64_t from) {
  if (!Reaches(from)) return;
  const uint64_t confirmed = from < End() ? index_.places[from - First()] : index_.size;
  if (confirmed <= std::max(index_.size / 2, kWorthTrimming)) return;

  const auto kept = std::ranges::upper_bound(index_.places, confirmed - kKeptOfConfirmed) - 1;
  const uint64_t start = *kept;
  const std::string entries = files_.ReadPart(name_, start, index_.size - start).value_or("");
  if (entries.size() != index_.size - start || !Rewrite(entries)) {
    kLog.Error("Could not shorten " + name_);
    return;
  }
  index_.first += static_cast<uint64_t>(kept - index_.places.begin());
  index_.places.erase(index_.places.begin(), kept);
  for (uint64_t& place : index_.places) place -= start;
  index_.size -= start;
}

bool TransactionLog::Clear() {
  if (!files_.Remove(backup_) || !files_.Remove(name_)) return false;
  index_ = {};
  hasRest_ = false;
  return true;
}

}  // namespace morvane::gamestate
