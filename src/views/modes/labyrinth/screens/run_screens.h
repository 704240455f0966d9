#pragma once
// The small screens of a run: before a battle, at the chest, over the whole floor, for the spy glass, and when time ran
// out.
#include "ui/controls/progress_bar.h"
#include "ui/effects/effect.h"
#include "views/common/cards/encounter_preview.h"
#include "views/common/money/rewards.h"
#include "views/modes/labyrinth/screens/way_hint.h"

namespace morvane::views {

// What there is to win: items first, then currencies, then gems.
class LabyrinthRewardRow final : public Component {
 public:
  void Show(const RewardsContainer& rewards);
  void Serialize(Archive& ar) override { ar("rewardPrefab", rewardPrefab_); }

 private:
  TemplateRef<RewardElement> rewardPrefab_;
};

struct LabyrinthBattlePrepareConfig {
  std::string name;
  Waves remainingWaves;
  std::vector<HeroStateData> heroState;
  RewardsContainer rewards;
  NodeWay way = NodeWay::Here;
  bool haveAllFallen = false;  // of the player's heroes
};

// Answers whether the player attacks.
class LabyrinthBattlePrepareScreen final : public CloseableScreen<LabyrinthBattlePrepareConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Part<LocalizableText> headerText_;
  Part<MultiWaveDisplay> multiWaveDisplay_;
  Part<LabyrinthRewardRow> rewards_;
  Part<StatefulButton> battleBtn_;
  Part<SceneObject> nobodyLeft_, allFallen_;
  Part<LabyrinthWayHint> wayHint_;
};

struct LabyrinthChestPreviewConfig {
  RewardsContainer rewards;
};

class LabyrinthChestPreviewScreen final : public CloseableScreen<LabyrinthChestPreviewConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<LabyrinthRewardRow> rewards_;
};

// The camera shows all of the floor while it is open.
class LabyrinthOverviewScreen final : public IScreen {
 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
};

struct LabyrinthSpyGlassConfig {
  int32_t spyGlassCount = 0;
  bool usedSpyGlass = false;  // on this floor
};

// Answers whether the player uses one.
class LabyrinthSpyGlassScreen final : public CloseableScreen<LabyrinthSpyGlassConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void ExplainRefusal() const;
  Part<StatefulButton> useButton_;
  Part<LocalizableText> spyGlassCountText_;
  TemplateRef<MessageBoxScreenFx> noFogLeft_;
};

struct LabyrinthExpeditionResetConfig {
  float progressPercent = 0;  // of the run that is over, from 0 to 1
};

class LabyrinthExpeditionResetScreen final : public CloseableScreen<LabyrinthExpeditionResetConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<LocalizableText> progressText_, progressBarText_;
  Part<ResponsiveProgressBar> progressBar_;
  Part<SceneObject> treasureClosed_, treasureOpen_;
};

}  // namespace morvane::views
