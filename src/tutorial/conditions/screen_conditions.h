#pragma once
// What the player sees just now.
#include "foundation/flow/plain_condition.h"
#include "tutorial/commands/command.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::tutorial {

// Something with this id is there.
class UIManagerCondition final : public ICondition, public NamesParts {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::string interfaceId;
  bool Evaluate() override;
  std::vector<std::string> InterfaceIds() const override { return {interfaceId}; }
  void Serialize(Archive& ar) override;
};

// One of these is the menu on top.
class CurrentScreenCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::vector<TemplateRef<IScreen>> screens;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class MenuCondition final : public ICondition {
 public:
  enum class Types : int32_t { ScreenCount };
  Types type = Types::ScreenCount;
  NumericComparator comp = NumericComparator::less;
  int32_t intValue = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(MenuCondition::Types);

// For `seconds` the scene has been in sight without a menu, a script or a finger on it. A tutorial that waits for
// this interrupts nothing, and lets the player arrive from a battle where he left.
class QuietMomentCondition final : public ICondition {
 public:
  float seconds = 1;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// Both hold only while the screen of one of the player's heroes is on top.
class CanEquipGearInHeroScreen final : public PlainCondition {
 public:
  bool Evaluate() override;
};
class HasGearEquippedInHeroScreen final : public PlainCondition {
 public:
  bool Evaluate() override;
};

}  // namespace morvane::tutorial
