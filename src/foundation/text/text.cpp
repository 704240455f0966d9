#include "foundation/text/text.h"

#include <utility>

#include "foundation/base/log.h"

namespace morvane::foundation {

namespace {

const std::string kNoText;

}  // namespace

void ReplaceAll(std::string& text, std::string_view placeholder, std::string_view value) {
  for (size_t at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, at + value.size())) {
    text.replace(at, placeholder.size(), value);
  }
}

LocalizableTextProperty::LocalizableTextProperty(std::string english) : english_(std::move(english)) {
  const size_t hint = english_.find('|');
  if (hint == std::string::npos) return;
  key_ = english_;
  english_.resize(hint);
}

const std::string& LocalizableTextProperty::LocalizedText() const {
  const LanguageManager* languages = LanguageManager::Instance();
  if (!languages || languages->Language() == SupportedLanguages::EN) return english_;
  const std::string* translated = languages->Translate(key_.empty() ? english_ : key_, languages->Language());
  return translated ? *translated : english_;
}

const std::string& LocalizableTextProperty::GetText(SupportedLanguages language) const {
  if (language == SupportedLanguages::EN) return english_;
  const LanguageManager* languages = LanguageManager::Instance();
  const std::string* translated = languages ? languages->Translate(key_.empty() ? english_ : key_, language) : nullptr;
  return translated ? *translated : kNoText;
}

std::string LocalizableTextProperty::Filled(std::initializer_list<std::string_view> values) const {
  TextFill fill;
  fill.Set(values);
  return fill.Fill(LocalizedText());
}

void LocalizableTextProperty::Serialize(Archive& ar) {
  std::string english = key_.empty() ? english_ : key_;
  if (const std::string* word = ar.Word()) {
    english = *word;
    if (!english.empty()) ar.Words(english);
  } else if (ar.GetForm() == Archive::Form::Content) {
    return;  // fields or a list: the reader reports it
  } else {
    ar("text", english);
  }
  if (ar.Reading()) *this = LocalizableTextProperty(std::move(english));
}

bool TextFill::Set(std::initializer_list<std::string_view> values) {
  bool isNew = count_ != values.size();
  count_ = 0;
  for (const std::string_view value : values) {
    if (count_ == values_.size()) break;
    std::string& kept = values_[count_++];
    if (kept == value) continue;
    kept = value;
    isNew = true;
  }
  return isNew;
}

bool TextFill::Set(int32_t value) { return Set({std::to_string(value)}); }
bool TextFill::Set(int32_t value1, int32_t value2) { return Set({std::to_string(value1), std::to_string(value2)}); }

std::string TextFill::Fill(std::string text) const {
  constexpr std::string_view kPlaceholders[] = {"##1##", "##2##", "##3##", "##4##"};
  for (size_t i = 0; i < count_; ++i) ReplaceAll(text, kPlaceholders[i], values_[i]);
  return text;
}

std::string LocaTextFillManager::GetValue(std::string_view key) const {
  if (key.empty()) return {};
  if (const auto text = texts_.find(key); text != texts_.end()) return text->second;
  if (const auto supplier = suppliers_.find(key); supplier != suppliers_.end()) return supplier->second();
  LogPlain(LogSeverity::Warning, "[LocaTextFillManager] Missing Key: " + std::string(key));
  return {};
}

}  // namespace morvane::foundation
