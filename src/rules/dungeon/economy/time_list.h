#pragma once
// A factor that changes over a stretch of time, which begins at zero: twice the income for 2 hours, then as usual.
#include <vector>

#include "foundation/time/date_time.h"

namespace morvane::rules {

class TimeList {
 public:
  struct Entry {
    TimeSpan span;
    double value = 0;
    bool operator==(const Entry&) const = default;
  };

  TimeList() = default;
  TimeList(TimeSpan span, double value) { Add({}, span, value); }

  const std::vector<Entry>& Entries() const { return entries_; }

  void SplitAt(TimeSpan offset);  // an entry ends there afterwards; behind the end the time is filled with 0
  void Add(TimeSpan from, TimeSpan till, double value);
  void Multiply(TimeSpan from, TimeSpan till, double factor);
  void Multiply(const TimeList& other);  // where the other is 0 or less, it changes nothing

 private:
  template <class Change>
  void ChangeBetween(TimeSpan from, TimeSpan till, Change change);

  std::vector<Entry> entries_;
};

}  // namespace morvane::rules
