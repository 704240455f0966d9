#include "tutorial/commands/button_commands.h"

#include <algorithm>

#include "ui/guidance/tutorial_ui_manager.h"

namespace morvane::tutorial {

void HighlightUICmd::Update(StateMachineContext&) { TutorialUIManager::Instance()->HighlightUI(interfaceId); }
void UnhighlightUICmd::Update(StateMachineContext&) { TutorialUIManager::Instance()->UnhighlightUI(interfaceId); }

void WaitForButtonCmd::OnEnter(StateMachineContext&) {
  isPressed_ = false;
  clicked_ = UIManager::Instance()->ButtonClicked.Connect(
      [this](const std::string& id) { isPressed_ |= !id.empty() && id == interfaceId; });
}

void BlockHighlightWaitButtonCmd::OnEnter(StateMachineContext&) {
  isPressed_ = false;
  clicked_ = UIManager::Instance()->ButtonClicked.Connect(
      [this](const std::string& id) { isPressed_ |= std::ranges::count(interfaceIds, id) > 0; });
  PointAt(interfaceIds, ignoreBackButton);
}

void BlockHighlightWaitButtonCmd::OnExit(StateMachineContext&) {
  StopPointingAt(interfaceIds);
  clicked_.End();
}

// ---- records

void BlockButtonCmd::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2, "BlockButtonCmd");
  if (version >= 2) ar("ignoreBackButton", ignoreBackButton);
  if (version >= 1) ar.Main("interfaceIds", interfaceIds);
}

void UnblockButtonCmd::Serialize(Archive& ar) { StoredVersion(ar, 1, "UnblockButtonCmd"); }

void HighlightUICmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "HighlightUICmd")) ar.Main("interfaceId", interfaceId);
}

void UnhighlightUICmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "UnhighlightUICmd")) ar.Main("interfaceId", interfaceId);
}

void WaitForButtonCmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "WaitForButtonCmd")) ar.Main("interfaceId", interfaceId);
}

void BlockHighlightWaitButtonCmd::Serialize(Archive& ar) {
  if (!StoredVersion(ar, 1, "BlockHightlightWaitButtonCmd")) return;  // as the log has always spelt it
  ar("ignoreBackButton", ignoreBackButton);
  ar.Main("interfaceIds", interfaceIds);
}

}  // namespace morvane::tutorial
