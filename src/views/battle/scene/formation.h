#pragma once
// Who stands where: the places of one team on the battlefield, and the player's fingers on them.
#include <string>
#include <vector>

#include "engine/stage/solid.h"
#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "rules/battle/simulation/battle_entity.h"
#include "ui/camera/touch_camera_input.h"
#include "ui/sound/sounds.h"

namespace morvane::views {

class BattleEntityView;

class TeamFormationSlot final : public Solid {
 public:
  EntityRef entity;  // who stands here, or null

  glm::vec3 Position() const { return Object().WorldPlace().position; }
  BattleEntityFormationType FormationType() const { return formationType_; }
  void ShowMark(bool slot, bool isNext);  // on the ground
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> slotSprite_, nextSprite_;
  BattleEntityFormationType formationType_ = BattleEntityFormationType::Unknown;
};

class TeamFormation final : public Component {
 public:
  Signal<BattleEntity&> OnEntityAdded;
  Signal<BattleEntity&> OnEntityRemoved;

  int32_t SlotCount() const { return static_cast<int32_t>(formationSlots_.size()); }
  TeamFormationSlot& Slot(int32_t index) const { return *formationSlots_[static_cast<size_t>(index)]; }
  int32_t IndexOf(const TeamFormationSlot* slot) const;  // -1 when it belongs to others
  int32_t FindIndex(const std::string& heroId) const;    // -1 when he does not stand here
  std::vector<EntityRef> BattleEntities() const;         // without the gaps
  static constexpr const char* kNobody = "<empty>";
  std::vector<std::string> HeroIds() const;  // by slot
  bool HasAnyAssigned() const { return !BattleEntities().empty(); }

  void AddOrToggleHero(const EntityRef& entity);  // into the first free slot, or out of his own
  void SetHero(EntityRef entity, int32_t index);  // null empties it
  void HideSlots();
  void Serialize(Archive& ar) override;

 private:
  void Start() override { ShowNextSlot(); }
  void ShowNextSlot();
  int32_t teamId_ = kPlayerTeam;
  std::vector<Part<TeamFormationSlot>> formationSlots_;
};

class TeamFormationManager final : public Component, public One<TeamFormationManager> {
 public:
  Signal<> OnFormationChanged;
  bool soundEnabled = false;

  TeamFormation& Team1() const { return *team1_; }
  // Puts a wave in its places. A fighter who finds none is left out, and logged.
  void PrepareWave(std::vector<EntityRef>& enemies, int32_t waveIndex);
  // The place opposite a fighter of `teamId`, which he faces at first.
  glm::vec3 OppositeOf(int32_t teamId, size_t index) const;
  void EndArranging();  // the fight begins
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void LateUpdate() override;
  void Added(BattleEntity& entity);
  void Removed(const BattleEntity& entity);
  bool IsFormationUnlocked() const;
  TeamFormationSlot* SlotAt(glm::vec2 finger) const;
  BattleEntityView* ViewIn(const TeamFormationSlot& slot) const;
  void Drag(glm::vec2 finger);
  void Drop();
  enum class Swap : uint8_t { Allowed, Refused, RefusedAloud };
  Swap MaySwap(const TeamFormationSlot& from, const TeamFormationSlot& to) const;
  void SwapHeroes(TeamFormationSlot& from, TeamFormationSlot& to);
  void Play(const SoundEvent& sound) const;

  Part<TeamFormation> team1_;
  std::vector<Part<TeamFormation>> enemySpawns_;  // one for each wave
  std::string formationUnlocked_;                 // the tutorial after which heroes can be moved; none: at once
  SoundEvent dragAndDropStartSfx_, dragAndDropCancelSfx_, dragAndDropSfx_, addedSfx_, removedSfx_;

  TouchCameraInputHelper input_;
  bool isArranging_ = true;
  bool isPanning_ = false;
  TeamFormationSlot* dragged_ = nullptr;
  glm::vec2 finger_{0};
};

// Shows how a hero is moved, while the tutorial of the formation runs.
class BattleFormationTutorialContext final : public Component, public One<BattleFormationTutorialContext> {
 public:
  static constexpr int32_t kStays = 3;  // the hero in this slot is not moved
  static bool IsShown() { return Instance() && Instance()->isShown_; }
  void Show();
  void Hide();
  void Serialize(Archive& ar) override;

 private:
  void LateUpdate() override;
  Part<SceneObject> finger_, spotlight_;
  bool isShown_ = false;
  float lerp_ = 0;
};

}  // namespace morvane::views
