#pragma once
// How conditions compare: designers choose the word.
#include "foundation/storage/archive.h"

namespace morvane::foundation {

enum class NumericComparator : int32_t { less, lessOrEqual, equals, greaterOrEqual, greater };
inline EnumNames NamesOf(NumericComparator) {
  static constexpr const char* names[] = {"less", "lessOrEqual", "equals", "greaterOrEqual", "greater"};
  return MakeNames(names);
}
template <class T>
bool Eval(NumericComparator comparator, T a, T b) {
  switch (comparator) {
    case NumericComparator::less: return a < b;
    case NumericComparator::lessOrEqual: return a <= b;
    case NumericComparator::equals: return a == b;
    case NumericComparator::greaterOrEqual: return a >= b;
    case NumericComparator::greater: return a > b;
  }
  return false;
}

enum class BooleanComparator : int32_t { isTrue, isFalse };
inline EnumNames NamesOf(BooleanComparator) {
  static constexpr const char* names[] = {"isTrue", "isFalse"};
  return MakeNames(names);
}
inline bool Eval(BooleanComparator comparator, bool flag) {
  switch (comparator) {
    case BooleanComparator::isTrue: return flag;
    case BooleanComparator::isFalse: return !flag;
  }
  return false;
}

}  // namespace morvane::foundation
