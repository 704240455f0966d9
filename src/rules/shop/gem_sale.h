#pragma once
// Now and then the packs of gems are larger for the same price. The server says when, in the player's local time.
#include <string>

#include "foundation/time/clock.h"

namespace morvane::rules::ShopSaleManager {

bool DefaultGemsHasUpsell(const Clock& clock);
TimeSpan GetDefaultGemsSaleDuration(const Clock& clock);  // what is left of it
std::string GetDefaultGemSaleText(const std::string& authored);

}  // namespace morvane::rules::ShopSaleManager
