#pragma once
// All lasting progress of the player. Only transactions change it; everybody else reads it.
#include "gamestate/database/secret_store.h"
#include "gamestate/records/inventory.h"
#include "gamestate/records/labyrinth.h"
#include "gamestate/records/locations.h"
#include "gamestate/records/statistics.h"

namespace morvane::gamestate {

// The player's account on the server. The password is never written with the record: the secret store keeps it.
struct UserData {
  std::optional<std::string> userId;
  std::string password;

  bool HasCredentials() const { return userId && !userId->empty() && !password.empty(); }
  // After the record was read: gets the password from the store, or puts one there that an older game had written into
  // the file. `name` is the secret's.
  void ExchangePassword(SecretStore& secrets, const std::string& name);
  void Serialize(Archive& ar);
};

struct GameDatabase {
  UserData user;
  Statistics statistics;
  Locations locations;
  Inventory inventory;
  Labyrinth labyrinth;

  // What the last transaction left; the next one names it. None before the first.
  const std::optional<std::string>& SequenceToken() const { return statistics.sequenceToken; }
  void SetSequenceToken(const std::optional<std::string>& token);
  // Sets back the times that a clock running far ahead has left. Nothing would be earned until they come.
  void CorrectTimes(DateTime now);
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
