#include "foundation/content/main_config.h"

#include "foundation/content/asset_store.h"
#include "foundation/content/problems.h"
#include "foundation/ports.h"

namespace morvane::foundation {

const Asset* MainConfig::Find(const std::type_info& type) const {
  for (const AssetRef<Asset>& section : sections_) {
    if (section && typeid(*section) == type) return section.Get();
  }
  return base_ ? base_->Find(type) : nullptr;
}

void MainConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar.Optional("base", base_);
  ar("sections", sections_);
}

void MainConfig::Check(Problems& problems) const {
  for (const AssetRef<Asset>& section : sections_) {
    if (!section) continue;
    for (const AssetRef<Asset>& first : sections_) {
      if (first == section) break;
      if (first && typeid(*first) == typeid(*section)) {
        problems.Add("sections", first->name + " and " + section->name + " are of the same class");
      }
    }
  }
}

const MainConfig* ChooseMainConfig(const AssetStore& content) {
  const std::string chosen = RemoteValue("balancing.configId", std::string());
  for (const MainConfig* config : content.All<MainConfig>()) {
    if (config->id == chosen) return config;
  }
  return content.Find<MainConfig>("main_config");
}

}  // namespace morvane::foundation
