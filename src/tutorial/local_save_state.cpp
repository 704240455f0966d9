#include "tutorial/local_save_state.h"

#include <algorithm>

#include "foundation/storage/record_file.h"

namespace morvane::tutorial {

static constexpr const char* kFile = "local_tutorial.dat";
static constexpr const char* kLogName = "LocalTutorialSaveState";

LocalTutorialSaveState::LocalTutorialSaveState(Files& files) : files_(files) { LoadRecord(files_, kFile, *this); }

const LocalTutorialSaveState::Entry* LocalTutorialSaveState::GetEntry(std::string_view id) const {
  const auto found = std::ranges::find(entries_, id, &Entry::id);
  return found == entries_.end() ? nullptr : &*found;
}

void LocalTutorialSaveState::SetEntry(const std::string& id, DateTime now) {
  Put({id, ToUnixtime(now)});
  SaveRecord(files_, kFile, *this);
}

void LocalTutorialSaveState::Put(Entry entry) {
  const auto found = std::ranges::find(entries_, entry.id, &Entry::id);
  (found == entries_.end() ? entries_.emplace_back() : *found) = std::move(entry);
}

void LocalTutorialSaveState::Entry::Serialize(Archive& ar) {
  if (ar.Version(1, kLogName) == 0) return;
  ar("id", id);
  ar("time", time);
}

// Entries have no length, so nothing can be found behind one that cannot be read.
void LocalTutorialSaveState::Serialize(Archive& ar) {
  if (ar.Version(1, kLogName) == 0) return;
  if (!ar.Reading()) return ar("entries", entries_);
  int32_t count = 0;
  ar("count", count);
  for (; count > 0 && ar.Ok(); --count) {
    Entry entry;
    ar("entry", entry);
    if (ar.Ok()) Put(std::move(entry));
  }
}

}  // namespace morvane::tutorial
