#include "views/battle/fighters/entity_view.h"

#include <algorithm>
#include <cmath>

#include "engine/templates/templates.h"
#include "foundation/base/random.h"
#include "ui/camera/simple_camera.h"
#include "views/battle/fighters/bars.h"

namespace morvane::views {

// ---- coming and going

void BattleEntityView::OnShow(EntityRef entity, SceneObject& world) {
  entity_ = std::move(entity);
  world_ = &world;
  const auto model = entity_->modelReference;
  if (!model) return;
  config_ = &Templates::Instance()->Copy(model, *container_);
  SetSpeed(timeSpeed_);
}

void BattleEntityView::OnHide() {
  if (auto* bars = HealthBarManager::Instance()) bars->Remove(*this);
  if (auto* bars = LevelBarManager::Instance()) bars->Remove(*this);
  death_.Stop();
  timers_.clear();
}

void BattleEntityView::SetSpeed(float speed) {
  timeSpeed_ = speed;
  if (Animator* animator = config_ ? config_->GetAnimator() : nullptr) animator->speed = speed;
}

glm::vec3 BattleEntityView::TopPosition() const {
  return Position() + glm::vec3(0, config_ ? config_->Height() : BattleEntityViewConfigV2::kOrdinaryHeight, 0);
}

bool BattleEntityView::IsWithinMainCamera() const {
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return false;
  const glm::vec3 at = camera->GetCamera().GetView().ToViewport(Position());
  return at.x >= 0 && at.x <= 1 && at.y >= 0 && at.y <= 1 && at.z >= 0;
}

// ---- each frame

void BattleEntityView::Update() {
  const float seconds = FrameTime() * timeSpeed_;
  Walk(seconds);
  Fly(seconds);
  Turn(seconds);
  RunTimers(seconds);
  Reel(seconds);
}

void BattleEntityView::Walk(float seconds) {
  if (!walk_) return;
  walk_->Increase(seconds);
  SetPosition(walk_->Current());
  if (!walk_->EndReached()) return;
  walk_.reset();
  SetWalking(false);
}

void BattleEntityView::Fly(float seconds) {
  if (jumpState_ == JumpState::Done) return;
  jump_->Increase(seconds);
  const float height = jump_->Current();
  Object().place.position.y = height;
  if (!jump_->EndReached()) return;
  const bool falls = jumpState_ == JumpState::Throwing;
  jumpState_ = falls ? JumpState::Falling : JumpState::Done;
  if (falls) jump_.emplace(height, 0.f, fallTime_, SplineEasing::QuadOut);
}

// A figure of paper has two sides only.
void BattleEntityView::Turn(float seconds) {
  glm::quat& rotation = Object().place.rotation;
  rotation = glm::slerp(rotation, targetRotation_, std::clamp(10 * seconds, 0.f, 1.f));
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!config_ || !camera) return;
  const float turned = glm::dot(Object().WorldPlace().Forward(), camera->GetCamera().GetView().Right());
  if (std::abs(turned) > 0.1f) container_->motion.scale.x = (turned < 0) == config_->LooksLeft() ? 1.f : -1.f;
}

// A blow throws the figure back, squeezes it and lets it flash.
void BattleEntityView::Reel(float seconds) {
  if (jolt_ <= 0) return;
  jolt_ = std::max(0.f, jolt_ - seconds * 4);
  const float bent = jolt_ * jolt_;
  container_->motion.offset.x = joltPush_ * bent;
  container_->motion.scale.y = 1 - 0.4f * std::abs(joltPush_) * bent;
  if (Group* group = Object().Get<Group>()) group->flash.a = std::clamp(2 * jolt_ - 1, 0.f, 0.8f);
}

void BattleEntityView::RunTimers(float seconds) {
  std::vector<Timed> due;
  std::erase_if(timers_, [&](Timed& timer) {
    timer.left -= seconds;
    if (timer.left >= 0) return false;
    due.push_back(std::move(timer));
    return true;
  });
  for (const Timed& timer : due) timer.call();
}

void BattleEntityView::RunTimedFunction(float delay, std::function<void()> call) {
  timers_.push_back({delay, std::move(call)});
}

// ---- where it stands

void BattleEntityView::MoveTo(glm::vec2 position, float seconds, SplineEasing easing) {
  walk_.emplace(ground_, position, seconds + 0.05f, easing);
  LookAt(world_->WorldPlace().ToOutside(glm::vec3(position.x, 0, position.y)), false);
  SetWalking(true);
}

void BattleEntityView::Jump(float seconds, float height) {
  fallTime_ = seconds / 2;
  jumpState_ = JumpState::Throwing;
  jump_.emplace(0.f, height, fallTime_, SplineEasing::QuadOut);
}

void BattleEntityView::SetPosition(glm::vec2 position) {
  ground_ = position;
  SetAside(aside_);
}

void BattleEntityView::SetAside(glm::vec2 aside) {
  aside_ = aside;
  glm::vec3& place = Object().place.position;
  place = {ground_.x + aside.x, place.y, ground_.y + aside.y};
}

