#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "foundation/storage/json_archive.h"

namespace morvane::foundation {
namespace {

struct Item {
  std::string id;
  int32_t amount = 1;
  void Serialize(Archive& ar) {
    ar("id", id);
    ar("amount", amount);
  }
  void SerializeJson(Archive& ar) {  // other names, another order
    ar("am", amount);
    ar("id", id);
  }
};

enum class Side : int32_t { Left, Right };

struct Everything {
  bool yes = false;
  uint8_t byte = 0;
  int32_t number = 7;
  int64_t signedLong = 0;
  uint64_t unsignedLong = 0;
  float single = 0;
  double precise = 0;
  std::string text;
  std::optional<std::string> absent;
  DateTime time = FromUnixtime(0);
  Side side = Side::Left;
  std::vector<Item> items;
  std::vector<std::string> words;
  std::array<int32_t, 2> pair = {0, 0};

  void Serialize(Archive& ar) {
    ar("yes", yes);
    ar("byte", byte);
    ar("number", number);
    ar("signedLong", signedLong);
    ar("unsignedLong", unsignedLong);
    ar("single", single);
    ar("precise", precise);
    ar("text", text);
    ar("absent", absent);
    ar("time", time);
    ar("side", side);
    ar("items", items);
    ar("words", words);
    ar("pair", pair);
  }
};

TEST(JsonArchive, WritesInOrderAndReadsBack) {
  Everything all;
  all.yes = true;
  all.byte = 200;
  all.signedLong = -2;
  all.unsignedLong = 5;
  all.single = 0.1f;
  all.precise = 0.1;
  all.text = "\"Käse\"\n\x01";
  all.time = FromUnixtime(1'700'000'000);
  all.side = Side::Right;
  all.items = {{"sword", 2}, {"bow", 1}};
  all.words = {"a"};
  all.pair = {3, 4};
  const std::optional<std::string> json = ToJson(all);
  ASSERT_TRUE(json);
  EXPECT_EQ(
      *json,
      R"({"yes":true,"byte":200,"number":7,"signedLong":{"h":-1,"l":-2,"u":0},"unsignedLong":{"h":0,"l":5,"u":1},)"
      R"("single":0.1,"precise":0.1,"text":"\"Käse\"\n\u0001","absent":"","time":1700000000,"side":1,)"
      R"("items":[{"am":2,"id":"sword"},{"am":1,"id":"bow"}],"words":["a"],"pair":[3,4]})");
  Everything read;
  ASSERT_TRUE(FromJson(*json, read));
  EXPECT_EQ(ToJson(read), json);
  EXPECT_EQ(read.signedLong, -2);
  EXPECT_EQ(read.single, 0.1f);
  EXPECT_EQ(read.text, all.text);
}

TEST(JsonArchive, LargeAndSmallNumbersSurvive) {
  for (const uint64_t number : {uint64_t{0}, uint64_t{1} << 31, uint64_t{1} << 32, ~uint64_t{0}}) {
    Everything all;
    all.unsignedLong = number;
    all.signedLong = static_cast<int64_t>(number);
    Everything read;
    ASSERT_TRUE(FromJson(ToJson(all).value(), read));
    EXPECT_EQ(read.unsignedLong, number);
    EXPECT_EQ(read.signedLong, all.signedLong);
  }
  for (const double number : {1e300, 5e-324, 1.0 / 3, -123456789.125}) {
    Everything all;
    all.precise = number;
    Everything read;
    ASSERT_TRUE(FromJson(ToJson(all).value(), read));
    EXPECT_EQ(read.precise, number);
  }
}

TEST(JsonArchive, WhatIsNoNumberFails) {
  for (const double number : {std::nan(""), std::numeric_limits<double>::infinity()}) {
    Everything all;
    all.precise = number;
    EXPECT_FALSE(ToJson(all));
  }
}

TEST(JsonArchive, UnknownKeysAreIgnoredAndMissingOnesKeepTheirDefaults) {
  Everything read;
  read.words = {"old"};
  EXPECT_TRUE(FromJson(R"({"news": [{"a": 1}], "text": null, "precise": 3, "items": [{"id": "bow"}]})", read));
  EXPECT_EQ(read.number, 7);
  EXPECT_EQ(read.precise, 3);
  EXPECT_EQ(read.words.size(), 1u);
  EXPECT_EQ(read.items.at(0).amount, 1);
  EXPECT_FALSE(read.absent);
}

TEST(JsonArchive, RefusesWhatDoesNotFit) {
  const std::string deep = std::string(100'000, '[');
  for (const std::string text :
       {"", "{", "[]", "5", R"({"number": "5"})", R"({"number": 1.5})", R"({"number": 3000000000})", R"({"byte": -1})",
        R"({"items": {}})", R"({"items": [5]})", R"({"text": 5})", R"({"signedLong": "5"})", R"({"single": 1e300})",
        R"({"yes": 1})", "null", R"({"items": [null]})", deep.c_str()}) {
    Everything read;
    EXPECT_FALSE(FromJson(text, read)) << text.substr(0, 50);
    EXPECT_EQ(read.number, 7);
  }
  Everything read;
  EXPECT_FALSE(FromJson(std::string_view("{}\0{", 4), read));
  EXPECT_TRUE(FromJson(R"({"text": "\")" + deep + R"("})", read));
}

// If the time grew with the square of the length, this would take minutes.
TEST(JsonArchive, ReadsALongListAtOnce) {
  std::string text = R"({"items": [{})";
  for (int i = 1; i < 100'000; ++i) text += ",{}";
  const std::clock_t begin = std::clock();
  Everything read;
  EXPECT_TRUE(FromJson(text + "]}", read));
  EXPECT_LT(std::clock() - begin, 10 * CLOCKS_PER_SEC);
}

}  // namespace
}  // namespace morvane::foundation
