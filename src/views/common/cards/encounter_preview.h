#pragma once
// Whom the player would fight: the waves of a battle as pages, and the screen that opens before it.
//
//   Menu().PushScreen(battleInfoScreen_, {.encounterName = name, .waves = waves}, [this](BattleInfoResult r) { ... });
#include <string>
#include <vector>

#include "engine/input/pointer_listener.h"
#include "foundation/content/part.h"
#include "rules/battle/config/encounter.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

class SingleWaveDisplay final : public Component {
 public:
  void OnShow(const EncounterFormation& wave, const std::string& header, const std::vector<HeroStateData>* states);
  void OnHide();

  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> headerText_;
  TemplateRef<HeroCard> heroCardTemplate_;
  Part<SceneObject> container_;
  std::vector<Ref<HeroCard>> heroCards_;
};

// One page for each wave. The player leafs through them with two buttons, or with a finger.
class MultiWaveDisplay final : public Component, public DragListener {
 public:
  // With the health that the enemies of a labyrinth have left.
  void OnShow(const Waves& waves, const std::vector<HeroStateData>* states = nullptr);
  void OnHide();

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDragEnd(const Pointer& pointer) override;
  void Turn(int pages);

  LocalizableTextProperty headerLocaText_;
  TemplateRef<SingleWaveDisplay> waveDisplayTemplate_;
  Part<SceneObject> container_;
  Part<StatefulButton> next_, prev_;
  Rows<SingleWaveDisplay> waveDisplays_;
  int page_ = 0;
  float position_ = 0;  // glides to the page
};

struct BattleInfoConfig {
  std::string encounterName;
  Waves waves;
  bool showBribe = false;
};
enum class BattleInfoResult : int32_t { Close, Attack, Bribe };

class BattleInfoScreen final : public CloseableScreen<BattleInfoConfig, BattleInfoResult> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;

  Part<MultiWaveDisplay> multiWaveDisplay_;
  Part<LocalizableText> encounterName_;
  Part<StatefulButton> fightBtn_, bribeBtn_;
};

}  // namespace morvane::views