// The large ones stand further back.
Elbows BattleEntityView::GetElbows() const {
  const float size = config_ ? config_->Height() / BattleEntityViewConfigV2::kOrdinaryHeight : 1;
  return {ground_,
          {0, (size - 1) * 2},
          aside_,
          hasTheStage_ ? 2 * size : size,
          entity_->teamId == kPlayerTeam ? -1.f : 1.f};
}

void BattleEntityView::LookAt(glm::vec3 worldPosition, bool instant) {
  glm::vec3 way = worldPosition - Position();
  way.y = 0;
  if (glm::dot(way, way) < 1e-6f) return;  // nowhere to look
  targetRotation_ = LookRotation(way);
  if (instant) Object().place.rotation = targetRotation_;
}

// ---- what it does

Animator* BattleEntityView::LivingAnimator() const {
  return config_ && entity_->IsAlive() ? config_->GetAnimator() : nullptr;
}

void BattleEntityView::SetWalking(bool walks) {
  if (Animator* animator = LivingAnimator()) animator->SetBool("isWalking", walks);
}

void BattleEntityView::SetSpecialDurationAnimation(SpecialEnterAnimationMessage::AnimationType type) {
  const bool enters = type == SpecialEnterAnimationMessage::AnimationType::Enter0;
  if (Animator* animator = LivingAnimator()) animator->SetTrigger(enters ? "castDuration0Enter" : "castDuration0Leave");
}

void BattleEntityView::PlayAnimationState(std::string_view state, float transition) {
  if (Animator* animator = LivingAnimator()) animator->CrossFade(state, transition);
}

void BattleEntityView::PlayAnimationState(std::string_view state, float duration, float transition) {
  if (Animator* animator = LivingAnimator()) animator->SetFloat("customTime", duration);
  PlayAnimationState(state, transition);
}

void BattleEntityView::PlayCastAnimation(float castPoint, float backSwing, bool special) {
  Animator* const animator = LivingAnimator();
  if (!animator) return;
  static constexpr const char* kAttacks[] = {"attack0", "attack1", "attack2"};
  animator->SetFloat("castPointTime", castPoint);
  animator->SetFloat("backSwingTime", 0.95f * backSwing);
  animator->SetTrigger(special ? "cast0" : kAttacks[Random::Instance()->Below(3)]);
}

void BattleEntityView::PlayDeathAnimation(std::function<void(BattleEntityView&)> done) {
  for (const StatusFx& effect : std::exchange(statusFx_, {})) {  // nobody tells of their end any more
    if (effect.fx) effect.fx->Release();
  }
  if (config_) death_ = Run(Die(std::move(done)));
}

Routine BattleEntityView::Die(std::function<void(BattleEntityView&)> done) {
  float length = 0;
  if (Animator* animator = config_->GetAnimator()) {
    animator->CrossFadeByShare("Death", 0.25f);
    length = animator->Length();
  }
  length += 1.25f;
  co_await Seconds(length);
  if (done) done(*this);
}

void BattleEntityView::TakeHit(glm::vec3 from, float weight) {
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  const float side = glm::dot(Position() - from, camera->GetCamera().GetView().Right());
  jolt_ = 1;
  joltPush_ = std::copysign(0.15f + 0.35f * weight, side);
}

// ---- what lies on it

void BattleEntityView::SpawnStatusFx(std::string_view context, FxRef which, const BattleEntityViewConfigV2& on) {
  const auto before = std::ranges::find(statusFx_, context, &StatusFx::context);
  const int times = before == statusFx_.end() ? 1 : before->times + 1;
  RemoveStatusFx(context);
  if (BattleFxInstance* fx = BattleFxManager::Instance()->SpawnFx(which, World(), &on, &on)) {
    fx->LastUntilReleased();
    statusFx_.push_back({std::string(context), fx, times});
  }
}

void BattleEntityView::EndStatusFx(std::string_view context) {
  const auto found = std::ranges::find(statusFx_, context, &StatusFx::context);
  if (found != statusFx_.end() && --found->times == 0) RemoveStatusFx(context);
}

void BattleEntityView::RemoveStatusFx(std::string_view context) {
  const auto found = std::ranges::find(statusFx_, context, &StatusFx::context);
  if (found == statusFx_.end()) return;
  const Ref<BattleFxInstance> fx = found->fx;
  statusFx_.erase(found);
  if (!fx) return;
  const auto* shield = dynamic_cast<const BattleShieldFxInstance*>(fx.Get());
  const auto* on = fx->Object().GetAbove<BattleEntityViewConfigV2>();
  if (shield && on) BattleFxManager::Instance()->SpawnFx(shield->ShieldPopFx(), World(), on, on);
  fx->Release();
}

void BattleEntityView::SpawnShield(FxRef which) {
  if (config_) SpawnStatusFx("shield", which, *config_);
}

void BattleEntityView::Serialize(Archive& ar) {
  ar("container", container_);
  ar("audioSource", audioSource_);
}

}  // namespace morvane::views
