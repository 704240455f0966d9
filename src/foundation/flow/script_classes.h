#pragma once
// The classes of commands and conditions. Designers write them by name; stored data knows them by a UUID that never
// changes. Each library lists its own in one table:
//
//   Kinds DungeonConditions() {
//     static const Kind kinds[] = {
//         KindOf<ICondition, CanUpgradeWisps>("CanUpgradeWisps", "0D4E7C0E-..."),
//     };
//     return MakeKinds(kinds);
//   }
//
// `Game` holds one object and adds the tables of all libraries; a test adds the few that it uses.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/binary_archive.h"

namespace morvane::foundation {

class ICommand;
class ICondition;

class ScriptClasses : public One<ScriptClasses> {
 public:
  ScriptClasses();                                          // with those of this folder
  void AddCommands(Kinds table) { Add(commands_, table); }  // of two with one UUID, the first stays
  void AddConditions(Kinds table);
  Kinds Commands() const { return {commands_.data(), static_cast<int>(commands_.size())}; }
  Kinds Conditions() const { return {conditions_.data(), static_cast<int>(conditions_.size())}; }

 private:
  static void Add(std::vector<Kind>& all, Kinds table);
  std::vector<Kind> commands_;
  std::vector<Kind> conditions_;
};

bool WriteScriptClass(BinaryWriter& writer, Kinds kinds, const std::type_info& type, std::string_view what);
const Kind* ReadScriptClass(BinaryReader& reader, Kinds kinds, std::string_view what);

// One command or condition as the game keeps it: UUID and record in Base64, and the assets that the record names.
struct StoredScript {
  std::string data;
  AssetList dataObjects;

  void Serialize(Archive& ar);  // inside another record
};

// `what` is "Command" or "Condition", for the log.
template <class Base>
StoredScript Pack(const Base& object, Kinds kinds, std::string_view what) {
  BinaryWriter writer;
  if (!WriteScriptClass(writer, kinds, typeid(object), what)) return {};
  const_cast<Base&>(object).Serialize(writer);  // a writer changes nothing
  return {ToBase64(writer.bytes), std::move(writer.assets)};
}
// Null when the class is unknown or the record damaged; both are logged.
template <class Base>
std::unique_ptr<Base> Unpack(const StoredScript& stored, Kinds kinds, std::string_view what) {
  const std::string bytes = FromBase64(stored.data).value_or("");
  BinaryReader reader(bytes, &stored.dataObjects);
  const Kind* kind = ReadScriptClass(reader, kinds, what);
  if (!kind) return nullptr;
  std::unique_ptr<Base> object(static_cast<Base*>(kind->make()));
  object->Serialize(reader);
  return reader.Ok() ? std::move(object) : nullptr;
}

// The version of a record of this folder's commands and conditions; 0 when it is unknown, which is logged.
int32_t ScriptVersion(Archive& ar, int32_t newest, std::string_view className);

// Identity strings are for tools only. An object without one is stored with a new one.
void SerializeInternalId(Archive& ar, std::string& internalId);

}  // namespace morvane::foundation
