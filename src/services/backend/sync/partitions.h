#pragma once
// What the server calls the four parts of the database.
#include "gamestate/records/game_database.h"
#include "services/backend/socket/datagrams.h"

namespace morvane::services {

template <class T>
inline constexpr std::string_view kPartitionId = T::kIsNoPartition;
template <>
inline constexpr std::string_view kPartitionId<Inventory> = "inventory";
template <>
inline constexpr std::string_view kPartitionId<Locations> = "locations";
template <>
inline constexpr std::string_view kPartitionId<Statistics> = "statistics";
template <>
inline constexpr std::string_view kPartitionId<Labyrinth> = "labyrinth";

// None when the reply is not that partition.
template <class T>
std::optional<T> ReadPartition(const SocketDatagram& reply) {
  const UserPartition* sent = reply.As<UserPartition>();
  T read;
  if (!sent || sent->partitionId != kPartitionId<T> || !FromJson(sent->partition, read)) return {};
  return read;
}

// Calls `visit(id, partition)` for each, in the order in which they are downloaded.
template <class Database, class Visit>
void ForEachPartition(Database& game, Visit visit) {
  visit(kPartitionId<Inventory>, game.inventory);
  visit(kPartitionId<Locations>, game.locations);
  visit(kPartitionId<Statistics>, game.statistics);
  visit(kPartitionId<Labyrinth>, game.labyrinth);
}

}  // namespace morvane::services
