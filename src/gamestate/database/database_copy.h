#pragma once
// One copy of the database and its two files, "v1_LIVEa.db" and "v1_LIVEb.db". One of them is always whole: the other
// is written first.
#include "foundation/storage/files.h"
#include "gamestate/records/game_database.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

class DatabaseCopy {
 public:
  DatabaseCopy(Files& files, const std::string& prefix, const std::string& name);

  GameDatabase database;
  uint64_t version = 0;  // how many transactions were applied to it

  // `Newer`: a newer game wrote the files. `Unreadable`: the disk does not hand them out now. They must stay as they
  // are.
  enum class Loaded { Yes, NoFiles, Damaged, Newer, Unreadable };
  Loaded Load();  // it is empty afterwards, unless it answers `Yes`
  void CopyFrom(const DatabaseCopy& other);
  [[nodiscard]] bool Save();
  void SaveBeside();                    // without waiting; does nothing while the last time is not over
  uint64_t SavedVersion();              // what the files hold for sure
  [[nodiscard]] bool KeepFilesAside();  // as "v1_LIVEa.db.old", then ".old2" and so on
  bool DeleteFiles();

  // False, and nothing is changed, when the transaction was made for another version. One that fails half-way counts as
  // applied: it stands in the log and would fail again.
  bool Apply(const Transaction& transaction, bool again);
  // A listener that hears of a transaction while it is applied cannot apply another one.
  bool IsApplying() const { return applying_; }

  std::string FileName(int file) const { return name_ + "ab"[file] + ".db"; }
  std::string ToBytes();                            // what a file holds
  [[nodiscard]] bool Read(std::string_view bytes);  // changes nothing here when it answers false

 private:
  bool FinishSaving();

  Files& files_;
  const std::string name_;
  bool applying_ = false;
  int whole_ = 1;  // the file that is written last
  uint64_t savedVersion_ = 0;
  uint64_t savingVersion_ = 0;
  std::future<bool> saving_;
};

}  // namespace morvane::gamestate
