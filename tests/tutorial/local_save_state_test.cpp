#include "tutorial/local_save_state.h"

#include <gtest/gtest.h>

#include "foundation/storage/memory_files.h"

namespace morvane::tutorial {
namespace {

constexpr const char* kFile = "local_tutorial.dat";

// "a=1 b=2"
std::string ReadBack(Files& files) {
  const LocalTutorialSaveState state(files);
  std::string found;
  for (const char* id : {"a", "b", "c"}) {
    if (const auto* entry = state.GetEntry(id)) found += entry->id + "=" + std::to_string(entry->time) + " ";
  }
  return found;
}

struct LocalSaveStateTest : testing::Test {
  LocalSaveStateTest() {
    LocalTutorialSaveState state(files);
    state.SetEntry("a", FromUnixtime(7));
    state.SetEntry("b", FromUnixtime(2) + TimeSpan::FromSeconds(0.9));
    state.SetEntry("c", FromUnixtime(3));
    state.SetEntry("a", FromUnixtime(1));
    whole = files.files[kFile];
    entrySize = (whole.size() - 8) / 3;
  }
  MemoryFiles files;
  std::string whole;
  size_t entrySize;
};

TEST_F(LocalSaveStateTest, KeepsWhatStandsBeforeACut) {
  const std::string all = "a=1 b=2 c=3 ";
  for (size_t size = 0; size <= whole.size(); ++size) {
    files.files[kFile] = whole.substr(0, size);
    EXPECT_EQ(ReadBack(files), all.substr(0, size < 8 ? 0 : (size - 8) / entrySize * 4)) << size;
  }
}

TEST_F(LocalSaveStateTest, StopsAtAnEntryOfAnotherVersion) {
  files.files[kFile][8 + entrySize] = 2;
  EXPECT_EQ(ReadBack(files), "a=1 ");
}

}  // namespace
}  // namespace morvane::tutorial
