#pragma once
// Invites the player to one of the studio's pages, once: a button among the dungeon's actions, then a question.
// Whatever he answers, it does not come again.
#include "foundation/flow/condition.h"
#include "ui/screens/yes_no_message_box.h"
#include "views/settings/outside/link_buttons.h"

namespace morvane::views {

class SocialPrompt final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  bool IsDue() const;
  void TryShowButton();
  void Ask();
  void OnAnswer(ScreenResult answer) const;

  StudioPage page_ = StudioPage::Community;
  std::string tutorialId_;                        // marks it as answered
  std::string afterTutorialId_;                   // of the prompt that has to be answered first,
  StudioPage afterPage_ = StudioPage::Community;  // if the studio has its page
  std::string event_;                             // for the telemetry, followed by "/clicked" or "/dismissed"
  bool followsTutorials_ = false;                 // it also tries when one has ended, not only when the player arrives
  ConditionList condition_;
  TemplateRef<StatefulButton> button_;
  TemplateRef<YesNoMessageBox> messageBox_;
  Ref<StatefulButton> shown_;
};

}  // namespace morvane::views
