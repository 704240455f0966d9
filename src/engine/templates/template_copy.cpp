#include "engine/templates/template_copy.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/templates/templates.h"

namespace morvane::engine {

TemplateCopy::TemplateCopy(const Templates& templates, AssetStore& store, TemplatePlan& plan, Problems* problems)
    : templates_(templates), store_(store), plan_(plan), problems_(problems), parts_(plan.Size()) {}

void TemplateCopy::Fill(SceneObject& object) {
  Make(plan_.Root(), object);
  for (Part& part : parts_) Read(part);
}

void TemplateCopy::Make(PlannedPart& plan, SceneObject& object) {
  Part& part = parts_[plan.index];
  part.plan = &plan;
  part.object = &object;
  for (const PlannedPart::Role& role : plan.roles) {
    std::unique_ptr<Component> component = role.type->make();
    part.components.push_back(component.get());
    object.Attach(std::move(component));
  }
  for (const auto& inner : plan.parts) Make(*inner, object.AddChild(inner->name));
}

void TemplateCopy::Read(Part& part) {
  ContentReader reader(store_, *part.plan->fields, plan_.Root().name, this, problems_);
  within_ = {part.plan};
  ReadObject(reader, *part.object);
  if (part.plan == &plan_.Root() && part.plan->fields->file.starts_with("scenes/")) reader.Ask("id");
  for (size_t i = 0; i < part.components.size(); ++i) {
    names_ = part.plan->roles[i].names;
    reader.Read(*part.components[i]);
  }
  reader.Finish();
  part.isRead = true;
}

// What every object has.
void TemplateCopy::ReadObject(ContentReader& reader, SceneObject& object) {
  struct Fields {
    SceneObject& object;
    void Serialize(Archive& ar) {
      bool hidden = false;
      ar("hidden", hidden);
      if (hidden) object.SetActive(false);
      float scale = 1, turn = 0;
      ar("scale", scale);
      ar("turn", turn);
      object.place.scale = glm::vec3(scale);
      object.place.rotation = Turned(0, turn);
    }
  } fields{object};
  reader.Read(fields);
  const ContentNode* at = reader.Ask("at");
  if (!at || !at->IsList()) return;
  std::vector<float> numbers;
  for (const ContentNode& number : at->children) numbers.push_back(ParseNumber<float>(number.word).value_or(0));
  if (numbers.size() == 2) object.place.position = {numbers[0], 0, numbers[1]};
  if (numbers.size() == 3) object.place.position = {numbers[0], numbers[1], numbers[2]};
}

// ---- parts by name

PartLink TemplateCopy::Find(std::string_view name, const ContentNode* writtenAt, TypeId type, std::string& mistake) {
  const PlannedPart* within = within_.back();
  int names = names_;
  if (writtenAt) {
    names = plan_.NamesOf(writtenAt->file, *within_.front());
    within = &plan_.RootOf(names);
  }
  const std::vector<PlannedPart*> found = TemplatePlan::Find(*within, name, names);
  if (found.size() > 1) mistake = "several parts are called " + std::string(name);
  return found.size() == 1 ? As(*found[0], type, mistake) : PartLink();
}

std::vector<PartLink> TemplateCopy::FindInside(std::string_view name, TypeId type, std::string& mistake) {
  std::vector<PartLink> links;
  const std::vector<PlannedPart*> found = TemplatePlan::Find(*within_.back(), name, names_);
  if (found.size() > 1) mistake = "several parts are called " + std::string(name);
  if (found.size() != 1) return links;
  for (const auto& inner : found[0]->parts) {
    const PartLink link = As(*inner, type, mistake);
    if (link.component) links.push_back(link);
  }
  return links;
}

bool TemplateCopy::EnterGroup(std::string_view name) {
  const std::vector<PlannedPart*> found = TemplatePlan::Find(*within_.back(), name, names_);
  if (found.size() != 1) return false;
  within_.push_back(found[0]);
  return true;
}

std::vector<std::string_view> TemplateCopy::Names() const {
  std::vector<std::string_view> names;
  const auto look = [&](const auto& self, const PlannedPart& part) -> void {
    for (const auto& inner : part.parts) {
      if (inner->names == names_) names.push_back(inner->name);
      self(self, *inner);
    }
  };
  look(look, *within_.back());
  return names;
}

// The part as what is asked for: it carries such a component, or its main part does, or one is put on it.
PartLink TemplateCopy::As(PlannedPart& part, TypeId type, std::string& mistake) {
  Part& copy = parts_[part.index];
  if (type == TypeIdOf<SceneObject>()) return {copy.object, copy.object->Life()};
  PlannedPart* at = &part;
  for (int depth = 0; at && depth < 4; ++depth) {
    for (size_t i = 0; i < at->roles.size(); ++i) {
      const ComponentClass::Form* form = at->roles[i].type->As(type);
      if (!form) continue;
      Component& component = *parts_[at->index].components[i];
      return {form->cast(component), component.Life()};
    }
    const std::vector<PlannedPart*> main = TemplatePlan::Find(*at, at->main, at->inner);
    at = main.size() == 1 ? main[0] : nullptr;
  }
  const ComponentClass* wanted = templates_.Find(type);
  if (wanted && wanted->make && !wanted->isDrawn) return Put(copy, *wanted);
  mistake = part.name + " is " + part.Classes() + (wanted ? ", not " + std::string(wanted->name) : " and does not fit");
  return {};
}

// From now on every copy has it. Its fields are mostly read later: a part comes after the object that asks for it.
PartLink TemplateCopy::Put(Part& part, const ComponentClass& type) {
  std::unique_ptr<Component> made = type.make();
  Component& component = *made;
  part.object->Attach(std::move(made));
  part.components.push_back(&component);
  part.plan->roles.push_back({&type, names_});
  if (part.isRead) {
    const std::vector<const PlannedPart*> within = std::exchange(within_, {part.plan});
    ContentReader(store_, *part.plan->fields, plan_.Root().name, this).Read(component);
    within_ = within;
  }
  return {type.forms[0].cast(component), component.Life()};
}

}  // namespace morvane::engine
