#include "foundation/content/curve.h"

#include <algorithm>
#include <cmath>

namespace morvane::foundation {
namespace {

using Entries = std::vector<FnLevelEntry>;

// The last entry that has begun at a level, null when none has. Lists are walked in their order.
const FnLevelEntry* LastUpTo(const Entries& entries, int32_t level) {
  const FnLevelEntry* last = nullptr;
  for (const FnLevelEntry& entry : entries) {
    if (entry.level > level) break;
    last = &entry;
  }
  return last;
}

// Each entry says how much comes with every level from its own on. The first one counts from level 1, however late it
// begins: balancing relies on the jump.
double SumOfIncrements(double baseValue, const Entries& entries, int32_t level) {
  if (entries.empty() || level <= entries.front().level) return baseValue;
  double total = baseValue;
  double increment = entries.front().value;
  int64_t previous = 0;
  for (const FnLevelEntry& entry : entries) {
    const int64_t cut = std::min<int64_t>(level, int64_t{entry.level} - 1);
    total += increment * static_cast<double>(cut - previous);
    previous = cut;
    if (level <= cut) break;
    increment = entry.value;
  }
  return total + increment * static_cast<double>(level - previous);
}

double Interpolate(double baseValue, const Entries& entries, int32_t level) {
  if (entries.empty()) return baseValue;
  if (level <= entries.front().level) return entries.front().value;
  if (level >= entries.back().level) return entries.back().value;
  const FnLevelEntry* lower = LastUpTo(entries, level);
  const FnLevelEntry* upper = lower + 1;
  const double way = (static_cast<double>(level) - lower->level) / (static_cast<double>(upper->level) - lower->level);
  return lower->value + way * (upper->value - lower->value);
}

}  // namespace

void FnLevelEntry::Serialize(Archive& ar) {
  ar("level", level);
  ar("value", value);
}

const double* FindLevel(const Entries& overrides, int32_t level) {
  const auto found = std::ranges::find(overrides, level, &FnLevelEntry::level);
  return found == overrides.end() ? nullptr : &found->value;
}

double FnMultiplierList::GetCumulativeMultiplier(int32_t level) const {
  double product = 1;
  for (const FnLevelEntry& entry : entries) {
    if (entry.level > level) break;
    product *= entry.value;
  }
  return product;
}
double FnMultiplierList::GetMultiplier(int32_t level) const {
  const FnLevelEntry* last = LastUpTo(entries, level);
  return last ? last->value : 1;
}
int32_t FnMultiplierList::GetNextMultiplierLevel(int32_t level) const {
  const auto next = std::ranges::find_if(entries, [level](const FnLevelEntry& entry) { return entry.level > level; });
  return next == entries.end() ? 0 : next->level;
}

void FnMultiplierListAsset::Serialize(Archive& ar) { ar.Main("multiplierFn", multiplierFn.entries); }

EnumNames NamesOf(BalancingBaseFnType) {
  static constexpr const char* names[] = {
      "Linear", "Expo", "Lookup", "Const", "SparseLookup", "LinearLookup", "LinearInterpolation"};
  return MakeNames(names);
}

double BalancingBaseFn::GetValue(int32_t level) const {
  if (const double* fixed = FindLevel(overrides, level)) return *fixed;
  return Function(ToInt(static_cast<double>(level) - levelOffset)) * multipliers.GetCumulativeMultiplier(level);
}

double BalancingBaseFn::Function(int32_t level) const {
  const int32_t steps = std::max(level, 0);
  switch (type) {
    case BalancingBaseFnType::Linear: return baseValue + growth * steps;
    case BalancingBaseFnType::Expo: return steps == 0 ? baseValue : baseValue * std::pow(growth, steps);
    case BalancingBaseFnType::Lookup: {
      const double* value = FindLevel(entries, level);
      return value ? *value : 0;
    }
    case BalancingBaseFnType::Const: return baseValue;
    case BalancingBaseFnType::SparseLookup: {
      const FnLevelEntry* entry = LastUpTo(entries, level);
      return entry ? entry->value : 0;
    }
    case BalancingBaseFnType::LinearLookup: return SumOfIncrements(baseValue, entries, steps);
    case BalancingBaseFnType::LinearInterpolation: return Interpolate(baseValue, entries, steps);
  }
  return 0;
}

void BalancingBaseFn::Serialize(Archive& ar) {
  if (ar.GetForm() == Archive::Form::Content) {
    const std::string* kind = ar.KindWord();
    const std::optional<int32_t> found = kind ? NamesOf(type).Find(*kind) : std::nullopt;
    if (!found) {
      ar.Written();  // all of it: the fields mean nothing without their kind
      return ar.Mistake(
          "say which kind: Linear, Expo, Const, Lookup, SparseLookup, LinearLookup or LinearInterpolation");
    }
    type = static_cast<BalancingBaseFnType>(*found);
  } else {
    ar("type", type);
  }
  switch (type) {
    case BalancingBaseFnType::Linear:
      ar("baseValue", baseValue);
      ar("increment", growth);
      break;
    case BalancingBaseFnType::Expo:
      ar("baseValue", baseValue);
      ar("exponent", growth);
      break;
    case BalancingBaseFnType::Const: ar.Main("value", baseValue); break;
    case BalancingBaseFnType::Lookup:
    case BalancingBaseFnType::SparseLookup: ar("entries", entries); break;
    case BalancingBaseFnType::LinearLookup:
      ar("baseValue", baseValue);
      ar("entries", entries);
      break;
    case BalancingBaseFnType::LinearInterpolation:
      ar("baseValue", baseValue);
      ar("entries", entries);
      if (ar.Reading()) std::ranges::stable_sort(entries, {}, &FnLevelEntry::level);
      break;
  }
  ar("levelOffset", levelOffset);
  ar("multipliers", multipliers.entries);
  ar("overrides", overrides);
}

}  // namespace morvane::foundation
