#pragma once
// Small amounts by the number of an enum, kept in the order in which they were first set. What was never set is 0.
#include <vector>

#include "foundation/storage/archive.h"
#include "gamestate/records/keep_first.h"

namespace morvane::gamestate {

template <class Key, class Value>
class IdStore {
 public:
  Value Get(Key key) const {
    const Entry* entry = Find(key);
    return entry ? entry->value : Value{};
  }
  void Set(Key key, Value value) {
    if (const Entry* entry = Find(key)) {
      const_cast<Entry*>(entry)->value = value;
    } else {
      entries_.push_back({key, value});
    }
  }
  template <class Call>
  void ForEach(const Call& call) {
    for (Entry& entry : entries_) call(entry.value);
  }
  void Serialize(Archive& ar) {
    ar.Version(1, kLogName);
    ar("entries", entries_);
    if (ar.Reading()) KeepFirst(entries_, &Entry::key);
  }

 private:
  static constexpr const char* kLogName = std::is_same_v<Value, double>        ? "IdToDoubleDbDict"
                                          : std::is_same_v<Value, std::string> ? "IntToStringDbDict"
                                                                               : "IdToIntDbDict";

  struct Entry {
    Key key{};
    Value value{};
    void Serialize(Archive& ar) {
      ar.Version(1, kLogName);
      ar("key", key);
      ar("value", value);
    }
  };
  const Entry* Find(Key key) const {
    for (const Entry& entry : entries_) {
      if (entry.key == key) return &entry;
    }
    return nullptr;
  }

  std::vector<Entry> entries_;
};

}  // namespace morvane::gamestate
