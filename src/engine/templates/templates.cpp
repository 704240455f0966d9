#include "engine/templates/templates.h"

#include "engine/scene/world.h"
#include "engine/templates/template_copy.h"
#include "engine/templates/template_plan.h"

namespace morvane::engine {

Templates::Templates(AssetStore& store) : store_(store) { store.SetTemplateClasses(this); }
Templates::~Templates() { store_.SetTemplateClasses(nullptr); }

void Templates::AddClasses(ComponentClasses table) {
  for (const ComponentClass& type : table) {
    classes_[type.name] = &type;
    types_[type.forms[0].type] = &type;
  }
}

const ComponentClass* Templates::Find(std::string_view name) const {
  const auto found = classes_.find(name);
  return found == classes_.end() ? nullptr : found->second;
}
const ComponentClass* Templates::Find(TypeId type) const {
  const auto found = types_.find(type);
  return found == types_.end() ? nullptr : found->second;
}
std::vector<std::string_view> Templates::Names() const {
  std::vector<std::string_view> names;
  for (const auto& known : classes_) names.push_back(known.first);
  return names;
}

Templates::Known& Templates::PlanOf(const Template& which) const {
  Known& known = known_[&which];
  if (!known.plan) known.plan = std::make_unique<TemplatePlan>(which, store_, *this);
  return known;
}

bool Templates::Carries(const Template& which, TypeId component) const {
  for (const PlannedPart::Role& role : PlanOf(which).plan->Root().roles) {
    if (role.type->As(component)) return true;
  }
  return component == TypeIdOf<SceneObject>();
}

void Templates::Fill(const Template& which, SceneObject& object) {
  object.origin = &which;
  Known& known = PlanOf(which);
  const bool reports = !std::exchange(known.wasCopied, true) && !which.name.starts_with("_");
  TemplateCopy(*this, store_, *known.plan, reports ? &store_.problems : nullptr).Fill(object);
}

SceneObject& Templates::Copy(const Template& which, SceneObject& parent) {
  return parent.GetWorld().Create(parent, which.name, [&](SceneObject& object) { Fill(which, object); });
}

void Templates::Check(World& world) {
  for (size_t i = 0; i < store_.Templates().size(); ++i) {
    world.Create(world.ActiveScene(), "check", [&](SceneObject& object) {
      Fill(*store_.Templates()[i], object);
      object.Destroy();  // before anything awakes
    });
    world.EndFrame();
  }
}

}  // namespace morvane::engine
