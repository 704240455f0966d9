// What is paid for is granted once and confirmed once, and never before it is safe.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../gamestate/running_game.h"
#include "foundation/base/log.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/progress.h"
#include "services/store/house_store.h"
#include "services/store/premium_shop.h"

namespace morvane::services {
namespace {

using Answer = HouseStore::Answer;
using State = Purchase::State;
using testing::Contains;
using testing::HasSubstr;

struct Shelves {
  Shelves() {
    eightyGems.hardCurrencyRewards = {{HardCurrencyType::Gems, 80}};
    const auto add = [this](PremiumPurchaseConfig& product, const char* id, PremiumPurchaseType type) {
      product.productId = id;
      product.purchaseType = type;
      product.rewardConfig = &eightyGems;
      (type == PremiumPurchaseType::NonConsumable ? products.nonConsumables : products.consumables)
          .emplace_back(&product);
      prices.prices.push_back({id, 0.99});
    };
    add(club, "club", PremiumPurchaseType::Subscription);
    add(gems, "gems", PremiumPurchaseType::Consumable);
    add(noAds, "no_ads", PremiumPurchaseType::NonConsumable);
    prices.priceText = LocalizableTextProperty("$##1##");
    config.Add(products);
  }
  RewardConfig eightyGems;
  PremiumPurchaseConfig gems, noAds, club;
  PremiumProducts products;
  StorePrices prices;
  MainConfig config;
};

// One player with his computer, and perhaps a server, which is nothing but the last state that it has accepted.
struct Buyer : Shelves {
  struct Process {
    explicit Process(Buyer& b)
        : game(b.files, b.secrets, b.hasServer),
          store(&b.prices, b.files, b.clock),
          shop(store, game.db, acknowledged, b.clock, b.random) {
      shop.UseConfig(b.config);
    }
    RunningGame game;
    TransactionWaitUtil acknowledged;
    HouseStore store;
    PremiumShopContext shop;
  };

  explicit Buyer(bool withServer = true) : hasServer(withServer) {
    Start();
    EXPECT_TRUE(db().ApplyTransaction(InitGameTransaction{.installDate = 1, .installVersion = "1.0.0"}));
    if (hasServer) { EXPECT_TRUE(db().StoreUserCredentials("user \"1\"", "swordfish")); }
    Sync();
    Play(1);
  }
  ~Buyer() { SetLogSink(logSink); }

  void Start() {
    process.reset();
    files.failAt = -1;
    process.emplace(*this);
  }
  void Play(int seconds) {
    for (int i = 0; i < 2 * seconds; ++i) {
      clock.Advance(0.5);
      if (db().IsReady())
        process->acknowledged.ProcessUpdates(hasServer ? serverVersion : db().LatestLiveTransaction());
      store().Update();
      shop().Update();
    }
  }
  void Sync() {
    if (!hasServer) return;
    onServer = db().Live();
    onServer.statistics.databaseVersion = serverVersion = db().LatestLiveTransaction();
    db().ApplyAckTransactions(serverVersion);
  }
  void Restore() {
    process->acknowledged.Clear();
    if (db().RestoreFromServer(onServer)) process->game.Boot();
  }
  std::shared_ptr<const Purchase> Buy(const PremiumPurchaseConfig& product, Answer answer = Answer::Buy) {
    const auto purchase = shop().InitiatePurchase(product);
    store().Reply(product.productId, answer);
    return purchase;
  }

  TransactionDBManager& db() { return process->game.db; }
  HouseStore& store() { return process->store; }
  PremiumShopContext& shop() { return process->shop; }
  static int32_t GemsIn(const GameDatabase& game) {
    return game.inventory.currencies.GetHardCurrency(HardCurrencyType::Gems);
  }
  int32_t Gems() { return GemsIn(db().Live()); }
  size_t Open() { return store().OpenSales().size(); }

