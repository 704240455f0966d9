#pragma once
// Asks our server whose a games service's account is, and gives such accounts to the player's user.
#include "services/backend/backend.h"
#include "services/platform/games/account_link.h"

namespace morvane::services {

class ThirdPartyAccountService final : public AccountDirectory {
 public:
  explicit ThirdPartyAccountService(Backend& backend) : backend_(backend) {}

  std::string CurrentUserId() const override { return backend_.account.UserId(); }
  void Recognize(const LinkedAccount& currentUser) override {
    backend_.account.TakePassword(currentUser.userId, currentUser.password);
  }
  void Lookup(const PlatformIdentity& identity, std::function<void(const LinkedAccount&)> answer) override;
  void Assign(const PlatformIdentity& identity) override;
  void FetchLocations(const LinkedAccount& of, std::function<void(const Locations&)> answer) override;

 private:
  void Keep(RequestHandle request);

  Backend& backend_;
  std::vector<RequestHandle> requests_;
};

}  // namespace morvane::services
