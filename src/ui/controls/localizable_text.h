#pragma once
// Words for the player: authored in English, shown in the player's language, filled with what the code gives them.
//
//   value levelText: "Level ##1##"          levelText->SetText(12);
//
// Links in a text open in the browser, unless somebody listens to `LinkClicked`: then they may be any words.
#include <optional>
#include <string>
#include <string_view>

#include "engine/input/pointer_listener.h"
#include "engine/widgets/label.h"
#include "foundation/base/signal.h"
#include "foundation/flow/easing.h"
#include "foundation/text/text.h"

namespace morvane::ui {

class LocalizableText final : public Label, public PointerListener {
 public:
  LocalizableText() { fill_.Set({"", "", "", ""}); }

  // The values stay when the language changes. Until there are some, their places are empty.
  void SetText(std::string_view value1);
  void SetText(std::string_view value1, std::string_view value2);
  void SetText(std::string_view value1, std::string_view value2, std::string_view value3);
  void SetText(std::string_view value1, std::string_view value2, std::string_view value3, std::string_view value4);
  void SetText(int32_t value);
  void SetText(int32_t value1, int32_t value2);
  // Other words than those of the template; they stay as they are when the language changes.
  void SetWords(const std::string& text);

  Signal<const std::string&> LinkClicked;

  void OnClick(const Pointer& pointer) override;
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  bool TakesFingers() const override;
  void Render();

  LocalizableTextProperty words_;
  std::optional<std::string> otherWords_;
  TextFill fill_;
};

// A number that glides to its new value. May be put on any text.
class DoubleLocalizableText final : public Component {
 public:
  void SetFormatting(bool showDecimals, bool showTrailingZeroes);
  void SetValue(double value, bool eased);

  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void Show(double value);

  float easingSpeedSeconds_ = 0.25f;
  SplineEasing easingType_ = SplineEasing::SineOut;
  bool showDecimals_ = true;
  bool showTrailingZeroes_ = true;
  double value_ = 0;
  std::optional<DoubleEasing> easing_;
};

// Fills a text with others that are only known by name, when it is first shown. See `LocaTextFillManager`.
class LocaTextFiller final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  std::string key1_, key2_, key3_;
};

}  // namespace morvane::ui
