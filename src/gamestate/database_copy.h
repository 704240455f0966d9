#pragma once
// One copy of the database and its two files, "v1_LIVEa.db" and "v1_LIVEb.db". One of them is always whole: the second
// is only touched when the first is safely on disk.
#include "foundation/files.h"
#include "gamestate/game_database.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

class DatabaseCopy {
 public:
  DatabaseCopy(Files& files, const std::string& prefix, const char* name);

  GameDatabase database;
  uint64_t version = 0;  // how many transactions were applied to it

  enum class Loaded { Yes, NoFiles, Damaged, NewerVersion };
  Loaded Load();  // leaves the copy as it was unless it answers `Yes`
  [[nodiscard]] bool Save();
  void KeepDamagedFiles();  // moves them aside

  // Changes nothing when the transaction was made for another version.
  bool Apply(const Transaction& transaction, bool again);

 private:
  Files& files_;
  std::string name_;
  bool applying_ = false;
};

}  // namespace morvane::gamestate
