#pragma once
// A bundle that is for sale for a while, once its conditions hold. Whether it runs or has ended is a timed event in the
// player's statistics; whether it was bought stands in his purchases.
#include <string>
#include <vector>

#include "foundation/flow/condition.h"
#include "foundation/text/text.h"
#include "foundation/time/timing.h"
#include "gamestate/records/game_database.h"
#include "gamestate/tables/premium_products.h"
#include "rules/heroes/roster/hero_management_config.h"

namespace morvane::views {
class SpecialOfferPurchaseScreen;
class SpecialOfferRewardScreen;
}  // namespace morvane::views

namespace morvane::rules {

struct SpecialOfferConfig final : Asset {
  std::string offerId;
  MVTimeSpan offerDuration;
  bool repeatable = false;  // it may begin again when it has run out
  std::string offerValueText;
  LocalizableTextProperty offerHeader;
  ConditionList startConditionList;
  AssetRef<PremiumPurchaseConfig> purchaseConfig;
  TemplateRef<views::SpecialOfferPurchaseScreen> specialOfferScreen;
  TemplateRef<views::SpecialOfferRewardScreen> specialOfferRewardScreen;

  TimeSpan OfferDuration() const;
  bool IsActive(const GameDatabase& db) const;
  bool HasBeenShown(const GameDatabase& db) const;                  // it has ended
  DateTime GetEndDate(const GameDatabase& db, DateTime now) const;  // `now` for one that never began
  bool HasBeenPurchased(const GameDatabase& db) const;
  bool CanStart(const GameDatabase& db) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  const StatisticsTimedEventsEntry* Event(const GameDatabase& db) const {
    return db.statistics.timedEvents.GetEvent(offerId);
  }
  mutable std::string durationKey_;  // asked in every frame
};

// A section of the main configuration.
struct SpecialOfferList final : Asset {
  std::vector<AssetRef<SpecialOfferConfig>> specialOfferList;

  const SpecialOfferConfig* Find(std::string_view offerId) const;  // null when there is none
  void Serialize(Archive& ar) override { ar("specialOfferList", specialOfferList); }
};

// The level to which that much experience and valor would bring a new hero.
int32_t GetWorthInLevels(const HeroManagementConfig& costs, double xp, double valor);

}  // namespace morvane::rules
