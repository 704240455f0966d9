#pragma once
// All kinds of fighters: a section of the main configuration.
#include <string_view>
#include <vector>

#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

struct Characters final : Asset {
  std::vector<AssetRef<HeroConfig>> characterConfigList;  // whom the player can own
  std::vector<AssetRef<HeroConfig>> enemyConfigList;

  // Heroes before enemies; null when there is no such kind, which `GetCharacterConfig` also logs.
  const HeroConfig* Find(std::string_view heroId) const;
  const HeroConfig* GetCharacterConfig(std::string_view heroId) const;
  // As the library shows the player's heroes: by class, the common ones first.
  std::vector<AssetRef<HeroConfig>> OrderedHeroConfigs() const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
