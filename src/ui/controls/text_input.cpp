#include "ui/controls/text_input.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

namespace morvane::ui {

static constexpr Key kBackspaceKey = 8, kReturnKey = 13;

void TextInput::Update() {
  Selectable::Update();
  if (!isEditing_) return;
  const Input& input = *Input::Instance();
  for (char letter = ' '; letter <= '~'; ++letter) {
    if (input.WasPressed(letter)) text_ += letter;
  }
  if (input.WasPressed(kBackspaceKey) && !text_.empty()) text_.pop_back();
  label_->SetText(text_);
  const bool isPressedElsewhere = !IsHeld() && std::ranges::count(input.Touches(), Touch::Phase::Began, &Touch::phase);
  if (!input.WasPressed(kReturnKey) && !isPressedElsewhere) return;
  SetEditing(false);
  EndEdit();
}

void TextInput::SetEditing(bool isEditing) {
  isEditing_ = isEditing;
  caret_->SetActive(isEditing);
  placeholder_->SetActive(!isEditing && text_.empty());
}

void TextInput::Serialize(Archive& ar) {
  Selectable::Serialize(ar);
  ar("label", label_);
  ar("placeholder", placeholder_);
  ar("caret", caret_);
}

}  // namespace morvane::ui
