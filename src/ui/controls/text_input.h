#pragma once
// One line to type in, in small letters as they stand on the keys. A tap begins the edit; the return key or a tap
// elsewhere ends it.
#include "engine/widgets/label.h"
#include "engine/widgets/selectable.h"
#include "foundation/base/signal.h"
#include "foundation/content/part.h"

namespace morvane::ui {

class TextInput final : public Selectable {
 public:
  Signal<> EndEdit;
  const std::string& Text() const { return text_; }

  void Serialize(Archive& ar) override;

 private:
  void OnClicked() override { SetEditing(true); }
  void Update() override;
  void SetEditing(bool isEditing);

  Part<Label> label_;
  Part<SceneObject> placeholder_, caret_;
  std::string text_;
  bool isEditing_ = false;
};

}  // namespace morvane::ui
