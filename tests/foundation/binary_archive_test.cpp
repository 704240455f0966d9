/*
 * Pins down the binary form of saved data: the exact bytes of single values, and how whole objects
 * fare with old versions and with cut or damaged input. The sample types describe their fields
 * once in Serialize, and the BinaryWriter or BinaryReader passed to it decides the direction, so
 * the order of the calls there is the order of the bytes. Tests that watch or silence the log swap
 * the global sink and put the former one back.
 */
#include "foundation/storage/binary_archive.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <random>

#include "foundation/base/log.h"

using namespace morvane::foundation;
using namespace std::literals;

namespace {

template <class T>
std::string BytesOf(T value) {
  BinaryWriter writer;
  writer("value", value);
  return writer.bytes;
}

struct Item {
  std::string name;
  int32_t count = 5;
  void Serialize(Archive& ar) {
    ar.Version(1, "Item");
    ar("name", name);
    ar("count", count);
  }
};

struct Shape {
  virtual ~Shape() = default;
  virtual void Serialize(Archive& ar) = 0;
};
struct Circle final : Shape {
  float radius = 1;
  void Serialize(Archive& ar) override { ar("radius", radius); }
};
struct Box final : Shape {
  std::vector<Item> inside;
  void Serialize(Archive& ar) override { ar("inside", inside); }
};
Kinds KindsOf(const Shape*) {
  static const Kind kinds[] = {KindOf<Shape, Circle>("Circle"), KindOf<Shape, Box>("Box", "64A69267")};
  return MakeKinds(kinds);
}

enum class Colour : int32_t { Red = 1, Green = 2 };

// One of everything.
struct Everything {
  bool flag = true;
  uint8_t byte = 1;
  int64_t big = 2;
  uint64_t huge = 3;
  double real = 4;
  Colour colour = Colour::Red;
  std::optional<std::string> maybe = "maybe";
  DateTime time = DateTime::FromDate(2024, 1, 1, DateTime::Kind::Utc);
  std::vector<std::string> words = {"old"};
  std::vector<Item> items;
  std::vector<std::unique_ptr<Shape>> shapes;
  std::shared_ptr<Item> shared = std::make_shared<Item>();
  std::array<int32_t, 2> pair = {7, 8};

