#pragma once
// The card of an item.
//
//   card.OnShow(item);
//   click_ = card.Clicked.Connect([this](const GearRef& item) { OpenDetails(item); });
#include <string>
#include <vector>

#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "rules/heroes/gear/gear_manager.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/object_pool.h"

namespace morvane::views {

class GearCard final : public Poolable {
 public:
  Signal<const GearRef&> Clicked;

  void OnShow(GearRef item);
  void UpdateInfo(bool easing);  // after the item has changed; the power glides to its new value
  void OnHide();

  // What stands at its top: the level, or how many the shop has.
  enum class TopBannerMode { LevelMode, StockMode };
  void SetTopBanner(TopBannerMode mode);
  void SetStock(int32_t current, int32_t stock);

  void SetSelected(bool selected);
  void SetLocked(bool locked);
  void ShowMaxLevel(bool show);  // behind the level
  void PlayLevelUpAnimation();
  void OverrideInterfaceId(const std::string& id) { button_->element.OverrideInterfaceId(id); }

  const GearRef& Item() const { return gearData_; }

  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  void Update() override;

  Part<StatefulButton> button_;
  Part<Image> gearImage_, frame_, restrictedIcon_;
  Part<SceneObject> enchantedMark_;
  std::vector<Part<SceneObject>> pips_;  // one more for each rarity
  Part<DoubleLocalizableText> powerLevelText_;
  Part<SceneObject> levelBanner_, stockBanner_;
  Part<LocalizableText> levelText_, stockText_;
  Part<SceneObject> selectedOverlay_, lockedOverlay_;
  PictureRef plainFrame_, refinedFrame_;  // they take the colour of the rarity
  bool showMaxLevel_ = false;

  GearRef gearData_;
  Connection click_;
};

}  // namespace morvane::views
