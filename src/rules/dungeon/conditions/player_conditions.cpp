#include "rules/dungeon/conditions/player_conditions.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

static const Statistics& Player() { return TransactionDBManager::Instance()->Live().statistics; }

bool ABGroupCondition::Evaluate() {
  const std::optional<std::string>& stored = Player().meta.abGroup;  // a copy of a long name would allocate
  const std::string_view group = stored ? std::string_view(*stored) : "<none>";
  return Eval(comp, std::ranges::count(values, group) > 0);
}

void ABGroupCondition::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version != 1 && version != 2) return;
  ar("comp", comp);
  version == 1 ? ar("value", values.emplace_back()) : ar.Main("values", values);
}

bool ConfigCondition::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return config && game && Eval(comp, game->config.id == config->id);
}

void ConfigCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("comp", comp);
  ar.Main("config", config);
}

bool InstallVersionCondition::Evaluate() {
  const auto& installed = installed_.Get(*TransactionDBManager::Instance(), [] {
    const std::vector<int32_t> numbers = Player().meta.InstallVersion();
    return std::pair(numbers[0], numbers[1]);
  });
  return (installed >= std::pair(majorVersion, minorVersion)) == (check == VersionCheck::HigherEqual);
}

void InstallVersionCondition::Serialize(Archive& ar) {
  StoredVersion(ar, 2);  // all have the same fields
  ar("check", check);
  ar("majorVersion", majorVersion);
  ar("minorVersion", minorVersion);
}

EnumNames NamesOf(InstallVersionCondition::VersionCheck) {
  static constexpr const char* names[] = {"HigherEqual", "Lower"};
  return MakeNames(names);
}

bool BoostActiveCondition::Evaluate() {
  return Eval(shouldBe, GameRules::Instance() && Rules().boosts.IsActive(boostType));
}

void BoostActiveCondition::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version == 1 || version == 2) ar.Main("boostType", boostType);
  if (version == 2) ar("shouldBe", shouldBe);
}

bool VillageSiegeProgressCondition::Evaluate() {
  const StatisticsVillageSiege& siege = Player().villageSiege;
  return (std::pair(siege.campaign, siege.level) >= std::pair(campaign, level)) == (checkType == CheckType::Reached);
}

void VillageSiegeProgressCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("campaign", campaign);
  ar("level", level);
  ar("checkType", checkType);
}

EnumNames NamesOf(VillageSiegeProgressCondition::CheckType) {
  static constexpr const char* names[] = {"Reached", "NotReached"};
  return MakeNames(names);
}

}  // namespace morvane::rules
