#include "views/modes/labyrinth/floor/labyrinth_manager.h"

#include <algorithm>

#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "ui/camera/camera_bounds.h"
#include "ui/camera/camera_states.h"
#include "ui/screens/navigation_events.h"
#include "ui/screens/screen_controller.h"
#include "views/modes/labyrinth/floor/visits.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::views {

static const Logger kLog("LabyrinthManager");

// ---- the floor

void LabyrinthManager::OnShow(const LabyrinthRun& run) {
  run_ = &run;
  for (const FloorNode& node : run.Floor().nodes) AddNode(node);
  for (const FloorNode& node : run.Floor().nodes) AddBridges(node);
  Player().MoveTo(NodeOf(run.StandingNode()).PlayerPosition());
  GoOn();
  SimpleCamera& camera = *SimpleCamera::Instance();
  LookAt(Player().Object().place.position);
  camera.SetPivotPosition(camera.intendInfo.targetPosition);
  camera.InstantApplyIntend();
}

void LabyrinthManager::AddNode(const FloorNode& node) {
  const LabyrinthAbstractNodeConfig* kind = run_->KindOf(node);
  LabyrinthNode& view = Templates::Instance()->Copy(kind ? kind->model : plainNode_, Object());
  view.OnShow(node, kind ? kind->fieldName : LocalizableTextProperty());
  view.SetFog(run_->HasFog(node));
  Listen(view.Clicked, [this, &view] { OnClicked(view); });
  nodes_.push_back(&view);
}

void LabyrinthManager::AddBridges(const FloorNode& from) {
  for (const FloorNode* to : run_->Floor().GetTargets(from)) {
    LabyrinthBridge& bridge = Templates::Instance()->Copy(bridge_, Object());
    bridge.Span(NodeOf(from).Position(), NodeOf(*to).Position());
    bridges_.push_back({&from, to, &bridge});
  }
}

LabyrinthNode* LabyrinthManager::GetNode(std::string_view id) const {
  const auto found = std::ranges::find_if(nodes_, [id](const auto& node) { return node->Id() == id; });
  return found == nodes_.end() ? nullptr : found->Get();
}

LabyrinthNode* LabyrinthManager::GetNode(LabyrinthNodeType type) const {
  const FloorNode* node = run_ ? run_->Floor().GetNode(type) : nullptr;
  return node ? &NodeOf(*node) : nullptr;
}

void LabyrinthManager::LookAt(glm::vec3 position) const {
  SimpleCamera::Instance()->SetTargetPosition(Bounds::Clamp(position, 1));
}

void LabyrinthManager::OnClicked(const LabyrinthNode& node) {
  const LabyrinthRun::Access access = run_->GetAccess(node.Layout());
  if (!takesTaps_ || access == LabyrinthRun::Access::None || (node.HasFog() && !run_->mayEnterAnyNode)) return;
  if (!run_->KindOf(node.Layout())) {
    return kLog.Warn("NodeConfig not found: " + std::string(NameOf(node.Layout().nodeType)));
  }
  Visit(*run_, node.Layout(), access == LabyrinthRun::Access::Preview);
  LookAt(node.Position());
}

void LabyrinthManager::TrackPath(const std::string& prevNodeTrackingId, const std::string& nextNodeTrackingId) {
  const std::string event = "labyrinthPath/" + prevNodeTrackingId + "-" + nextNodeTrackingId;
  TrackEvent(event);
  kLog.Info(event);
}

// ---- the steps of a run

void LabyrinthManager::GoOn() {
  takesTaps_ = false;
  paths_.Clear();
  ShowWay();
  if (run_->IsFinished()) LabyrinthContext::Instance()->OpenFinishedScreen();
  Run(TakeNextStep());
}

// Where the player has been, and where he stands.
void LabyrinthManager::ShowWay() {
  const FloorNode& standing = run_->StandingNode();
  const FloorNode* ahead = &standing == &run_->CurrentNode() ? nullptr : &run_->CurrentNode();
  const auto wasThere = [&](const FloorNode* node) { return node != ahead && run_->IsVisited(*node); };
  for (const Ref<LabyrinthNode>& node : nodes_) {
    node->SetHighlightActive(false);
    node->ShowContent(&node->Layout() != &standing);
    node->ShowAsDone(wasThere(&node->Layout()));
  }
  for (const Bridge& bridge : bridges_) bridge.view->ShowThread(wasThere(bridge.from) && wasThere(bridge.to));
  Player().HopTo(NodeOf(standing).PlayerPosition());
}

