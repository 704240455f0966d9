#pragma once
// Small invitations beside the dungeon: a sale, crystals for gems, something that is bought once. At most three of them
// are seen, the most important ones.
//
//   - row: {class: HudIconManager, parts: [row icons: [sale_icon: {priority: 1}, refill_icon: {priority: 2}]]}
#include <vector>

#include "foundation/content/part.h"
#include "rules/shop/offers/special_offer.h"
#include "ui/controls/button.h"
#include "views/common/countdown.h"

namespace morvane::views {

// Put on a button.
class AbstractHudIcon : public Component {
 public:
  int32_t priority = 0;  // the lowest number comes first

  virtual bool CanShow() const = 0;
  void Serialize(Archive& ar) override { ar("priority", priority); }

 protected:
  virtual void ButtonOnClicked() = 0;
  void Awake() override;
};

// Something has changed that icons depend on.
struct HudIconsChanged {};

class HudIconManager final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("icons", icons_); }

 private:
  void Start() override;
  void Update() override;
  void UpdateIcons();
  std::vector<Part<AbstractHudIcon>> icons_;
  bool isStale_ = true;  // the row only changes in `Update`: news may come during a tap on it, or a purchase
};

// Leads to what is bought once, until the player has all of it.
class PermanentBundleIcon final : public AbstractHudIcon {
 public:
  enum class BundleType : int32_t { Other, NoAds };
  bool CanShow() const override;
  void Serialize(Archive& ar) override;

 private:
  void ButtonOnClicked() override;
  BundleType bundleType_ = BundleType::Other;
};
EnumNames NamesOf(PermanentBundleIcon::BundleType);

class QuickCurrencyRefillIcon final : public AbstractHudIcon {
 public:
  bool CanShow() const override;

 private:
  void ButtonOnClicked() override;
};

// Gems are on sale, when the server says so.
class ShopSaleIcon final : public AbstractHudIcon {
 public:
  bool CanShow() const override;
  void Serialize(Archive& ar) override;

 private:
  void ButtonOnClicked() override;
  void Update() override;
  Part<Countdown> timer_;
};

// An offer, while it runs.
class SpecialOfferBundleIcon final : public AbstractHudIcon {
 public:
  bool CanShow() const override;
  void Serialize(Archive& ar) override;

 private:
  void ButtonOnClicked() override;
  void Update() override;
  AssetRef<SpecialOfferConfig> config_;
  Part<Countdown> timer_;
};

}  // namespace morvane::views
