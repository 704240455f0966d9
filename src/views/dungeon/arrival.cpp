#include "views/dungeon/arrival.h"

namespace morvane::views {

ReturnRecords TakeReturnRecords() {
  ReturnRecords records;
  if (const auto from = TakeRecord<DungeonReturnConfig>()) records.from = *from;
  if (const auto shop = TakeRecord<ShopReturnConfig>()) records.shop = shop->shop;
  records.isFromSummoning = TakeRecord<SummonReturnConfig>() != nullptr;
  return records;
}

std::vector<ArrivalStep> ArrivalSteps(const ReturnRecords& records) {
  using enum ScreenLink;
  using ReturnType = DungeonReturnConfig::ReturnType;
  const DungeonReturnConfig& from = records.from;
  const auto village = [](ScreenLink building) { return ArrivalStep{.opens = Village, .building = building}; };
  const ArrivalStep newArea{.showsNewArea = true};
  switch (from.returnType) {
    case ReturnType::Village: return {village(None)};
    case ReturnType::VillageLabyrinth: return {village(Labyrinth)};
    case ReturnType::VillageSiege: return {village(VillageSiege), {VillageSiege}};
    case ReturnType::VillageHunt:
      return {village(VillageHunt), {VillageHunt}, {.opens = HuntSelection, .id = from.huntId}};
    case ReturnType::AreaFight:
      return {from.unlockedNewArea ? newArea : ArrivalStep{.opens = UpgradeArea, .id = from.areaId}};
    case ReturnType::Adventure: return {from.unlockedNewArea ? newArea : ArrivalStep{Adventure}};
    case ReturnType::None: break;
  }
  if (records.shop == LabyrinthShop) return {village(GearShop), {LabyrinthShop}};
  if (records.isFromSummoning) return {village(Summon), {Summon}};
  return {};
}

}  // namespace morvane::views
