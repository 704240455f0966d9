#include "views/account/message_context.h"

#include "engine/templates/templates.h"
#include "foundation/base/log.h"
#include "services/backend/backend.h"
#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"
#include "views/account/sync_down_context.h"
#include "views/common/hud/places.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

static UserMessagesService& Messages() { return Backend::Instance()->messages; }

static bool HoldsAGift(const RewardsContainer& given) {
  return !given.itemRewards.empty() || !given.currencyRewards.empty() || !given.hardCurrencyRewards.empty();
}

void MessageScreen::Init(Config with, Closed closed) {
  NoticeDialog::Init(std::move(with), nullptr);
  closed_ = std::move(closed);
}

void MessageScreen::OnHide(bool lastTime) {
  if (lastTime && closed_) std::exchange(closed_, nullptr)();
}

void MessageContext::Start() { Run(ShowMessages()); }

// The scene may begin with its bars hidden, as after a battle, and then their column is not there yet.
Routine MessageContext::ShowMessages() {
  co_await Until([] { return FindPlace(kMessagePlace) != nullptr; });
  Listen(Messages().NewMessageReceived, [this] { CheckMessages(); });
  CheckMessages();
}

void MessageContext::CheckMessages() {
  for (const UserMessage& message : Messages().Messages()) {
    if (std::ssize(activeMessageIcons_) >= maxIcons_) return;
    const std::string& id = message.messageId;
    if (!message.WaitsToBeOpened() || id == opened_ || activeMessageIcons_.contains(id)) continue;
    SceneObject* const column = FindPlace(kMessagePlace);
    if (!column) return Logger("MessageContext").Error("Cannot add message due to missing topHudUi");
    StatefulButton& icon = Templates::Instance()->Copy(adminMessageIcon_, *column);
    activeMessageIcons_[id] = &icon.Object();
    Listen(icon.Clicked, [this, id] { Open(id); });
  }
}

void MessageContext::Open(std::string messageId) {
  if (!opened_.empty()) return;
  const auto icon = activeMessageIcons_.extract(messageId);
  if (icon && icon.mapped()) icon.mapped()->Destroy();
  const UserMessage* const message = Messages().GetMessage(messageId);
  if (!message || !message->WaitsToBeOpened()) return;
  opened_ = std::move(messageId);
  Menu().PushScreen(messageScreen_, {.text = message->payload->message},
                    [this] { Finish(std::exchange(opened_, {})); });
}

// When it cannot be stored the player is told so, and the icon comes back.
void MessageContext::Finish(const std::string& messageId) {
  const UserMessage* const message = Messages().GetMessage(messageId);
  if (const ExchangeUserCmd* other = message ? message->ExchangedUser() : nullptr) {
    return BeginRestore({SyncAction::ExchangeUser, other->userId, other->password, messageId});
  }
  std::optional<RewardsContainer> given = Messages().Apply(messageId);
  if (given && HoldsAGift(*given)) ShowRewardScreen(std::move(*given));
  CheckMessages();
}

void MessageContext::Serialize(Archive& ar) {
  ar("maxIcons", maxIcons_);
  ar("messageScreen", messageScreen_);
  ar("adminMessageIcon", adminMessageIcon_);
}

}  // namespace morvane::views
