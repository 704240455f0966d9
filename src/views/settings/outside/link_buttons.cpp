#include "views/settings/outside/link_buttons.h"

#include "foundation/browser.h"
#include "services/platform/platform_services.h"
#include "ui/controls/button.h"
#include "views/settings/openers.h"

namespace morvane::views {

EnumNames NamesOf(StudioPage) {
  static constexpr const char* names[] = {"Community", "Chat", "Help", "Terms", "Privacy"};
  return MakeNames(names);
}

static const std::string& AuthoredLink(StudioPage page) {
  const SettingsConfig& config = TheSettingsConfig();
  switch (page) {
    case StudioPage::Community: return PlatformServices::Instance()->social.ChooseLink(config.communityLink);
    case StudioPage::Chat: return config.chatLink;
    case StudioPage::Terms: return config.tosLink;
    case StudioPage::Privacy: return config.privacyLink;
    case StudioPage::Help: break;
  }
  return config.helpLink;
}

std::string LinkTo(StudioPage page) {
  const std::string& link = AuthoredLink(page);
  return Browser::Instance()->HasPage(link) ? link : "";
}

void LinkButton::Awake() {
  if (LinkTo(page_).empty()) Object().SetActive(false);
  Listen(Object().Get<StatefulButton>()->Clicked, [this] { Browser::Instance()->Open(LinkTo(page_)); });
}

void HelpPageButton::Awake() {
  const bool isOfUse = SupportDesk::Instance()->HasPages() && ReadsHelpPages(LanguageManager::Instance()->Language());
  if (!isOfUse) Object().SetActive(false);
  Listen(Object().Get<StatefulButton>()->Clicked, [this] {
    SupportDesk& desk = *SupportDesk::Instance();
    isSection_ ? desk.ShowFAQSection(id_) : desk.ShowFAQ(id_);
  });
}

void HelpPageButton::Serialize(Archive& ar) {
  ar("id", id_);
  ar("isSection", isSection_);
}

}  // namespace morvane::views
