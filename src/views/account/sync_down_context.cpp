#include "views/account/sync_down_context.h"

#include "foundation/base/context_store.h"
#include "services/backend/backend.h"
#include "services/platform/support/application_links.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/lifecycle.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"

namespace morvane::views {

void BeginRestore(SyncDownContextConfig whose) {
  LoadingScreenContext::StopLoading();
  ContextConfigStore::Instance()->StoreConfig(std::move(whose));
  Lifecycle::Instance()->SwitchState(SceneMapping::SyncDown);
}

void SyncDownContext::Start() {
  TutorialUIManager::Instance()->UnblockButtons();
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = false;
  ShowStatus(statuses_.initializing);

  ContextConfigStore& records = *ContextConfigStore::Instance();
  const auto whose = records.GetConfig<SyncDownContextConfig>();
  records.ClearConfig<SyncDownContextConfig>();
  switch (whose ? whose->action : SyncAction::None) {
    case SyncAction::SyncCurrentUser: Run(RestoreGameOf(TransactionDBManager::Instance()->Live().user, {})); break;
    case SyncAction::ExchangeUser: Run(RestoreGameOf({whose->userId, whose->password}, whose->letter)); break;
    case SyncAction::None: Inform(failedScreen_, outcomes_.unknown.LocalizedText()); break;
  }
}

Routine SyncDownContext::RestoreGameOf(UserData user, std::string letter) {
  Restore restore = Backend::Instance()->BeginRestore(std::move(user), letter);
  while (!restore.GetResult()) {
    const auto stage = static_cast<size_t>(restore.CurrentStage());
    ShowStatus(statuses_.ofStage[stage]);
    progressBar_->SetTargetValue(static_cast<float>(stage + 1) / static_cast<float>(statuses_.ofStage.size()));
    co_await NextFrame();
    restore.Step();
  }
  Tell(*restore.GetResult());
}

void SyncDownContext::Tell(const Restore::Result& result) {
  using enum Restore::Outcome;
  const bool hasCode = result.errorCode >= 0;
  const LocalizableTextProperty* failure = nullptr;
  switch (result.outcome) {
    case Restored: return Inform(doneScreen_, outcomes_.restored.LocalizedText());
    case NewerVersion: return AskForUpdate();
    case LoginFailed: failure = hasCode ? &outcomes_.login : &outcomes_.unknownLogin; break;
    case DownloadFailed: failure = hasCode ? &outcomes_.partition : &outcomes_.unknownPartition; break;
    case Invalid: failure = &outcomes_.invalid; break;
    case NotStored: failure = &outcomes_.notStored; break;
  }
  Inform(failedScreen_, failure->Filled({std::to_string(result.errorCode), result.partitionId}));
}

// Nothing goes on from here: the box leads to the new version, or out of the game when no studio has said where it is.
void SyncDownContext::AskForUpdate() {
  waiting_->SetActive(false);
  const auto& links = Lifecycle::Instance()->Config().Get<ApplicationLinks>();
  if (links.HasStore()) {
    Menu().PushScreen(oldVersionScreen_, {.action = [&links] { links.OpenLink(); }});
  } else {
    Menu().PushScreen(oldVersionWithoutStoreScreen_, {.action = [] { Lifecycle::Instance()->Quit(); }});
  }
}

void SyncDownContext::Inform(TemplateRef<NoticeDialog> screen, std::string text) {
  waiting_->SetActive(false);
  Menu().PushScreen(screen, {.text = std::move(text)}, [this](bool) {
    waiting_->SetActive(true);
    ShowStatus(statuses_.rebooting);
    Lifecycle::Instance()->SwitchState(SceneMapping::Boot);
  });
}

void SyncDownContext::Statuses::Serialize(Archive& ar) {
  ar("initializing", initializing);
  static constexpr const char* kStages[] = {"loggingIn", "inventory", "dungeons", "statistics", "labyrinth", "storing"};
  for (size_t i = 0; i < ofStage.size(); ++i) ar(kStages[i], ofStage[i]);
  ar("rebooting", rebooting);
}

void SyncDownContext::Outcomes::Serialize(Archive& ar) {
  ar("restored", restored);
  ar("unknown", unknown);
  ar("login", login);
  ar("unknownLogin", unknownLogin);
  ar("partition", partition);
  ar("unknownPartition", unknownPartition);
  ar("invalid", invalid);
  ar("notStored", notStored);
}

void SyncDownContext::Serialize(Archive& ar) {
  ar("waiting", waiting_);
  ar("statusText", statusText_);
  ar("progressBar", progressBar_);
  ar("doneScreen", doneScreen_);
  ar("failedScreen", failedScreen_);
  ar("oldVersionScreen", oldVersionScreen_);
  ar("oldVersionWithoutStoreScreen", oldVersionWithoutStoreScreen_);
  ar("statuses", statuses_);
  ar("outcomes", outcomes_);
}

}  // namespace morvane::views
