#pragma once
// The transactions that the server has not confirmed, one behind the other in one file. Each carries the number that
// follows the one before; where the chain breaks, the log ends.
#include <string>
#include <vector>

#include "foundation/files.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

class TransactionLog {
 public:
  TransactionLog(Files& files, const std::string& prefix);

  // On disk when it answers true; when it answers false, the log is as it was.
  [[nodiscard]] bool Append(const Transaction& transaction);
  std::vector<Transaction> Read(uint64_t from, size_t count) const;

 private:
  Files& files_;
  std::string name_;
};

}  // namespace morvane::gamestate
