#pragma once
// Two games side by side: the one on this device, and the one that belongs to the account which the player has signed
// in to. Choosing either is asked for twice, and the screen cannot be left without an answer.
#include "services/backend/restore/progress_summary.h"
#include "ui/controls/localizable_text.h"
#include "views/common/notice_dialog.h"

namespace morvane::views {

enum class ConflictAnswer : int32_t { Logout, UseLocal, UseRemote };

struct ConflictConfig {
  std::string localAccountId, remoteAccountId;  // the handles
  ProgressSummary local, remote;
  DateTime remoteAccountLogin;
};

class ConflictScreen final : public CloseableScreen<ConflictConfig, ConflictAnswer> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override {}
  void Choose(ConflictAnswer answer);
  std::string Written(DateTime time) const;

  Part<LocalizableText> localProduction_, localProductionId_, remoteProduction_, remoteProductionId_;
  Part<StatefulButton> localButton_, remoteButton_, logoutButton_;
  TemplateRef<NoticeDialog> cloudToLocalConfirm_, localToCloudConfirm_;
  LocalizableTextProperty dateFormat_;
  TapGuard guard_;
  bool isAsking_ = false;
};

}  // namespace morvane::views
