#include "gamestate/database/transaction_log.h"

#include <algorithm>
#include <cstring>

#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/digest.h"

namespace morvane::gamestate {

static const Logger kLog("TransactionLog");
static constexpr char kMarker = 1;           // begins every entry; a sealed block follows
static constexpr size_t kPiece = 256 << 10;  // of the file, read at a time

// As far as the first bytes tell.
static size_t EntrySize(std::string_view bytes) {
  constexpr size_t kHead = 1 + sizeof(int32_t);
  int32_t size = 0;
  if (bytes.size() >= kHead) std::memcpy(&size, bytes.data() + 1, sizeof size);
  return kHead + static_cast<size_t>(std::max(size, 0)) + 16;
}

// Takes the entry at the start of `bytes` off. False when there is none that can be read.
static bool TakeEntry(std::string_view& bytes, Transaction& transaction) {
  if (bytes.empty() || bytes.front() != kMarker) return false;
  bytes.remove_prefix(1);
  const std::optional<std::string_view> payload = Unseal(bytes);
  return payload && FromBytes(*payload, transaction);
}

TransactionLog::TransactionLog(Files& files, const std::string& prefix)
    : files_(files),
      name_(prefix + "_transactions.dat"),
      backup_(prefix + "_transactions.bak"),
      lost_(prefix + "_transactions.lost") {}

// ---- opening

void TransactionLog::Open() {
  index_ = backupIndex_ = {};
  inBackup_ = false;
  piece_.clear();
}

bool TransactionLog::OpenNext() {
  if (inBackup_) return ReadEntry(backup_, backupIndex_);
  if (ReadEntry(name_, index_)) return true;
  piece_.clear();
  inBackup_ = files_.Exists(backup_);
  return inBackup_;
}

bool TransactionLog::ReadEntry(const std::string& file, Index& index) {
  std::string_view bytes;
  if (!piece_.empty()) bytes = std::string_view(piece_).substr(index.size - pieceAt_);
  for (int attempt = 0; attempt < 2 && bytes.size() < EntrySize(bytes); ++attempt) {
    piece_ = files_.ReadPart(file, index.size, std::max(kPiece, EntrySize(bytes))).value_or("");
    pieceAt_ = index.size;
    bytes = piece_;
  }
  const size_t before = bytes.size();
  Transaction transaction;
  if (!TakeEntry(bytes, transaction)) return false;
  if (index.places.empty()) index.first = transaction.databaseVersion;
  if (transaction.databaseVersion != index.End()) return false;
  index.places.push_back(index.size);
  index.size += before - bytes.size();
  return true;
}

// A power cut while the log was rewritten leaves a backup.
void TransactionLog::Repair() {
  const bool reachesFurther = !backupIndex_.places.empty() && (Empty() || backupIndex_.End() > End());
  if (!reachesFurther) {
    files_.Remove(backup_);
  } else if (files_.Rename(backup_, name_)) {
    index_ = std::move(backupIndex_);
  }
  piece_ = {};
  KeepRest();
}

void TransactionLog::KeepRest() {
  const std::optional<std::string> rest = files_.ReadPart(name_, index_.size, SIZE_MAX);
  if (rest ? rest->empty() : !files_.Exists(name_)) return;
  kLog.Error("Entries that cannot be used are kept in " + lost_);
  if (!rest) {  // the disk cannot read them now
    index_ = {};
    if (files_.Rename(name_, lost_)) return;
  } else if (!files_.Append(lost_, *rest)) {
    kLog.Error("Could not write " + lost_);
  }
  hasRest_ = true;
  CutRest();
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

  const std::string entry = kMarker + Seal(ToBytes(transaction));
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
  for (Transaction next; TakeEntry(bytes, next);) transactions.push_back(std::move(next));
  return transactions;
}

// Rewrites the file only when it is worth it, so that a long log drains in linear time and a short one costs nothing.
void TransactionLog::Trim(uint64_t from) {
  if (Empty() || from <= First()) return;
  if (from >= End()) {
    Clear();
    return;
  }
  const auto dropped = static_cast<std::ptrdiff_t>(from - First());
  const uint64_t start = index_.places[from - First()];
  if (start <= std::max(index_.size / 2, kPiece)) return;

  const std::string kept = files_.ReadPart(name_, start, index_.size - start).value_or("");
  if (kept.size() != index_.size - start || !files_.Write(backup_, kept) || !files_.Rename(backup_, name_)) {
    kLog.Error("Could not shorten " + name_);
    files_.Remove(backup_);
    return;
  }
  index_.places.erase(index_.places.begin(), index_.places.begin() + dropped);
  for (uint64_t& place : index_.places) place -= start;
  index_.first = from;
  index_.size -= start;
}

bool TransactionLog::Clear() {
  if (!files_.Remove(backup_) || !files_.Remove(name_)) return false;
  index_ = {};
  hasRest_ = false;
  return true;
}

void TransactionLog::SetAside() {
  index_ = {};
  KeepRest();
}

}  // namespace morvane::gamestate
