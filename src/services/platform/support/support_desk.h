#pragma once
// Where players read help pages, write to the studio, and get an answer.
#include <string>

#include "foundation/base/one.h"
#include "foundation/text/language.h"
#include "services/platform/library_base.h"
#include "services/platform/per_platform.h"

namespace morvane::services {

struct SupportDeskConfig final : Asset {
  PerPlatform appGuid;
  std::string domain;
  void Serialize(Archive& ar) override;
};

// What the game asks of a support library. Its configuration, user and options are JSON.
class SupportSdk {
 public:
  virtual ~SupportSdk() = default;
  virtual void Install(const std::string& appGuid, const std::string& domain, const std::string& configuration) = 0;
  virtual void Login(const std::string& user) = 0;
  virtual void Logout() = 0;
  virtual void SetLanguage(const std::string& code) = 0;
  virtual void OpenConversation(const std::string& options) = 0;
  virtual void ShowFAQs(const std::string& options) = 0;
  virtual void ShowFAQSection(const std::string& id, const std::string& options) = 0;
  virtual void ShowFAQ(const std::string& id, const std::string& options) = 0;
  virtual int32_t GetUnreadMessageCount() const = 0;
  virtual void RequestUnreadMessageCount() = 0;
  Signal<> UnreadMessageCountChanged;
};

// The help pages are written in English, which is not expected of those who play in Japanese or Korean.
inline bool ReadsHelpPages(SupportedLanguages language) {
  return language != SupportedLanguages::JA && language != SupportedLanguages::KO;
}

class SupportDesk : public One<SupportDesk> {
 public:
  SupportDesk(SupportSdk& sdk, const AssetStore& content) : sdk_(sdk), content_(content) {}

  void Initialize();
  void Login(const std::string& userId, const std::string& userHandle);
  // From now on it speaks the player's language and counts his letters.
  void Register(LanguageManager& languages);

  bool HasPages() const;  // the studio has said where they are
  void ShowConversation() { Installed().OpenConversation(Options()); }
  void ShowFAQs() { Installed().ShowFAQs(Options()); }
  void ShowFAQSection(const std::string& id) { Installed().ShowFAQSection(id, Options()); }
  void ShowFAQ(const std::string& id) { Installed().ShowFAQ(id, Options()); }

  void RequestUnreadMessageCount();                               // the answer comes later
  int32_t UnreadMessageCount() const { return unreadMessages_; }  // as far as the desk has told

 private:
  SupportSdk& Installed();
  void TellUser();
  std::string Options() const;

  SupportSdk& sdk_;
  const AssetStore& content_;
  bool isInstalled_ = false;
  std::string userId_, userHandle_;
  int32_t unreadMessages_ = 0;
  Connection letters_, language_;
};

}  // namespace morvane::services
