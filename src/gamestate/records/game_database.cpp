#include "gamestate/records/game_database.h"

#include "foundation/base/log.h"

namespace morvane::gamestate {

void UserData::ExchangePassword(SecretStore& secrets, const std::string& name) {
  if (password.empty()) {
    password = secrets.Read(name).value_or("");
  } else if (!secrets.Write(name, password)) {
    Logger("UserData").Error("The password could not be put into the secret store.");
  }
}
void UserData::Serialize(Archive& ar) {
  ar.Version(1, "UserData");
  ar("userId", userId);
  if (ar.Reading()) {
    ar("password", password);
  } else {
    std::string none;
    ar("password", none);
  }
}

void GameDatabase::SetSequenceToken(const std::optional<std::string>& token) {
  for (Partition* partition : std::initializer_list<Partition*>{&statistics, &locations, &inventory, &labyrinth}) {
    partition->sequenceToken = token;
  }
}
void GameDatabase::Serialize(Archive& ar) {
  ar.Version(1, "TransactionDB");
  ar("user", user);
  ar("statistics", statistics);
  ar("locations", locations);
  ar("inventory", inventory);
  ar("labyrinth", labyrinth);
}

}  // namespace morvane::gamestate
