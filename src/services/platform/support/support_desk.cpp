#include "services/platform/support/support_desk.h"

#include <nlohmann/json.hpp>

#include "foundation/base/log.h"
#include "foundation/browser.h"

namespace morvane::services {

static const Logger kLog("SupportDesk");

static std::string ToText(const nlohmann::ordered_json& json) {
  return json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

void SupportDesk::Initialize() {
  if (std::exchange(isInstalled_, true)) return;
  kLog.Info("Initializing support SDK...");
  const auto& config = LibraryConfig<SupportDeskConfig>(content_, "support_desk_config");
  sdk_.Install(config.appGuid.Here(), config.domain, "{}");
  kLog.Info("Support SDK initialized successfully.");
  if (!userId_.empty()) TellUser();
}

bool SupportDesk::HasPages() const {
  const auto& config = LibraryConfig<SupportDeskConfig>(content_, "support_desk_config");
  return Browser::Instance()->HasPage("https://" + config.domain);
}

SupportSdk& SupportDesk::Installed() {
  Initialize();
  return sdk_;
}

void SupportDesk::Login(const std::string& userId, const std::string& userHandle) {
  if (userId.empty() || userId == userId_) return;
  const bool hadUser = !std::exchange(userId_, userId).empty();
  userHandle_ = userHandle;
  if (!isInstalled_) return;
  if (hadUser) sdk_.Logout();
  TellUser();
}

void SupportDesk::TellUser() { sdk_.Login(ToText({{"userId", userId_}})); }

std::string SupportDesk::Options() const {
  auto options = nlohmann::ordered_json::object();
  if (!userHandle_.empty()) {
    options["customIssueFields"]["mv_user_handle"] = {{"type", "singleline"}, {"value", userHandle_}};
  }
  return ToText(options);
}

void SupportDesk::Register(LanguageManager& languages) {
  const auto updateLanguage = [this, &languages] {
    using enum SupportedLanguages;
    sdk_.SetLanguage(languages.Language() == JA ? "ja" : languages.Language() == KO ? "ko" : "en");
  };
  updateLanguage();
  language_ = languages.LanguageChanged.Connect(updateLanguage);
  letters_ = sdk_.UnreadMessageCountChanged.Connect([this] {
    unreadMessages_ = sdk_.GetUnreadMessageCount();
    kLog.Info("### support changed unread count: " + std::to_string(unreadMessages_));
  });
}

// Not before the start has come to it: the player may still be asked for his consent.
void SupportDesk::RequestUnreadMessageCount() {
  if (isInstalled_) sdk_.RequestUnreadMessageCount();
}

void SupportDeskConfig::Serialize(Archive& ar) {
  ar("appGuid", appGuid);
  ar("domain", domain);
}

}  // namespace morvane::services
