#include "views/common/encounter_preview.h"

#include <cmath>

#include "engine/templates.h"

namespace morvane::views {

// ---- one wave

void SingleWaveDisplay::OnShow(const EncounterFormation& wave, const std::string& header,
                               const std::vector<HeroStateData>* states) {
  headerText_->SetText(header);
  for (const HeroConfigAndDb& enemy : wave) {
    if (!enemy.config) continue;  // its slot stays empty in the battle
    HeroCard& card = PooledObjectManager::Instance()->GetTypedObject(heroCardTemplate_, *container_);
    card.OnShow(std::make_shared<HeroData>(enemy.CreateHeroData()));
    if (states) card.SetHealthState(*states);
    heroCards_.push_back(&card);
  }
}

void SingleWaveDisplay::OnHide() {
  for (const Ref<HeroCard>& card : heroCards_) {
    if (!card) continue;
    card->OnHide();
    card->Release();
  }
  heroCards_.clear();
}

void SingleWaveDisplay::Serialize(Archive& ar) {
  ar("headerText", headerText_);
  ar("heroCardTemplate", heroCardTemplate_);
  ar("container", container_);
}

// ---- all waves

static constexpr float kPageWidth = 540;
static constexpr float kTurnSpeed = 12;

void MultiWaveDisplay::Awake() {
  nextClicked_ = next_->Clicked.Connect([this] { Turn(1); });
  prevClicked_ = prev_->Clicked.Connect([this] { Turn(-1); });
}

void MultiWaveDisplay::OnShow(const Waves& waves, const std::vector<HeroStateData>* states) {
  OnHide();
  const std::string count = std::to_string(waves.size());
  for (const EncounterFormation& wave : waves) {
    const std::string number = std::to_string(waveDisplays_.size() + 1);
    SingleWaveDisplay& page = Templates::Instance()->Copy(waveDisplayTemplate_, *container_);
    page.OnShow(wave, headerLocaText_.Filled({number, count}), states);
    waveDisplays_.push_back(&page);
  }
  page_ = 0;
  position_ = 0;
  Turn(0);
}

void MultiWaveDisplay::OnHide() {
  for (const Ref<SingleWaveDisplay>& page : waveDisplays_) {
    page->OnHide();
    page->Object().Destroy();
  }
  waveDisplays_.clear();
}

void MultiWaveDisplay::Turn(int pages) {
  const int last = static_cast<int>(waveDisplays_.size()) - 1;
  page_ = std::clamp(page_ + pages, 0, std::max(0, last));
  for (StatefulButton* button : {prev_.Get(), next_.Get()}) button->Object().SetActive(last > 0);
  prev_->SetState(page_ > 0);
  next_->SetState(page_ < last);
}

void MultiWaveDisplay::OnDragEnd(const Pointer& pointer) {
  const glm::vec2 way = pointer.position - pointer.start;
  if (std::abs(way.x) > std::abs(way.y)) Turn(way.x < 0 ? 1 : -1);
}

// The pages lie side by side, and all but the present one have faded away.
void MultiWaveDisplay::Update() {
  position_ += (static_cast<float>(page_) - position_) * std::min(1.f, kTurnSpeed * FrameTime());
  for (size_t i = 0; i < waveDisplays_.size(); ++i) {
    const float away = static_cast<float>(i) - position_;
    Motion& motion = waveDisplays_[i]->Object().motion;
    motion.offset.x = away * kPageWidth;
    motion.opacity = std::max(0.f, 1 - std::abs(away));
  }
}

void MultiWaveDisplay::Serialize(Archive& ar) {
  ar("headerLocaText", headerLocaText_);
  ar("waveDisplayTemplate", waveDisplayTemplate_);
  ar("container", container_);
  ar("next", next_);
  ar("prev", prev_);
}

// ---- the screen

void BattleInfoScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(fightBtn_->Clicked, [this] { Close(BattleInfoResult::Attack); });
    Listen(bribeBtn_->Clicked, [this] { Close(BattleInfoResult::Bribe); });
  }
  bribeBtn_->Object().SetActive(config.showBribe);
  encounterName_->SetText(config.encounterName);
  multiWaveDisplay_->OnShow(config.waves);
}

void BattleInfoScreen::OnHide(bool) { multiWaveDisplay_->OnHide(); }

void BattleInfoScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("multiWaveDisplay", multiWaveDisplay_);
  ar("encounterName", encounterName_);
  ar("fightBtn", fightBtn_);
  ar("bribeBtn", bribeBtn_);
}

}  // namespace morvane::views
