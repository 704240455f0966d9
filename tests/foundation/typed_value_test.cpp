#include "foundation/storage/typed_value.h"

#include <gtest/gtest.h>

#include "foundation/storage/binary_archive.h"

using namespace morvane::foundation;
using namespace std::string_literals;

namespace {

TEST(TypedValue, SaysWhatItIs) {
  EXPECT_EQ(ToBytes(TypedValue{true}), "\1\0\0\0\4\0\0\0\1"s);
  MorvaneTiming timing;
  timing.interval = 5;
  for (const TypedValue& value : {TypedValue{7}, {2.5}, {"text"s}, {false}, {MorvaneTimeframe()}, {timing}}) {
    const std::string bytes = ToBytes(value);
    TypedValue read;
    ASSERT_TRUE(FromBytes(bytes, read));
    EXPECT_EQ(read.value.index(), value.value.index());
    EXPECT_EQ(ToBytes(read), bytes);
  }
  EXPECT_EQ(TypedValue{7}.GetValue(1), 7);
  EXPECT_EQ(TypedValue{7.0}.GetValue(1), 1);
}

TEST(TypedValue, TellsWhyItCannotBeRead) {
  struct {
    std::string bytes, why;
  } cases[] = {
      {"\1\0\0\0\0\0\0\0"s, "Could not deserialize TypedValueType: Unknown"},
      {"\1\0\0\0\x09\0\0\0"s, "Could not deserialize TypedValueType: 9"},
      {"\2\0\0\0"s, "Could not deserialize com.morvanegames.customdatatypes.TypedValue with streamVersion: 2"},
      {"\1\0\0\0\6\0\0\0\3\0\0\0"s,
       "Could not deserialize com.morvanegames.customdatatypes.MorvaneTiming with streamVersion: 3"},
      {"\1\0\0\0\1\0\0"s, ""},
  };
  for (const auto& c : cases) {
    TypedValue value;
    BinaryReader reader(c.bytes);
    value.Serialize(reader);
    EXPECT_FALSE(reader.Ok());
    EXPECT_EQ(reader.Failure(), c.why);
  }
}

}  // namespace
