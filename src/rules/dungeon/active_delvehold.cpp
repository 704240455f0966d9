#include "rules/dungeon/active_delvehold.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/event_bus.h"
#include "foundation/time/session.h"
#include "gamestate/transactions/dungeon.h"

namespace morvane::rules {

static constexpr float kBetweenSaves = 15;  // seconds
static constexpr float kPatience = 3 * 60;  // with a player who is asked whether to double his income

ActiveDelvehold::ActiveDelvehold(GameRules& game, NextIdleHero nextHero) : game_(game), nextHero_(std::move(nextHero)) {
  // When other progress is restored, what is here belongs to the old progress and must not be saved.
  restore_ = game.db.StateChanged.Connect([this] {
    if (game_.db.CurrentState() == TransactionDBManager::State::Server_Recovery) away_ = {};
  });
  if (GlobalEventBus* bus = GlobalEventBus::Instance()) {
    milestoneReached_ = bus->Listen<MilestoneReachedMessage>([this](const auto&) { CheckIfFinished(false); });
    // A save is due: for the time away only a boost counts that had begun when the dungeon was saved.
    boostChanged_ = bus->Listen<GlobalBoostUpdatedMessage>([this](const auto&) { sinceSave_ = kBetweenSaves; });
    questClaimed_ = bus->Listen<QuestClaimedEvent>([this](const auto&) { CheckIfFinished(false); });
  }
}
ActiveDelvehold::~ActiveDelvehold() { ForceSave(); }

// ---- the way into a dungeon

bool ActiveDelvehold::LoadDungeon(Dungeon& next) {
  if (!away_.HasArrived()) HandleOfflineTime(false);
  GrantOfflineIncome(false);
  if (!ForceSave() || !next.TriggerUnlock()) return false;
  live_.reset();
  current_ = &next;
  away_ = TimeAway(next.Db().LeaveTime());
  isFinished_ = false;
  return true;
}

void ActiveDelvehold::OnSceneLoaded() {
  live_ = std::make_unique<LiveDungeon>(*current_, nextHero_);
  CheckIfFinished(true);
}

const OfflineIncome* ActiveDelvehold::HandleOfflineTime(bool mayAsk) {
  if (!live_) return nullptr;
  const DateTime now = game_.clock.UtcNow();
  const std::optional<DateTime> left = away_.Return(now);
  const DateTime stored = current_->Db().LeaveTime();
  if (NotFarAhead(stored, now) != stored) ForceSave();  // the next start needs a right one
  if (!left || current_->IsFinished()) return nullptr;

  const TimeSpan longest = game_.GetMaxOfflineEarnings();
  const TimeSpan idle = std::min(longest, now - *left);
  const SimulationResult result =
      SimulateIdleReward(*current_, game_.boosts.GetBoostTables(GlobalBoostType::Boost_Cash, *left, idle));
  live_->SetCrystals(result);
  away_.Owe({idle, longest, result.actualReward});
  if (away_.Asked()) return nullptr;  // the answer will be about this time too

  if (mayAsk && away_.Owed()->idleTime > game_.Section<GlobalConfig>().offlineCashTrigger.Timespan()) {
    away_.Ask();
    return AskedIncome();
  }
  Pay();
  return nullptr;
}

void ActiveDelvehold::GrantOfflineIncome(bool isDoubled) {
  if (!away_.Asked()) return;
  away_.Answer(isDoubled);
  Pay();
}

// In whole coins: adding a reward and taking it away loses a fraction.
double ActiveDelvehold::ShownCash() const {
  const double paid = away_.AlreadyPaid();
  return paid > 0 ? std::round(current_->Cash() - paid) : current_->Cash();
}

// What is refused stays owed, and is tried again with the next save.
bool ActiveDelvehold::Pay() {
  if (!away_.Owed()) return true;
  const double reward = away_.Owed()->reward;
  DungeonEnterTransaction_v2 enter{.locationId = current_->location.Id(),
                                   .dungeonId = current_->Id(),
                                   .reward = reward,
                                   .balance = current_->Balance() + reward,
                                   .converterBalance = live_->fountain.crystals,
                                   .time = current_->NewLeaveTime()};
  for (const LiveArea& live : live_->areas) enter.areaSnapshots.push_back({live.area.Id(), live.crystals});
  if (!current_->StoreBalance(std::move(enter))) return false;
  away_.MarkPaid();
  return true;
}

// ---- while the player is there

void ActiveDelvehold::Update(float seconds) {
  if (!live_ || !away_.HasArrived()) return;
  const DateTime now = game_.clock.UtcNow();
  if (away_.WasAway(now)) OnResume(false);  // nobody has said so when the clock was set ahead
  away_.Stay(now);
  live_->Update(seconds);
  sinceSave_ += seconds;
  const bool isDue = sinceSave_ > kBetweenSaves;
  if (isDue) sinceSave_ = 0;
  sinceQuestion_ = away_.Asked() ? sinceQuestion_ + seconds : 0;
  const bool mayStillAnswer = away_.Asked() && sinceQuestion_ < kPatience;
  if ((isDue || current_->IsSaveDue()) && !mayStillAnswer) ForceSave();
}

bool ActiveDelvehold::ForceSave() {
  if (!current_) return true;
  if (!live_ || !away_.AllowsSave(game_.clock.UtcNow())) return current_->StoreTaps(Dungeon::TapAge::Any);
  return Pay() && current_->Save();
}

const OfflineIncome* ActiveDelvehold::OnResume(bool mayAsk) {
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
