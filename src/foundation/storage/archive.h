#pragma once
// One field list for each type: its `Serialize` names every field once, and each form (the stored record, the JSON for
// the server, the content file) is a reader or writer behind `Archive`.
//
//   void HeroData::Serialize(Archive& ar) {
//     const int version = ar.Version(3, "HeroData");
//     ar("id", instanceId);
//     if (version >= 2) ar("gear", gear);
//   }
#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "foundation/base/color.h"
#include "foundation/content/asset.h"
#include "foundation/content/part.h"
#include "foundation/time/date_time.h"

namespace morvane::foundation {

class Archive;

template <class T>
concept Record = requires(T& t, Archive& ar) {
  t.Serialize(ar);
};
// A record whose JSON has other keys or another order gives a second list, `SerializeJson`.
template <class T>
concept JsonRecord = requires(T& t, Archive& ar) {
  t.SerializeJson(ar);
};

// An enum that is authored by name declares `EnumNames NamesOf(TheEnum)` beside itself.
struct EnumNames {
  const char* const* names = nullptr;
  int count = 0;
  const int32_t* values = nullptr;  // of each name; without them they count from 0

  int32_t ValueAt(int i) const { return values ? values[i] : i; }
  std::string_view NameOf(int32_t value) const;  // "" for a number outside the enum
  std::optional<int32_t> Find(std::string_view name) const;
};
template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T t) {
  { NamesOf(t) } -> std::same_as<EnumNames>;
};
template <size_t N>
constexpr EnumNames MakeNames(const char* const (&names)[N]) {
  return {names, static_cast<int>(N)};
}
template <size_t N>
constexpr EnumNames MakeNames(const char* const (&names)[N], const int32_t (&values)[N]) {
  return {names, static_cast<int>(N), values};
}
template <NamedEnum T>
std::string_view NameOf(T value) {
  return NamesOf(value).NameOf(static_cast<int32_t>(value));
}

// The table of the classes that may stand where a `Base` is asked for: `Kinds KindsOf(const Base*)` beside the base.
struct Kind {
  const char* name;
  const std::type_info* type;
  void* (*make)();
  const char* id = nullptr;  // what stored records call the class; its name when there is none

  std::string_view Id() const { return id ? id : name; }
};
struct Kinds {
  const Kind* first = nullptr;
  int count = 0;

  const Kind* begin() const { return first; }
  const Kind* end() const { return first + count; }
  // Null when there is none.
  const Kind* Find(const std::type_info* type) const;
  const Kind* Find(std::string_view id) const;
};
template <class Base, class T>
constexpr Kind KindOf(const char* name, const char* id = nullptr) {
  return {name, &typeid(T), [] { return static_cast<void*>(static_cast<Base*>(new T)); }, id};
}
template <size_t N>
constexpr Kinds MakeKinds(const Kind (&kinds)[N]) {
  return {kinds, static_cast<int>(N)};
}

// What a list holds, as far as a reader of content must know it beforehand: `heroes/` is every fitting asset of that
// folder, and a list of parts is whatever stands inside the part of its name.
struct Elements {
  enum class Of : uint8_t { Values, Assets, Parts };
  Of of = Of::Values;
  TypeId type = nullptr;
};
template <class T>
inline constexpr Elements kElementsOf = {};
template <class T>
inline constexpr Elements kElementsOf<AssetRef<T>> = {Elements::Of::Assets, TypeIdOf<T>()};
template <class T>
inline constexpr Elements kElementsOf<Part<T>> = {Elements::Of::Parts, TypeIdOf<T>()};

class Archive {
 public:
  enum class Form : uint8_t { Binary, Json, Content };

  virtual ~Archive() = default;
  Archive(const Archive&) = delete;
  Archive& operator=(const Archive&) = delete;

  bool Reading() const { return reading_; }
  Form GetForm() const { return form_; }
  bool IsJson() const { return form_ == Form::Json; }
  // False for good once a binary reader met something that does not fit.
  bool Ok() const { return ok_; }
  void Fail(std::string why = {});
  const std::string& Failure() const { return failure_; }  // may be empty

