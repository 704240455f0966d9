// How letters from the studio come and go. That each is paid once whatever fails is the simulation's business.
#include <gmock/gmock.h>

#include "foundation/storage/base64.h"
#include "linked_device.h"

namespace morvane::services {
namespace {

struct MessagesTest : LinkedDevice {
  UserMessagesService& Messages() { return device.GetBackend().messages; }
  std::string Post(const std::string& payload) { return server.Post(user, std::string(AdminMessage::kType), payload); }
  size_t ListedByServer() { return server.store.Messages(user, "", 1000).size(); }
  void Restart() {
    device.Close();
    device.Start();
  }
};

TEST(AdminMessage, IsItsVersionItsTextAndItsCommands) {
  using namespace std::string_literals;
  const std::string bytes = "\1\0\0\0"s + "\1\2\0\0\0Hi"s + "\0\0\0\0"s;
  EXPECT_EQ(AdminMessage{"Hi"}.ToPayload(), ToBase64(bytes));
  EXPECT_EQ(AdminMessage::FromPayload(ToBase64(bytes)).value().message, "Hi");
}

TEST_F(MessagesTest, AreHiddenWhenTheServerKnowsThatTheyWerePaid) {
  server.Tell("gift 50 Gems Sorry!");
  Pass(2);
  const std::string id = Messages().Messages().at(0).messageId;
  device.files.failAt = device.files.steps;
  EXPECT_FALSE(Messages().Apply(id));
  device.files.failAt = -1;

  EXPECT_TRUE(Messages().Apply(id));
  EXPECT_FALSE(Messages().Apply(id));
  Pass(2);
  EXPECT_EQ(ListedByServer(), 1u);
  Pass(40);
  EXPECT_EQ(ListedByServer(), 0u);
  EXPECT_EQ(device.Db().Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 50);
}

// The first attempt ends while the server hangs.
TEST_F(MessagesTest, ThatHandOverAnotherGameStayUntilItIsHere) {
  PlayersDevice lost("laptop", network, clock);
  lost.Start();
  for (int i = 0; i < 80; ++i, Pass(0.5)) lost.Step();
  const std::string other = lost.GetBackend().user.UserId();
  ASSERT_NE(other, user);
  const AdminCommand exchange = {ExchangeUserCmd{"Live", other, server.store.NewPassword(other)}};
  const std::string id = Post(AdminMessage{"We have found your game.", {exchange}}.ToPayload());
  Pass(2);
  EXPECT_FALSE(Messages().Apply(id));
  const auto follow = [&] {
    const ExchangeUserCmd& command = *Messages().GetMessage(id)->ExchangedUser();
    device.BeginRestore({command.userId, command.password}, id);
    Pass(30);
  };
  network.reach = server::SimulatedNetwork::Reach::Hangs;
  follow();
  device.Kill();
  network.reach = server::SimulatedNetwork::Reach::Answers;
  device.Start();
  Pass(660);
  EXPECT_EQ(ListedByServer(), 1u);

  follow();
  EXPECT_EQ(device.lastRestore.value().outcome, Restore::Outcome::Restored);
  EXPECT_EQ(device.Db().Live().user.userId, other);
  EXPECT_EQ(ListedByServer(), 0u);
}

TEST_F(MessagesTest, ThatCannotBeReadAreLeftForANewerGame) {
  const std::string whole = FromBase64(AdminMessage{"Hi", {{GiveRewardCmd{}}}}.ToPayload()).value();
  std::string ofVersion2 = whole, withUnknownCommand = whole;
  ofVersion2[0] = 2;
  withUnknownCommand[whole.find("13B7")] = 'F';
  for (const std::string& bytes : {ofVersion2, withUnknownCommand, whole.substr(0, whole.size() - 1)}) {
    Post(ToBase64(bytes));
  }
  Post("no Base64");
  Post(AdminMessage{std::string(100'000, 'a')}.ToPayload());  // is not even kept
  const AdminCommand hero = {SetHeroCommand{HeroData{std::string(10, '\1'), "b", 1, Rarity::Common}}};
  Post(AdminMessage{"More than can be sent back", std::vector(200, hero)}.ToPayload());
  server.Post(user, "clanInvitation", ToBase64(whole));
  Pass(2);
  ASSERT_EQ(Messages().Messages().size(), 6u);
  for (const UserMessage& message : Messages().Messages()) EXPECT_FALSE(message.WaitsToBeOpened());
  device.OpenMessages();
  Pass(60);
  EXPECT_EQ(device.Db().LatestLiveTransaction(), 1u);
  EXPECT_EQ(ListedByServer(), 7u);
}

TEST_F(MessagesTest, AreListedAfterTenMinutesWithTheNewestFirst) {
  std::vector<std::string> ids;
  for (int i = 0; i < 45; ++i, clock.Advance(1)) ids.insert(ids.begin(), Post(AdminMessage{"Hi"}.ToPayload()));
  Restart();
  Pass(599);
  EXPECT_FALSE(Messages().HasNewMessages());
  Pass(5);
  std::vector<std::string> listed;
  for (const UserMessage& message : Messages().Messages()) listed.push_back(message.messageId);
  EXPECT_EQ(listed, ids);
}

TEST_F(MessagesTest, AListingEndsWhateverTheServerSays) {
  for (const bool repeatsItself : {true, false}) {
    int pages = 0;
    server.intercept = [&](const SocketDatagram& request) -> std::optional<SocketDatagram> {
      if (!request.As<ListMessages>()) return {};
      ++pages;
      return SocketDatagram::Of(ListMessagesResult{.nextMessageId = std::to_string(repeatsItself ? pages % 2 : pages)});
    };
    Restart();
    Pass(900);
    EXPECT_EQ(pages, repeatsItself ? 3 : 100);
  }
}

TEST_F(MessagesTest, AreListedAgainAfterABootInTheMiddleOfAListing) {
  Restart();
  Pass(599);
  network.reach = server::SimulatedNetwork::Reach::Hangs;
  Post(AdminMessage{"Hi"}.ToPayload());
  Pass(5);
  Messages().Initialize();
  network.reach = server::SimulatedNetwork::Reach::Answers;
  Pass(605);
  EXPECT_TRUE(Messages().HasNewMessages());
}

TEST_F(MessagesTest, OfTheUserBeforeAreNotTaken) {
  server.Push(user, SocketDatagram::Of(NewMessage{{.userId = "another", .messageId = "1", .state = "new"}}));
  Pass(2);
  EXPECT_TRUE(Messages().Messages().empty());
}

}  // namespace
}  // namespace morvane::services
