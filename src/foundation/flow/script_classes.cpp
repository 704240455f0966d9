#include "foundation/flow/script_classes.h"

#include "foundation/base/log.h"
#include "foundation/base/random.h"
#include "foundation/flow/command.h"
#include "foundation/flow/feature_switch.h"
#include "foundation/flow/stored_version.h"
#include "foundation/flow/time_conditions.h"

namespace morvane::foundation {

static const Logger kLog("Statemachine");

ScriptClasses::ScriptClasses() {
  static const Kind commands[] = {
      KindOf<ICommand, JumpCmd>("JumpCmd", "F57230E4-9959-4713-916D-01580697CFAA"),
      KindOf<ICommand, LabelCmd>("LabelCmd", "848F5CF4-C1BC-43DE-BC27-C349C831213C"),
      KindOf<ICommand, WaitForConditionCmd>("WaitForConditionCmd", "568AEE7F-2401-4090-BEB5-900BCC4A39AA"),
  };
  static const Kind conditions[] = {
      KindOf<ICondition, OrCondition>("OrCondition", "C4F58B84-D4A8-4A50-B6C0-613FFD6AA0C5"),
      KindOf<ICondition, PlatformCondition>("PlatformCondition", "74EE7796-1507-41E4-9798-1BDC34117EDC"),
      KindOf<ICondition, FeatureSwitchCondition>("FeatureSwitchCondition", "64A69267-BFB9-4051-87A7-6FB55BCEC155"),
      KindOf<ICondition, BetweenDate>("BetweenDate", "116BA206-0B05-4E6B-A766-E1D951E2F271"),
      KindOf<ICondition, ServerConfigBooleanCondition>("ServerConfigBooleanCondition",
                                                       "97147EB1-0531-444B-8CB2-6A61A24D6DA8"),
      KindOf<ICondition, ServerConfigTimeframeCondition>("ServerConfigTimeframeCondition",
                                                         "BE1CA8F5-DC22-4ED6-8C7F-6F3314EA6E97"),
      KindOf<ICondition, ServerConfigTimingV2Condition>("ServerConfigTimingV2Condition",
                                                        "22009958-472B-4B29-BD98-6A38C8253C28"),
  };
  AddCommands(MakeKinds(commands));
  AddConditions(MakeKinds(conditions));
}

void ScriptClasses::AddConditions(Kinds table) {
  const size_t before = conditions_.size();
  Add(conditions_, table);
  for (size_t i = before; i < conditions_.size(); ++i) {
    kLog.Debug("Registering Condition: " + std::string(conditions_[i].name) + " wit id " + conditions_[i].id);
  }
}

void ScriptClasses::Add(std::vector<Kind>& all, Kinds table) {
  for (const Kind& kind : table) {
    const Kinds known = {all.data(), static_cast<int>(all.size())};
    if (!known.Find(kind.Id())) all.push_back(kind);
  }
}

bool WriteScriptClass(BinaryWriter& writer, Kinds kinds, const std::type_info& type, std::string_view what) {
  const Kind* kind = kinds.Find(&type);
  if (!kind) {
    kLog.Error("Unknown " + std::string(what) + " Type: " + type.name());
    return false;
  }
  std::string id(kind->Id());
  writer("id", id);
  return true;
}

const Kind* ReadScriptClass(BinaryReader& reader, Kinds kinds, std::string_view what) {
  std::string id;
  reader("id", id);
  const Kind* kind = kinds.Find(id);
  if (!kind) kLog.Error("Unknown " + std::string(what) + " UUID: " + id);
  return kind;
}

void StoredScript::Serialize(Archive& ar) {
  if (ScriptVersion(ar, 1, "GenericCondition") == 0) return;
  ar("data", data);
  std::vector<AssetRef<Asset>> objects(dataObjects.begin(), dataObjects.end());
  ar("dataObjects", objects);
  if (!ar.Reading()) return;
  dataObjects.clear();
  for (const AssetRef<Asset>& object : objects) dataObjects.push_back(object.Get());
}

int32_t ScriptVersion(Archive& ar, int32_t newest, std::string_view className) {
  const int32_t version = StoredVersion(ar, newest);
  if (version >= 1 && version <= newest) return version;
  if (ar.Ok()) kLog.Error(std::string(className) + ": Unknown data blob version: " + std::to_string(version));
  ar.Fail();  // what follows would be read from the wrong bytes
  return 0;
}

void SerializeInternalId(Archive& ar, std::string& internalId) {
  if (ar.GetForm() == Archive::Form::Content) return;
  std::string id = internalId;
  if (!ar.Reading() && id.empty()) {
    Random* random = Random::Instance();
    id = random ? random->Guid() : Random().Guid();
  }
  ar("internalId", id);
  if (ar.Reading()) internalId = id;
}

}  // namespace morvane::foundation
