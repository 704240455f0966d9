#pragma once
// What videos are worth, and the bubbles that offer them in the dungeon. Their boosts are described in `AdBoostConfig`.
#include <string>
#include <vector>

#include "foundation/flow/condition.h"
#include "rules/dungeon/config/boost_config.h"
#include "rules/dungeon/config/dungeon_config.h"

namespace morvane::ui {
class FullScreenFX;
}
namespace morvane::views {
class VideoAdMessageBox;
}

namespace morvane::rules {

// The first three pay a currency, the others start a boost of the session.
enum class AdBubbleType : int32_t { Unknown, Cash, XP, Valor, FastBattle, MoreWisps, FastConversion };
EnumNames NamesOf(AdBubbleType);
inline bool IsSlime(AdBubbleType type) { return type == AdBubbleType::XP || type == AdBubbleType::Valor; }

struct AdBubbleConfig final : Asset {
  std::string placementId;
  MVTimeSpan startOffset;  // until it comes for the first time
  MVTimeSpan waitTime;     // how long it stays, and how long it stays away
  ConditionList condition;
  bool hasCancelCondition = false;
  ConditionList cancelCondition;
  TemplateRef<views::VideoAdMessageBox> messageBox;
  TemplateRef<ui::FullScreenFX> fullScreenFx;
  bool noIgnore = false;  // it stays until it is tapped
  AdBubbleType adBubbleType = AdBubbleType::Unknown;
  AssetRef<TimedSessionAdBoostConfig> sessionBoostReward;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// Gems for every few videos that double the income.
struct GemRewardForVideoAdBoostConfig {
  int32_t gemReward = 0;
  int32_t targetWatchCount = 1;

  static bool Enabled();
  int32_t GemReward() const;
  int32_t TargetWatchCount() const;
  void Serialize(Archive& ar);
};

struct AdRewardCalculationConfig {
  // What a slime brings when the server wants it to follow the dungeons, and not the heroes.
  struct RewardFnV2 {
    double baseValue = 0;
    double levelOffset = 0;
    double increaseValue = 0;  // with each dungeon
    double randMin = 1;
    double randMax = 1;

    // `rewardType` is "xp" or "valor".
    double GetValueRandomized(const std::string& dungeonId, int32_t dungeonNumber, const std::string& rewardType,
                              Random& random) const;
    void Serialize(Archive& ar);
  };

  GemRewardForVideoAdBoostConfig gemRewardVideoAdBoostConfig;
  BattleRewardCalculationConfig::DivisorFn xpDivisorFn, valorDivisorFn;  // of what a hero's next level costs
  RewardFnV2 xpDivisorFnV2, valorDivisorFnV2;
  double cashRewardMinutesMin = 0;  // of income
  double cashRewardMinutesRandom = 0;
  double goldSlimeChance = 0;  // that a slime brings valor
  int32_t freeGemsDailyLimit = 0;
  int32_t freeGemsRewardAmount = 0;

  int32_t FreeGemsDailyLimit() const;
  int32_t FreeGemsRewardAmount() const;
  void Serialize(Archive& ar);
};

// A player who has watched many videos today waits longer for the next bubble.
struct AdSchedulerConfig {
  double timeMultiplier = 1;
  double timeMultiplier20 = 2;
  double timeMultiplier30 = 4;
  double timeMultiplier40 = 8;

  TimeSpan GetAdjustedTiming(TimeSpan span, int32_t watchedToday) const;
  void Serialize(Archive& ar);
};

// A section of the main configuration.
struct AdConfig final : Asset {
  AdRewardCalculationConfig adRewardCalculationConfig;
  std::vector<AssetRef<AdBubbleConfig>> adBubbleConfigList;
  AdSchedulerConfig adSchedulerConfig;

  const AdBubbleConfig* GetAdBubbleConfig(AdBubbleType type) const;  // null when there is none
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
