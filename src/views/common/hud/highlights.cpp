#include "views/common/hud/highlights.h"

#include <algorithm>

#include "foundation/flow/stored_version.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/heroes/gear/gear_equip.h"
#include "services/platform/support/support_desk.h"
#include "ui/guidance/tutorials.h"

namespace morvane::views {

// ---- what wants attention

// Marks ask five times a second. A condition that looks through all heroes or dungeons remembers its answer until the
// game changes.
static std::function<bool()> Remembering(bool (*wantsAttention)()) {
  return [wantsAttention, answer = Remembered<bool>()] { return answer.Get(Rules(), wantsAttention); };
}

static bool HasCommonHero() {
  return std::ranges::any_of(Rules().heroes.GetAvailableHeroes(),
                             [](const HeroRef& hero) { return hero->rarity == Rarity::Common; });
}

static bool CanFuse() { return Rules().heroes.HasFusingHighlight(); }

static bool HasScroll() {
  return Rules().db.Live().inventory.currencies.GetItem(InventoryItemType::SummoningScroll) > 0;
}

static bool CanUnlockDungeon() { return Rules().GetDungeonToUnlock(); }

static const Adventure* CurrentAdventure() { return CurrentDungeon() ? &CurrentDungeon()->adventure : nullptr; }
// Without a hero nobody can fight.
static bool CanFightOnAdventure() {
  return CurrentAdventure() && CurrentAdventure()->CanTriggerFight() &&
         !Rules().db.Live().inventory.heroes.heroes.empty();
}
static bool CanClaimChest() { return CurrentAdventure() && CurrentAdventure()->CanClaimTreasures(); }

static bool CanEquipBetter() {
  return std::ranges::any_of(Rules().heroes.GetMainHeroes(),
                             [](const HeroRef& hero) { return HasAvailableItemForAnySlot(Rules().gear, *hero); });
}

static bool HasNewGearOffers() {
  static constexpr const char* kKnowsShop = "5e08b281-8433-4665-b03b-cff07b5a6c5c";  // of its tutorial
  return Rules().db.Live().statistics.tutorial.ContainsId(kKnowsShop) && !Rules().gearShop.IsShopStillValid();
}

static bool HasAnswerFromSupport() { return SupportDesk::Instance()->UnreadMessageCount() > 0; }

std::vector<HighlightManager::Kind> HighlightManager::MakeKinds() {
  // Null: `AddVillage` or `AddLabyrinth` sets the condition.
  return {
      {"heroDismissHighlight", true, {"village", "heroManagement", "heroDismiss"}, Remembering(HasCommonHero)},
      {"heroFusingHighlight", false, {"village", "heroManagement", "heroFusing"}, CanFuse},
      {"labyrinthEnterHighlight", false, {"village", "labyrinth", "labyrinthEnter"}, nullptr},
      {"villageRoyalHuntStaminaFull", false, {"village", "royalHunt", "royalHuntStamina"}, nullptr},
      {"summonHighlight", false, {"village", "summon"}, HasScroll},
      {"unlockedDungeonHighlight", false, {"world"}, Remembering(CanUnlockDungeon)},
      {"villageSiegeXpFull", false, {"village", "villageSiege", "villageSiegeXpCollect"}, nullptr},
      {"AdventureFightHighlight", false, {"adventureMap", "adventureFight"}, CanFightOnAdventure},
      {"AdventureChestClaimHighlight", false, {"adventureMap"}, CanClaimChest},
      {"supportMessages", false, {"settings", "support"}, HasAnswerFromSupport},
      {"heroEquipmentHighlight", false, {"manageHeroes"}, Remembering(CanEquipBetter)},
      {"gearShopRestockedHighlight", true, {"village", "market"}, HasNewGearOffers},
      {"labyrinthShopRestockedHighlight", true, {"village", "market", "labyrinthShop"}, nullptr},
  };
}

bool HighlightManager::IsKnown(std::string_view context) {
  static const std::vector<Kind> kinds = MakeKinds();
  return std::ranges::any_of(kinds, [context](const Kind& kind) { return std::ranges::count(kind.contexts, context); });
}

void CheckHighlightContext(Archive& ar, const std::string& context) {
  if (!context.empty() && !HighlightManager::IsKnown(context)) ar.Mistake("no highlight has the context " + context);
}

void HighlightManager::SetCondition(std::string_view highlightId, std::function<bool()> wantsAttention) {
  std::ranges::find(kinds_, highlightId, &Kind::id)->wantsAttention = std::move(wantsAttention);
}

bool HighlightManager::HasHighlight(std::string_view context) const {
  if (!GameRules::Instance() || context == currentContext_ || TutorialIsActive()) return false;
  return std::ranges::any_of(kinds_, [&](const Kind& kind) {
    if (std::ranges::count(kind.contexts, context) == 0) return false;
    if (kind.isOncePerSession && acknowledged_.contains(kind.id)) return false;
    return kind.wantsAttention && kind.wantsAttention();
  });
}

// ---- marks

Routine ShownWithReason::KeepFresh() {
  co_await EndOfFrame();
  while (true) {
    Refresh();
    co_await Seconds(0.2f);
  }
}

void Highlight::SetContext(std::string context) {
  highlightContext_ = std::move(context);
  Refresh();
}

bool Highlight::HasReason() const {
  return HighlightManager::Instance() && HighlightManager::Instance()->HasHighlight(highlightContext_);
}

void Highlight::Serialize(Archive& ar) {
  ShownWithReason::Serialize(ar);
  ar("highlightContext", highlightContext_);
  CheckHighlightContext(ar, highlightContext_);
}

void ConditionalObject::Awake() {
  if (applyOnAwake_) Refresh();
}

void ConditionalObject::Serialize(Archive& ar) {
  ShownWithReason::Serialize(ar);
  ar("condition", condition_);
  ar("applyOnAwake", applyOnAwake_);
}

bool HighlightCondition::Evaluate() {
  return HighlightManager::Instance() && HighlightManager::Instance()->HasHighlight(highlightContext);
}

void HighlightCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("highlightContext", highlightContext);
  CheckHighlightContext(ar, highlightContext);
}

}  // namespace morvane::views
