#include "views/dungeon/world/dungeon_finished_fx.h"

#include "engine/animation/animator.h"
#include "foundation/text/number_format.h"
#include "ui/sound/audio_manager.h"

namespace morvane::views {

void DungeonFinishedFx::OnPooledInit() {
  FullScreenFX::OnPooledInit();
  AudioManager* audio = AudioManager::Instance();
  if (audio && audio_.clip) audio->PlayMusicOneShot(audio_);
  event_ = Object().Get<Animator>()->Event.Connect([this](const std::string& event) {
    if (event == "newMultiplier") ShowBonus(newBonus_, newMultiplierColor_);
  });
}

void DungeonFinishedFx::Show(const std::string& dungeon, double oldBonus, double newBonus, bool isOfUse) {
  dungeonName_->SetText(dungeon);
  bonus_->SetActive(isOfUse);
  newBonus_ = newBonus;
  ShowBonus(oldBonus, Color());
}

void DungeonFinishedFx::ShowBonus(double bonus, Color color) {
  multiplier_->SetText(ToFormattedString(bonus * 100));
  multiplier_->color = color;
}

void DungeonFinishedFx::Serialize(Archive& ar) {
  FullScreenFX::Serialize(ar);
  ar("dungeonName", dungeonName_);
  ar("multiplier", multiplier_);
  ar("bonus", bonus_);
  ar("audio", audio_);
  ar("newMultiplierColor", newMultiplierColor_);
}

}  // namespace morvane::views
