#pragma once
// Small marks on buttons and buildings behind which something waits for the player. A mark carries a context, such as
// "village", and asks whether anything in it wants attention. Where the player is already, nothing does.
//
//   - attention_mark: village
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/content/part.h"
#include "foundation/flow/condition.h"

namespace morvane::views {

class HighlightManager : public One<HighlightManager> {
 public:
  bool HasHighlight(std::string_view context) const;
  static bool IsKnown(std::string_view context);  // any kind can light it
  void SetCurrentContext(std::string context) { currentContext_ = std::move(context); }

  // The player has looked: kinds that show once in a session are silent from now on.
  void Acknowledge(const std::string& highlightId) { acknowledged_.insert(highlightId); }
  // Modes answer for their own kinds: "villageSiegeXpFull" and its like.
  void SetCondition(std::string_view highlightId, std::function<bool()> wantsAttention);

 private:
  struct Kind {
    std::string_view id;
    bool isOncePerSession;
    std::vector<std::string_view> contexts;
    std::function<bool()> wantsAttention;  // none: never
  };
  static std::vector<Kind> MakeKinds();
  std::vector<Kind> kinds_ = MakeKinds();
  std::string currentContext_ = "<None>";
  std::set<std::string, std::less<>> acknowledged_;
};

// For contexts that content names: one that no kind of mark can light is a mistake. It may be left empty.
void CheckHighlightContext(Archive& ar, const std::string& context);

// Notes that wait until somebody asks for them, once.
class SignalQueueManager : public One<SignalQueueManager> {
 public:
  void SetSignal(const std::string& signal) { queue_.insert(signal); }
  bool CheckSignal(const std::string& signal) { return queue_.erase(signal) > 0; }

 private:
  std::set<std::string> queue_;
};

// Shows a part while there is a reason to, which is checked five times a second.
class ShownWithReason : public Component {
 public:
  void Serialize(Archive& ar) override { ar.Main("shown", shown_); }

 protected:
  virtual bool HasReason() const = 0;
  void Refresh() { shown_->SetActive(HasReason()); }

 private:
  void OnEnable() override { Run(KeepFresh()); }
  Routine KeepFresh();
  Part<SceneObject> shown_;
};

// The mark.
class Highlight final : public ShownWithReason {
 public:
  void SetContext(std::string context);
  void Serialize(Archive& ar) override;

 private:
  void Awake() override { Refresh(); }
  bool HasReason() const override;
  std::string highlightContext_;
};

// Anything, while conditions hold.
class ConditionalObject final : public ShownWithReason {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  bool HasReason() const override { return condition_.Evaluate(); }
  ConditionList condition_;
  bool applyOnAwake_ = false;
};

class HighlightCondition final : public ICondition {
 public:
  std::string highlightContext;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::views
