#pragma once
// Conditions gate features: designers list them, and all of a list must hold.
//
//   conditions:
//   - TutorialIdCondition: {tutorial: welcome, comp: isFalse}
//   - OrCondition: [[CanUpgradeWisps: 1], [CanUpgradeArea: 1]]
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "foundation/build_info.h"
#include "foundation/flow/comparator.h"
#include "foundation/flow/script_classes.h"
#include "foundation/storage/archive.h"

namespace morvane::foundation {

class ICondition {
 public:
  virtual ~ICondition() = default;
  virtual bool Evaluate() = 0;
  virtual void Serialize(Archive& ar) = 0;
};
Kinds KindsOf(const ICondition*);

// Lists are asked in every frame: each condition is decoded once, and keeps its state.
class GenericCondition {
 public:
  GenericCondition() = default;
  explicit GenericCondition(const ICondition& condition);
  bool Evaluate() const;                       // false when it cannot be decoded
  std::unique_ptr<ICondition> Decode() const;  // a new one; null when that fails
  void Serialize(Archive& ar) { stored_.Serialize(ar); }

 private:
  StoredScript stored_;
  mutable std::shared_ptr<ICondition> decoded_;
  mutable bool isBroken_ = false;
};

class ConditionList {
 public:
  bool Evaluate() const;  // in their order, up to the first that is false; true for an empty list
  void Add(const ICondition& condition) { conditions_.emplace_back(condition); }
  void Clear() { conditions_.clear(); }
  bool Empty() const { return conditions_.empty(); }
  const std::vector<GenericCondition>& All() const { return conditions_; }
  void Serialize(Archive& ar);

 private:
  std::vector<GenericCondition> conditions_;
};

// Holds when one of its lists does.
class OrCondition final : public ICondition {
 public:
  std::vector<ConditionList> conditions;
  std::string internalId;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class PlatformCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  Platform platform = Platform::Unknown;
  bool Evaluate() override { return Eval(comp, platform == kPlatform); }
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::foundation
