#pragma once
// One of the player's devices: the real database, backend and shop, without any screen. Its files, its keyring and the
// store's books outlive the process, which can be ended at any moment.
#include <set>

#include "../../../gamestate/running_game.h"
#include "../lockable_secrets.h"
#include "server/simulated_network.h"
#include "services/backend/backend.h"
#include "services/platform/games/third_party_accounts.h"
#include "services/store/premium_shop.h"

namespace morvane::services {

inline constexpr int32_t kGemsOfAPurchase = 80;

// Gems, which can be bought again and again, and a pass, which is bought once and kept for good.
struct Shelf {
  Shelf();
  RewardConfig reward;
  PremiumPurchaseConfig gems, pass;
  PremiumProducts products;
  MainConfig config;
};

// What the store knows, which is not on the device's disk.
struct Sales {
  struct Sale {
    std::string productId;
    int32_t confirmations = 0;
  };
  std::string prefix;  // of their ids
  std::map<std::string, Sale> all;
  Signal<const std::string&> Confirmed;
};

class BookkeepingStore final : public Store {
 public:
  explicit BookkeepingStore(Sales& sales) : sales_(sales) {}

  int32_t Number() const override { return 2; }
  void Initialize(const std::vector<const PremiumPurchaseConfig*>& products) override;
  const StoreProduct* GetProduct(std::string_view productId) const override;
  void InitiatePurchase(const std::string& productId, const std::string& developerPayload) override;
  void ConfirmPurchase(const std::string& transactionId) override;

 private:
  void Report(const std::string& id) { Purchased({*GetProduct(sales_.all.at(id).productId), id}); }

  Sales& sales_;
  std::vector<StoreProduct> products_;
};

// The player's account of a games service, which the server ties to his user.
class GamesAccount final : public AccountLink {
 public:
  static constexpr const char* kToken = "ada";
  void SignIn(AccountDirectory& accounts) {
    if (!std::exchange(accounts_, &accounts)) Link(IdToken{kToken});
  }
  void AssignToCurrentUser() override {}
  bool SignOut() override { return false; }
};

class PlayersDevice {
 public:
  PlayersDevice(std::string theName, Network& network, const Clock& clock);

  void Start();
  void Close();  // as the player does
  void Kill();   // nothing that the process still does reaches the disk
  void Step();   // a frame

  bool IsRunning() const { return process_ != nullptr; }
  bool IsPlayable() const { return process_ && process_->hasBooted && !process_->restore; }
  TransactionDBManager& Db() const { return process_->game.db; }
  Backend& GetBackend() const { return process_->backend; }

  // ---- what the player does
  [[nodiscard]] bool Play(const std::string& deed);  // leaves this name in the progress
  void BuyGems() { (void)process_->shop.InitiatePurchase(shelf_.gems); }
  void BuyPass() { (void)process_->shop.InitiatePurchase(shelf_.pass); }
  bool HasPass(const GameDatabase& game) const;
  void OpenMessages();  // one of them may begin a restore
  // The game boots anew when it has ended. `letter` is the message that has asked for it.
  void BeginRestore(UserData whose, const std::string& letter = {});
  std::optional<Restore::Result> lastRestore;

  // The games that restores have replaced, as they lie in the data folder.
  std::vector<GameDatabase> KeptGenerations();

  const std::string name;
  bool hasGamesAccount = false;  // the next boot signs in to it
  MemoryFiles files;
  LockableSecrets secrets;
  Sales sales;

 private:
  struct Process {
    explicit Process(PlayersDevice& device);
    RunningGame game;
    Backend backend;
    BookkeepingStore store;
    PremiumShopContext shop;
    ThirdPartyAccountService accounts{backend};
    GamesAccount gamesAccount;
    bool hasBooted = false;
    std::unique_ptr<Restore> restore;
  };
  void Boot();

  Network& network_;
  const Clock& clock_;
  Shelf shelf_;
  Random random_{1};
  std::unique_ptr<Process> process_;
};

}  // namespace morvane::services
