#pragma once
// The runs through the labyrinths, one for each labyrinth, and the shop that they share.
#include <string>
#include <vector>

#include "gamestate/records/inventory.h"

namespace morvane::gamestate {

struct LabyrinthFloorNode {
  std::string id;
  std::vector<BattleEnemyWave> waves;  // who fights there
  std::vector<std::string> artifacts;  // what is offered there
  void Serialize(Archive& ar);
};

struct LabyrinthFloor {
  enum class NodeState : int32_t { PathSelected, BattleCleared, RewardClaimed, BattleLost };

  bool initialized = false;
  RecordList<LabyrinthFloorNode> nodes;
  std::vector<std::string> visitedNodes;  // each once, in the order of the first visit
  NodeState currentNodeState = NodeState::PathSelected;
  bool usedSpyGlass = false;
  int32_t floorNumber = 1;

  std::string CurrentNodeId() const { return visitedNodes.empty() ? "" : visitedNodes.back(); }
  void SetVisited(const std::string& nodeId);
  const LabyrinthFloorNode& GetNode(std::string_view id) const { return nodes.Get(id); }
  LabyrinthFloorNode& GetNode(std::string_view id) { return nodes.Get(id); }
  void Serialize(Archive& ar);
};

// How strong the player's heroes were when the run began. The enemies follow it.
struct LabyrinthHeroRating {
  float averageLevel = 0;
  float averageBaseRarity = 0;
  float averageFusionRarity = 0;
  void Serialize(Archive& ar);
};

// What was found in the run and stays in it.
struct LabyrinthInventory {
  std::vector<std::string> artifacts;
  InventoryHeroes heroes;

  void AddArtifact(const std::string& id);
  void Serialize(Archive& ar);
};

struct LabyrinthInstance {
  std::string id;
  bool hasStarted = false;
  int32_t startTimestamp = 0;                // unix seconds
  std::vector<HeroStateData> heroStateInfo;  // of the heroes that have fought; the others are in full health
  LabyrinthFloor floor;
  LabyrinthHeroRating heroRating;
  LabyrinthInventory inventory;

  DateTime StartDate() const { return FromUnixtime(startTimestamp); }
  void SetHealthInfo(const HeroStateData& state);
  void SetHealthInfos(const std::vector<HeroStateData>& states);
  void RemoveHealthInfo(const std::string& heroId);
  void Serialize(Archive& ar);
};

struct ItemPurchaseHistory {
  std::string itemId;
  int32_t purchaseCount = 0;
  void Serialize(Archive& ar);
};

struct LabyrinthShop {
  bool initialized = false;
  RecordList<ItemPurchaseHistory, &ItemPurchaseHistory::itemId> itemPurchases;
  int32_t timestamp = 0;  // of the last reset, in unix seconds

  DateTime ShopInitializedDateTime() const { return FromUnixtime(timestamp); }
  const ItemPurchaseHistory& GetItemPurchase(std::string_view itemId) const { return itemPurchases.Get(itemId); }
  ItemPurchaseHistory& GetItemPurchase(std::string_view itemId) { return itemPurchases.Get(itemId); }
  void Serialize(Archive& ar);
};

struct Labyrinth : Partition {
  RecordList<LabyrinthInstance> labyrinthInstances;
  LabyrinthShop shop;

  const LabyrinthInstance& GetLabyrinth(std::string_view id) const { return labyrinthInstances.Get(id); }
  // For transactions. Without an id there is no labyrinth: that is logged, and the answer is null.
  LabyrinthInstance* ChangeLabyrinth(std::string_view id);
  LabyrinthInstance* ResetLabyrinth(std::string_view id, int32_t timestamp);
  bool AnyStarted() const;
  void ResetShop(int32_t timestamp);
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
