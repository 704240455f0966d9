#include "views/account/cloud_service_context.h"

#include "services/backend/backend.h"
#include "services/platform/platform_services.h"
#include "ui/lifecycle.h"
#include "views/account/sync_down_context.h"

namespace morvane::views {

void CloudServiceContext::Initialize() {
  if (std::exchange(isWatching_, true)) return;
  PlatformServices& platform = *PlatformServices::Instance();
  for (const Conflict conflict : {Conflict{&platform.gamesLink, gamesServiceConflictScreen_},
                                  Conflict{&platform.gameCenterLink, gameCenterConflictScreen_}}) {
    if (conflict.link->HasAccountConflict()) conflicts_.push_back(conflict);
    Listen(conflict.link->AccountConflictDetected, [this, conflict] { conflicts_.push_back(conflict); });
  }
  Listen(Lifecycle::Instance()->LifecycleStateSwitch, [this](SceneMapping next) {
    if (next == SceneMapping::SyncDown) Withdraw();
  });
}

// A second choice must not start a restore that is running already.
void CloudServiceContext::Withdraw() {
  isWatching_ = false;
  StopListening();
  conflicts_.clear();
  screenController_->PopAllScreens();
}

void CloudServiceContext::Update() {
  if (!isWatching_ || screenController_->ScreenCount() > 0) return;
  if (!conflicts_.empty()) {  // first, for the other game may be the one that the player wants anyway
    const Conflict next = conflicts_.front();
    conflicts_.pop_front();
    ShowConflict(next);
  } else if (Backend::Instance()->sync.HasValidationError()) {
    ShowValidationError();
  }
}

// Only when the server's game is the older one may the player keep his own: nobody else has played, and his is whole.
void CloudServiceContext::ShowValidationError() {
  GameDBService& sync = Backend::Instance()->sync;
  const bool isDenied = sync.ValidationError() == ValidationErrorType::ServerDenied;
  const bool isOlder = sync.ValidationError() == ValidationErrorType::OldServerDB;
  screenController_->PushScreen(isOlder    ? oldServerDbErrorScreen_
                                : isDenied ? serverDeniedErrorScreen_
                                           : oldLocalDbErrorScreen_,
                                {}, [&sync, isOlder](bool confirmed) {
                                  if (isOlder && confirmed) return sync.RestUntilNextStart();
                                  BeginRestore({SyncAction::SyncCurrentUser});
                                });
}

void CloudServiceContext::ShowConflict(const Conflict& conflict) {
  AccountLink& link = *conflict.link;
  if (!link.HasAccountConflict()) return;
  const LinkedAccount& other = link.ConflictingAccount();
  Account& account = Backend::Instance()->account;
  const std::string user = account.UserId();
  if (other.userId == user) {
    account.TakePassword(other.userId, other.password);
    return link.ClearConflict();
  }

  const MainConfig& config = Lifecycle::Instance()->Config();
  const ConflictConfig games = {
      .localAccountId = HandleOf(user),
      .remoteAccountId = HandleOf(other.userId),
      .local = Summarize(TransactionDBManager::Instance()->Live().locations, config),
      .remote = Summarize(link.ConflictingAccountLocations(), config),
      .remoteAccountLogin = FromUnixtime(other.lastLogin),
  };
  screenController_->PushScreen(conflict.screen, games,
                                [this, &link, other](ConflictAnswer answer) { Settle(link, other, answer); });
}

void CloudServiceContext::Settle(AccountLink& link, const LinkedAccount& shown, ConflictAnswer answer) {
  switch (answer) {
    case ConflictAnswer::UseRemote:  // stands until that game is here: when the restore fails, the player chooses again
      return BeginRestore({SyncAction::ExchangeUser, shown.userId, shown.password});
    case ConflictAnswer::UseLocal: link.AssignToCurrentUser(); break;
    case ConflictAnswer::Logout:
      if (!link.SignOut()) return;  // only the system can, and until it does the conflict stands
  }
  link.ClearConflict();
}

void CloudServiceContext::Serialize(Archive& ar) {
  ar("screenController", screenController_);
  ar("oldLocalDbErrorScreen", oldLocalDbErrorScreen_);
  ar("serverDeniedErrorScreen", serverDeniedErrorScreen_);
  ar("oldServerDbErrorScreen", oldServerDbErrorScreen_);
  ar("gamesServiceConflictScreen", gamesServiceConflictScreen_);
  ar("gameCenterConflictScreen", gameCenterConflictScreen_);
}

}  // namespace morvane::views
