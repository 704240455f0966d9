#include "views/common/money/costs_display.h"

#include "foundation/text/number_format.h"
#include "gamestate/database/transaction_db_manager.h"
#include "views/common/money/currencies.h"

namespace morvane::views {

static std::string TextOf(double amount) { return ToFormattedString(amount, true, true); }
static std::string TextOf(int32_t amount) { return ToFormattedString(amount); }

void CostsDisplay::OnShow(const CostsContainer& costs) {
  OnHide();
  const CostsContainer missing = costs.Missing(TransactionDBManager::Instance()->Live());
  const auto addLines = [this](const auto& lines, const auto& missingLines) {
    for (const auto& line : lines) {
      LocalizableText& text = lines_.Add(costElementPrefab_, Object());
      text.SetIcon(LookOf(line.type).image);
      const bool canPay = std::ranges::none_of(missingLines, [&](const auto& m) { return m.type == line.type; });
      text.color = canPay ? costDefaultColor_ : costMissingColor_;
      text.SetText(TextOf(line.amount), canPay ? "" : "<sprite=warning>");
    }
  };
  addLines(costs.currencyCosts, missing.currencyCosts);
  addLines(costs.itemCosts, missing.itemCosts);
  addLines(costs.hardCurrencyCosts, missing.hardCurrencyCosts);
}

void CostsDisplay::Serialize(Archive& ar) {
  ar("costElementPrefab", costElementPrefab_);
  ar("costDefaultColor", costDefaultColor_);
  ar("costMissingColor", costMissingColor_);
}

}  // namespace morvane::views
