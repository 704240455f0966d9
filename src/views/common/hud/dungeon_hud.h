#pragma once
// What stands on the screen while the player looks at his dungeon: money above, ways to go at the sides. The sides make
// room for every screen that opens; the money stays in sight while it is spent.
#include <array>
#include <string>

#include "foundation/base/one.h"
#include "foundation/content/part.h"
#include "foundation/flow/comparator.h"
#include "rules/dungeon/config/boost_config.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/toggle.h"
#include "views/common/countdown.h"

namespace morvane::views {

// How long a boost of this session still lasts. It goes with its boost.
class SessionBoostDisplay final : public Component {
 public:
  void OnShow(SessionBoostType type) { boostType_ = type; }
  void Serialize(Archive& ar) override { ar("timerDisplay", timerDisplay_); }

 private:
  void Update() override;
  SessionBoostType boostType_ = SessionBoostType::Unknown;
  Part<Countdown> timerDisplay_;
};

// The same for a boost of the shrines. Seen only while that lasts.
class BoostTimerView final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  GlobalBoostType boostType_ = GlobalBoostType::Unknown;
  Part<Countdown> timerText_;
};

// Counters of what the player has.
class CurrencyHud final : public Component {
 public:
  void ShowCash(bool show) { cash_->SetActive(show); }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;

  Part<SceneObject> cash_;
  Part<SimpleButton> gemButton_, mainCurrencyButton_;
  Part<InfoToggle> mainCurrencyInfoToggle_;  // says what cash is for
  Part<SceneObject> mainCurrencyPlusImage_;  // it can be had for gems
};

class DungeonHud final : public Component, public One<DungeonHud> {
 public:
  // The main scene shows its dungeon, not the map or the village.
  void SetInDungeon(bool isInDungeon) { isInDungeon_ = isInDungeon; }
  // Until it is taken back: an effect needs the screen for itself.
  void ForceHide(bool hide) { isForcedToHide_ = hide; }

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void ShowFinished(bool isFinished);
  void AddSessionBoostDisplays();

  Part<SceneObject> container_;
  Part<CurrencyHud> currencyHud_;
  Part<SceneObject> finishedContainer_;
  Part<LocalizableText> finishedConversionBoostText_;
  Part<StatefulButton> adButton_, settingsButton_, statsButton_, adventureButton_;
  Part<SceneObject> sessionBoosts_;
  std::array<Ref<SessionBoostDisplay>, 4> activeSessionBoostDisplays_;  // by the type of their boost
  bool isInDungeon_ = true;
  bool isForcedToHide_ = false;
};

// Shows its object while an area of the dungeon is open, or while it is closed.
class AreaBlocker final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  std::string areaId_;
  BooleanComparator unlocked_ = BooleanComparator::isTrue;
};

// Put on a text, it leads to upgrades: <link=area>, <link=wisp>, <link=crystal>.
class OpenDungeonHyperlinks final : public Component {
 private:
  void Awake() override;
};

}  // namespace morvane::views
