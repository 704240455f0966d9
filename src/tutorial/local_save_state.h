#pragma once
// The tutorials that were done on this computer, and when: those that are about the machine, or come back after a
// while. All others are noted with the player's progress.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/files.h"

namespace morvane::tutorial {

class LocalTutorialSaveState : public One<LocalTutorialSaveState> {
 public:
  explicit LocalTutorialSaveState(Files& files);  // of a damaged file it keeps the entries before the damage

  struct Entry {
    std::string id;
    int32_t time = 0;  // unix seconds
    void Serialize(Archive& ar);
  };
  const Entry* GetEntry(std::string_view id) const;  // null when there is none
  void SetEntry(const std::string& id, DateTime now);

  void Serialize(Archive& ar);

 private:
  void Put(Entry entry);

  Files& files_;
  std::vector<Entry> entries_;  // in the order in which they first came
};

}  // namespace morvane::tutorial
