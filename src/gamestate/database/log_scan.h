#pragma once
// Finds the whole entries in a file of the log, also behind damage. Changes nothing.
#include <string>
#include <vector>

#include "foundation/storage/files.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

// An entry is a marker and a sealed block.
std::string MakeLogEntry(const Transaction& transaction);
// Takes the entry at the start of `bytes` off. False when there is none that can be read.
bool TakeLogEntry(std::string_view& bytes, Transaction& transaction);

// What the start has to know of the log.
struct FoundLog {
  enum class State {
    Whole,   // to its end, or but for a last entry that was being written
    Broken,  // more than that is missing at its end
    Newer,   // a newer game wrote an entry
    Unreadable,
  };
  // Entries whose numbers follow each other.
  struct Stretch {
    uint64_t first = 0, end = 0;
  };
  State state = State::Whole;
  std::vector<Stretch> stretches;
  bool isTorn = false;  // something stands behind the last entry

  uint64_t End() const;  // of the stretch that reaches furthest
};

class LogScan {
 public:
  LogScan(const Files& files, std::string name);
  // Entry by entry, so that the caller can spread the work. False at the end.
  bool Next();

  struct Entry {
    size_t place, size;
    size_t stretch;
  };
  const std::string name;
  std::string bytes;
  std::vector<Entry> entries;
  FoundLog found;

 private:
  void Add(uint64_t number, size_t size);

  size_t place_ = 0;
};

}  // namespace morvane::gamestate
