#pragma once
// One copy of a template in the making: first all objects and components, then their fields, which may name each other.
#include <string>
#include <string_view>
#include <vector>

#include "engine/templates/template_plan.h"
#include "foundation/content/content_reader.h"

namespace morvane::engine {

class SceneObject;
class Templates;

class TemplateCopy final : private PartFinder {
 public:
  // Mistakes are reported when `problems` are given.
  TemplateCopy(const Templates& templates, AssetStore& store, TemplatePlan& plan, Problems* problems);
  void Fill(SceneObject& object);

 private:
  struct Part {
    PlannedPart* plan = nullptr;
    SceneObject* object = nullptr;
    std::vector<Component*> components;  // in the order of its roles
    bool isRead = false;
  };

  void Make(PlannedPart& plan, SceneObject& object);
  void Read(Part& part);
  void ReadObject(ContentReader& reader, SceneObject& object);

  PartLink Find(std::string_view name, const ContentNode* writtenAt, TypeId type, std::string& mistake) override;
  std::vector<PartLink> FindInside(std::string_view name, TypeId type, std::string& mistake) override;
  bool EnterGroup(std::string_view name) override;
  void LeaveGroup() override { within_.pop_back(); }
  std::vector<std::string_view> Names() const override;

  PartLink As(PlannedPart& part, TypeId type, std::string& mistake);
  PartLink Put(Part& part, const ComponentClass& type);

  const Templates& templates_;
  AssetStore& store_;
  TemplatePlan& plan_;
  Problems* problems_;
  std::vector<Part> parts_;
  std::vector<const PlannedPart*> within_;  // whose parts are looked for: an object, then the groups in it
  int names_ = 0;
};

}  // namespace morvane::engine
