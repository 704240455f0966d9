#pragma once
// With no screen open, the back key asks whether to quit.
#include "ui/screens/yes_no_message_box.h"

namespace morvane::views {

class ExitQuestion final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("leaveMessageBox", leaveMessageBox_); }

 private:
  void Awake() override;
  TemplateRef<YesNoMessageBox> leaveMessageBox_;
};

}  // namespace morvane::views
