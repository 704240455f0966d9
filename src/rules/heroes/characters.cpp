#include "rules/heroes/characters.h"

#include <algorithm>
#include <utility>

#include "foundation/base/log.h"
#include "foundation/content/problems.h"

namespace morvane::rules {

const HeroConfig* Characters::Find(std::string_view heroId) const {
  for (const auto* list : {&characterConfigList, &enemyConfigList}) {
    for (const AssetRef<HeroConfig>& type : *list) {
      if (type->heroId == heroId) return type.Get();
    }
  }
  return nullptr;
}
const HeroConfig* Characters::GetCharacterConfig(std::string_view heroId) const {
  const HeroConfig* type = Find(heroId);
  if (!type) LogPlain(LogSeverity::Error, "Cannot find hero with id: " + std::string(heroId));
  return type;
}

std::vector<AssetRef<HeroConfig>> Characters::OrderedHeroConfigs() const {
  std::vector<AssetRef<HeroConfig>> ordered = characterConfigList;
  std::ranges::stable_sort(
      ordered, {}, [](const AssetRef<HeroConfig>& hero) { return std::pair(hero->classType, hero->baseRarity); });
  return ordered;
}

void Characters::Serialize(Archive& ar) {
  ar("characterConfigList", characterConfigList);
  ar("enemyConfigList", enemyConfigList);
}
void Characters::Check(Problems& problems) const {
  for (const auto* list : {&characterConfigList, &enemyConfigList}) {
    for (const AssetRef<HeroConfig>& type : *list) {
      const HeroConfig* first = Find(type->heroId);
      if (first != type.Get()) problems.Add(first->name + " and " + type->name + " have the same id");
    }
  }
}

}  // namespace morvane::rules
