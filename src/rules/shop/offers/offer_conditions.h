#pragma once
// What offers wait for: each other, and the time since the player began.
//
//   - SpecialOfferHasBeenShownCondition: {offerConfig: beginner_offer, minutesDelayed: 1440}
//   - PointInLifetimeCondition: 30
#include "foundation/flow/condition.h"
#include "rules/shop/offers/special_offer.h"

namespace morvane::rules {

class SpecialOfferActiveCondition final : public ICondition {
 public:
  AssetRef<SpecialOfferConfig> offerConfig;
  BooleanComparator shouldBe = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// It has ended at least that long ago.
class SpecialOfferHasBeenShownCondition final : public ICondition {
 public:
  AssetRef<SpecialOfferConfig> offerConfig;
  double minutesDelayed = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The first start of the game was at least that long ago.
class PointInLifetimeCondition final : public ICondition {
 public:
  double minutesInLifetime = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
