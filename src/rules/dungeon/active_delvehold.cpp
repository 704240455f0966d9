#include "rules/dungeon/active_delvehold.h"

#include <algorithm>

#include "foundation/base/event_bus.h"
#include "foundation/time/session.h"
#include "gamestate/transactions/dungeon.h"

namespace morvane::rules {

static constexpr float kBetweenSaves = 15;  // seconds
static constexpr TimeSpan kShortestAbsence = TimeSpan::FromSeconds(10);

ActiveDelvehold::ActiveDelvehold(Dungeons& dungeons, NextIdleHero nextHero)
    : dungeons_(dungeons), nextHero_(std::move(nextHero)) {
  // What is here belongs to the old progress then: it must not be saved.
  restore_ = dungeons.db.StateChanged.Connect([this] {
    if (dungeons_.db.CurrentState() == TransactionDBManager::State::Server_Recovery) away_ = Away::Unpaid;
  });
  if (GlobalEventBus* bus = GlobalEventBus::Instance()) {
    milestoneReached_ = bus->Listen<MilestoneReachedMessage>([this](const auto&) { CheckIfFinished(false); });
    questClaimed_ = bus->Listen<QuestClaimedEvent>([this](const auto&) { CheckIfFinished(false); });
  }
}
ActiveDelvehold::~ActiveDelvehold() { ForceSave(); }

// ---- the way into a dungeon

bool ActiveDelvehold::LoadDungeon(Dungeon& next) {
  if (away_ == Away::Unpaid) HandleOfflineTime(false);
  GrantOfflineIncome(false);
  if (!ForceSave() || !next.TriggerUnlock()) return false;
  live_.reset();
  current_ = &next;
  away_ = Away::Unpaid;
  paidUntil_ = next.Db().LeaveTime();
  isFinished_ = false;
  return true;
}

void ActiveDelvehold::OnSceneLoaded() {
  live_ = std::make_unique<LiveDungeon>(*current_, nextHero_);
  CheckIfFinished(true);
}

const ActiveDelvehold::OfflineIncome* ActiveDelvehold::HandleOfflineTime(bool mayAsk) {
  if (!live_) return nullptr;
  const DateTime now = dungeons_.clock.UtcNow();
  const DateTime left = std::exchange(paidUntil_, now);
  const bool isAsking = away_ == Away::Asking;
  if (away_ == Away::Unpaid) away_ = Away::Paid;
  if (current_->IsFinished() || now - left < kShortestAbsence) return nullptr;

  const TimeSpan longest = dungeons_.GetMaxOfflineEarnings();
  const TimeSpan idle = std::min(longest, now - left);
  const SimulationResult result =
      SimulateIdleReward(*current_, dungeons_.boosts.GetBoostTables(GlobalBoostType::Boost_Cash, left, idle));
  live_->SetCrystals(result);
  income_ = {income_.idleTime + idle, longest, income_.reward + result.actualReward};
  if (isAsking) return nullptr;  // the answer will be about this time too

  const bool isLong = income_.idleTime > dungeons_.Section<GlobalConfig>().offlineCashTrigger.Timespan();
  away_ = mayAsk && isLong ? Away::Asking : Away::Owed;
  if (away_ == Away::Asking) return &income_;
  Pay();
  return nullptr;
}

void ActiveDelvehold::GrantOfflineIncome(bool isDoubled) {
  if (away_ != Away::Asking) return;
  if (isDoubled) income_.reward *= 2;
  away_ = Away::Owed;
  Pay();
}

// What is refused stays owed, and is tried again with the next save.
bool ActiveDelvehold::Pay() {
  DungeonEnterTransaction_v2 enter{.locationId = current_->location.Id(),
                                   .dungeonId = current_->Id(),
                                   .reward = income_.reward,
                                   .balance = current_->Balance() + income_.reward,
                                   .converterBalance = live_->fountain.crystals,
                                   .time = ToUnixtime(dungeons_.clock.UtcNow())};
  for (const LiveArea& live : live_->areas) enter.areaSnapshots.push_back({live.area.Id(), live.crystals});
  if (!current_->StoreBalance(std::move(enter))) return false;
  away_ = Away::Paid;
  income_ = {};
  return true;
}

// ---- while the player is there

void ActiveDelvehold::Update(float seconds) {
  if (!live_ || away_ == Away::Unpaid) return;
  // A computer that slept tells nobody.
  if (dungeons_.clock.UtcNow() - paidUntil_ >= kShortestAbsence) OnResume(false);
  paidUntil_ = dungeons_.clock.UtcNow();
  live_->Update(seconds);
  sinceSave_ += seconds;
  const bool isDue = sinceSave_ > kBetweenSaves;
  if (isDue) sinceSave_ = 0;
  if (isDue || current_->IsSaveDue()) ForceSave();
}

bool ActiveDelvehold::ForceSave() {
  if (!current_) return true;
  if (!live_ || away_ == Away::Unpaid || away_ == Away::Asking) return current_->StoreTaps(Dungeon::Taps::All);
  if (away_ == Away::Owed && !Pay()) return false;
  return current_->Save();
}

const ActiveDelvehold::OfflineIncome* ActiveDelvehold::OnResume(bool mayAsk) {
  const IdleRewardManager* block = IdleRewardManager::Instance();
  return block && block->IsIdleRewardBlocked() ? nullptr : HandleOfflineTime(mayAsk);
}

// ---- all of the dungeon is done

void ActiveDelvehold::CheckIfFinished(bool afterLoad) {
  if (isFinished_ || !live_ || !current_->IsFinished()) return;
  isFinished_ = true;
  live_->StopBattles();
  Finished();
  if (!afterLoad) FinishedDuringRuntime();
}

}  // namespace morvane::rules
