#include "views/battle/scene/formation.h"

#include <algorithm>

#include "engine/widgets/widget.h"
#include "foundation/base/log.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/camera/simple_camera.h"
#include "ui/guidance/tutorials.h"
#include "ui/guidance/ui_manager.h"
#include "views/battle/battle_context.h"

namespace morvane::views {

static const Logger kLog("Formation");
static EntityViewManager& Views() { return BattleContext::Instance()->Views(); }

// ---- one place

void TeamFormationSlot::ShowMark(bool slot, bool isNext) {
  if (slotSprite_) slotSprite_->SetActive(slot);
  if (nextSprite_) nextSprite_->SetActive(isNext);
}

void TeamFormationSlot::Serialize(Archive& ar) {
  Solid::Serialize(ar);
  ar.Optional("slotSprite", slotSprite_);
  ar.Optional("nextSprite", nextSprite_);
  ar("formationType", formationType_);
}

// ---- a team

int32_t TeamFormation::IndexOf(const TeamFormationSlot* slot) const {
  const auto found = std::ranges::find(formationSlots_, slot, &Part<TeamFormationSlot>::Get);
  return !slot || found == formationSlots_.end() ? -1 : static_cast<int32_t>(found - formationSlots_.begin());
}

int32_t TeamFormation::FindIndex(const std::string& heroId) const {
  for (int32_t i = 0; i < SlotCount(); ++i) {
    if (Slot(i).entity && Slot(i).entity->db.id == heroId) return i;
  }
  return -1;
}

std::vector<EntityRef> TeamFormation::BattleEntities() const {
  std::vector<EntityRef> entities;
  for (const auto& slot : formationSlots_) {
    if (slot->entity) entities.push_back(slot->entity);
  }
  return entities;
}

std::vector<std::string> TeamFormation::HeroIds() const {
  std::vector<std::string> ids;
  for (const auto& slot : formationSlots_) ids.push_back(slot->entity ? slot->entity->db.id : kNobody);
  return ids;
}

void TeamFormation::AddOrToggleHero(const EntityRef& entity) {
  if (const int32_t index = FindIndex(entity->db.id); index >= 0) return SetHero(nullptr, index);
  for (int32_t i = 0; i < SlotCount(); ++i) {
    if (!Slot(i).entity) return SetHero(entity, i);
  }
}

void TeamFormation::SetHero(EntityRef entity, int32_t index) {
  if (index < 0 || index >= SlotCount()) return;
  TeamFormationSlot& slot = Slot(index);
  const EntityRef previous = std::exchange(slot.entity, entity);
  if (entity) {
    const glm::vec3 place = slot.Position();
    entity->position = {place.x, place.z};
    entity->formationType = slot.FormationType();
    entity->teamId = teamId_;
    entity->formationIdx = index;
  }
  ShowNextSlot();
  if (previous) OnEntityRemoved(*previous);
  if (entity) OnEntityAdded(*entity);
}

// Where the next hero will stand.
void TeamFormation::ShowNextSlot() {
  bool isFound = teamId_ != kPlayerTeam;
  for (const auto& slot : formationSlots_) {
    const bool isNext = !isFound && !slot->entity;
    slot->ShowMark(teamId_ == kPlayerTeam && !slot->entity, isNext);
    isFound |= isNext;
  }
}

void TeamFormation::HideSlots() {
  for (const auto& slot : formationSlots_) slot->ShowMark(false, false);
}

void TeamFormation::Serialize(Archive& ar) {
  ar("teamId", teamId_);
  ar("formationSlots", formationSlots_);
}

// ---- both teams

void TeamFormationManager::Awake() {
  Listen(team1_->OnEntityAdded, [this](BattleEntity& entity) { Added(entity); });
  Listen(team1_->OnEntityRemoved, [this](BattleEntity& entity) { Removed(entity); });
}

void TeamFormationManager::PrepareWave(std::vector<EntityRef>& enemies, int32_t waveIndex) {
  if (enemySpawns_.empty()) return;
  const auto last = static_cast<int32_t>(enemySpawns_.size()) - 1;
  if (waveIndex > last) {
    kLog.Error("Waveindex higher than enemySpawns: " + std::to_string(waveIndex) + "/" + std::to_string(last + 1));
  }
  TeamFormation& spawn = *enemySpawns_[static_cast<size_t>(std::min(waveIndex, last))];
  const auto slots = static_cast<size_t>(spawn.SlotCount());
  if (enemies.size() > slots) {
    kLog.Error("A wave of " + std::to_string(enemies.size()) + " finds only " + std::to_string(slots) + " places");
    enemies.resize(slots);
  }
  for (size_t i = 0; i < enemies.size(); ++i) {
    spawn.SetHero(enemies[i], static_cast<int32_t>(i));
    if (enemies[i]) enemies[i]->teamId = kEnemyTeam;
  }
}

glm::vec3 TeamFormationManager::OppositeOf(int32_t teamId, size_t index) const {
  const TeamFormation& other = teamId == kPlayerTeam && !enemySpawns_.empty() ? *enemySpawns_.front() : *team1_;
  return other.Slot(std::min(static_cast<int32_t>(index), other.SlotCount() - 1)).Position();
}

void TeamFormationManager::Added(BattleEntity& entity) {
  BattleEntityView& view = Views().GetView(entity);
  view.InstantSyncPosition();
  const std::vector<EntityRef> all = team1_->BattleEntities();
  const auto index = std::ranges::find(all, &entity, &EntityRef::get) - all.begin();
  view.LookAt(OppositeOf(kPlayerTeam, static_cast<size_t>(index)), true);
  OnFormationChanged();
  Play(addedSfx_);
}

void TeamFormationManager::Removed(const BattleEntity& entity) {
  const std::vector<EntityRef> all = team1_->BattleEntities();
  if (std::ranges::find(all, &entity, &EntityRef::get) == all.end()) Views().RemoveView(entity.id);
  OnFormationChanged();
  Play(removedSfx_);
}

void TeamFormationManager::EndArranging() {
  isArranging_ = false;
  dragged_ = nullptr;
  team1_->HideSlots();
}

void TeamFormationManager::Play(const SoundEvent& sound) const {
  if (soundEnabled) sound.PlayAsMenuSound();
}

// ---- fingers on the places

bool TeamFormationManager::IsFormationUnlocked() const {
  return formationUnlocked_.empty() || (Tutorials::Instance() && Tutorials::Instance()->AllAreDone()) ||
         Rules().db.Live().statistics.tutorial.ContainsId(formationUnlocked_);
}

TeamFormationSlot* TeamFormationManager::SlotAt(glm::vec2 finger) const {
  return Pick<TeamFormationSlot>(GetWorld(), SimpleCamera::Instance()->GetCamera().GetView().RayThrough(finger));
}

BattleEntityView* TeamFormationManager::ViewIn(const TeamFormationSlot& slot) const {
  return slot.entity ? Views().TryGetView(slot.entity->id) : nullptr;
}

void TeamFormationManager::LateUpdate() {
  if (!isArranging_) return;
  input_.Update();
  if (const auto tap = input_.CheckClicked()) {
    const int32_t index = team1_->IndexOf(SlotAt(*tap));
    if (index >= 0 && IsFormationUnlocked()) team1_->SetHero(nullptr, index);
  }
  if (const auto panning = input_.CheckPanning()) {
    finger_ = panning->position;
    if (!std::exchange(isPanning_, true)) {
      TeamFormationSlot* slot = SlotAt(finger_);
      dragged_ = team1_->IndexOf(slot) >= 0 && slot->entity ? slot : nullptr;
      if (dragged_) Play(dragAndDropStartSfx_);
    }
    if (dragged_) Drag(finger_);
  } else {
    isPanning_ = false;
    if (dragged_) Drop();
  }
}

void TeamFormationManager::Drag(glm::vec2 finger) {
  SimpleCamera& camera = *SimpleCamera::Instance();
  camera.SkipFrame();
  BattleEntityView* view = ViewIn(*dragged_);
  if (!view || !(BattleFormationTutorialContext::IsShown() || IsFormationUnlocked())) return;
  const Ray ray = camera.GetCamera().GetView().RayThrough(finger);
  const std::optional<float> distance = HitGround(ray);
  if (!distance) return;
  view->SetAside({0, 0});  // he goes with the finger, also to where somebody stands
  const glm::vec3 to = ray.At(*distance), from = view->Position();
  const glm::vec3 next = from + (to - from) * std::min(1.f, FrameTime() * 10);
  view->SetPosition({next.x, next.z});
}

void TeamFormationManager::Drop() {
  TeamFormationSlot& from = *std::exchange(dragged_, nullptr);
  TeamFormationSlot* to = SlotAt(finger_);
  const bool isElsewhere = to && to != &from && team1_->IndexOf(to) >= 0;
  const Swap swap = isElsewhere ? MaySwap(from, *to) : Swap::Refused;
  if (swap == Swap::Allowed) return SwapHeroes(from, *to);
  if (swap == Swap::RefusedAloud) Play(dragAndDropCancelSfx_);
  if (BattleEntityView* view = ViewIn(from)) view->InstantSyncPosition();
}

// During its tutorial only two heroes change places.
TeamFormationManager::Swap TeamFormationManager::MaySwap(const TeamFormationSlot& from,
                                                         const TeamFormationSlot& to) const {
  if (!BattleFormationTutorialContext::IsShown()) return IsFormationUnlocked() ? Swap::Allowed : Swap::RefusedAloud;
  if (!from.entity || !to.entity) return Swap::Refused;
  constexpr int32_t kStays = BattleFormationTutorialContext::kStays;
  const bool oneStays = team1_->IndexOf(&from) == kStays || team1_->IndexOf(&to) == kStays;
  return oneStays ? Swap::RefusedAloud : Swap::Allowed;
}

void TeamFormationManager::SwapHeroes(TeamFormationSlot& from, TeamFormationSlot& to) {
  const EntityRef moved = from.entity, other = to.entity;
  const bool hadSound = std::exchange(soundEnabled, false);
  team1_->SetHero(moved, team1_->IndexOf(&to));
  team1_->SetHero(other, team1_->IndexOf(&from));
  soundEnabled = hadSound;
  for (const TeamFormationSlot* slot : {&from, &to}) {
    if (BattleEntityView* view = ViewIn(*slot)) view->InstantSyncPosition();
  }
  Play(dragAndDropSfx_);
  UIManager::Instance()->NotifyButtonClicked("FormationDragDrop");
}

void TeamFormationManager::Serialize(Archive& ar) {
  ar("team1", team1_);
  ar("enemySpawns", enemySpawns_);
  ar("formationUnlocked", formationUnlocked_);
  ar("dragAndDropStartSfx", dragAndDropStartSfx_);
  ar("dragAndDropCancelSfx", dragAndDropCancelSfx_);
  ar("dragAndDropSfx", dragAndDropSfx_);
  ar("addedSfx", addedSfx_);
  ar("removedSfx", removedSfx_);
}

// ---- how it is done

void BattleFormationTutorialContext::Show() {
  isShown_ = true;
  lerp_ = 0;
  finger_->SetActive(true);
  spotlight_->SetActive(true);
}

void BattleFormationTutorialContext::Hide() {
  isShown_ = false;
  finger_->SetActive(false);
  spotlight_->SetActive(false);
}

void BattleFormationTutorialContext::LateUpdate() {
  if (!isShown_) return;
  lerp_ += FrameTime();
  const TeamFormation& team = TeamFormationManager::Instance()->Team1();
  const glm::vec3 at = glm::mix(team.Slot(0).Position(), team.Slot(1).Position(), std::min(lerp_, 1.f));
  finger_->Get<Widget>()->MoveTo(SimpleCamera::Instance()->GetCamera().GetView().See(at).at);
  if (lerp_ > 1) lerp_ = 0;
}

void BattleFormationTutorialContext::Serialize(Archive& ar) {
  ar("finger", finger_);
  ar("spotlight", spotlight_);
}

}  // namespace morvane::views
