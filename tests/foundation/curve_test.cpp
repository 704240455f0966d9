#include "foundation/content/curve.h"

#include <gtest/gtest.h>

#include "foundation/content/asset_store.h"
#include "foundation/storage/binary_archive.h"

using namespace morvane::foundation;

namespace {

using Type = BalancingBaseFnType;

void ExpectValues(const BalancingBaseFn& curve, const std::vector<std::pair<int32_t, double>>& values) {
  for (const auto& [level, value] : values) EXPECT_DOUBLE_EQ(curve.GetValue(level), value) << level;
}

TEST(Curve, EachKind) {
  ExpectValues({.type = Type::Linear, .baseValue = 10, .growth = 2.5}, {{4, 20}, {-3, 10}});
  ExpectValues({.type = Type::Expo, .baseValue = 100, .growth = 1.15}, {{0, 100}, {2, 132.25}, {-1, 100}});
  ExpectValues({.type = Type::Const, .baseValue = 3}, {{-5, 3}, {7, 3}});
  ExpectValues({.type = Type::Lookup, .entries = {{1, 10}, {5, 20}, {5, 30}}}, {{1, 10}, {2, 0}, {5, 20}});
  ExpectValues({.type = Type::SparseLookup, .entries = {{1, 10}, {5, 20}, {9, 30}}},
               {{0, 0}, {1, 10}, {4, 10}, {5, 20}, {8, 20}, {9, 30}, {20, 30}});
  ExpectValues({.type = Type::LinearLookup, .baseValue = 100, .entries = {{0, 2}, {10, 5}}},
               {{0, 100}, {1, 102}, {5, 110}, {9, 118}, {10, 123}, {11, 128}, {12, 133}});
  ExpectValues({.type = Type::LinearLookup, .baseValue = 100, .entries = {{5, 2}, {10, 5}}},
               {{0, 100}, {5, 100}, {6, 112}, {7, 114}, {10, 123}});
  ExpectValues({.type = Type::LinearInterpolation, .baseValue = 7}, {{3, 7}});
}

TEST(Curve, InterpolatesBetweenEntriesInAnyOrder) {
  const BalancingBaseFn written = {.type = Type::LinearInterpolation, .entries = {{10, 100}, {0, 0}, {20, 400}}};
  BalancingBaseFn curve;
  ASSERT_TRUE(FromBytes(ToBytes(written), curve));
  ExpectValues(curve, {{-5, 0}, {0, 0}, {5, 50}, {10, 100}, {15, 250}, {20, 400}, {25, 400}});
}

TEST(Curve, OffsetMovesTheFunctionAlone) {
  ExpectValues({.type = Type::Linear,
                .levelOffset = 5,
                .baseValue = 0,
                .growth = 1,
                .multipliers = {{{5, 2}, {10, 3}}},
                .overrides = {{11, 999}}},
               {{4, 0}, {6, 2}, {10, 30}, {11, 999}, {12, 42}});
  ExpectValues({.type = Type::Linear, .levelOffset = INT32_MIN, .growth = 1}, {{INT32_MAX, INT32_MAX}});
}

TEST(FnMultiplierList, CountsWhatHasBegun) {
  const FnMultiplierList list = {{{5, 2}, {10, 3}}};
  EXPECT_EQ(list.GetCumulativeMultiplier(4), 1);
  EXPECT_EQ(list.GetCumulativeMultiplier(9), 2);
  EXPECT_EQ(list.GetCumulativeMultiplier(10), 6);
  EXPECT_EQ(list.GetMultiplier(4), 1);
  EXPECT_EQ(list.GetMultiplier(10), 3);
  EXPECT_EQ(list.GetNextMultiplierLevel(7), 10);
  EXPECT_EQ(list.GetNextMultiplierLevel(10), 0);
}

struct Balancing final : Asset {
  BalancingBaseFn cost, speed, income;
  void Serialize(Archive& ar) override {
    ar("cost", cost);
    ar("speed", speed);
    ar("income", income);
  }
};

TEST(Curve, IsWrittenWithItsKind) {
  const AssetClass classes[] = {AssetClassOf<Balancing>("Balancing"),
                                AssetClassOf<FnMultiplierListAsset>("FnMultiplierListAsset")};
  AssetStore store;
  store.AddClasses(classes);
  store.AddFile("steps.yaml", "class: FnMultiplierListAsset\nmultiplierFn: {10: 2, 20: 3}\n");
  store.AddFile("area.yaml",
                "class: Balancing\n"
                "Expo cost: {baseValue: 10, exponent: 2, levelOffset: 1, multipliers: steps, overrides: {5: 7}}\n"
                "Const speed: 4\n"
                "SparseLookup income: {entries: {0: 1, 10: 2}}\n");
  store.AddFile("wrong.yaml",
                "class: Balancing\ncost: {baseValue: 1}\nSpline speed: 4\nLinear income: {exponent: 2}\n");
  store.Read();
  const Balancing& area = *store.Find<Balancing>("area");
  ExpectValues(area.cost, {{1, 10}, {4, 80}, {5, 7}, {11, 20480}, {21, 62914560}});
  ExpectValues(area.speed, {{3, 4}});
  ExpectValues(area.income, {{9, 1}, {10, 2}});
  const std::string kinds =
      "say which kind: Linear, Expo, Const, Lookup, SparseLookup, LinearLookup or LinearInterpolation";
  EXPECT_EQ(store.problems.Lines(),
            (std::vector<std::string>{"wrong.yaml:2: cost: " + kinds, "wrong.yaml:3: speed: " + kinds,
                                      "wrong.yaml:4: exponent: is not a field here"}));
}

}  // namespace
