#pragma once
// Small marks on buttons and buildings behind which something waits for the player. A mark carries a context, such as
// "village", and asks whether anything in it wants attention. Where the player is already, nothing does.
//
//   - button_mark: village
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/scene_object.h"
#include "foundation/condition.h"
#include "foundation/one.h"
#include "foundation/part.h"

namespace morvane::views {

class HighlightManager : public One<HighlightManager> {
 public:
  HighlightManager();

  bool HasHighlight(std::string_view context) const;
  void SetCurrentContext(std::string context) { currentContext_ = std::move(context); }

  // For kinds that show only until the player has looked.
  void Acknowledge(const std::string& highlightId) { acknowledged_.insert(highlightId); }
  // Rules that this library does not know answer for their kinds.
  void SetCondition(std::string_view highlightId, std::function<bool()> wantsAttention);

 private:
  struct Kind {
    std::string_view id;
    bool oncePerSession;
    std::vector<std::string_view> contexts;
    std::function<bool()> wantsAttention;
  };
  std::vector<Kind> kinds_;  // the first ones are asked first
  std::string currentContext_ = "<None>";
  std::set<std::string, std::less<>> acknowledged_;
};

// The mark.
class Highlight final : public Component {
 public:
  void SetContext(std::string context);
  void Serialize(Archive& ar) override;

 private:
  void Awake() override { Refresh(); }
  void OnEnable() override;
  void Refresh();
  Routine KeepFresh();

  std::string highlightContext_;
  Part<SceneObject> highlight_;
};

// Shows something while conditions hold.
class ConditionalObject final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void Refresh();
  Routine KeepFresh();

  ConditionList condition_;
  Part<SceneObject> container_;
  bool applyOnAwake_ = false;
};

class HighlightCondition final : public ICondition {
 public:
  std::string highlightContext;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::views
