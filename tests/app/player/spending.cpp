// What the simulated player does with his gems, and with what he no longer needs.
#include <algorithm>
#include <ranges>

#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "rules/heroes/roster/hero_leveling.h"
#include "rules/modes/labyrinth/config/labyrinth_config.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "simulated_player.h"

namespace morvane::app {

// ---- gems

// None until the labyrinth opens: before that, all his gems go to the summoning portal.
std::vector<SimulatedPlayer::Wish> SimulatedPlayer::Wishes() {
  GameRules& rules = *game_.rules;
  if (!rules.Section<LabyrinthConfig>().IsUnlocked(game_.database.Live())) return {};
  std::vector<Wish> wishes;

  const auto isUsedUp = [this](const ItemReward& item) {
    return game_.database.Live().inventory.currencies.GetItem(item.itemType) == 0;
  };
  const LabyrinthShopManager shop(rules);
  for (const auto& offer : shop.config.offers) {
    const auto* bundle = dynamic_cast<const LabyrinthShopItemReward*>(offer.Get());
    const auto buy = [shop, bundle] { return shop.Purchase(*bundle).has_value(); };
    if (bundle && shop.IsInStock(*bundle) && std::ranges::all_of(bundle->reward->itemRewards, isUsedUp)) {
      wishes.push_back({bundle->HeaderText(), buy});
    }
    if (!bundle && !shop.IsInStock(*offer) && shop.HasEnoughAncientCoins(*offer)) {
      wishes.push_back({"new stock in the labyrinth", [shop] { return shop.TriggerRestockViaGems(); }});
    }
  }

  wishes.push_back({"cash", [this] { return Location().GetLastUnlockedDungeon()->TriggerQuickCrystalRefill(); }});

  const VillageSiege siege(rules);
  const auto canRise = [this](const HeroRef& hero) { return !IsMaxLevel(Heroes(), *hero); };
  if (siege.GetPremiumXpToClaim() > 0 && std::ranges::any_of(Team(), canRise)) {
    wishes.push_back({"a drill", [siege] { return siege.TriggerPremiumCollect(); }});
  }

  const VillageHunt hunts(rules);
  if (hunts.IsOpen()) {
    wishes.push_back({"stamina", [hunts] { return !hunts.stamina.IsFull() && hunts.stamina.TriggerRefill(); }});
  }

  wishes.push_back({"new stock in the gear shop", [this] { return game_.rules->gearShop.TriggerRestockViaGems(); }});
  wishes.push_back({"a hero", [this] { return Summon(SummonType::Gems); }});
  return wishes;
}

// He saves up for what he has gone without the longest, or the cheap things would leave nothing for the dear ones.
bool SimulatedPlayer::SpendGems() {
  const std::vector<Wish> wishes = Wishes();
  if (wishes.empty()) return Summon(SummonType::Gems);
  const Wish& wish = *std::ranges::min_element(wishes, {}, [this](const Wish& each) { return boughtAt_[each.name]; });
  const bool isNew = boughtAt_[wish.name] == 0;
  if (!isNew && PerfectGear()) return true;  // once he has tried everything, gear comes first
  if (!wish.buy()) return false;
  boughtAt_[wish.name] = played_;
  Use("gems for " + wish.name);
  Spend(5);
  return true;
}

// ---- clearing out

// He keeps common heroes for fusing until all of his team are rarer than those can become.
bool SimulatedPlayer::DismissCommons() {
  if (std::ranges::any_of(Team(), [](const HeroRef& hero) { return hero->rarity < Rarity::Epic; })) return false;
  HeroList commons = Heroes().GetAvailableHeroes();
  std::erase_if(commons, [](const HeroRef& hero) { return hero->rarity != Rarity::Common; });
  if (commons.empty() || !DismissHeroes(Heroes(), commons)) return false;
  Use("dismissal");
  Spend(10);
  return true;
}

// He keeps the strongest of what nobody wears, for heroes to come.
bool SimulatedPlayer::DismantleSpares() {
  static constexpr size_t kKept = 5;
  GearManager& gear = game_.rules->gear;
  if (gear.Free().size() < kKept + 5) return false;
  std::vector<GearRef> spares;
  for (const OwnedGear* item : gear.Free() | std::views::drop(kKept)) spares.push_back(item->data);
  if (!DismantleGear(gear, spares)) return false;
  Use("dismantling");
  Spend(10);
  return true;
}

}  // namespace morvane::app
