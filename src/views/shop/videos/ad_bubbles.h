#pragma once
// Small visitors in the dungeon who offer something for a video, and leave when they are ignored. An `AdBubbleSource`
// says when; these show them: as buttons beside the dungeon, as figures in it, and on screens that hide those buttons.
#include <optional>
#include <vector>

#include "engine/animation/animator.h"
#include "rules/shop/videos/bubble_source.h"
#include "ui/camera/clickable_info.h"
#include "ui/controls/button.h"

namespace morvane::views {

// Shows one bubble at a time, of the kinds that it has buttons for.
class AdBubbleInstance final : public Component {
 public:
  AdBubbleType CurrentType() const;  // `Unknown` while none is live
  // One more button for the live bubble. Whoever asks for it destroys it.
  StatefulButton& GetCustomButton(SceneObject& container);
  void Tap(const SceneObject* button);

  void Serialize(Archive& ar) override { ar("buttons", rows_); }

 private:
  struct Row {
    AdBubbleType type = AdBubbleType::Unknown;
    TemplateRef<StatefulButton> button;
    void Serialize(Archive& ar);
  };
  void Start() override;
  void Update() override;
  void OnDestroy() override { source_.reset(); }

  std::vector<Row> rows_;
  std::optional<AdBubbleSource> source_;
  Ref<StatefulButton> activeButton_;
  AdBubbleType shownType_ = AdBubbleType::Unknown;
  double suspendedAt_ = 0;  // by the steady clock
};

class AdBubbleBinder final : public Component, public One<AdBubbleBinder> {
 public:
  // The one that has a bubble of this kind now, or null.
  static AdBubbleInstance* FindLive(AdBubbleType type);
  void Serialize(Archive& ar) override { ar("instances", instances_); }

 private:
  std::vector<Part<AdBubbleInstance>> instances_;
};

// The visitor himself, in the world, while his bubble is live and the dungeon is not finished.
class AdBubbleWorldReference final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  AdBubbleType type_ = AdBubbleType::Cash;
  Part<SceneObject> scene_;
  Part<Animator> landingDirector_;
  Part<ClickableInfo> clickObject_;
};

// Shows the live bubbles on a screen that hides their buttons.
class MiniAdBubbleManager final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Update() override;

  std::vector<AdBubbleType> adBubblesToShow_;
  Part<SceneObject> container_;
  std::vector<Ref<StatefulButton>> activeButtons_;  // one place for each kind
};

}  // namespace morvane::views
