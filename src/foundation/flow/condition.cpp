#include "foundation/flow/condition.h"

namespace morvane::foundation {

Kinds KindsOf(const ICondition*) {
  const ScriptClasses* classes = ScriptClasses::Instance();
  return classes ? classes->Conditions() : Kinds();
}

GenericCondition::GenericCondition(const ICondition& condition)
    : stored_(Pack(condition, KindsOf(&condition), "Condition")) {}

std::unique_ptr<ICondition> GenericCondition::Decode() const {
  return Unpack<ICondition>(stored_, KindsOf(decoded_.get()), "Condition");
}

bool GenericCondition::Evaluate() const {
  if (isBroken_) return false;
  if (!decoded_) {
    decoded_ = Decode();
    isBroken_ = !decoded_;
  }
  return decoded_ && decoded_->Evaluate();
}

bool ConditionList::Evaluate() const {
  for (const GenericCondition& condition : conditions_) {
    if (!condition.Evaluate()) return false;
  }
  return true;
}

void ConditionList::Serialize(Archive& ar) {
  if (ar.GetForm() != Archive::Form::Content) {
    if (ScriptVersion(ar, 1, "ConditionList") > 0) ar("conditions", conditions_);
    return;
  }
  if (!ar.IsWritten()) return;
  std::vector<std::unique_ptr<ICondition>> written;
  ar.Main("conditions", written);
  conditions_.clear();
  for (const auto& condition : written) {
    if (condition) {
      Add(*condition);
    } else {
      conditions_.emplace_back();  // of a class that is not here: never fulfilled
    }
  }
}

bool OrCondition::Evaluate() {
  for (const ConditionList& list : conditions) {
    if (list.Evaluate()) return true;
  }
  return false;
}

void OrCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  SerializeInternalId(ar, internalId);
  ar.Main("conditions", conditions);
}

void PlatformCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  ar("comp", comp);
  ar("platform", platform);
}

}  // namespace morvane::foundation
