#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/classes.h"
#include "foundation/content/main_config.h"
#include "foundation/ports.h"

namespace morvane::foundation {
namespace {

struct Wisps final : Asset {
  int32_t count = 1;
  void Serialize(Archive& ar) override { ar("count", count); }
};
struct Heroes final : Asset {};

TEST(MainConfig, ASecondRootNamesOnlyWhatDiffers) {
  static const AssetClass classes[] = {AssetClassOf<Wisps>("Wisps"), AssetClassOf<Heroes>("Heroes")};
  AssetStore content;
  content.AddClasses(FoundationAssets());
  content.AddClasses(classes);
  content.AddFile("game/all.yaml", "class: Wisps\nassets: {wisps: {}, many_wisps: {count: 9}}\n");
  content.AddFile("game/heroes.yaml", "class: Heroes\n");
  content.AddFile("game/main_config.yaml", "class: MainConfig\nsections: [wisps, heroes]\n");
  content.AddFile("game/generous.yaml", "base: main_config\nsections: [many_wisps]\n");
  content.AddFile("game/wrong.yaml", "class: MainConfig\nsections: [wisps, many_wisps]\n");
  content.Read();
  content.Check();
  EXPECT_THAT(content.problems.Lines(),
              testing::ElementsAre("game/wrong.yaml:2: sections: wisps and many_wisps are of the same class"));

  EXPECT_EQ(ChooseMainConfig(content)->id, "main_config");
  RemoteValues remote;
  remote.Set("balancing.configId", "generous");
  const MainConfig& generous = *ChooseMainConfig(content);
  EXPECT_EQ(generous.Get<Wisps>().count, 9);
  EXPECT_TRUE(generous.Find<Heroes>());
  EXPECT_THROW(generous.Get<MainConfig>(), std::logic_error);
  remote.Set("balancing.configId", "unknown");
  EXPECT_EQ(ChooseMainConfig(content)->id, "main_config");
}

}  // namespace
}  // namespace morvane::foundation
