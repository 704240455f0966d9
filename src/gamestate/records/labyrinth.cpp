#include "gamestate/records/labyrinth.h"

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::gamestate {

static void AddOnce(std::vector<std::string>& ids, const std::string& id) {
  if (std::ranges::count(ids, id) == 0) ids.push_back(id);
}

void LabyrinthFloorNode::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthNodeInfo");
  ar("id", id);
  ar("waves", waves);
  ar("artifacts", artifacts);
}

void LabyrinthFloor::SetVisited(const std::string& nodeId) { AddOnce(visitedNodes, nodeId); }
void LabyrinthFloor::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthNodeInfo");
  ar("initialized", initialized);
  ar("nodes", nodes.Stored());
  ar("visitedNodes", visitedNodes);
  ar("currentNodeState", currentNodeState);
  ar("usedSpyGlass", usedSpyGlass);
  ar("floorNumber", floorNumber);
}

void LabyrinthHeroRating::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthHeroRating");
  ar("averageLevel", averageLevel);
  ar("averageBaseRarity", averageBaseRarity);
  ar("averageFusionRarity", averageFusionRarity);
}

void LabyrinthInventory::AddArtifact(const std::string& id) { AddOnce(artifacts, id); }
void LabyrinthInventory::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthInventory");
  ar("artifacts", artifacts);
  ar("heroes", heroes);
}

void LabyrinthInstance::SetHealthInfo(const HeroStateData& state) {
  RemoveHealthInfo(state.id);
  heroStateInfo.push_back(state);
}
void LabyrinthInstance::SetHealthInfos(const std::vector<HeroStateData>& states) {
  for (const HeroStateData& state : states) SetHealthInfo(state);
}
void LabyrinthInstance::RemoveHealthInfo(const std::string& heroId) {
  std::erase_if(heroStateInfo, [&](const HeroStateData& state) { return state.id == heroId; });
}
void LabyrinthInstance::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthProgress");
  ar("id", id);
  ar("hasStarted", hasStarted);
  ar("startTimestamp", startTimestamp);
  ar("heroStateInfo", heroStateInfo);
  ar("floor", floor);
  ar("heroRating", heroRating);
  ar("inventory", inventory);
}

void ItemPurchaseHistory::Serialize(Archive& ar) {
  ar.Version(1);
  ar("itemId", itemId);
  ar("purchaseCount", purchaseCount);
}
void LabyrinthShop::Serialize(Archive& ar) {
  ar.Version(1);
  ar("initialized", initialized);
  ar("itemPurchases", itemPurchases.Stored());
  ar("timestamp", timestamp);
}

LabyrinthInstance* Labyrinth::ChangeLabyrinth(std::string_view id) {
  if (!id.empty()) return &labyrinthInstances.Get(id);
  LogPlain(LogSeverity::Error, "Labyrinth with id null or empty is not allowed!");
  return nullptr;
}
LabyrinthInstance* Labyrinth::ResetLabyrinth(std::string_view id, int32_t timestamp) {
  labyrinthInstances.Remove(id);
  LabyrinthInstance* run = ChangeLabyrinth(id);
  if (run) run->startTimestamp = timestamp;
  return run;
}
bool Labyrinth::AnyStarted() const { return std::ranges::any_of(labyrinthInstances, &LabyrinthInstance::hasStarted); }
void Labyrinth::ResetShop(int32_t timestamp) {
  shop = {};
  shop.timestamp = timestamp;
}
void Labyrinth::Serialize(Archive& ar) {
  ar.Version(1, "Labyrinth");
  SerializeHeader(ar);
  ar("labyrinthInstances", labyrinthInstances.Stored());
  ar("shop", shop);
}

}  // namespace morvane::gamestate
