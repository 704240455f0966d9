#pragma once
// Reads content into classes through their one field list. The asset store reads assets with it; the engine reads
// templates:
//
// 1. `Template::content` holds the fields of one file. Under `base` stands the template to start from, which
//    `AssetStore::FindTemplate` finds; `class` names a component, `main` the field or part for a value that stands
//    alone, and a field without a key is such a value ("hint_wisps: Wisps carry ...").
// 2. `parts` is a list of objects: `ItemOf(element)` gives class or template, name and value. A value may be a word
// (for
//    the main field), a list (more parts) or fields.
// 3. The engine puts the tree together once. Fields that several files give to one object become one node with
//    `StartFrom`, which `AssetStore::Keep` holds. A key that names a part inside belongs to that part: leave it out of
//    the node, or `Ask` for it.
// 4. For each copy, one reader reads that node into everything on the object, the engine's own layout included:
//
//      ContentReader reader(store, fields, &parts, firstCopy ? &store.problems : nullptr);
//      reader.Read(layout);
//      for (auto& component : object.Components()) reader.Read(*component);
//      reader.Finish();
#include <string>
#include <string_view>
#include <vector>

#include "foundation/archive.h"
#include "foundation/content_node.h"
#include "foundation/problems.h"

namespace morvane::foundation {

class AssetStore;
struct AssetClass;

// Finds the parts of the template that is being read. The engine implements it.
class PartFinder {
 public:
  virtual ~PartFinder() = default;

  // The part of this name, as a component of class `type`: it carries one, or its main part does, or one is put on it.
  // `writtenAt` is the node that gives the name, when another than the field's own is written ("contentText: text"):
  // the name then belongs to the file of that node. Says in `mistake` what is wrong with a part that does not fit.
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
  // Without `problems` it reads silently, as copies of what was read before. Everything given must outlive the reader.
  ContentReader(AssetStore& store, const ContentNode& fields, PartFinder* parts = nullptr,
                Problems* problems = nullptr);
  ~ContentReader() override;

  // Reads what the record asks for; several may share the fields.
  template <Record T>
  void Read(T& record) {
    record.Serialize(*this);
  }
  // A field that is not read through a field list. Null when it is not written.
  const ContentNode* Ask(const char* name);
  // Reports every field that nobody asked for.
  void Finish();

  const std::string* Word() override;
  const std::string* KindWord() override;
  const ContentNode* Written() override;
  std::vector<const ContentNode*> OtherFields() override;
  void Mistake(const std::string& what) override;
  void Words(const std::string& english) override;

 private:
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
  void Mark(const char* name, Meaning) override;
  bool Open(const char* name) override;
  void Close() override;
  bool OpenList(const char* name, int32_t& count, Elements elements) override;
  void CloseList() override;
  const Kind* PickKind(Kinds kinds, const std::type_info* type) override;

  AssetStore& store_;
  PartFinder* parts_;
  Problems* problems_;
};

}  // namespace morvane::foundation
