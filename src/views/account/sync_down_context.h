#pragma once
// The scene that stands while a game is restored from the server. It tells how far that is and how it has ended, and
// then the game boots anew.
#include "services/backend/restore/restore.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"
#include "views/common/notice_dialog.h"

namespace morvane::views {

enum class SyncAction : int32_t { None = 0, SyncCurrentUser = 2, ExchangeUser = 3 };

// Whose game is wanted.
struct SyncDownContextConfig {
  SyncAction action = SyncAction::None;
  std::string userId, password;  // of the other user
  std::string letter;            // that asked for it
};

// Goes there at once, from any scene and whatever was about to load.
void BeginRestore(SyncDownContextConfig whose);

class SyncDownContext final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  struct Statuses {
    LocalizableTextProperty initializing, rebooting;
    std::array<LocalizableTextProperty, 6> ofStage;
    void Serialize(Archive& ar);
  };
  struct Outcomes {
    LocalizableTextProperty restored, unknown, login, unknownLogin, partition, unknownPartition, invalid, notStored;
    void Serialize(Archive& ar);
  };

  void Start() override;
  Routine RestoreGameOf(UserData user, std::string letter);
  void ShowStatus(const LocalizableTextProperty& status) { statusText_->SetText(status.LocalizedText()); }
  void Tell(const Restore::Result& result);
  void AskForUpdate();
  void Inform(TemplateRef<NoticeDialog> screen, std::string text);

  Part<SceneObject> waiting_;
  Part<LocalizableText> statusText_;
  Part<ResponsiveProgressBar> progressBar_;
  TemplateRef<NoticeDialog> doneScreen_, failedScreen_, oldVersionScreen_, oldVersionWithoutStoreScreen_;
  Statuses statuses_;
  Outcomes outcomes_;
};

}  // namespace morvane::views
