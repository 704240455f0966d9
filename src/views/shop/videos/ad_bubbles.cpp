#include "views/shop/videos/ad_bubbles.h"

#include <algorithm>

#include "engine/templates/templates.h"
#include "rules/dungeon/active_delvehold.h"
#include "ui/lifecycle.h"
#include "views/common/bubble_offer.h"
#include "views/common/hud/places.h"
#include "views/common/video_ads.h"

namespace morvane::views {

// ---- beside the dungeon

void AdBubbleInstance::Start() {
  std::vector<AdBubbleType> kinds;
  for (const Row& row : rows_) kinds.push_back(row.type);
  source_.emplace(Rules(), *AdScheduleManager::Instance(), kinds);

  const Clock& clock = *Clock::Instance();
  suspendedAt_ = clock.SteadySeconds();
  Listen(Lifecycle::Instance()->Suspended, [this, &clock] { suspendedAt_ = clock.SteadySeconds(); });
  Listen(Lifecycle::Instance()->Resumed,
         [this, &clock] { source_->ExtendSchedule(TimeSpan::FromSeconds(clock.SteadySeconds() - suspendedAt_)); });
}

void AdBubbleInstance::Update() {
  source_->Update(VideoAdButton::IsReady());
  if (CurrentType() == shownType_) return;
  if (activeButton_) activeButton_->Object().Destroy();
  shownType_ = AdBubbleType::Unknown;
  SceneObject* actions = source_->Live() ? FindPlace(kActionPlace) : nullptr;
  if (!actions) return;
  activeButton_ = &GetCustomButton(*actions);
  activeButton_->Object().SetSiblingIndex(0);  // the column grows upwards: at the top it moves no other button
  shownType_ = CurrentType();
}

AdBubbleType AdBubbleInstance::CurrentType() const {
  return source_ && source_->Live() ? source_->Live()->adBubbleType : AdBubbleType::Unknown;
}

// What a button of a bubble does, for as long as it is there.
class BubbleTap final : public Component {
 public:
  explicit BubbleTap(AdBubbleInstance& instance) : instance_(&instance) {}

 private:
  void Awake() override {
    Listen(Object().Get<StatefulButton>()->Clicked, [this] { instance_->Tap(&Object()); });
  }
  Ref<AdBubbleInstance> instance_;
};

StatefulButton& AdBubbleInstance::GetCustomButton(SceneObject& container) {
  const auto row = std::ranges::find(rows_, CurrentType(), &Row::type);
  if (row == rows_.end()) throw std::logic_error("there is no button for " + std::string(NameOf(CurrentType())));
  StatefulButton& button = Templates::Instance()->Copy(row->button, container);
  button.Object().Add<BubbleTap>(*this);
  if (Animator* animator = button.Object().Get<Animator>()) animator->Play("Come");
  return button;
}

void AdBubbleInstance::Tap(const SceneObject* button) {
  const AdBubbleConfig* bubble = source_->Live();
  if (!bubble) return;
  OfferBubbleReward(*bubble, {.button = button, .answered = [self = Ref<AdBubbleInstance>(this), bubble] {
                                if (self) self->source_->Answered(*bubble);
                              }});
}

void AdBubbleInstance::Row::Serialize(Archive& ar) {
  ar("type", type);
  ar("button", button);
}

AdBubbleInstance* AdBubbleBinder::FindLive(AdBubbleType type) {
  if (!Instance()) return nullptr;
  for (const Part<AdBubbleInstance>& instance : Instance()->instances_) {
    if (instance->CurrentType() == type) return instance.Get();
  }
  return nullptr;
}

// ---- in the world

void AdBubbleWorldReference::Awake() {
  scene_->SetActive(false);
  Listen(clickObject_->Clicked, [this] {
    if (AdBubbleInstance* instance = AdBubbleBinder::FindLive(type_)) instance->Tap(nullptr);
  });
}

void AdBubbleWorldReference::Update() {
  const bool isHere = AdBubbleBinder::FindLive(type_) && !ActiveDelvehold::Instance()->IsFinished();
  if (isHere == scene_->IsActive()) return;
  scene_->SetActive(isHere);
  if (isHere) landingDirector_->Play("Land");
}

static void RefuseUnknown(Archive& ar, AdBubbleType type) {
  if (type == AdBubbleType::Unknown) ar.Mistake("AdBubbleType not supported yet!");
}

void AdBubbleWorldReference::Serialize(Archive& ar) {
  ar("type", type_);
  RefuseUnknown(ar, type_);
  ar("scene", scene_);
  ar("landingDirector", landingDirector_);
  ar("clickObject", clickObject_);
}

// ---- on a screen

void MiniAdBubbleManager::Update() {
  activeButtons_.resize(adBubblesToShow_.size());
  for (size_t i = 0; i < activeButtons_.size(); ++i) {
    AdBubbleInstance* instance = AdBubbleBinder::FindLive(adBubblesToShow_[i]);
    Ref<StatefulButton>& button = activeButtons_[i];
    if (button && !instance) button->Object().Destroy();
    if (!button && instance) button = &instance->GetCustomButton(*container_);
  }
}

void MiniAdBubbleManager::Serialize(Archive& ar) {
  ar("adBubblesToShow", adBubblesToShow_);
  for (const AdBubbleType type : adBubblesToShow_) RefuseUnknown(ar, type);
  ar("container", container_);
}

}  // namespace morvane::views
