#include "foundation/storage/files.h"
#include "foundation/storage/memory_files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "own_folder.h"

using namespace morvane::foundation;

namespace {

TEST(DiskFiles, DoesWhatItSays) {
  const OwnFolder folder;
  DiskFiles files(folder / "data");
  const std::string bytes("a\0b\xFF", 4);
  EXPECT_FALSE(files.Read("save"));
  ASSERT_TRUE(files.Write("save", "an older and longer text"));
  ASSERT_TRUE(files.Replace("save", bytes));
  ASSERT_TRUE(files.Append("save", "more"));
  EXPECT_EQ(files.Read("save"), bytes + "more");
  EXPECT_EQ(files.ReadPart("save", 3, 3), "\xFFmo");
  EXPECT_EQ(files.ReadPart("save", 6, 100), "re");
  EXPECT_EQ(files.ReadPart("save", 100, 1), "");
  ASSERT_TRUE(files.Resize("save", 2));
  EXPECT_EQ(files.Read("save"), bytes.substr(0, 2));
  ASSERT_TRUE(files.Rename("save", "other"));
  EXPECT_FALSE(files.Exists("save"));
  EXPECT_TRUE(files.Remove("other"));
  EXPECT_TRUE(files.Remove("other"));
  EXPECT_FALSE(files.Write("no such folder/save", bytes));
  EXPECT_FALSE(files.Read("."));
  ASSERT_TRUE(files.Lock());
  EXPECT_FALSE(DiskFiles(folder / "data").Lock());
}

TEST(DiskFiles, NeverGoThroughALink) {
  const OwnFolder folder;
  std::filesystem::create_directories(folder / "save");
  std::filesystem::create_directory_symlink(folder / "save", folder / "data");
  DiskFiles outside(folder.path), files(folder / "data");
  ASSERT_TRUE(outside.Write("login.sh", "echo hello"));
  std::filesystem::create_symlink(folder / "login.sh", folder / "save/link");
  std::filesystem::create_symlink(folder / "nothing", folder / "save/dangling");
  ASSERT_EQ(mkfifo((folder / "save/pipe").c_str(), 0600), 0);
  for (const char* link : {"link", "dangling", "pipe"}) {
    EXPECT_TRUE(files.HasLink(link));
    EXPECT_TRUE(files.Exists(link));
    EXPECT_FALSE(files.Read(link));
    EXPECT_FALSE(files.Write(link, "rm"));
    EXPECT_FALSE(files.Append(link, "rm"));
    EXPECT_FALSE(files.Resize(link, 1));
  }
  EXPECT_TRUE(files.Replace("link", "a file of its own"));
  EXPECT_FALSE(files.HasLink("link"));
  EXPECT_EQ(outside.Read("login.sh"), "echo hello");
  EXPECT_FALSE(outside.Exists("nothing"));
}

TEST(DiskFiles, LeaveABackupAloneThatSharesTheirBytes) {
  const OwnFolder folder;
  DiskFiles files(folder.path);
  const std::pair<std::function<bool()>, const char*> changes[] = {
      {[&] { return files.Write("save", "new"); }, "new"},
      {[&] { return files.Append("save", "er"); }, "older"},
      {[&] { return files.Resize("save", 1); }, "o"},
  };
  for (const auto& [change, changed] : changes) {
    files.Remove("save");
    files.Remove("backup");
    ASSERT_TRUE(files.Append("save", "old"));
    std::filesystem::create_hard_link(folder / "save", folder / "backup");
    EXPECT_FALSE(files.HasLink("save"));
    EXPECT_TRUE(change());
    EXPECT_EQ(files.Read("save"), changed);
    EXPECT_EQ(files.Read("backup"), "old");
  }
}

TEST(MemoryFiles, ReplaceGivesTheOldOrTheNew) {
  bool whole = false;
  for (int step = 0; !whole; ++step) {
    MemoryFiles files;
    files.files["save"] = "old";
    files.failAt = step;
    whole = files.Replace("save", "new");
    EXPECT_EQ(files.Read("save"), whole ? "new" : "old") << step;
    files.failAt = -1;
    EXPECT_TRUE(files.Replace("save", "newer"));
    EXPECT_EQ(files.Read("save"), "newer");
  }
}

}  // namespace
