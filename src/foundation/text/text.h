#pragma once
// Texts for the player. Designers write them in English where they are used; `content/texts/` says them in other
// languages. The code fills "##1##" to "##4##".
#include <array>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/text/language.h"

namespace morvane::foundation {

void ReplaceAll(std::string& text, std::string_view placeholder, std::string_view value);

class LocalizableTextProperty {
 public:
  LocalizableTextProperty() = default;
  explicit LocalizableTextProperty(std::string english);

  // In the player's language; English where a translation is missing.
  const std::string& LocalizedText() const;
  const std::string& GetText(SupportedLanguages language) const;  // "" where it is missing
  // The text with these in place of "##1##" to "##4##".
  std::string Filled(std::initializer_list<std::string_view> values) const;
  bool Empty() const { return english_.empty(); }
  void Serialize(Archive& ar);

 private:
  std::string english_;
  std::string key_;  // with the hint that nobody sees: "Close|near"; empty without one
};

// A text that several assets share.
struct LocalizableTextPropertyAsset final : Asset {
  LocalizableTextProperty text;
  const std::string& Text() const { return text.LocalizedText(); }
  void Serialize(Archive& ar) override { ar.Main("text", text); }
};

// The values that stand for "##1##" to "##4##". Whoever shows a text keeps them for the day the language changes.
class TextFill {
 public:
  // False when nothing changed, so that there is nothing to draw anew.
  bool Set(std::initializer_list<std::string_view> values);
  bool Set(int32_t value);
  bool Set(int32_t value1, int32_t value2);
  // One after the other: a value that holds "##2##" is filled again. What has no value stays.
  std::string Fill(std::string text) const;

 private:
  std::array<std::string, 4> values_;
  size_t count_ = 0;
};

// Texts by name, for fields that only know the name: fixed ones, and some that are made when they are asked for.
class LocaTextFillManager : public One<LocaTextFillManager> {
 public:
  std::string GetValue(std::string_view key) const;  // a missing key is logged and gives ""
  void Add(const std::string& key, std::function<std::string()> supplier) { suppliers_[key] = std::move(supplier); }
  void Remove(const std::string& key) { suppliers_.erase(key); }
  void AddToCache(const std::string& key, std::string text) { texts_[key] = std::move(text); }
  void RemoveFromCache(const std::string& key) { texts_.erase(key); }

 private:
  std::map<std::string, std::function<std::string()>, std::less<>> suppliers_;
  std::map<std::string, std::string, std::less<>> texts_;
};

}  // namespace morvane::foundation
