#include "rules/dungeon/economy/time_list.h"

namespace morvane::rules {

void TimeList::SplitAt(TimeSpan offset) {
  TimeSpan start;
  for (auto entry = entries_.begin(); entry != entries_.end(); ++entry) {
    if (start == offset) return;
    const TimeSpan end = start + entry->span;
    if (start < offset && offset < end) {
      entry->span = end - offset;
      entries_.insert(entry, {offset - start, entry->value});
      return;
    }
    start = end;
  }
  if (start != offset) entries_.push_back({offset - start, 0});
}

template <class Change>
void TimeList::ChangeBetween(TimeSpan from, TimeSpan till, Change change) {
  SplitAt(from);
  SplitAt(till);
  TimeSpan start;
  for (Entry& entry : entries_) {
    const TimeSpan end = start + entry.span;
    if (from <= start && end <= till) change(entry.value);
    start = end;
  }
}

void TimeList::Add(TimeSpan from, TimeSpan till, double value) {
  ChangeBetween(from, till, [value](double& v) { v += value; });
}
void TimeList::Multiply(TimeSpan from, TimeSpan till, double factor) {
  ChangeBetween(from, till, [factor](double& v) { v *= factor; });
}
void TimeList::Multiply(const TimeList& other) {
  TimeSpan start;
  for (const Entry& entry : other.entries_) {
    const TimeSpan end = start + entry.span;
    if (entry.value > 0) Multiply(start, end, entry.value);
    start = end;
  }
}

}  // namespace morvane::rules
