#include "ui/controls/localizable_text.h"

#include "engine/scene/scene_object.h"
#include "foundation/browser.h"
#include "foundation/text/language.h"
#include "foundation/text/number_format.h"

namespace morvane::ui {

void LocalizableText::Awake() {
  Label::Awake();
  if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { Render(); });
  Render();
}

void LocalizableText::SetText(std::string_view value1) {
  if (fill_.Set({value1})) Render();
}
void LocalizableText::SetText(std::string_view value1, std::string_view value2) {
  if (fill_.Set({value1, value2})) Render();
}
void LocalizableText::SetText(std::string_view value1, std::string_view value2, std::string_view value3) {
  if (fill_.Set({value1, value2, value3})) Render();
}
void LocalizableText::SetText(std::string_view value1, std::string_view value2, std::string_view value3,
                              std::string_view value4) {
  if (fill_.Set({value1, value2, value3, value4})) Render();
}
void LocalizableText::SetText(int32_t value) {
  if (fill_.Set(value)) Render();
}
void LocalizableText::SetText(int32_t value1, int32_t value2) {
  if (fill_.Set(value1, value2)) Render();
}

void LocalizableText::SetWords(const std::string& text) {
  otherWords_ = text;
  Render();
}

void LocalizableText::Render() { Label::SetText(fill_.Fill(otherWords_ ? *otherWords_ : words_.LocalizedText())); }

bool LocalizableText::TakesFingers() const { return Text().find("<link=") != std::string::npos; }

void LocalizableText::OnClick(const Pointer& pointer) {
  const std::string link = LinkAt(pointer.position);
  if (link.empty() || pointer.isSecondClick) return;  // it may have moved to where the player clicks something else
  if (LinkClicked.Empty()) {
    Browser::Instance()->Open(link);
  } else {
    LinkClicked(link);
  }
}

void LocalizableText::Serialize(Archive& ar) {
  Label::Serialize(ar);
  ar.Main("text", words_);
}

// ---- numbers

void DoubleLocalizableText::SetFormatting(bool showDecimals, bool showTrailingZeroes) {
  showDecimals_ = showDecimals;
  showTrailingZeroes_ = showTrailingZeroes;
}

void DoubleLocalizableText::SetValue(double value, bool eased) {
  easing_.reset();
  if (eased && easingSpeedSeconds_ > 0) easing_.emplace(value_, value, easingSpeedSeconds_, easingType_);
  Show(easing_ ? value_ : value);
  value_ = value;
}

void DoubleLocalizableText::Update() {
  if (!easing_) return;
  easing_->Increase(FrameTime());
  Show(easing_->Current());
  if (easing_->EndReached()) easing_.reset();
}

void DoubleLocalizableText::Show(double value) {
  if (auto* text = Object().Get<LocalizableText>()) {
    text->SetText(ToFormattedString(value, showDecimals_, showTrailingZeroes_));
  }
}

void DoubleLocalizableText::Serialize(Archive& ar) {
  ar("easingSpeedSeconds", easingSpeedSeconds_);
  ar("easingType", easingType_);
  ar("showDecimals", showDecimals_);
  ar("showTrailingZeroes", showTrailingZeroes_);
}

// ---- texts by name

void LocaTextFiller::Start() {
  const LocaTextFillManager* texts = LocaTextFillManager::Instance();
  auto* text = Object().Get<LocalizableText>();
  if (texts && text) text->SetText(texts->GetValue(key1_), texts->GetValue(key2_), texts->GetValue(key3_));
}

void LocaTextFiller::Serialize(Archive& ar) {
  ar("key1", key1_);
  ar("key2", key2_);
  ar("key3", key3_);
}

}  // namespace morvane::ui
