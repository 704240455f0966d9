#pragma once
// The transactions that the server has not confirmed, one behind the other in one file. Each is numbered one higher
// than the one before. Where an entry is damaged or missing, the log ends.
#include <string>
#include <vector>

#include "foundation/storage/files.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

class TransactionLog {
 public:
  TransactionLog(Files& files, const std::string& prefix);

  // At the start it is read entry by entry, so that the caller can spread the work: `Open`, `OpenNext` until it answers
  // false, `Repair`.
  void Open();
  bool OpenNext();
  void Repair();

  bool Empty() const { return index_.places.empty(); }
  uint64_t First() const { return index_.first; }  // the number of the first entry
  uint64_t End() const { return index_.End(); }    // and of the one that comes next

  // On disk when it answers true. When it answers false, the log is as it was.
  [[nodiscard]] bool Append(const Transaction& transaction);
  // From that number on. Fewer than `count` when the log ends before.
  std::vector<Transaction> Read(uint64_t from, size_t count) const;
  // What stands below that number is no longer needed.
  void Trim(uint64_t from);
  bool Clear();
  // For entries that do not fit the database. The file "v1_transactions.lost" keeps them.
  void SetAside();

 private:
  // Where the entries of a file stand.
  struct Index {
    uint64_t first = 0;
    std::vector<uint64_t> places;
    uint64_t size = 0;  // up to the end of the last one
    uint64_t End() const { return first + places.size(); }
  };
  bool ReadEntry(const std::string& file, Index& index);
  void KeepRest();
  bool CutRest();

  Files& files_;
  const std::string name_;
  const std::string backup_;
  const std::string lost_;
  Index index_;
  bool hasRest_ = false;  // something unfinished may stand behind the last entry

  // While it opens.
  Index backupIndex_;
  bool inBackup_ = false;
  std::string piece_;
  uint64_t pieceAt_ = 0;
};

}  // namespace morvane::gamestate
