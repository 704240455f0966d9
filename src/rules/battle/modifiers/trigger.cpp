#include "rules/battle/modifiers/trigger.h"

#include <algorithm>

#include "foundation/content/problems.h"
#include "rules/battle/config/description.h"
#include "rules/battle/modifiers/modifier.h"

namespace morvane::rules {

static void Finish(BattleModifier& modifier, TriggerState& state) {
  state.isFinished = true;
  modifier.GiveNotice();
}

// ---- messages

void BattleStartedTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  state.connection = modifier.battle.On<BattleStartedMessage>().Connect([&](auto&) { Finish(modifier, state); });
}
void BattleFinishedTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  state.connection = modifier.battle.On<BattleFinishedMessage>().Connect([&](auto&) { Finish(modifier, state); });
}

EnumNames NamesOf(HeroDiedTrigger::ConditionType) {
  static constexpr const char* kNames[] = {"AlliedHero", "EnemyHero"};
  return MakeNames(kNames);
}
void HeroDiedTrigger::FillPlaceholders(std::string& text) const {
  Fill(text, "heroesDiedTriggerCount", std::to_string(numberOfHeroes));
}
void HeroDiedTrigger::Serialize(Archive& ar) {
  ar("conditionType", conditionType);
  ar.Main("numberOfHeroes", numberOfHeroes);
}
void HeroDiedTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  state.connection = modifier.battle.On<DeathMessage>().Connect([this, &modifier, &state](auto&) {
    int32_t dead = 0;
    for (const BattleEntity& entity : modifier.battle.State().Entities()) {
      const bool isAllied = entity.teamId == modifier.owningTeamId;
      if (!entity.IsAlive() && !entity.isHelper && isAllied == (conditionType == ConditionType::AlliedHero)) ++dead;
    }
    if (dead >= numberOfHeroes) Finish(modifier, state);
  });
}

void MaxCountTrigger::FillPlaceholders(std::string& text) const {
  Fill(text, "maxTriggerCount", std::to_string(maxCount));
}
void MaxCountTrigger::Serialize(Archive& ar) { ar.Main("maxCount", maxCount); }

// ---- time

static Process FinishAfter(BattleModifier& modifier, TriggerState& state, float seconds) {
  co_await Wait(seconds);
  state.isWaiting = false;
  Finish(modifier, state);
}
// One wait at a time: other triggers of the modifier must not multiply those that repeat.
static void StartWait(BattleModifier& modifier, TriggerState& state, float seconds) {
  if (!std::exchange(state.isWaiting, true)) modifier.battle.Run(FinishAfter(modifier, state, seconds), &modifier);
}

void RepeatTrigger::FillPlaceholders(std::string& text) const {
  Fill(text, "repeatTriggerInterval", Decimal(everyXSeconds));
}
void RepeatTrigger::Serialize(Archive& ar) { ar.Main("everyXSeconds", everyXSeconds); }
void RepeatTrigger::Check(Problems& problems) const {
  if (!(everyXSeconds > 0)) problems.Add("everyXSeconds", "must be above 0, or it repeats for ever at once");
}
void RepeatTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  StartWait(modifier, state, everyXSeconds);
}
void RepeatTrigger::OnTriggered(BattleModifier& modifier, TriggerState& state) const { Start(modifier, state); }

void TimedAfterSecondsTrigger::FillPlaceholders(std::string& text) const {
  Fill(text, "triggerAfter", Decimal(afterSeconds));
}
void TimedAfterSecondsTrigger::Serialize(Archive& ar) { ar.Main("afterSeconds", afterSeconds); }
void TimedAfterSecondsTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  StartWait(modifier, state, afterSeconds);
}

void TimedFirstSecondsTrigger::FillPlaceholders(std::string& text) const {
  Fill(text, "triggerFirst", Decimal(firstSeconds));
}
void TimedFirstSecondsTrigger::Serialize(Archive& ar) { ar.Main("firstSeconds", firstSeconds); }
void TimedFirstSecondsTrigger::Start(BattleModifier& modifier, TriggerState& state) const {
  StartWait(modifier, state, firstSeconds);
}

}  // namespace morvane::rules
