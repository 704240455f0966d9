#pragma once
// How an item becomes better, and what the player gets when he takes it apart. A check says what the button shows, the
// function beside it does it: anything but `OK` changed nothing.
#include "foundation/base/random.h"
#include "gamestate/rewards/rewards.h"
#include "rules/heroes/gear/gear_manager.h"

namespace morvane::rules {

// `FAIL_NOT_STORED`: the item is gone, or the game could not be saved.
enum class UpgradeResults { OK, FAIL_COSTS, FAIL_MAX_LEVEL_REFINE, FAIL_MAX_LEVEL, FAIL_NOT_STORED };
UpgradeResults CanUpgrade(const GearManager& gear, const GearData& item);
UpgradeResults TriggerUpgradeGear(GearManager& gear, const GearData& item);

// Once refined, an item can reach higher levels and be enchanted.
enum class RefineResults { OK, FAIL_MISSING_GEMS, FAIL_ALREADY_REFINED, FAIL_NOT_STORED };
RefineResults CanRefine(const GearManager& gear, const GearData& item);
RefineResults TriggerRefineGear(GearManager& gear, const GearData& item);

// A new enchantment takes the place of the old one.
enum class EnchantmentResults { OK, FAIL_MISSING_GEMS, FAIL_NOT_REFINED, FAIL_NOT_MAX_LEVEL, FAIL_NOT_STORED };
EnchantmentResults CanEnchant(const GearManager& gear, const GearData& item);
EnchantmentResults TriggerEnchantGear(GearManager& gear, const GearData& item, Random& random);

// What the player should do next with the item.
bool ShouldShowLevelUpBadge(const GearManager& gear, const GearData& item);
bool ShouldShowRefinementBadge(const GearManager& gear, const GearData& item);
bool ShouldShowEnchantmentBadge(const GearManager& gear, const GearData& item);

// The player would miss it: it is epic, or he has upgraded, refined or enchanted it.
bool IsDear(const GearManager& gear, const GearData& item);
// What nobody wears; what is worth least comes first.
std::vector<GearRef> GetSpareGear(const GearManager& gear);
std::vector<GearRef> SuggestGearToDismantle(const GearManager& gear);  // nothing that is dear
// Upgrade material for the items. `DismantleGear` answers what it paid, null when it was refused; an item that is gone
// pays nothing.
RewardsContainer GetRewardForDismiss(const GearManager& gear, const std::vector<GearRef>& items);
std::shared_ptr<const RewardsContainer> DismantleGear(GearManager& gear, const std::vector<GearRef>& items);

}  // namespace morvane::rules
