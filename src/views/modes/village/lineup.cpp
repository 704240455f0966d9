#include "views/modes/village/lineup.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

namespace morvane::views {

void Lineup::Show(HeroConfigList kinds) {
  std::vector<PictureRef> pictures;
  for (const AssetRef<HeroConfig>& kind : kinds) {
    if (std::ranges::count(pictures, kind->portraitSprite) == 0) pictures.push_back(kind->portraitSprite);
  }
  for (size_t i = 0; i < figures_.size(); ++i) {
    figures_[i]->Object().SetActive(i < pictures.size());
    if (i < pictures.size()) figures_[i]->sprite = pictures[i];
  }
}

void Lineup::Serialize(Archive& ar) {
  ar("scenery", scenery_);
  ar("figures", figures_);
}

}  // namespace morvane::views
