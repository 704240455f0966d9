#include "services/platform/games/third_party_accounts.h"

#include "foundation/base/log.h"

namespace morvane::services {

static GameCenterAccount AccountOf(const GameCenterPlayer& player) {
  const GameCenterSignature& proof = player.signature;
  return {player.playerId, proof.salt, proof.timestamp, proof.url, proof.signature};
}

void ThirdPartyAccountService::Lookup(const PlatformIdentity& identity,
                                      std::function<void(const LinkedAccount&)> answer) {
  const auto onReply = [answer = std::move(answer)](const SocketDatagram& reply) {
    const LookupResult* const found = reply.As<LookupResult>();
    if (found) answer({found->isKnownUser, found->userId, found->password, found->lastLogin});
  };
  SocketService& socket = backend_.socket;
  const IdToken* const id = std::get_if<IdToken>(&identity);
  Logger("ThirdPartyAccountService").Info(id ? "Skipping Account migration" : "Skipping GameCenter Account migration");
  Keep(id ? socket.QueueDatagram(IdTokenLookup{id->token}, onReply)
          : socket.QueueDatagram(GameCenterLookup{AccountOf(std::get<GameCenterPlayer>(identity))}, onReply));
}

void ThirdPartyAccountService::Assign(const PlatformIdentity& identity) {
  if (const IdToken* id = std::get_if<IdToken>(&identity)) {
    backend_.socket.QueueDatagram(IdTokenSetReferenceId{id->token});
  } else {
    backend_.socket.QueueDatagram(GameCenterSetReferenceId{AccountOf(std::get<GameCenterPlayer>(identity))});
  }
}

void ThirdPartyAccountService::FetchLocations(const LinkedAccount& of, std::function<void(const Locations&)> answer) {
  Keep(backend_.sync.GetPartition<Locations>(of.userId, of.password, [answer](std::optional<Locations> locations) {
    if (locations) answer(*locations);
  }));
}

// They are few: one or two for each sign-in with another account.
void ThirdPartyAccountService::Keep(RequestHandle request) { requests_.push_back(std::move(request)); }

}  // namespace morvane::services