  // Begins a stored record. A reader answers the stored version, or 0 when it is not between `oldest` and `newest`:
  // then it logs "Unknown data blob version: " under `logName` (if there is one) and has failed. Other forms know no
  // versions.
  virtual int32_t Version(int32_t newest, const char* /*logName*/ = nullptr, int32_t /*oldest*/ = 1) { return newest; }
  // For values that the server sends, of which there is only version 1. Another one is not logged but reported by
  // `Failure`.
  void OnlyVersion(const char* typeName);

  void operator()(const char* name, bool& v) { Value(name, v); }
  void operator()(const char* name, uint8_t& v) { Value(name, v); }
  void operator()(const char* name, int32_t& v) { Value(name, v); }
  void operator()(const char* name, int64_t& v) { Value(name, v); }
  void operator()(const char* name, uint64_t& v) { Value(name, v); }
  void operator()(const char* name, float& v) { Value(name, v); }
  void operator()(const char* name, double& v) { Value(name, v); }
  void operator()(const char* name, std::string& v) { Value(name, v); }
  // Where an absent text and an empty one differ.
  void operator()(const char* name, std::optional<std::string>& v) { Value(name, v); }
  void operator()(const char* name, DateTime& v) { Value(name, v); }
  void operator()(const char* name, Color& v) { Value(name, v); }

  template <class T>
  requires std::is_enum_v<T>
  void operator()(const char* name, T& v) {
    auto number = static_cast<int32_t>(v);
    EnumNames names;
    if constexpr (NamedEnum<T>) names = NamesOf(v);
    Enum(name, number, names);
    if (reading_) v = static_cast<T>(number);
  }

  template <Record T>
  void operator()(const char* name, T& v) {
    if (!Open(name)) return;
    Fields(v);
    Close();
  }

  template <class T>
  void operator()(const char* name, std::vector<T>& list) {
    if (!reading_) {
      return WriteList(name, list.data(), list.size(), sizeof(T),
                       [](Archive& ar, void* item) { ar(nullptr, *static_cast<T*>(item)); });
    }
    std::vector<T> read;  // a list that breaks off leaves the old one as it was
    const bool whole = ReadList(name, kElementsOf<T>, &read, [](Archive& ar, void* to) {
      ar(nullptr, static_cast<std::vector<T>*>(to)->emplace_back());
    });
    if constexpr (kElementsOf<T>.of == Elements::Of::Assets) {
      if (form_ == Form::Content) std::erase(read, T());  // without the gaps that mistakes leave
    }
    if (whole) list.swap(read);
  }
  void operator()(const char* name, std::vector<bool>&) = delete;

  template <class T, size_t N>
  void operator()(const char* name, std::array<T, N>& items) {  // stored records hold no count
    auto count = static_cast<int32_t>(N);
    const bool isList = form_ != Form::Binary;
    if (isList && !OpenList(name, count, kElementsOf<T>)) return;
    if (count > static_cast<int32_t>(N)) Mistake("at most " + std::to_string(N) + " values are expected");
    for (size_t i = 0; i < N && static_cast<int32_t>(i) < count; ++i) (*this)(nullptr, items[i]);
    if (isList) CloseList();
  }

  template <Record T>
  void operator()(const char* name, std::shared_ptr<T>& item) {
    if (reading_) item = std::make_shared<T>();
    (*this)(name, *item);
  }

  // One of several kinds, see `Kinds`. Reading leaves it empty when its kind is unknown.
  template <class Base>
  void operator()(const char* name, std::unique_ptr<Base>& item) {
    if (!Open(name)) return;
    const Kinds kinds = KindsOf(static_cast<const Base*>(nullptr));
    const Kind* kind = PickKind(kinds, reading_ || !item ? nullptr : &typeid(*item));
    if (reading_ && ok_) item.reset(kind ? static_cast<Base*>(kind->make()) : nullptr);
    if (kind && item) Fields(*item);
    Close();
  }

