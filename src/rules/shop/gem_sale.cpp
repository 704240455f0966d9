#include "rules/shop/gem_sale.h"

#include "foundation/ports.h"

namespace morvane::rules::ShopSaleManager {

static MorvaneTiming Timing() {
  return RemoteValue("shop.sale.defaultGems.timingV2", MorvaneTiming{.timing = MorvaneTiming::TimingType::Unknown});
}

bool DefaultGemsHasUpsell(const Clock& clock) { return Timing().IsActive(clock.LocalNow()); }

TimeSpan GetDefaultGemsSaleDuration(const Clock& clock) {
  const MorvaneTiming timing = Timing();
  if (timing.timing == MorvaneTiming::TimingType::Unknown) return TimeSpan();
  const DateTime now = clock.LocalNow();
  return timing.GetNextEndDate(now) - now;
}

std::string GetDefaultGemSaleText(const std::string& authored) {
  return RemoteValue("shop.sale.defaultGems.bannerText", authored);
}

}  // namespace morvane::rules::ShopSaleManager
