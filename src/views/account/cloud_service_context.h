#pragma once
// Lets the player settle the two troubles after which the game on this device may be the wrong one: the server cannot
// follow it, or the player has signed in to an account that belongs to another game.
//
// It outlives all scenes and has a layer of its own above them. It tells one trouble at a time, and none during a
// restore: what is still unsettled afterwards is told when the game has booted again.
#include <deque>

#include "services/platform/games/account_link.h"
#include "ui/screens/screen_controller.h"
#include "views/account/conflict_screen.h"

namespace morvane::views {

class CloudServiceContext final : public Component, public One<CloudServiceContext> {
 public:
  void Initialize();  // at every boot
  void Serialize(Archive& ar) override;

 private:
  struct Conflict {
    AccountLink* link;
    TemplateRef<ConflictScreen> screen;
  };

  void Update() override;
  void Withdraw();
  void ShowValidationError();
  void ShowConflict(const Conflict& conflict);
  void Settle(AccountLink& link, const LinkedAccount& shown, ConflictAnswer answer);

  Part<ScreenController> screenController_;
  TemplateRef<NoticeDialog> oldLocalDbErrorScreen_, serverDeniedErrorScreen_, oldServerDbErrorScreen_;
  TemplateRef<ConflictScreen> gamesServiceConflictScreen_, gameCenterConflictScreen_;
  bool isWatching_ = false;
  std::deque<Conflict> conflicts_;  // that have not been told yet
};

}  // namespace morvane::views
