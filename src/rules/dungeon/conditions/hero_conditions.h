#pragma once
// What the player's heroes are, and what he can do with them. They are asked in every frame: what walks through all
// heroes answers anew only when the game has changed.
//
//   - HeroCountCondition: {heroId: archer, rarity: Rare, comparator: greaterOrEqual, count: 1}
//   - CanFuseAnyRareHero
#include <string>

#include "foundation/flow/plain_condition.h"
#include "gamestate/database/remembered.h"
#include "gamestate/tables/hero_types.h"

namespace morvane::rules {

class CanFuseAnyRareHero final : public PlainCondition {
 public:
  bool Evaluate() override;

 private:
  Remembered<bool> can_;
};

// One of those who fought last can gain a level.
class CanUpgradeEquippedHero final : public PlainCondition {
 public:
  bool Evaluate() override;
};

// The player has at least `commonHeroesCount` heroes of common kinds.
class CommonHeroCounter final : public ICondition {
 public:
  int32_t commonHeroesCount = 7;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;

 private:
  Remembered<int64_t> owned_;
};

// There is a hero whom the player would not miss.
class CanDismissUntrainedHero final : public PlainCondition {
 public:
  bool Evaluate() override;

 private:
  Remembered<bool> can_;
};

class HeroCountCondition final : public ICondition {
 public:
  std::string heroId;
  NumericComparator comparator = NumericComparator::less;
  int32_t count = 0;
  Rarity rarity = Rarity::Unknown;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class HasFuseHeroHighlight final : public PlainCondition {
 public:
  bool Evaluate() override;
};

class HasNewHeroTypeCondition final : public PlainCondition {
 public:
  bool Evaluate() override;
};

class SummonScrollsAvailable final : public PlainCondition {
 public:
  bool Evaluate() override;
};

}  // namespace morvane::rules
