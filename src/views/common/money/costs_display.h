#pragma once
// Lists what something costs, a line for each currency. Those that the player cannot pay stand out.
#include "foundation/content/part.h"
#include "gamestate/rewards/costs.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/rows.h"

namespace morvane::views {

class CostsDisplay final : public Component {
 public:
  void OnShow(const CostsContainer& costs);  // in place of what was shown before
  void OnHide() { lines_.Clear(); }

  void Serialize(Archive& ar) override;

 private:
  TemplateRef<LocalizableText> costElementPrefab_;
  Color costDefaultColor_, costMissingColor_;
  Rows<LocalizableText> lines_;
};

}  // namespace morvane::views
