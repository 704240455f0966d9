#include "views/modes/labyrinth/screens/artifact_screens.h"

#include <algorithm>

#include "engine/graphics/collation.h"
#include "engine/scene/scene_object.h"
#include "engine/templates/templates.h"
#include "views/common/hud/navigation.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::views {

// ---- the card

void LabyrinthArtifactCard::Show(const LabyrinthArtifactConfig& artifact) {
  icon_->sprite = artifact.sprite;
  header_->SetText(artifact.header.LocalizedText());
  text_->SetText(artifact.Desc(TheRun().heroes.battleTables));
  button_->element.OverrideInterfaceId(artifact.artifactId);
}

void LabyrinthArtifactCard::Serialize(Archive& ar) {
  ar("icon", icon_);
  ar("header", header_);
  ar("text", text_);
  ar("button", button_);
}

static LabyrinthArtifactCard& AddCard(const LabyrinthArtifactConfig& artifact, SceneObject& container) {
  const auto which = TheRun().config.artifactConfig->GetCard(artifact.rarityType);
  LabyrinthArtifactCard& card = Templates::Instance()->Copy(which, container);
  card.Show(artifact);
  return card;
}

// ---- the list

void LabyrinthArtifactScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Artifact);
  if (!firstTime) return;
  std::vector<const LabyrinthArtifactConfig*> owned = TheRun().Artifacts();
  std::ranges::stable_sort(owned, [](const auto* a, const auto* b) {
    if (a->rarityType != b->rarityType) return a->rarityType > b->rarityType;
    return CollationKey(a->header.LocalizedText()) < CollationKey(b->header.LocalizedText());
  });
  nothingYet_->SetActive(owned.empty());
  for (const LabyrinthArtifactConfig* artifact : owned)
    AddCard(*artifact, *container_).Button().Object().SetActive(false);
}

void LabyrinthArtifactScreen::OnHide(bool lastTime) {
  if (lastTime) SelectInNavigation(NavState::Home);
}

void LabyrinthArtifactScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("container", container_);
  ar("nothingYet", nothingYet_);
}

// ---- the choice

void LabyrinthArtifactSelectionScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Artifact);
  if (!firstTime) return;
  for (const auto* artifact : TheRun().config.artifactConfig->GetArtifactConfigs(config.artifactList)) {
    Listen(AddCard(*artifact, *container_).Button().Clicked, [this, artifact] { Close(artifact->artifactId); });
  }
}

void LabyrinthArtifactSelectionScreen::OnHide(bool lastTime) {
  if (lastTime) SelectInNavigation(NavState::Home);
}

void LabyrinthArtifactSelectionScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("container", container_);
}

}  // namespace morvane::views
