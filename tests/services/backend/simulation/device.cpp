#include "device.h"

#include "foundation/build_info.h"
#include "gamestate/transactions/progress.h"

namespace morvane::services {

// ---- the store

Shelf::Shelf() {
  reward.hardCurrencyRewards = {{HardCurrencyType::Gems, kGemsOfAPurchase}};
  gems.productId = "gems";
  gems.purchaseType = PremiumPurchaseType::Consumable;
  gems.rewardConfig = &reward;
  products.consumables.emplace_back(&gems);
  pass.productId = "pass";
  pass.purchaseType = PremiumPurchaseType::NonConsumable;
  products.nonConsumables.emplace_back(&pass);
  config.Add(products);
}

void BookkeepingStore::Initialize(const std::vector<const PremiumPurchaseConfig*>& products) {
  for (const PremiumPurchaseConfig* product : products) {
    products_.push_back({product->productId, product->productId, product->purchaseType});
  }
  Initialized();
  for (const auto& [id, sale] : sales_.all) {
    if (sale.confirmations == 0) Report(id);
  }
}

const StoreProduct* BookkeepingStore::GetProduct(std::string_view productId) const {
  return &*std::ranges::find(products_, productId, &StoreProduct::id);
}

// A request for something that the player owns reports that sale once more.
void BookkeepingStore::InitiatePurchase(const std::string& productId, const std::string&) {
  const bool isForGood = GetProduct(productId)->type == PremiumPurchaseType::NonConsumable;
  for (const auto& [id, sale] : sales_.all) {
    if (isForGood && sale.productId == productId) return Report(id);
  }
  const std::string id = sales_.prefix + std::to_string(sales_.all.size());
  sales_.all[id] = {productId};
  Report(id);
}

void BookkeepingStore::ConfirmPurchase(const std::string& transactionId) {
  ++sales_.all.at(transactionId).confirmations;
  sales_.Confirmed(transactionId);
}

// ---- the process

PlayersDevice::Process::Process(PlayersDevice& device)
    : game(device.files, device.secrets, true),
      backend(game.db, device.secrets, device.files, device.clock_,
              {.url = server::SimulatedNetwork::kUrl, .network = &device.network_}),
      store(device.sales),
      shop(store, game.db, backend.acknowledged, device.clock_, device.random_) {}

PlayersDevice::PlayersDevice(std::string theName, Network& network, const Clock& clock)
    : name(std::move(theName)), network_(network), clock_(clock) {
  sales.prefix = name + " sale ";
}

void PlayersDevice::Start() {
  process_ = std::make_unique<Process>(*this);
  Boot();
}

void PlayersDevice::Close() {
  Db().Save();
  process_.reset();
}

void PlayersDevice::Kill() {
  const auto left = files.files;
  process_.reset();
  files.files = left;
}

// The steps of the game's start that concern the server. While the disk fails it is tried again in each frame.
void PlayersDevice::Boot() {
  if (!Db().IsReady()) process_->game.Boot();
  if (!Db().IsReady()) return;
  const InitGameTransaction newGame = {.installDate = 1, .installVersion = std::string(kGameVersion), .mvid = name};
  if (Db().LatestLiveTransaction() == 0 && !Db().ApplyTransaction(newGame)) return;
  GetBackend().LoadRemoteValues();
  process_->shop.UseConfig(shelf_.config);
  GetBackend().SignIn();
  GetBackend().StartSync();
  GetBackend().messages.Initialize();
  if (hasGamesAccount) process_->gamesAccount.SignIn(process_->accounts);
  process_->hasBooted = true;
}

void PlayersDevice::Step() {
  Process& now = *process_;
  now.backend.sync.SetFastSyncMode(now.shop.CountOpenPurchases() > 0);
  now.backend.Step(0);
  now.shop.Update();
  if (now.restore) {
    now.restore->Step();
    lastRestore = now.restore->GetResult();
    if (!lastRestore) return;
    now.restore.reset();
    now.hasBooted = false;
  }
  if (!now.hasBooted) Boot();
}

// ---- the player

bool PlayersDevice::Play(const std::string& deed) { return Db().ApplyTransaction(TutorialSetIdTransaction{deed}); }

bool PlayersDevice::HasPass(const GameDatabase& game) const {
  return game.inventory.premiumPurchases.HasPurchasedNonConsumable(shelf_.products, shelf_.pass);
}

void PlayersDevice::OpenMessages() {
  UserMessagesService& messages = GetBackend().messages;
  for (const UserMessage& message : messages.Messages()) {
    if (const ExchangeUserCmd* other = message.ExchangedUser()) {
      return BeginRestore({other->userId, other->password}, std::string(message.messageId));
    }
    (void)messages.Apply(message.messageId);
  }
}

void PlayersDevice::BeginRestore(UserData whose, const std::string& letter) {
  lastRestore.reset();
  process_->restore.reset(new Restore(GetBackend().BeginRestore(std::move(whose), letter)));
}

std::vector<GameDatabase> PlayersDevice::KeptGenerations() {
  std::vector<GameDatabase> kept;
  for (const auto& [file, bytes] : files.files) {
    DatabaseCopy copy(files, "v1", "REPLACED");
    if (file.starts_with("v1_REPLACED_") && file.ends_with(".db") && copy.Read(bytes)) kept.push_back(copy.database);
  }
  return kept;
}

}  // namespace morvane::services
