#pragma once
// Reads content into classes through their one field list. The asset store reads assets with it; the engine reads
// templates:
//
// 1. `Template::content` holds the fields of one file. Under `base` stands the template to start from, which
//    `AssetStore::FindTemplate` finds; `class` names a component, `main` the field or part for a value that stands
//    alone, and a field without a key is such a value ("hint_wisps: Wisps carry ...").
// 2. `parts` is a list of objects: `ItemOf(element)` gives class or template, name and value. A value may be a word for
//    the main field, a list of more parts, or fields.
// 3. The engine puts the tree together once. Fields that several files give to one object become one node with
//    `StartFrom`, which `AssetStore::Keep` holds. A key that names a part inside belongs to that part: leave it out of
//    the node, or `Ask` for it.
// 4. For each copy, one reader reads that node into everything on the object, the engine's own layout included:
//
//      ContentReader reader(store, fields, name, &parts, firstCopy ? &store.problems : nullptr);
//      reader.Read(layout);
//      for (auto& component : object.Components()) reader.Read(*component);
//      reader.Finish();
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/content/content_node.h"
#include "foundation/content/problems.h"
#include "foundation/storage/archive.h"

namespace morvane::foundation {

class AssetStore;
struct AssetClass;

// Finds the parts of the template that is being read. The engine implements it.
class PartFinder {
 public:
  virtual ~PartFinder() = default;

  // The part of this name, as a component of class `type`: it carries one, or its main part does, or one is put on it.
  // `writtenAt` is null when the part is called like the field. Else it is the node that gives the name ("contentText:
  // text"), and the name is one of those in its file. `mistake` says what is wrong with a part that does not fit.
  virtual PartLink Find(std::string_view name, const ContentNode* writtenAt, TypeId type, std::string& mistake) = 0;
  // Whatever stands inside the part of this name, in order.
  virtual std::vector<PartLink> FindInside(std::string_view name, TypeId type, std::string& mistake) = 0;
  // A group of fields is a part as well: until `LeaveGroup`, parts are looked for inside it. False when there is none.
  virtual bool EnterGroup(std::string_view name) = 0;
  virtual void LeaveGroup() = 0;
  // The names among which parts are looked for now.
  virtual std::vector<std::string_view> Names() const = 0;
};

class ContentReader final : public Archive {
 public:
  // `name` is the asset's, and the value of an id that is not written. Without `problems` it reads silently, as for
  // copies of what was read before. The store must keep the fields.
  ContentReader(AssetStore& store, const ContentNode& fields, std::string_view name, PartFinder* parts = nullptr,
                Problems* problems = nullptr);

  // Reads what the record asks for; several may share the fields.
  template <Record T>
  void Read(T& record) {
    record.Serialize(*this);
  }
  // A field that is not read through a field list. Null when it is not written.
  const ContentNode* Ask(const char* name);
  // Reports every field that nobody asked for.
  void Finish();

  bool IsWritten() const override { return levels_.back().form != Level::Form::Missing; }
  const std::string* Word() override;
  const std::string* KindWord() override;
  const ContentNode* Written() override;
  std::vector<const ContentNode*> OtherFields() override;
  void Mistake(const std::string& what) override;
  void Words(const std::string& english) override;

 private:
  friend class AssetStore;
  // A record or a list that is being read.
  struct Level {
    enum class Form : uint8_t {
      Record,   // fields by name; a word or a list stands for the main field
      List,     // its elements one after the other
      Pairs,    // {10: 1.5, 25: 2} as a list
      Pair,     // one of them: the first field is the key, the second the value
      Folder,   // "heroes/"
      Parts,    // whatever stands inside a part
      Missing,  // not written: everything keeps its default
    };
    Form form = Form::Missing;
    bool taken = false;    // somebody took all of it
    bool isGroup = false;  // of parts
    const ContentNode* node = nullptr;
    size_t next = 0;       // the element to read next, or where the last field was found
    size_t firstMark = 0;  // in `marks_`: which of the written fields were read
    size_t firstName = 0;  // in `names_`: the fields that the class asked for
    int64_t lastKey = std::numeric_limits<int64_t>::min();
  };
  // What is written for a field, if anything.
  struct Found {
    const ContentNode* node = nullptr;
    Meaning meaning = Meaning::Plain;
    bool isKey = false;    // the key is meant, not what stands behind it
    bool isWhole = false;  // it stands for the whole record; a kind in it is the record's
    explicit operator bool() const { return node; }
  };
  // "kind name: value" taken apart.
  struct Item {
    std::string_view kind;
    const ContentNode* value = nullptr;
  };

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
  void Value(const char* name, Color&) override;
  void Enum(const char* name, int32_t&, EnumNames) override;
  void Reference(const char* name, const Asset*&, TypeId type) override;
  void TemplateReference(const char* name, const Asset*&, TypeId component) override;
  void Wire(const char* name, PartLink&, TypeId type) override;
  void Mark(const char*, Meaning meaning) override { meaning_ = meaning; }
  bool Open(const char* name) override;
  void Close() override;
  bool OpenList(const char* name, int32_t& count, Elements elements) override;
  void CloseList() override { Leave(); }
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;

  void Enter(Level::Form form, const ContentNode* node);
  void Leave();
  void SetNode(Level& level, const ContentNode* node);
  Found Get(const char* name);
  Found GetField(const char* name, Meaning meaning);
  template <class T>
  void ReadNumber(const char* name, T& v, const char* expected);
  const std::string* GetWord(const Found& found, const char* expected);  // reports what is no word
  bool IsPairForList(const Found& found);
  Item TakeApart(const ContentNode& node, const Level& where) const;
  void ReportUnread(const Level& level);
  void ReportMissing(const char* name, const std::string& what);
  void Report(const ContentNode& at, const std::string& what);
  std::string_view FieldOf(const ContentNode& at) const;  // for an element of a list, which has no name, the list's
  std::string NameInPlace(const ContentNode& at) const { return std::string(name_) + "." + std::string(FieldOf(at)); }

  AssetStore& store_;
  std::string_view name_;
  PartFinder* parts_;
  Problems* problems_;
  bool mayLack_ = false;  // "_enemy" is only there to start from
  int depth_ = 0;         // of what is written in place
  Meaning meaning_ = Meaning::Plain;
  std::vector<Level> levels_;
  std::vector<char> marks_;
  std::vector<const char*> names_;
  std::vector<const Asset*> folder_;
  std::vector<PartLink> inside_;
  std::string kind_;
  std::string key_;
};

}  // namespace morvane::foundation
