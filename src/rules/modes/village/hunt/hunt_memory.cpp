#include "rules/modes/village/hunt/hunt_memory.h"

#include <algorithm>

#include "foundation/storage/record_file.h"

namespace morvane::rules {

static constexpr char kFile[] = "villageHuntSettings.dat";

HuntMemory::HuntMemory(Files& files) : files_(files) { LoadRecord(files, kFile, *this); }

std::optional<int32_t> HuntMemory::GetLastSelectedBattle(std::string_view huntId) const {
  const auto found = std::ranges::find(lastSelection_, huntId, &Selection::id);
  return found == lastSelection_.end() ? std::nullopt : std::optional(found->index);
}

void HuntMemory::SetLastSelectedBattle(const std::string& huntId, int32_t index) {
  if (GetLastSelectedBattle(huntId) == index) return;
  const auto found = std::ranges::find(lastSelection_, huntId, &Selection::id);
  (found == lastSelection_.end() ? lastSelection_.emplace_back() : *found) = {huntId, index};
  SaveRecord(files_, kFile, *this);
}

void HuntMemory::Selection::Serialize(Archive& ar) {
  ar("id", id);
  ar("index", index);
}

// When the file breaks off, the entries before that still count.
void HuntMemory::Serialize(Archive& ar) {
  ar.Version(1);
  if (!ar.Reading()) return ar("lastSelection", lastSelection_);
  int32_t count = 0;
  ar("count", count);
  for (int32_t i = 0; i < count && ar.Ok(); ++i) {
    Selection entry;
    entry.Serialize(ar);
    if (ar.Ok()) lastSelection_.push_back(std::move(entry));
  }
}

}  // namespace morvane::rules