Routine LabyrinthManager::TakeNextStep() {
  co_await NextFrame();
  takesTaps_ = true;
  switch (run_->NextStep()) {
    case LabyrinthStep::ChooseNext: ChooseNext(); break;
    case LabyrinthStep::ClearCurrent: ClearCurrent(); break;
    case LabyrinthStep::OfferArtifacts:
      ClearCurrent();
      Visit(*run_, run_->CurrentNode(), false);
      break;
    case LabyrinthStep::FloorReward: Run(OpenChest()); break;
  }
}

void LabyrinthManager::ChooseNext() {
  const FloorNode& current = run_->CurrentNode();
  for (const FloorNode* target : run_->Floor().GetTargets(current)) {
    NodeOf(*target).SetHighlightActive(true);
    paths_.Add(pathMarker_, Object()).Init(NodeOf(current).Position(), NodeOf(*target).Position());
  }
  Run(RevealAround(&current));
}

void LabyrinthManager::ClearCurrent() {
  LabyrinthNode& current = NodeOf(run_->CurrentNode());
  current.SetHighlightActive(true);
  LookAt(current.Position());
}

Routine LabyrinthManager::OpenChest() {
  LabyrinthContext& context = *LabyrinthContext::Instance();
  SimpleCamera& camera = *SimpleCamera::Instance();
  const LabyrinthNode& chest = *GetNode(LabyrinthNodeType::FloorEnd);
  const auto& kind = *run_->KindOf<LabyrinthEndNodeConfig>(chest.Layout());
  Animator& lid = *chest.GetAnimator();

  lid.Play("Boss_Chest_Idle");
  context.OpenLabyrinth();
  NotifyAll(HideNavigation{});
  camera.SetState(std::make_shared<CameraMoveToTargetState>());
  context.SetCameraConfig(*kind.cameraConfig);
  camera.ApplyRadius(context.DefaultCameraConfig());  // it flies to the chest from there
  camera.SetLensShift({0, 0.25f});
  camera.SetTargetPosition(chest.Position());
  camera.UnlockRotation();
  camera.lerpSpeed = 1;
  camera.SaveIntention("reward");
  co_await Seconds(1);

  camera.lerpSpeed = 10;
  Menu().PushScreen(kind.chestIntroScreen, {}, [this] { isIntroDismissed_ = true; });
  co_await Until([this] { return isIntroDismissed_; });
  lid.Play("Boss_Chest_Open");
  PlayMenuSound(chestSfx_);
  co_await Seconds(0.25f);
  Player().PlayJump();
  co_await Until([&] { return !lid.IsPlaying() || lid.Time() >= lid.Length() - 0.5f; });

  TriggerRewardScreen(*run_, kind);
  co_await Until([this] { return run_->IsFinished(); });
  context.OpenFinishedScreen();
  context.SetDefaultCamera();
  co_await Seconds(1);
  camera.SetState(std::make_shared<CameraDungeonState>());
}

// ---- fog

Routine LabyrinthManager::RevealAround(const FloorNode* current) {
  const std::vector<const FloorNode*> targets = run_->Floor().GetTargets(*current);
  for (const FloorNode* target : targets) {
    co_await LookAndReveal(GetNode(target->id));
    const std::vector<const FloorNode*> beyond = run_->Floor().GetTargets(*target);
    for (const FloorNode* next : beyond) co_await LookAndReveal(GetNode(next->id));
  }
  LookAt(NodeOf(*current).Position());
  co_await Seconds(0.25f);
  Player().PlayJump();
}

Routine LabyrinthManager::LookAndReveal(LabyrinthNode* node) {
  if (!node->HasFog()) co_return;
  LookAt(node->Position());
  co_await Seconds(0.25f);
  Reveal(*node);
  co_await Seconds(0.25f);
}

// From the back to the front.
Routine LabyrinthManager::RevealAll() {
  std::vector<Ref<LabyrinthNode>> nodes = nodes_;
  std::ranges::stable_sort(nodes, std::greater(), [](const auto& node) { return node->Position().z; });
  for (const Ref<LabyrinthNode>& node : nodes) {
    if (!node->HasFog()) continue;
    co_await Seconds(0.1f);
    Reveal(*node);
  }
}

void LabyrinthManager::Reveal(LabyrinthNode& node) const {
  node.SetFog(false);
  SpawnFx(fogRevealFx_, node.Object());
  PlayMenuSound(fogRevealSfx_);
}

void LabyrinthManager::Serialize(Archive& ar) {
  ar("playerCharacter", playerCharacter_);
  ar("plainNode", plainNode_);
  ar("bridge", bridge_);
  ar("pathMarker", pathMarker_);
  ar("fogRevealFx", fogRevealFx_);
  ar("fogRevealSfx", fogRevealSfx_);
  ar("chestSfx", chestSfx_);
}

}  // namespace morvane::views
