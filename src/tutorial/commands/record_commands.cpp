#include "tutorial/commands/record_commands.h"

#include "foundation/text/number_format.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/progress/migrations.h"
#include "tutorial/local_save_state.h"
#include "ui/guidance/ui_manager.h"
#include "views/common/hud/places.h"
#include "views/common/money/currencies.h"

namespace morvane::tutorial {

// A tutorial that is not noted would begin again at once, and again.
static bool Store(Transaction transaction) {
  if (TransactionDBManager::Instance()->ApplyTransaction(std::move(transaction))) return true;
  if (TutorialContext* runner = TutorialContext::Find()) runner->PutOff();
  return false;
}

static void Pay(const std::string& tutorialId, const char* trackingId, RewardsContainer rewards) {
  TutorialSetIdWithRewardTransaction_v2 payment{.tutorialId = tutorialId};
  if (trackingId) payment.trackingId = trackingId;
  *payment.rewards = rewards;
  const SceneObject* bar = FindPlace(kNavigationBar);
  if (!Store(std::move(payment)) || !bar) return;
  for (const CurrencyBalance& reward : rewards.currencyRewards) PlayFx(LookOf(reward.type), ScreenPositionOf(*bar));
  for (const ItemAmount& reward : rewards.itemRewards) {
    if (reward.amount > 0) PlayFx(LookOf(reward.type), ScreenPositionOf(*bar));
  }
}

void SetTutorialIdCmd::OnEnter(StateMachineContext&) {
  if (tutorial) Store(TutorialSetIdTransaction{tutorial->id});
}

void SetTutorialIdWithRewardCmd::OnEnter(StateMachineContext&) {
  if (!tutorial) return;
  Pay(tutorial->id, nullptr, rewardConfig ? Rules().CreateRewards(*rewardConfig) : RewardsContainer());
}

void SetLocalTutorialIdCmd::OnEnter(StateMachineContext&) {
  if (tutorial) LocalTutorialSaveState::Instance()->SetEntry(tutorial->id, Clock::Instance()->UtcNow());
}

// ---- the gear migration

void GearMigrationPrepareCommand::OnEnter(StateMachineContext&) {
  const int32_t material = GearMigration_v0_24_1::GetMigrationMaterialReward(Rules());
  LocaTextFillManager::Instance()->AddToCache("GearMigrationQuests_UpgradeMaterial", ToFormattedString(material));
}

void GearMigrationTriggerCommand::OnEnter(StateMachineContext&) {
  using namespace GearMigration_v0_24_1;
  Pay(kGearMigrationId, "gearMigration", GetMigrationReward(Rules()));
}

// ---- records

void RecordCommand::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("tutorial", tutorial);
}

void SetTutorialIdWithRewardCmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("tutorial", tutorial);
  ar("rewardConfig", rewardConfig);
}

}  // namespace morvane::tutorial
