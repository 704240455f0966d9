#pragma once
// Every number that grows with a level is a curve that designers write:
//
//   Expo costFn: {baseValue: 10, exponent: 1.17, levelOffset: 1}
//   Linear incomeFn: {baseValue: 4, increment: 4, levelOffset: 1, multipliers: {10: 1.5, 25: 1.5, 50: 2}}
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

// A pair such as "10: 1.5". In a list the levels rise.
struct FnLevelEntry {
  int32_t level = 0;
  double value = 0;
  void Serialize(Archive& ar);
};
// The value of exactly this level; null when it has none.
const double* FindLevel(const std::vector<FnLevelEntry>& overrides, int32_t level);

// Multipliers that begin at a level.
struct FnMultiplierList {
  std::vector<FnLevelEntry> entries;

  double GetCumulativeMultiplier(int32_t level) const;  // all that have begun, multiplied
  double GetMultiplier(int32_t level) const;            // the last one that has begun, or 1
  int32_t GetNextMultiplierLevel(int32_t level) const;  // where the next one begins, 0 when there is none
};

// Multipliers that several curves share.
struct FnMultiplierListAsset final : Asset {
  FnMultiplierList multiplierFn;
  void Serialize(Archive& ar) override;
};

enum class BalancingBaseFnType : int32_t {
  Linear,               // baseValue, and `increment` more with each level
  Expo,                 // baseValue, `exponent` times as much with each level
  Lookup,               // the entry of exactly that level, or 0
  Const,                // baseValue
  SparseLookup,         // the last entry up to that level, or 0
  LinearLookup,         // baseValue, to which each level adds the value of the last entry up to it
  LinearInterpolation,  // on straight lines between the entries; baseValue without any
};
EnumNames NamesOf(BalancingBaseFnType);

struct BalancingBaseFn {
  BalancingBaseFnType type = BalancingBaseFnType::Linear;
  int32_t levelOffset = 0;  // where the function begins
  double baseValue = 0;
  double growth = 0;  // `increment` or `exponent`
  std::vector<FnLevelEntry> entries;
  FnMultiplierList multipliers;         // of the whole, by true level
  std::vector<FnLevelEntry> overrides;  // values of single levels, which nothing multiplies

  double GetValue(int32_t level) const;
  void Serialize(Archive& ar);

 private:
  double Function(int32_t level) const;
};

}  // namespace morvane::foundation
