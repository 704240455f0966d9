#include "sandbox.h"

#include "app/game.h"
#include "foundation/text/text.h"
#include "gamestate/transactions/progress.h"
#include "views/battle/launcher.h"

namespace morvane::app {

std::string OpenSandbox(Game& game, std::string_view fight) {
  std::vector<HeroRef> heroes;
  Waves waves(1);
  std::string place = "cellar_battlefield";
  int32_t level = 1;
  bool isAgainst = false;
  for (size_t end = 0; !fight.empty(); fight.remove_prefix(std::min(fight.size(), end + 1))) {
    end = std::min(fight.find(' '), fight.size());
    std::string_view word = fight.substr(0, end);
    const bool endsWave = word.ends_with(',');
    if (endsWave) word.remove_suffix(1);
    if (const auto number = ParseNumber<int32_t>(word)) {
      level = *number;
    } else if (word == "against") {
      isAgainst = true;
    } else if (word == "at") {
      place = fight.substr(end + 1);
      break;
    } else {
      const HeroConfig* type = game.content.Find<HeroConfig>(word);
      if (!type) return "there is no fighter " + std::string(word);
      if (isAgainst) {
        const bool isBoss = type->baseRarity != Rarity::Common;
        waves.back().push_back({.config = type, .level = level, .rarity = type->baseRarity, .isBoss = isBoss});
        if (endsWave) waves.emplace_back();
      } else {
        const std::string id = std::string(word) + "_" + std::to_string(heroes.size());
        heroes.push_back(std::make_shared<HeroData>(id, type->heroId, level, type->baseRarity));
      }
    }
  }
  const auto scene = game.content.FindTemplate(place);
  if (!scene) return "there is no place " + place;
  (void)game.database.ApplyTransaction(TutorialSetIdTransaction{"formation"});  // nobody is to be taught here
  BattleContextConfig battle =
      MakeBattle(&BattleContextScreenConfigs::dungeonBattles, TemplateRef<PlaceMark>(scene), std::move(waves));
  battle.formation.clear();
  for (const HeroRef& hero : heroes) battle.formation.push_back(hero->id);
  battle.availableHeroes = std::move(heroes);
  StartBattle(std::move(battle));
  return "";
}

}  // namespace morvane::app
