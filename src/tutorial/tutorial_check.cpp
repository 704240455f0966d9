#include "tutorial/tutorial_check.h"

#include <algorithm>
#include <set>

#include "engine/scene/part_names.h"
#include "rules/battle/config/hero_config.h"
#include "tutorial/commands/flow_commands.h"
#include "tutorial/commands/record_commands.h"
#include "tutorial/commands/screen_commands.h"
#include "tutorial/conditions/record_conditions.h"
#include "ui/camera/clickable_info.h"
#include "ui/controls/button.h"

namespace morvane::tutorial {
namespace {

using Names = std::set<std::string, std::less<>>;

// ---- what there is to point at

void AddIds(SceneObject& object, Names& ids) {
  const auto add = [&](const auto* part) {
    if (part) ids.insert(part->element.InterfaceId().empty() ? PartName(object) : part->element.InterfaceId());
  };
  add(object.Get<StatefulButton>());
  add(object.Get<SimpleButton>());
  add(object.Get<HighlightAbleObject>());
  add(object.Get<ClickableInfo>());
  if (object.Get<ClickableInfo>()) ids.insert(object.Parent()->name);  // areas, buildings and islands go by their names
}

Names AllInterfaceIds(Engine& engine, const AssetStore& content) {
  Names ids = {"FormationDragDrop", "equipped", "unequipped", "unequipped_available",
               "swapView_entry_0"};  // set by the code
  for (const HeroConfig* hero : content.All<HeroConfig>()) ids.insert({hero->heroId, hero->heroId + "_ability"});
  for (const Template* which : std::vector(content.Templates())) {
    if (which->name.starts_with("_")) continue;
    engine.world.Create(engine.world.ActiveScene(), "check", [&](SceneObject& object) {
      engine.templates.Fill(*which, object);
      object.Walk([&ids](SceneObject& part) { AddIds(part, ids); });
      object.Destroy();  // before anything awakes
    });
    engine.world.EndFrame();
  }
  return ids;
}

// ---- scripts

// A tutorial with all that it runs.
struct Script {
  Commands commands;
  bool runsInCircle = false;

  explicit Script(const TutorialConfig& tutorial) { Add(tutorial); }

  template <class Command>
  std::vector<const Command*> All() const {
    std::vector<const Command*> all;
    for (const auto& command : commands) {
      if (const auto* one = dynamic_cast<const Command*>(command.get())) all.push_back(one);
    }
    return all;
  }

  bool Records(const TutorialConfig& tutorial, bool locally) const {
    return std::ranges::any_of(All<RecordCommand>(), [&](const RecordCommand* record) {
      const bool isLocal = dynamic_cast<const SetLocalTutorialIdCmd*>(record);
      return isLocal == locally && record->tutorial && record->tutorial->id == tutorial.id;
    });
  }

 private:
  void Add(const TutorialConfig& tutorial) {
    if (!entered_.insert(&tutorial).second) {
      runsInCircle = true;
      return;
    }
    for (auto& command : tutorial.commands.GetCommandList()) {
      const auto* sub = dynamic_cast<const WaitForSubTutorial*>(command.get());
      if (sub && sub->tutorial) Add(*sub->tutorial);
      commands.push_back(std::move(command));
    }
    entered_.erase(&tutorial);
  }
  std::set<const TutorialConfig*> entered_;
};

class TutorialCheck {
 public:
  TutorialCheck(Engine& engine, AssetStore& content)
      : problems_(content.problems), all_(content.All<TutorialConfig>()), ids_(AllInterfaceIds(engine, content)) {}

  void Run() {
    for (const TutorialConfig* tutorial : all_) {
      tutorial_ = tutorial;
      const Script script(*tutorial);
      if (script.runsInCircle) Report("its sub-tutorials run each other in a circle");
      for (const NamesParts* command : script.All<NamesParts>()) CheckIds(*command);
      for (const auto* command : script.All<ShowRewardScreenCmd>()) CheckReward(command->rewardConfig);
      for (const auto* command : script.All<SetTutorialIdWithRewardCmd>()) CheckReward(command->rewardConfig);
      for (const GenericCondition& condition : tutorial->conditions.All())
        CheckCondition(condition.Decode().get(), script);
    }
  }

 private:
  void Report(const std::string& what) const { problems_.AddAt(tutorial_->name, 0, "", what); }

  void CheckIds(const NamesParts& script) const {
    for (const std::string& id : script.InterfaceIds()) {
      if (ids_.contains(id.substr(0, id.find('#')))) continue;
      Report("nothing has the interface id " + id + DidYouMean(id, {ids_.begin(), ids_.end()}));
    }
  }

  // Showing the reward and granting it would each draw other gear.
  void CheckReward(const AssetRef<RewardConfig>& reward) const {
    if (reward && !reward->gearDynamicRewards.empty()) Report("its reward must not hold gear that is drawn at random");
  }

  void CheckCondition(const ICondition* condition, const Script& script) const {
    if (const auto* parts = dynamic_cast<const NamesParts*>(condition)) CheckIds(*parts);
    const auto* asks = dynamic_cast<const RecordCondition*>(condition);
    if (!asks || !asks->tutorial || Records(script, *asks)) return;
    // Another one may record it: one that comes before, goes on in the next scene, or teaches the same.
    const bool othersMay =
        asks->comp == BooleanComparator::isTrue || !script.All<WaitForSceneSwitch>().empty() || EndsItself(script);
    if (othersMay && std::ranges::any_of(all_, [&](const auto* other) { return Records(Script(*other), *asks); }))
      return;
    Report("its conditions ask for " + asks->tutorial->name + ", which is never recorded" +
           (dynamic_cast<const LocalTutorialIdCondition*>(asks) ? " on this computer" : ""));
  }

  static bool Records(const Script& script, const RecordCondition& asks) {
    return script.Records(*asks.tutorial, dynamic_cast<const LocalTutorialIdCondition*>(&asks));
  }

  // Whether the script records a tutorial that must not be done when it starts. Then it does not start again.
  bool EndsItself(const Script& script) const {
    return std::ranges::any_of(tutorial_->conditions.All(), [&script](const GenericCondition& condition) {
      const std::unique_ptr<ICondition> decoded = condition.Decode();
      const auto* asks = dynamic_cast<const RecordCondition*>(decoded.get());
      return asks && asks->tutorial && asks->comp == BooleanComparator::isFalse && Records(script, *asks);
    });
  }

  Problems& problems_;
  const std::vector<const TutorialConfig*> all_;
  const Names ids_;
  const TutorialConfig* tutorial_ = nullptr;
};

}  // namespace

void CheckTutorials(Engine& engine, AssetStore& content) { TutorialCheck(engine, content).Run(); }

}  // namespace morvane::tutorial
