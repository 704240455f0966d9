/*
 * Shows the enemies of a battle before it is fought. BattleInfoScreen hands its waves to
 * MultiWaveDisplay, which makes a page for each, and the page fills itself with pooled hero cards.
 * Turn changes page_ at once, while Update lets position_ glide after it.
 */
#include "views/common/cards/encounter_preview.h"

#include <cmath>

namespace morvane::views {

// ---- one wave

void SingleWaveDisplay::OnShow(const EncounterFormation& wave, const std::string& header,
                               const std::vector<HeroStateData>* states) {
  headerText_->SetText(header);
  for (const HeroConfigAndDb& enemy : wave) {
    if (!enemy.config) continue;  // its slot stays empty in the battle
    HeroCard& card = PooledObjectManager::Instance()->GetTypedObject(heroCardTemplate_, *container_);
    card.OnShow(std::make_shared<HeroData>(enemy.CreateHeroData(*Random::Instance())));
    // After OnShow, since the card looks up its health by the id of the hero given there.
    if (states) card.SetHealthState(*states);
    heroCards_.push_back(&card);
  }
}

void SingleWaveDisplay::OnHide() {
  for (const Ref<HeroCard>& card : heroCards_) {
    if (!card) continue;
    // OnHide ends the card's click connection before Release gives it back to the pool.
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
  Listen(next_->Clicked, [this] { Turn(1); });
  Listen(prev_->Clicked, [this] { Turn(-1); });
}

void MultiWaveDisplay::OnShow(const Waves& waves, const std::vector<HeroStateData>* states) {
  // Old pages go first, because a new page takes its number from the count of those present.
  OnHide();
  const std::string count = std::to_string(waves.size());
  for (const EncounterFormation& wave : waves) {
    const std::string number = std::to_string(waveDisplays_.All().size() + 1);
    waveDisplays_.Add(waveDisplayTemplate_, *container_).OnShow(wave, headerLocaText_.Filled({number, count}), states);
  }
  page_ = 0;
  position_ = 0;
  Turn(0);
}

void MultiWaveDisplay::OnHide() {
  for (const Ref<SingleWaveDisplay>& page : waveDisplays_.All()) page->OnHide();
  waveDisplays_.Clear();
}

void MultiWaveDisplay::Turn(int pages) {
  const int last = static_cast<int>(waveDisplays_.All().size()) - 1;
  // Without waves last is -1, and max keeps the bounds in order, as clamp needs. Of three pages, a
  // turn beyond page 2 stays there.
  page_ = std::clamp(page_ + pages, 0, std::max(0, last));
  for (StatefulButton* button : {prev_.Get(), next_.Get()}) button->Object().SetActive(last > 0);
  prev_->SetState(page_ > 0);
  next_->SetState(page_ < last);
}

void MultiWaveDisplay::OnDragEnd(const Pointer& pointer) {
  const glm::vec2 way = pointer.position - pointer.start;
  // A drag to the left has a negative x and leads to the next page; a mostly upright one turns
  // nothing.
  if (std::abs(way.x) > std::abs(way.y)) Turn(way.x < 0 ? 1 : -1);
}

// The pages lie side by side, and all but the present one have faded away.
void MultiWaveDisplay::Update() {
  // The cap keeps a slow frame from overshooting: 0.1 s would give a factor of 1.2.
  position_ += (static_cast<float>(page_) - position_) * std::min(1.f, kTurnSpeed * FrameTime());
  float away = -position_;
  for (const Ref<SingleWaveDisplay>& page : waveDisplays_.All()) {
    // At position 0.25 the first page stands at -135 with opacity 0.75, the second at 405 with
    // 0.25.
    Motion& motion = page->Object().motion;
    motion.offset.x = away * kPageWidth;
    motion.opacity = std::max(0.f, 1 - std::abs(away));
    ++away;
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
  // Once is enough, as connecting at every opening would add a second answer to one click.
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
