// All actions of the game with their numbers.
#include "gamestate/transactions/adventure.h"
#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/gear.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/labyrinth.h"
#include "gamestate/transactions/old.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/purchases.h"
#include "gamestate/transactions/village.h"

namespace morvane::gamestate {
namespace {

template <class T>
constexpr TransactionType Type(int32_t id, const char* name) {
  return {id,
          name,
          TypeIdOf<T>(),
          []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
          [](void* action, Archive& ar) {
            if constexpr (JsonRecord<T>) {
              if (ar.IsJson()) return static_cast<T*>(action)->SerializeJson(ar);
            }
            static_cast<T*>(action)->Serialize(ar);
          },
          [](const void* action, GameDatabase& db, bool again) {
            if constexpr (requires(const T& t) { t.Apply(db, again); }) {
              static_cast<const T*>(action)->Apply(db, again);
            } else {
              static_cast<const T*>(action)->Apply(db);
            }
          }};
}

constexpr TransactionType kTypes[] = {
    Type<InitGameTransaction>(1, "InitGameTransaction"),
    Type<DungeonAreaUpgradeTransaction>(2, "DungeonAreaUpgradeTransaction"),
    Type<DungeonEnterTransaction>(3, "DungeonEnterTransaction"),
    Type<DungeonAutoSaveTransaction>(4, "DungeonAutoSaveTransaction"),
    Type<DungeonAreaBattleTransaction>(5, "DungeonAreaBattleTransaction"),
    Type<HeroUpgradeTransaction>(6, "HeroUpgradeTransaction"),
    Type<TutorialSetIdTransaction>(7, "TutorialSetIdTransaction"),
    Type<HeroSummonTransaction>(8, "HeroSummonTransaction"),
    Type<CheatRewardTransaction>(9, "CheatRewardTransaction"),
    Type<HeroFormationSet>(10, "HeroFormationSet"),
    Type<VideoAdRewardTransaction>(11, "VideoAdRewardTransaction"),
    Type<VillageSiegeTransaction>(12, "VillageSiegeTransaction"),
    Type<VillageSiegeCollectTransaction>(13, "VillageSiegeCollectTransaction"),
    Type<HeroFusingTransaction>(14, "HeroFusingTransaction"),
    Type<GlobalBoostAddTransaction>(15, "GlobalBoostAddTransaction"),
    Type<GlobalBoostExtendTransaction>(16, "GlobalBoostExtendTransaction"),
    Type<GlobalBoostRemoveTransaction>(17, "GlobalBoostRemoveTransaction"),
    Type<DungeonUnlockTransaction>(18, "DungeonUnlockTransaction"),
    Type<HeroSummonTransaction_v2>(19, "HeroSummonTransaction_v2"),
    Type<DungeonAreaBattleTransaction_v2>(20, "DungeonAreaBattleTransaction_v2"),
    Type<VillageSiegeTransaction_v2>(21, "VillageSiegeTransaction_v2"),
    Type<ClaimQuestRewardTransaction>(22, "ClaimQuestRewardTransaction"),
    Type<TutorialSetIdWithRewardTransaction>(23, "TutorialSetIdWithRewardTransaction"),
    Type<DungeonWispUpgradeTransaction>(24, "DungeonWispUpgradeTransaction"),
    Type<DungeonAutoSaveTransaction_v2>(25, "DungeonAutoSaveTransaction_v2"),
    Type<DungeonCrystalUpgradeTransaction>(26, "DungeonCrystalUpgradeTransaction"),
    Type<DungeonEnterTransaction_v2>(27, "DungeonEnterTransaction_v2"),
    Type<DungeonUnlockTransaction_v2>(28, "DungeonUnlockTransaction_v2"),
    Type<PremiumPurchaseTransaction>(29, "PremiumPurchaseTransaction"),
    Type<AdminMessageTransaction>(30, "AdminMessageTransaction"),
    Type<PremiumPurchaseTransaction_v2>(31, "PremiumPurchaseTransaction_v2"),
    Type<ClaimQuestRewardTransaction_v2>(32, "ClaimQuestRewardTransaction_v2"),
    Type<AdminMessageTransaction_v2>(33, "AdminMessageTransaction_v2"),
    Type<HeroSummonTransaction_v3>(34, "HeroSummonTransaction_v3"),
    Type<ShopFreeGemsVideoAdTransaction>(35, "ShopFreeGemsVideoAdTransaction"),
    Type<CurrencyRefillWithGemsTransaction>(36, "CurrencyRefillWithGemsTransaction"),
    Type<DoubleIncomeBoostTransaction>(37, "DoubleIncomeBoostTransaction"),
    Type<DoubleIncomeClaimRewardTransaction>(38, "DoubleIncomeClaimRewardTransaction"),
    Type<PremiumPurchaseTransaction_v3>(39, "PremiumPurchaseTransaction_v3"),
    Type<TimedEventsStartTransaction>(40, "TimedEventsStartTransaction"),
    Type<TimedEventsStopTransaction>(41, "TimedEventsStopTransaction"),
    Type<HeroDismissTransaction>(42, "HeroDismissTransaction"),
    Type<HeroSummonTransaction_v4>(43, "HeroSummonTransaction_v4"),
    Type<Migration_0_17_0_Transaction>(44, "Migration_0_17_0_Transaction"),
    Type<VillageSiegeHuntBattleStartTransaction>(45, "VillageSiegeHuntBattleStartTransaction"),
    Type<VillageSiegeHuntBattleRewardTransaction>(46, "VillageSiegeHuntBattleRewardTransaction"),
    Type<CheatRewardTransaction_v2>(47, "CheatRewardTransaction_v2"),
    Type<CurrencyRefillWithGemsTransaction_v2>(48, "CurrencyRefillWithGemsTransaction_v2"),
    Type<LabyrinthHeroHealthSetTransaction>(49, "LabyrinthHeroHealthSetTransaction"),
    Type<LabyrinthNodeSelectTransaction>(50, "LabyrinthNodeSelectTransaction"),
    Type<LabyrinthNodeCurrentClearBattleTransaction>(51, "LabyrinthNodeCurrentClearBattleTransaction"),
    Type<LabyrinthNodeInfoSetBattleTransaction>(52, "LabyrinthNodeInfoSetBattleTransaction"),
    Type<LabyrinthDifficultyRatingSet>(53, "LabyrinthDifficultyRatingSet"),
    Type<LabyrinthNodeSelectAndClaimRewardTransaction>(54, "LabyrinthNodeSelectAndClaimRewardTransaction"),
    Type<LabyrinthInitializeTransaction>(55, "LabyrinthInitializeTransaction"),
    Type<CheatLabyrinthArtifactsTransaction>(56, "CheatLabyrinthArtifactsTransaction"),
    Type<LabyrinthNodeInfoSetArtifactsTransaction>(57, "LabyrinthNodeInfoSetArtifactsTransaction"),
    Type<LabyrinthUsePhoenixAshTransaction>(58, "LabyrinthUsePhoenixAshTransaction"),
    Type<LabyrinthUseSpyGlassTransaction>(59, "LabyrinthUseSpyGlassTransaction"),
    Type<LabyrinthShopResetTransaction>(60, "LabyrinthShopResetTransaction"),
    Type<LabyrinthShopPurchaseHeroWithAncientCoinTransaction>(61,
                                                              "LabyrinthShopPurchaseHeroWithAncientCoinTransaction"),
    Type<LabyrinthInitializeFloorTransaction>(62, "LabyrinthInitializeFloorTransaction"),
    Type<LabyrinthHeroFormationSet>(63, "LabyrinthHeroFormationSet"),
    Type<LabyrinthShopPurchaseRewardWithGemsTransaction>(64, "LabyrinthShopPurchaseRewardWithGemsTransaction"),
    Type<HeroUpgradeTransaction_v2>(65, "HeroUpgradeTransaction_v2"),
    Type<HeroCollectionAdd>(66, "HeroCollectionAdd"),
    Type<DungeonAdventureBattleTransaction>(67, "DungeonAdventureBattleTransaction"),
    Type<DungeonAdventureChestClaimTransaction>(68, "DungeonAdventureChestClaimTransaction"),
    Type<HeroGearSetTransaction>(69, "HeroGearSetTransaction"),
    Type<GearUpgradeTransaction>(70, "GearUpgradeTransaction"),
    Type<GearRefineTransaction>(71, "GearRefineTransaction"),
    Type<GearEnchantTransaction>(72, "GearEnchantTransaction"),
    Type<GearDismantleTransaction>(73, "GearDismantleTransaction"),
    Type<DungeonAreaBattleTransaction_v3>(74, "DungeonAreaBattleTransaction_v3"),
    Type<GearShopRestockTransaction>(75, "GearShopRestockTransaction"),
    Type<CheatRewardTransaction_v3>(76, "CheatRewardTransaction_v3"),
    Type<GearShopPurchaseTransaction>(77, "GearShopPurchaseTransaction"),
    Type<DungeonAdventureBattleTransaction_v2>(78, "DungeonAdventureBattleTransaction_v2"),
    Type<LabyrinthNodeSelectAndClaimRewardTransaction_v2>(79, "LabyrinthNodeSelectAndClaimRewardTransaction_v2"),
    Type<ClaimQuestRewardTransaction_v3>(80, "ClaimQuestRewardTransaction_v3"),
    Type<TutorialSetIdWithRewardTransaction_v2>(81, "TutorialSetIdWithRewardTransaction_v2"),
    Type<DungeonAdventureBattleTransaction_v3>(82, "DungeonAdventureBattleTransaction_v3"),
    Type<DungeonAdventureChestClaimTransaction_v2>(83, "DungeonAdventureChestClaimTransaction_v2"),
    Type<DungeonAdventureV2MigrationTransaction>(84, "DungeonAdventureV2MigrationTransaction"),
    Type<GearMigrationV2Transaction>(85, "GearMigrationV2Transaction"),
};

template <class Test>
const TransactionType* FindLast(Test test) {
  const auto found = std::find_if(std::rbegin(kTypes), std::rend(kTypes), test);
  return found == std::rend(kTypes) ? nullptr : &*found;
}

}  // namespace

std::span<const TransactionType> AllTransactionTypes() { return kTypes; }
const TransactionType* FindTransactionType(int32_t id) {
  return FindLast([id](const TransactionType& type) { return type.id == id; });
}
const TransactionType* FindTransactionType(std::string_view name) {
  return FindLast([name](const TransactionType& type) { return type.name == name; });
}

}  // namespace morvane::gamestate
