#include "rules/battle/modifiers/targeting_condition.h"

#include <algorithm>

#include "rules/battle/config/description.h"
#include "rules/battle/modifiers/modifier.h"

namespace morvane::rules {

using Entities = std::vector<BattleEntity*>;

template <class Test>
static void Keep(Entities& entities, Test test) {
  std::erase_if(entities, [&](const BattleEntity* entity) { return !test(*entity); });
}
static void KeepFirst(Entities& entities, int32_t count) {
  if (std::ssize(entities) > count) entities.resize(static_cast<size_t>(std::max(count, 0)));
}

void FormationTargetingCondition::Serialize(Archive& ar) { ar.Main("formationType", formationType); }
void FormationTargetingCondition::ApplyTargeting(Entities& entities, const BattleModifier&) const {
  Keep(entities, [this](const BattleEntity& e) { return e.formationType == formationType; });
}

void HealthCondition::Serialize(Archive& ar) {
  ar.Main("percentage", percentage);
  ar("comparator", comparator);
}
void HealthCondition::ApplyTargeting(Entities& entities, const BattleModifier&) const {
  Keep(entities, [this](const BattleEntity& e) { return Eval<double>(comparator, e.HealthFraction(), percentage); });
}

void HealthCondition::FillPlaceholders(std::string& text) const {
  Fill(text, "healthPercentageCondition", ToFormattedString(percentage * 100));
}

void LowestHealthCondition::Serialize(Archive& ar) { ar.Main("count", count); }
void LowestHealthCondition::ApplyTargeting(Entities& entities, const BattleModifier&) const {
  Keep(entities, [](const BattleEntity& e) { return e.CanBeTargeted(); });
  std::ranges::stable_sort(entities, {}, &BattleEntity::health);
  KeepFirst(entities, count);
}

void OwnerTargetingCondition::ApplyTargeting(Entities& entities, const BattleModifier& modifier) const {
  Keep(entities, [&](const BattleEntity& e) { return &e == modifier.owningEntity; });
}

void SelectRandomCondition::Serialize(Archive& ar) { ar.Main("count", count); }
// One draw for each that came in, whatever the count.
void SelectRandomCondition::ApplyTargeting(Entities& entities, const BattleModifier& modifier) const {
  std::vector<std::pair<double, BattleEntity*>> drawn;
  for (BattleEntity* entity : entities) drawn.emplace_back(modifier.battle.Random().RandDouble(), entity);
  std::ranges::stable_sort(drawn, {}, &std::pair<double, BattleEntity*>::first);
  std::ranges::transform(drawn, entities.begin(), &std::pair<double, BattleEntity*>::second);
  KeepFirst(entities, count);
}

void SelectRandomCondition::FillPlaceholders(std::string& text) const {
  Fill(text, "randomCount", std::to_string(count));
}

EnumNames NamesOf(TeamTargetingCondition::ConditionType) {
  static constexpr const char* kNames[] = {"AlliedHeroes", "EnemyHeroes"};
  return MakeNames(kNames);
}
void TeamTargetingCondition::Serialize(Archive& ar) { ar.Main("conditionType", conditionType); }
void TeamTargetingCondition::ApplyTargeting(Entities& entities, const BattleModifier& modifier) const {
  const bool wantsAllies = conditionType == ConditionType::AlliedHeroes;
  Keep(entities, [&](const BattleEntity& e) { return (e.teamId == modifier.owningTeamId) == wantsAllies; });
}

}  // namespace morvane::rules