  template <class T>
  void operator()(const char* name, AssetRef<T>& ref) {
    Reference(name, ref.asset_, TypeIdOf<T>());
  }
  template <class T>
  void operator()(const char* name, TemplateRef<T>& ref) {
    TemplateReference(name, ref.template_, TypeIdOf<T>());
  }
  template <class T>
  void operator()(const char* name, Part<T>& part) {
    Wire(name, part.link_, TypeIdOf<T>());
  }

  // These only matter in content files: the main field takes a value that stands alone, an id is the file's name unless
  // something else is written, an optional part or reference may be missing.
  template <class T>
  void Main(const char* name, T& v) {
    Mark(name, Meaning::Main);
    (*this)(name, v);
  }
  template <class T>
  void Id(const char* name, T& id) {
    Mark(name, Meaning::Id);
    (*this)(name, id);
  }
  template <class T>
  void Optional(const char* name, T& v) {
    Mark(name, Meaning::Optional);
    (*this)(name, v);
  }

  // False while the content reader looks for the parts of a record that is not written. All fields keep their values
  // then; only a `Serialize` that clears a list by itself has to ask.
  virtual bool IsWritten() const { return true; }
  // For types with a written form of their own, such as time spans and curves. Content reader only: the text when the
  // record is written as one word, and the kind that stands before its name ("Expo costFn: ..."). Null otherwise.
  virtual const std::string* Word() { return nullptr; }
  virtual const std::string* KindWord() { return nullptr; }
  // The record as it is written, whole or without the fields that were asked for. Whoever takes it reports what does
  // not fit: the reader counts all of it as read.
  virtual const ContentNode* Written() { return nullptr; }
  virtual std::vector<const ContentNode*> OtherFields() { return {}; }
  // Reports that what is written here does not fit, at its line.
  virtual void Mistake(const std::string& /*what*/) {}
  // English words that the player reads; the content check compares them with the translations.
  virtual void Words(const std::string& /*english*/) {}

 protected:
  enum class Meaning : uint8_t { Plain, Main, Id, Optional };

  Archive(Form form, bool reading) : reading_(reading), form_(form) {}

  virtual void Value(const char* name, bool&) = 0;
  virtual void Value(const char* name, uint8_t&) = 0;
  virtual void Value(const char* name, int32_t&) = 0;
  virtual void Value(const char* name, int64_t&) = 0;
  virtual void Value(const char* name, uint64_t&) = 0;
  virtual void Value(const char* name, float&) = 0;
  virtual void Value(const char* name, double&) = 0;
  virtual void Value(const char* name, std::string&) = 0;
  virtual void Value(const char* name, std::optional<std::string>&) = 0;
  virtual void Value(const char* name, DateTime&) = 0;
  virtual void Value(const char* name, Color& v);
  virtual void Enum(const char* name, int32_t&, EnumNames) = 0;
  virtual void Reference(const char* name, const Asset*&, TypeId type) = 0;
  virtual void TemplateReference(const char* name, const Asset*&, TypeId component) = 0;
  virtual void Wire(const char* /*name*/, PartLink&, TypeId /*type*/) {}
  // Says what the next field means; forgotten after it.
  virtual void Mark(const char* /*name*/, Meaning) {}

  // Records and lists. `Open` and `OpenList` say whether there is something to read or write.
  virtual bool Open(const char* name) = 0;
  virtual void Close() = 0;
  virtual bool OpenList(const char* name, int32_t& count, Elements elements) = 0;
  virtual void CloseList() = 0;
  virtual const Kind* PickKind(Kinds kinds, const std::type_info* type) = 0;

  bool ok_ = true;

 private:
  template <class T>
  void Fields(T& v) {
    if constexpr (JsonRecord<T>) {
      if (form_ == Form::Json) return v.SerializeJson(*this);
    }
    v.Serialize(*this);
  }
  void WriteList(const char* name, void* items, size_t count, size_t size, void (*write)(Archive&, void*));
  bool ReadList(const char* name, Elements elements, void* list, void (*add)(Archive&, void*));

  const bool reading_;
  const Form form_;
  std::string failure_;
};

// The only place that takes the const away: a writer changes nothing.
template <class T>
void Write(Archive& ar, const T& value) {
  const_cast<T&>(value).Serialize(ar);
}

}  // namespace morvane::foundation
