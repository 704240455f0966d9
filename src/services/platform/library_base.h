#pragma once
// Starts libraries from outside by a tag. Which ones belong to the tag "Ads" is authored, in `mvlib_ads_config`.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "foundation/content/asset_store.h"

namespace morvane::services {

struct LibraryInitializerFunctionsConfig final : Asset {
  struct Entry {
    std::string className, functionName;
    void Serialize(Archive& ar);
  };
  std::vector<Entry> functions;
  void Serialize(Archive& ar) override;
};

using Done = std::function<void()>;
using InitializerFunction = std::function<void(Done)>;

class LibraryBase {
 public:
  explicit LibraryBase(const AssetStore& content) : content_(content) {}

  // Makes it known under the names by which content calls it.
  void Add(const std::string& className, const std::string& functionName, InitializerFunction function);
  // `done` comes once, when all have finished or thrown; at once when there are none.
  void InitializeLibsByTag(const std::string& tag, Done done) const;

 private:
  const InitializerFunction* Resolve(const LibraryInitializerFunctionsConfig::Entry& entry) const;

  const AssetStore& content_;
  std::map<std::string, std::map<std::string, InitializerFunction>> classes_;
};

// The authored settings of a library, or empty ones.
template <class Config>
const Config& LibraryConfig(const AssetStore& content, std::string_view name) {
  static const Config kEmpty;
  const Config* config = content.Find<Config>(name);
  return config ? *config : kEmpty;
}

}  // namespace morvane::services
