#include "rules/dungeon/conditions/player_conditions.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

static const Statistics& Player() { return TransactionDBManager::Instance()->Live().statistics; }

bool ABGroupCondition::Evaluate() { return Eval(comp, std::ranges::count(values, Player().meta.ABGroup()) > 0); }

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

bool PremiumBoostCondition::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return Eval(comp, std::ranges::all_of(premiumBoosts, [game](PremiumBoostType boost) {
                return game && game->boosts.HasBoost(boost);
              }));
}

void PremiumBoostCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  ar("comp", comp);
  ar.Main("premiumBoosts", premiumBoosts);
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

// ---- what he knows

static bool HasUpgraded(DungeonBuildingType building) {
  const auto& locations = TransactionDBManager::Instance()->Live().locations.locations;
  return std::ranges::any_of(locations, [building](const Location& location) {
    return std::ranges::any_of(
        location.dungeons, [building](const LocationDungeon& dungeon) { return dungeon.buildings.Get(building) > 1; });
  });
}

template <class Test>
static bool HasHero(Test test) {
  return std::ranges::any_of(TransactionDBManager::Instance()->Live().inventory.heroes.heroes, test);
}

static bool HasDone(HasDoneCondition::Deed deed, const GameRules& game) {
  using enum HasDoneCondition::Deed;
  switch (deed) {
    case UpgradeWisps: return HasUpgraded(DungeonBuildingType::WispFountain);
    case UpgradeFountain: return HasUpgraded(DungeonBuildingType::CrystalConverter);
    case LevelHero: return HasHero([](const HeroData& hero) { return hero.level > 1; });
    case EquipGear: return HasHero([](const HeroData& hero) { return !hero.gear.empty(); });
    case FuseHero:
      return HasHero([&game](const HeroData& hero) {
        const HeroConfig* type = game.heroes.GetType(hero);
        return type && hero.rarity > type->baseRarity;
      });
    case VisitGearShop: return Player().gearShop.initialized;  // its first stock comes with the first visit
    case WinHunt:
      return std::ranges::any_of(Player().villageSiegeHunt.hunts, [](const auto& hunt) { return hunt.level > 0; });
  }
  return false;
}

bool HasDoneCondition::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game && Eval(comp, hasDone_.Get(game->db, [&] { return HasDone(deed, *game); }));
}

void HasDoneCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar.Main("deed", deed);
  ar("comp", comp);
}

EnumNames NamesOf(HasDoneCondition::Deed) {
  static constexpr const char* names[] = {"UpgradeWisps", "UpgradeFountain", "LevelHero", "EquipGear",
                                          "FuseHero",     "VisitGearShop",   "WinHunt"};
  return MakeNames(names);
}

}  // namespace morvane::rules
