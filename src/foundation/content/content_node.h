#pragma once
// A content file as a tree that knows where everything was written. What `content.md` calls "kind name: value" is a
// node with a key; `Kind()` and `Name()` are its two halves.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

class Problems;

struct ContentNode {
  enum class Form : uint8_t { Word, List, Fields };

  Form form = Form::Word;
  bool quoted = false;    // a word in quotes may be empty
  uint8_t inherited = 0;  // how many bases away it was written; 0: here
  int32_t line = 0;       // where its key stands
  std::string_view file;  // "heroes/drummer.yaml"; the store keeps the name
  std::string key;        // "costFn" or "Expo costFn". Among fields, an empty key holds a value that stands alone
  std::string word;
  std::vector<ContentNode> children;

  uint32_t nameAt = 0;  // where in the key its name begins

  bool IsWord() const { return form == Form::Word; }
  bool IsList() const { return form == Form::List; }
  bool IsFields() const { return form == Form::Fields; }

  // The two halves of "Expo costFn"; the first may be empty.
  std::string_view Kind() const { return std::string_view(key).substr(0, nameAt ? nameAt - 1 : 0); }
  std::string_view Name() const { return std::string_view(key).substr(nameAt); }
  const ContentNode* Find(std::string_view name) const;

  void SetKey(std::string text);
  void AddField(std::string key, std::string word);
};

// A number as it is written; a time span such as "2h 30m" counts in seconds.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

// An element of a list where several kinds fit: "- kind", "- kind name", "- kind: value" or "- kind name: value".
struct ContentItem {
  std::string_view kind;
  std::string_view name;               // may be empty
  const ContentNode* value = nullptr;  // may be missing
};
// None when the element has several fields.
std::optional<ContentItem> ItemOf(const ContentNode& element);

// Reads a file. What is wrong with it as a text is reported; none when nothing can be made of it.
std::optional<ContentNode> ParseContent(std::string_view file, std::string_view text, Problems& problems);

// `node` starts from `base`: fields are replaced one by one, lists and pairs with levels as a whole.
ContentNode StartFrom(const ContentNode& base, const ContentNode& node);
// "HeroConfig" is a class, "hero_config" an asset.
bool IsClassName(std::string_view name);
// Whether these are pairs of levels and values, {10: 1.5, 25: 2}, and so a list.
bool HoldsLevels(const ContentNode& node);

}  // namespace morvane::foundation