  void Serialize(Archive& ar) {
    const int32_t version = ar.Version(2, "Everything");
    ar("flag", flag);
    ar("byte", byte);
    ar("big", big);
    ar("huge", huge);
    ar("real", real);
    ar("colour", colour);
    ar("maybe", maybe);
    ar("time", time);
    ar("words", words);
    ar("items", items);
    ar("shapes", shapes);
    ar("shared", shared);
    // Fields added by a later version stand at the end and are read only when the version is new
    // enough; otherwise they keep what they held.
    if (version >= 2) ar("pair", pair);
  }
};

// What is set here differs from the defaults of Everything, so that a field skipped in reading
// shows. It includes an empty text, bytes that are not UTF-8, and a null shape between two real
// ones.
Everything Full() {
  Everything full;
  full.maybe.reset();
  full.words = {"", "zwölf", "\xFF\xFE"};
  full.items = {{"a", 1}, {"b", 2}};
  full.shapes.push_back(std::make_unique<Circle>());
  full.shapes.push_back(nullptr);
  auto box = std::make_unique<Box>();
  box->inside = {{"c", 3}};
  full.shapes.push_back(std::move(box));
  full.colour = Colour::Green;
  return full;
}

// Collects what is logged while it lives.
struct Log {
  // SetLogSink hands back the sink in use until then. Since lines is declared ahead of the other
  // member, it exists when the sink that writes to it is installed.
  Log() : before(SetLogSink([this](LogSeverity, std::string_view line) { lines.emplace_back(line); })) {}
  ~Log() { SetLogSink(before); }
  std::vector<std::string> lines;
  LogSink before;
};

TEST(BinaryArchive, WritesExactlyTheseBytes) {
  EXPECT_EQ(BytesOf(true), "\1"s);
  EXPECT_EQ(BytesOf(int32_t{1}), "\1\0\0\0"s);
  EXPECT_EQ(BytesOf(int32_t{-1}), "\xFF\xFF\xFF\xFF"s);
  EXPECT_EQ(BytesOf(1.0), "\0\0\0\0\0\0\xF0\x3F"s);
  EXPECT_EQ(BytesOf("abc"s), "\1\3\0\0\0abc"s);
  EXPECT_EQ(BytesOf("ö"s), "\1\2\0\0\0ö"s);
  EXPECT_EQ(BytesOf(""s), "\1\0\0\0\0"s);
  EXPECT_EQ(BytesOf(std::optional<std::string>()), "\0"s);
  EXPECT_EQ(BytesOf(Colour::Green), "\2\0\0\0"s);
  EXPECT_EQ(BytesOf(DateTime::FromTicks(258, DateTime::Kind::Utc)), "\2\1\0\0\0\0\0\0"s);
  // List count 1, Item version 1, a byte for a text that is there, its length 1, the letter, then
  // count 3; these numbers take four bytes each, lowest first.
  EXPECT_EQ(BytesOf(std::vector<Item>{{"a", 3}}), "\1\0\0\0\1\0\0\0\1\1\0\0\0a\3\0\0\0"s);
}

TEST(BinaryArchive, ReadsWhatItWrote) {
  const std::string bytes = ToBytes(Full());
  Everything read;
  ASSERT_TRUE(FromBytes(bytes, read));
  EXPECT_EQ(ToBytes(read), bytes);
  EXPECT_FALSE(read.maybe);
  EXPECT_EQ(read.words.at(1), "zwölf");
  EXPECT_EQ(dynamic_cast<Box&>(*read.shapes.at(2)).inside.at(0).name, "c");
  EXPECT_EQ(read.time.GetKind(), DateTime::Kind::Utc);
}

TEST(BinaryArchive, StoresLocalTimeAsUtc) {
  setenv("TZ", "CET-1", 1);
  tzset();
  // CET-1 means one hour ahead of UTC, so noon here is 11:00 UTC.
  const DateTime noon = DateTime::FromDate(2024, 1, 1, DateTime::Kind::Local) + TimeSpan::FromSeconds(12 * 3600);
  EXPECT_EQ(BytesOf(noon), BytesOf(noon.ToUtc()));
  EXPECT_EQ(noon - noon.ToUtc(), TimeSpan::FromSeconds(3600));
  unsetenv("TZ");
  tzset();
}

TEST(BinaryArchive, CountsBelowZeroAreEmptyLists) {
  std::vector<Item> items = {{"old"}};
  BinaryReader reader("\xFF\xFF\xFF\xFF"sv);
  reader("items", items);
  EXPECT_TRUE(reader.Ok());
  EXPECT_TRUE(items.empty());
}

TEST(BinaryArchive, OldVersionsKeepTheDefaultsOfNewFields) {
  std::string bytes = ToBytes(Full());
  // The version is the first number in the bytes and its lowest byte comes first, so this turns 2
  // into 1. The 8 bytes cut off below are the two numbers of pair.
  bytes[0] = 1;
  bytes.resize(bytes.size() - 8);
  Everything read;
  read.pair = {1, 2};
  ASSERT_TRUE(FromBytes(bytes, read));
  EXPECT_EQ(read.pair[1], 2);
}

TEST(BinaryArchive, EveryPrefixFailsAndChangesNoFieldBehindIt) {
  const std::string bytes = ToBytes(Full());
  for (size_t size = 0; size < bytes.size(); ++size) {
    Everything read;
    // A copy of its own, so that the sanitizer sees a read beyond the end.
    EXPECT_FALSE(FromBytes(std::string(bytes, 0, size), read)) << size;
    EXPECT_EQ(read.pair[1], 8);
    // The words end at byte 70: 43 bytes of fields before them, 4 for the count, then 5, 11 and 7
    // for the three texts. A list cut short keeps its old content.
    const bool wordsCutShort = size < 70;
    EXPECT_EQ(read.words.size(), wordsCutShort ? 1u : 3u);
  }
}

TEST(BinaryArchive, SurvivesDamage) {
  std::mt19937 random(1);
  const std::string bytes = ToBytes(Full());
  const LogSink before = SetLogSink({});
  for (int i = 0; i < 20'000; ++i) {
    std::string damaged = bytes;
    for (int k = 0; k < 3; ++k)
      damaged[random() % damaged.size()] = static_cast<char>(random() % 4 ? random() % 4 : random());
    Everything read;
    if (FromBytes(damaged, read)) ToBytes(read);
  }
  SetLogSink(before);
  std::vector<int32_t> numbers = {1, 2};
  // A count of 2147483647 with four bytes behind it must fail and leave the old list alone.
  BinaryReader reader("\xFF\xFF\xFF\x7F____"sv);
  reader("numbers", numbers);
  EXPECT_FALSE(reader.Ok());
  EXPECT_EQ(numbers.size(), 2u);
}

TEST(BinaryArchive, UnknownVersionsFailTheWhole) {
  struct Parent {
    Item item;
    int32_t after = 3;
    void Serialize(Archive& ar) {
      ar("item", item);
      ar("after", after);
    }
  };
  const Log log;
  Parent parent;
  EXPECT_FALSE(FromBytes("\x63\0\0\0\7\0\0\0"s, parent));
  EXPECT_EQ(parent.after, 3);
  EXPECT_EQ(parent.item.count, 5);
  EXPECT_EQ(log.lines, std::vector<std::string>{"[ERR] [Item] Unknown data blob version: 99"});
}

TEST(BinaryArchive, KeepsAssetsBesideTheBytes) {
  struct Screen : Asset {};
  struct Command {
    AssetRef<Screen> first;
    std::vector<AssetRef<Screen>> more;
    void Serialize(Archive& ar) {
      ar("first", first);
      ar("more", more);
    }
  };
  const Screen a, b, c;
  BinaryWriter writer;
  Write(writer, Command{&a, {&b, &c}});
  // References leave no bytes, only the list's count does; the assets lie in writer.assets in the
  // order written, and the reader takes them in that order.
  EXPECT_EQ(writer.bytes, "\2\0\0\0"s);
  Command read;
  BinaryReader reader(writer.bytes, &writer.assets);
  read.Serialize(reader);
  ASSERT_TRUE(reader.Ok());
  EXPECT_EQ(read.first.Get(), &a);
  EXPECT_EQ(read.more.at(1).Get(), &c);
  reader("more", read.first);
  EXPECT_FALSE(read.first);
}

}  // namespace
