#pragma once
// One line of numbers: what it is, how much, and perhaps what it becomes or how it compares.
#include "engine/widgets/image.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

class StatRow final : public Component {
 public:
  void Show(PictureRef image, const std::string& name, const std::string& value);
  void ShowNext(const std::string& value);
  void ShowChange(const std::string& from, const std::string& to);  // its picture and name are authored
  void SetColor(Color color) { valueText_->color = color; }

  // How it compares, and by how much.
  enum class State { None, Good, Even, Bad };
  void SetState(State state, const std::string& difference = "");
  void Serialize(Archive& ar) override;

 private:
  Part<Image> image_;
  Part<LocalizableText> nameText_, valueText_, nextText_;
  Part<LocalizableText> good_, even_, bad_;
};

}  // namespace morvane::views
