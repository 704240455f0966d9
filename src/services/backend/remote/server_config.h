#pragma once
// The values by which the studio changes the balance without a new build, as the server sends them and as
// content/game/remote_values.yaml writes them:
//
//   values:
//     shop.freeGems.enabled: true
//     shop.freeGems.gems: 5         # types are exact: 5 is an integer, 5.0 is not, "5" is a text
//     some.timeFrame: {start: {year: 2030, month: 5, day: 1}, end: {year: 2030, month: 5, day: 5}}
//     some.timing: {timing: 2, interval: 7, duration: 2, startDate: {year: 2030}, endDate: {year: 2031}}
//   abTests: [{groupName: generous, tickets: 1}, {groupName: control, tickets: 3}]
//   overrides: [{abGroup: generous, values: {shop.freeGems.gems: 10}}]
#include "foundation/content/asset_store.h"
#include "foundation/storage/typed_value.h"

namespace morvane::services {

struct TypedConfigValue {
  std::string id;
  TypedValue value;
  void Serialize(Archive& ar);
};

struct ServerConfigData final : Asset {
  struct Group {
    std::string groupName;
    int32_t tickets = 0;
    void Serialize(Archive& ar);
  };
  struct Overrides {
    std::string abGroup;
    std::vector<TypedConfigValue> overrides;
    void Serialize(Archive& ar);
  };
  std::vector<Group> activeABTests;
  std::vector<TypedConfigValue> configValues;
  std::vector<Overrides> overrides;

  void Serialize(Archive& ar) override;
};

// One line as under `values`, but without the colon: "shop.freeGems.gems 5". None when it makes no sense.
std::optional<TypedConfigValue> ParseConfigValue(std::string_view line);

}  // namespace morvane::services
