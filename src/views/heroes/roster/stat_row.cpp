#include "views/heroes/roster/stat_row.h"

#include "engine/scene/scene_object.h"

namespace morvane::views {

void StatRow::Show(PictureRef image, const std::string& name, const std::string& value) {
  image_->sprite = image;
  if (nameText_) nameText_->SetText(name);
  valueText_->SetText(value);
  SetState(State::None);
}

void StatRow::ShowNext(const std::string& value) {
  nextText_->SetText(value);
  nextText_->Object().Parent()->SetActive(value != valueText_->Text());  // with its arrow
}

void StatRow::ShowChange(const std::string& from, const std::string& to) {
  valueText_->SetText(from);
  ShowNext(to);
}

void StatRow::SetState(State state, const std::string& difference) {
  const auto show = [&](const Part<LocalizableText>& mark, State its) {
    if (!mark) return;
    mark->Object().SetActive(state == its);
    mark->SetText(difference);
  };
  show(good_, State::Good);
  show(even_, State::Even);
  show(bad_, State::Bad);
}

void StatRow::Serialize(Archive& ar) {
  ar("image", image_);
  ar.Optional("nameText", nameText_);
  ar("valueText", valueText_);
  ar.Optional("nextText", nextText_);
  ar.Optional("good", good_);
  ar.Optional("even", even_);
  ar.Optional("bad", bad_);
}

}  // namespace morvane::views
