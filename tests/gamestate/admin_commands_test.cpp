#include "gamestate/rewards/admin_commands.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "raw.h"

using namespace morvane::gamestate;
using testing::ElementsAre;

namespace {

struct Message {
  std::vector<AdminCommand> commands;
  void Serialize(Archive& ar) { ar("commands", commands); }
};

TEST(AdminCommands, TheirFormIsFixed) {
  EXPECT_EQ(ToBytes(Message()), Raw(0).text);
  const Message message = {{{GiveRewardCmd_v2{.items = {{InventoryItemType::SummoningScroll, 3}}}}}};
  const Bytes stored = Raw(1, "8550FEFC-8D35-4C79-A7C9-4699BA3C8DBB", 1, 1, 1, 3, 0, 0);
  EXPECT_EQ(ToBytes(message), stored.text);
  Message read;
  ASSERT_TRUE(FromBytes(stored.text, read));
  EXPECT_EQ(read.commands.at(0).Name(), "Reward Command V2");
}

TEST(AdminCommands, AnUnknownOneMakesTheListUnreadable) {
  std::vector<std::string> lines;
  const LogSink before = SetLogSink([&](LogSeverity, std::string_view line) { lines.emplace_back(line); });
  Bytes stored = Raw(2, "13B70798-7168-452B-8C30-3DF221D48FA7", 0, 0, "newer", 1);
  Message read;
  EXPECT_FALSE(FromBytes(stored.text, read));
  EXPECT_TRUE(read.commands.empty());
  EXPECT_FALSE(FromBytes(Raw(INT32_MAX, "0123456789").text, read));
  SetLogSink(before);
  EXPECT_THAT(lines, ElementsAre("[ERR] [AdminCommandUtil] Could not get type of Admin Command Id: newer"));
}

TEST(AdminCommands, TheLastRewardCounts) {
  GameDatabase game;
  game.inventory.currencies.SetCurrency(InventoryCurrencyType::XP, 100);
  const AdminMessageTransaction_v2 transaction =
      ToTransaction("m",
                    {{SetHeroCommand{{"hero-1", "drummer", 1, Rarity::Common}}},
                     {GiveRewardCmd{.items = {{InventoryItemType::Gold, 5}}}},
                     {GiveRewardCmd_v2{.currencies = {{InventoryCurrencyType::XP, 12}}}},
                     {ExchangeUserCmd{"Live", "user", "secret"}}},
                    game);
  EXPECT_EQ(transaction.heroes.size(), 1u);
  EXPECT_TRUE(transaction.rewards->itemRewards.empty());
  EXPECT_EQ(transaction.rewards->currencyRewards.at(0).balance, 112);
}

TEST(AdminCommands, SayWhatIsWrongWithThem) {
  std::vector<std::string> errors;
  EXPECT_FALSE(GiveRewardCmd().IsValid(errors));
  EXPECT_FALSE(SetHeroCommand().IsValid(errors));  // there was an error before
  EXPECT_FALSE((ExchangeUserCmd{"Test", "short", "a b"}.IsValid(errors)));
  EXPECT_TRUE((ExchangeUserCmd{"Live", std::string(36, 'a'), "ab"}.IsValid(errors)));
  EXPECT_THAT(errors, ElementsAre("There should be at least one reward!", "User Id has to be exactly 36 char long!",
                                  "Environment needs to be Staging or Live!", "No whitespace allowed in password!"));
}

}  // namespace
