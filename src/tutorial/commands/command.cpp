#include "tutorial/commands/command.h"

#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/back_button.h"

namespace morvane::tutorial {

void BlockAllBut(const std::vector<std::string>& interfaceIds, bool ignoreBackButton) {
  TutorialUIManager::Instance()->BlockButtons();
  for (const std::string& id : interfaceIds) TutorialUIManager::Instance()->AllowButton(id);
  if (ignoreBackButton) BackButtonStack::Instance()->ignoreBackButtonOnScreen = true;
}

void Unblock() {
  TutorialUIManager::Instance()->UnblockButtons();
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = false;
}

void PointAt(const std::vector<std::string>& interfaceIds, bool ignoreBackButton) {
  BlockAllBut(interfaceIds, ignoreBackButton);
  for (const std::string& id : interfaceIds) TutorialUIManager::Instance()->HighlightUI(id);
}

void StopPointingAt(const std::vector<std::string>& interfaceIds) {
  for (const std::string& id : interfaceIds) TutorialUIManager::Instance()->UnhighlightUI(id);
  Unblock();
}

}  // namespace morvane::tutorial
