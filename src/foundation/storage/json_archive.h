#pragma once
// The JSON that the server reads and writes. Keys stand in the order of the field list; a type whose JSON differs from
// its record gives `SerializeJson`. Enums and points in time (unix seconds) are numbers, 64-bit integers are objects:
// {"h":0,"l":5,"u":1} holds the upper and the lower half and whether the value was unsigned.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

class JsonWriter final : public Archive {
 public:
  JsonWriter() : Archive(Form::Json, false) {}

  std::string text;

 private:
  using Archive::Value;
  void Begin(const char* name);
  void Text(std::string_view v);
  template <class T>
  void Number(const char* name, T v);
  void Value(const char* name, bool&) override;
  void Value(const char* name, uint8_t&) override;
  void Value(const char* name, int32_t&) override;
  void Value(const char* name, int64_t&) override;
  void Value(const char* name, uint64_t&) override;
  void Value(const char* name, float&) override;
  void Value(const char* name, double&) override;
  void Value(const char* name, std::string&) override;
  void Value(const char* name, std::optional<std::string>&) override;  // an absent text is written as an empty one
  void Value(const char* name, DateTime&) override;
  void Enum(const char* name, int32_t&, EnumNames) override;
  void Reference(const char*, const Asset*&, TypeId) override {}  // the server knows no assets
  void TemplateReference(const char*, const Asset*&, TypeId) override {}
  bool Open(const char* name) override;
  void Close() override { text += '}'; }
  bool OpenList(const char* name, int32_t& count, Elements) override;
  void CloseList() override { text += ']'; }
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;
};

// Ignores keys that nobody asks for and leaves what is missing or null as it was. A value of the wrong type fails.
class JsonReader final : public Archive {
 public:
  explicit JsonReader(std::string_view text);
  ~JsonReader() override;

 private:
  struct Tree;
  using Archive::Value;
  template <class T, class Read>
  void Get(const char* name, T& v, Read read);
  void Value(const char* name, bool&) override;
  void Value(const char* name, uint8_t&) override;
  void Value(const char* name, int32_t&) override;
  void Value(const char* name, int64_t&) override;
  void Value(const char* name, uint64_t&) override;
  void Value(const char* name, float&) override;
  void Value(const char* name, double&) override;
  void Value(const char* name, std::string&) override;
  void Value(const char* name, std::optional<std::string>&) override;
  void Value(const char* name, DateTime&) override;
  void Enum(const char* name, int32_t&, EnumNames) override;
  void Reference(const char*, const Asset*&, TypeId) override {}
  void TemplateReference(const char*, const Asset*&, TypeId) override {}
  bool Open(const char* name) override;
  void Close() override;
  bool OpenList(const char* name, int32_t& count, Elements) override;
  void CloseList() override { Close(); }
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;

  std::unique_ptr<Tree> tree_;
};

// None when a number is none (NaN) or infinite, which JSON cannot say.
template <class T>
[[nodiscard]] std::optional<std::string> ToJson(const T& value) {
  JsonWriter writer;
  writer(nullptr, const_cast<T&>(value));  // a writer changes nothing
  if (!writer.Ok()) return {};
  return std::move(writer.text);
}

// False when the text is no JSON, or not of this type; `value` may then be half read.
template <class T>
[[nodiscard]] bool FromJson(std::string_view text, T& value) {
  JsonReader reader(text);
  reader(nullptr, value);
  return reader.Ok();
}

}  // namespace morvane::foundation
