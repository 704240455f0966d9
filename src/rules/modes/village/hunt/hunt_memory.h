#pragma once
// What this computer remembers of the hunts beside the player's progress: the level that he fought last in each, in a
// file, and the prey that he has been shown, until the game ends.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/storage/files.h"
#include "rules/battle/config/encounter.h"

namespace morvane::rules {

class HuntMemory : public One<HuntMemory> {
 public:
  explicit HuntMemory(Files& files);

  // As the file has it, which may be a level that no hunt has.
  std::optional<int32_t> GetLastSelectedBattle(std::string_view huntId) const;
  void SetLastSelectedBattle(const std::string& huntId, int32_t index);

  std::map<std::pair<std::string, int32_t>, Waves> enemyTable;  // by hunt and index of the level

  void Serialize(Archive& ar);

 private:
  struct Selection {
    std::string id;
    int32_t index = 0;
    void Serialize(Archive& ar);
  };
  Files& files_;
  std::vector<Selection> lastSelection_;
};

}  // namespace morvane::rules
