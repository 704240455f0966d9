#include "sandbox.h"

#include "app/game.h"
#include "foundation/base/context_store.h"
#include "foundation/text/text.h"
#include "gamestate/transactions/progress.h"
#include "rules/battle/simulation/battle_entity.h"
#include "views/battle/launcher.h"
#include "views/battle/scene/sandbox.h"

namespace morvane::app {
namespace {

struct LineUp {
  CustomBattleConfig teams;
  TemplateRef<PlaceMark> place;
  int32_t level = 1;  // the last that was named
  bool isAgainst = false;
  std::string complaint;
};

LineUp ReadLineUp(Game& game, std::string_view words) {
  LineUp read;
  std::string place = "cellar_battlefield";
  bool beginsWave = true;
  for (size_t end = 0; !words.empty(); words.remove_prefix(std::min(words.size(), end + 1))) {
    end = std::min(words.find(' '), words.size());
    std::string_view word = words.substr(0, end);
    const bool endsWave = word.ends_with(',');
    if (endsWave) word.remove_suffix(1);
    if (const auto number = ParseNumber<int32_t>(word)) {
      read.level = *number;
    } else if (word == "against") {
      read.isAgainst = true;
    } else if (word == "at") {
      place = words.substr(end + 1);
      break;
    } else if (const HeroConfig* type = game.content.Find<HeroConfig>(word)) {
      const bool isBoss = read.isAgainst && type->baseRarity != Rarity::Common;
      if (read.isAgainst && std::exchange(beginsWave, endsWave)) read.teams.team1.emplace_back();
      EncounterFormation& team = read.isAgainst ? read.teams.team1.back() : read.teams.team0;
      team.push_back({.config = type, .level = read.level, .rarity = type->baseRarity, .isBoss = isBoss});
    } else {
      read.complaint = "there is no fighter " + std::string(word);
    }
  }
  read.place = TemplateRef<PlaceMark>(game.content.FindTemplate(place));
  if (!read.place) read.complaint = "there is no place " + place;
  return read;
}

BattleContextConfig MakeBattleOf(Game& game, const LineUp& lineUp) {
  (void)game.database.ApplyTransaction(TutorialSetIdTransaction{"formation"});  // nobody is to be taught here
  return MakeBattle(&BattleContextScreenConfigs::dungeonBattles, lineUp.place,
                    std::make_shared<PreparedBattle>(lineUp.teams.team1));
}

}  // namespace

std::string OpenFight(Game& game, std::string_view words) {
  const LineUp lineUp = ReadLineUp(game, words);
  if (!lineUp.complaint.empty()) return lineUp.complaint;
  BattleContextConfig battle = MakeBattleOf(game, lineUp);
  battle.formation.clear();
  battle.availableHeroes.clear();
  for (HeroConfigAndDb hero : lineUp.teams.team0) {
    hero.id = hero.config->heroId + "_" + std::to_string(battle.formation.size());
    battle.formation.push_back(hero.id);
    battle.availableHeroes.push_back(std::make_shared<HeroData>(hero.CreateHeroData(game.random)));
  }
  StartBattle(std::move(battle));
  return "";
}

std::string OpenSandbox(Game& game, std::string_view words) {
  const LineUp lineUp = ReadLineUp(game, words);
  if (!lineUp.complaint.empty()) return lineUp.complaint;
  BattleContextConfig battle = MakeBattleOf(game, lineUp);
  battle.sandboxModeEnabled = true;
  ContextConfigStore::Instance()->StoreConfig(lineUp.teams);
  StartBattle(std::move(battle));
  return "";
}

std::string ChooseSpawn(Game& game, std::string_view words) {
  const bool isSomebody = words != "nobody";
  const LineUp lineUp = ReadLineUp(game, isSomebody ? words : "");
  HeroConfigAndDb chosen{.level = lineUp.level};
  if (!lineUp.teams.team0.empty()) chosen = lineUp.teams.team0.back();
  if (!lineUp.teams.team1.empty()) chosen = lineUp.teams.team1.back().back();
  chosen.isBoss = false;  // so that he has a bar of his own
  ContextConfigStore::Instance()->StoreConfig(
      BattleSandboxSpawnConfig{isSomebody, chosen, lineUp.isAgainst ? kEnemyTeam : kPlayerTeam});
  return lineUp.complaint;
}

}  // namespace morvane::app