  const bool hasServer;
  std::vector<std::string> log;
  LogSink logSink = SetLogSink([this](LogSeverity, std::string_view line) { log.emplace_back(line); });
  MemoryFiles files;
  SecretStore secrets;
  ManualClock clock;
  Random random{1};
  GameDatabase onServer;
  uint64_t serverVersion = 0;
  std::optional<Process> process;
};

struct Purchases : testing::Test, Buyer {};

TEST_F(Purchases, AreGrantedAtOnceAndConfirmedWhenTheServerHasThem) {
  EXPECT_EQ(shop().GetProduct(gems)->priceText, "$0.99");
  const Connection insideTheCall =
      store().Asked.Connect([this](const auto& asked) { store().Reply(asked.id, Answer::Buy); });
  const auto first = shop().InitiatePurchase(gems);
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(store().OpenSales().at(0).developerPayload, R"({"userId":"user \"1\"","stage":"live"})");
  Sync();
  const auto second = shop().InitiatePurchase(gems);
  Play(60);
  EXPECT_EQ(first->state, State::Confirmed);
  EXPECT_EQ(second->state, State::Recorded);
  Sync();
  Play(1);
  EXPECT_EQ(Open(), 0u);
  EXPECT_EQ(Gems(), 160);
}

TEST_F(Purchases, FailForTheStoresReasons) {
  EXPECT_EQ(Buy(gems, Answer::Cancel)->failure, "UserCancelled");
  EXPECT_EQ(Buy(gems, Answer::Decline)->failure, "PaymentDeclined");
  const auto late = shop().InitiatePurchase(noAds);
  EXPECT_EQ(shop().InitiatePurchase(noAds)->failure, "ExistingPurchasePending");
  Play(60);
  EXPECT_EQ(db().LatestLiveTransaction(), 1u);
  store().Reply("no_ads", Answer::Buy);
  EXPECT_EQ(late->state, State::Recorded);

  Start();
  EXPECT_FALSE(shop().GetProduct(gems));
  EXPECT_EQ(Buy(gems)->state, State::Failed);  // it is not ready yet
  Play(1);
  EXPECT_EQ(Gems(), 80);
}

// The game is replaced, or its files are damaged.
TEST_F(Purchases, OfWhatIsSoldOnceComeBackWhenTheGameHasLostThem) {
  const GameDatabase before = db().Live();
  Buy(noAds);
  Sync();
  Play(1);
  ASSERT_EQ(Open(), 0u);
  onServer = before;
  onServer.statistics.databaseVersion = serverVersion = 150;
  Restore();
  EXPECT_EQ(Gems(), 0);

  const Connection noQuestion = store().Asked.Connect([](const auto&) { ADD_FAILURE() << "for money again"; });
  const auto again = shop().InitiatePurchase(noAds);
  EXPECT_EQ(again->state, State::Recorded);
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(shop().InitiatePurchase(noAds)->state, State::Recorded);
  Sync();
  Play(1);
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(shop().CountOpenPurchases(), 0u);
  EXPECT_TRUE(db().Live().inventory.premiumPurchases.HasPurchasedNonConsumable(products, noAds));
}

TEST_F(Purchases, OfTheFirstBooksComeBackToo) {
  using namespace std::string_literals;
  files.files["storePurchases.dat"] =
      "\1\0\0\0"s
      "\1\0\0\0"s
      "\0\0\0\0"s
      "\1\0\0\0"s
      "\1\6\0\0\0no_ads"s;
  Start();
  Play(1);
  EXPECT_EQ(shop().InitiatePurchase(noAds)->state, State::Recorded);
  EXPECT_EQ(Gems(), 80);
}

// The server's number is far ahead, in a game that never had the purchase.
TEST_F(Purchases, AreRecordedAgainAfterARestoreButOnlyOnce) {
  Buy(gems);
  onServer.statistics.databaseVersion = serverVersion = 150;
  Restore();
  Play(5);
  EXPECT_EQ(db().LatestLiveTransaction(), 151u);
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(Open(), 1u);

  Restore();  // as if the server had refused the purchase
  Play(60);
  EXPECT_EQ(Gems(), 0);
  EXPECT_EQ(Open(), 1u);

  Start();
  Play(1);
  EXPECT_THAT(log, Contains(HasSubstr("Handling 1 pending purchases!")));
  Sync();
  Play(1);
  EXPECT_EQ(Gems(), 80);
  EXPECT_EQ(Open(), 0u);
}

TEST_F(Purchases, WaitWhileTheyCannotBeRecorded) {
  const auto purchase = shop().InitiatePurchase(gems);
  {
    MemoryFiles counting = files;  // the store's own file is still written
    ASSERT_TRUE(counting.Replace("any", ""));
    files.failAt = counting.steps;
  }
  store().Reply("gems", Answer::Buy);
  serverVersion = 99;
  Play(30);
  EXPECT_EQ(purchase->state, State::Paid);
  EXPECT_EQ(Open(), 1u);
  files.failAt = -1;
  Play(11);
  EXPECT_EQ(purchase->state, State::Confirmed);
  EXPECT_EQ(Gems(), 80);
}

TEST_F(Purchases, OfAnUnknownProductHoldUpNoOthers) {
  Buy(noAds);
  Buy(club);
  Buy(gems);
  Restore();
  products.nonConsumables.clear();
  Start();
  Play(1);
  Sync();
  Play(1);
  EXPECT_THAT(log, Contains(HasSubstr("there is no product no_ads")));
  ASSERT_EQ(Open(), 1u);
  EXPECT_EQ(store().OpenSales()[0].productId, "no_ads");
  EXPECT_EQ(Gems(), 80);  // a subscription grants nothing
}

// The power goes at each write between the tap and the confirmation, and the process ends after each step.
TEST(PurchasesThatAreKilled, AreGrantedOnceAndConfirmedOnce) {
  enum class Server { None, Keeps, RestoresAfterTheKill, RestoresBeforeIt };
  constexpr int kSteps = 5;
  for (const Server server : {Server::None, Server::Keeps, Server::RestoresAfterTheKill, Server::RestoresBeforeIt}) {
    for (int steps = 1; steps <= kSteps; ++steps) {
      for (int write = 0, hasMore = true; hasMore; ++write) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(server) << ", step " << steps << ", write " << write);
        Buyer buyer(server != Server::None);
        const int powerCut = buyer.files.failAt = buyer.files.steps + write;
        const auto purchase = buyer.shop().InitiatePurchase(buyer.gems);
        const std::function<void()> way[kSteps] = {
            [] {},
            [&] { buyer.store().Reply("gems", Answer::Buy); },
            [&] {
              if (server == Server::RestoresBeforeIt) buyer.Restore();
              buyer.Play(1);
            },
            [&] { buyer.Sync(); },
            [&] { buyer.Play(1); },
        };
        for (int step = 0; step < steps && buyer.files.steps <= powerCut; ++step) way[step]();
        hasMore = buyer.files.steps > powerCut;
        const bool isPaid = purchase->state != State::Asked && purchase->state != State::Failed;

        buyer.Start();
        if (server == Server::RestoresAfterTheKill) buyer.Restore();
        buyer.Play(5);
        if (isPaid && buyer.hasServer && buyer.Open() == 0) {
          EXPECT_EQ(Buyer::GemsIn(buyer.onServer), 80) << "confirmed before it was safe";
        }
        buyer.Sync();
        buyer.Play(1);
        EXPECT_EQ(buyer.Gems(), isPaid ? 80 : 0);
        EXPECT_EQ(buyer.Open(), 0u);

        buyer.log.clear();
        buyer.Start();
        buyer.Play(5);
        EXPECT_THAT(buyer.log, testing::Not(Contains(HasSubstr("purchase"))));
        EXPECT_EQ(buyer.Gems(), isPaid ? 80 : 0);
      }
    }
  }
}

TEST_F(Purchases, DamagedBooksAreKeptAside) {
  files.files["storePurchases.dat"] = std::string("\1\0\0\0\7", 5);
  Start();
  Play(1);
  EXPECT_TRUE(files.Exists("storePurchases.dat.lost"));
  EXPECT_EQ(Buy(gems)->state, State::Recorded);
}

}  // namespace
}  // namespace morvane::services
