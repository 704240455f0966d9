#pragma once
// The transactions that the server has not confirmed, and the latest of those that it has, one behind the other in one
// file. Each is numbered one higher than the one before.
#include <string>
#include <vector>

#include "foundation/storage/files.h"
#include "gamestate/database/log_scan.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

class TransactionLog {
 public:
  TransactionLog(Files& files, const std::string& prefix);

  // At the start both files are looked at, and the caller decides. A power cut while the log was rewritten leaves a
  // backup.
  LogScan ScanLog() const { return {files_, name_}; }
  LogScan ScanBackup() const { return {files_, backup_}; }
  // Goes on with one stretch of what was found, or empty. All other bytes go to "v1_transactions.lost". False when they
  // could not be kept.
  [[nodiscard]] bool Open(const LogScan& scan, std::optional<size_t> stretch);

  bool Empty() const { return index_.places.empty(); }
  uint64_t First() const { return index_.first; }  // the number of the first entry
  uint64_t End() const { return index_.End(); }    // and of the one that comes next
  bool Reaches(uint64_t number) const { return !Empty() && First() <= number; }

  // On disk when it answers true. When it answers false, the log is as it was.
  [[nodiscard]] bool Append(const Transaction& transaction);
  // From that number on. Fewer than `count` when the log ends before.
  std::vector<Transaction> Read(uint64_t from, size_t count) const;
  // What stands below that number is confirmed. The last of it stays, for the server may lose its latest data.
  void Trim(uint64_t from);
  bool Clear();

 private:
  // Where the entries stand in the file.
  struct Index {
    uint64_t first = 0;
    std::vector<uint64_t> places;
    uint64_t size = 0;  // up to the end of the last one
    uint64_t End() const { return first + places.size(); }
  };
  bool Rewrite(std::string_view entries);
  bool CutRest();

  Files& files_;
  const std::string name_;
  const std::string backup_;
  const std::string lost_;
  Index index_;
  bool hasRest_ = false;  // something unfinished may stand behind the last entry
};

}  // namespace morvane::gamestate
