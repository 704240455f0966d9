#include "engine/templates/template_plan.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/templates/templates.h"
#include "engine/widgets/canvas.h"

namespace morvane::engine {

std::string PlannedPart::Classes() const {
  std::string all;
  for (const Role& role : roles) all += (all.empty() ? "" : " and ") + std::string(role.type->name);
  return all.empty() ? "nothing" : all;
}

// "- title headerText" has a name as well.
static std::optional<ContentItem> PartOf(const ContentNode& element) {
  std::optional<ContentItem> item = ItemOf(element);
  if (!item || item->value) return item;
  const size_t space = item->kind.find(' ');
  if (space == std::string_view::npos) return item;
  return ContentItem{item->kind.substr(0, space), item->kind.substr(space + 1), nullptr};
}

// ---- putting together

class TemplatePlan::Planner {
 public:
  Planner(AssetStore& store, const Templates& templates, std::vector<std::vector<std::string_view>>& files)
      : store_(store), templates_(templates), files_(files) {}

  // Null when nothing can be made of it.
  std::unique_ptr<PlannedPart> Open(const Template& which) {
    const ContentNode& content = *which.content;
    if (std::find(open_.begin(), open_.end(), &which) != open_.end()) {
      Report(content, which.name + " stands in itself");
      return nullptr;
    }
    open_.push_back(&which);
    std::unique_ptr<PlannedPart> part = OpenBase(content);
    if (part) {
      files_[part->inner].push_back(content.file);
      if (const ContentNode* main = content.Find("main")) part->main = main->word;
      Apply(*part, content, part->inner);
      if (part->roles.empty()) Report(content, "needs a class");
    }
    open_.pop_back();
    return part;
  }

 private:
  std::unique_ptr<PlannedPart> OpenBase(const ContentNode& content) {
    if (const ContentNode* base = content.Find("base")) {
      const Template* from = FindTemplate(*base, base->word);
      return from ? Open(*from) : nullptr;
    }
    auto part = std::make_unique<PlannedPart>();
    part->inner = static_cast<int>(files_.size());
    files_.emplace_back();
    return part;
  }

  // "- kind name: value"
  void Add(PlannedPart& parent, const ContentNode& element, int names) {
    const std::optional<ContentItem> item = PartOf(element);
    if (!item) return Report(element, "a part is written as  - kind name: fields");
    std::unique_ptr<PlannedPart> part;
    if (IsClassName(item->kind)) {
      part = std::make_unique<PlannedPart>();
      part->inner = names;
      PutClass(*part, element, item->kind, names);
      if (part->roles.empty()) return;
    } else {
      const Template* from = FindTemplate(element, item->kind);
      if (from) part = Open(*from);
    }
    if (!part) return;
    part->isNamed = !item->name.empty();
    part->name = part->isNamed ? item->name : item->kind;
    part->names = names;
    part->parent = &parent;
    PlannedPart& added = *parent.parts.emplace_back(std::move(part));
    Give(added, item->value ? *item->value : FieldsAt(element), names);
  }

  // What stands behind the colon: fields, more parts, or a value for the main field.
  void Give(PlannedPart& part, const ContentNode& value, int names) {
    if (value.IsFields()) return Apply(part, value, names);
    if (value.IsList()) {
      for (const ContentNode& element : value.children) Add(part, element, names);
      return;
    }
    ContentNode fields = FieldsAt(value);
    ContentNode& alone = fields.children.emplace_back(value);
    alone.SetKey("");
    Apply(part, fields, names);
  }

  void Apply(PlannedPart& part, const ContentNode& fields, int names) {
    ContentNode own = FieldsAt(fields);
    for (const ContentNode& field : fields.children) {
      if (field.key == "base" || field.key == "main") continue;
      if (field.key == "class") {
        PutClass(part, field, field.word, names);
      } else if (field.key == "parts") {
        for (const ContentNode& element : field.children) Add(part, element, names);
      } else if (field.key.empty() && !part.main.empty()) {
        ContentNode main = field;
        main.SetKey(part.main);
        Assign(part, main, names, own);
      } else {
        Assign(part, field, names, own);
      }
    }
    part.fields = &store_.Keep(part.fields ? StartFrom(*part.fields, own) : std::move(own));
  }

  // A field of its own, or something for the part inside that has this name.
  void Assign(PlannedPart& part, const ContentNode& field, int names, ContentNode& own) {
    const bool knowsInside = part.inner != names || !part.parent;
    if (knowsInside && field.Kind().empty() && !field.key.empty()) {
      const std::vector<PlannedPart*> inside = Find(part, field.key, part.inner);
      if (inside.size() > 1) return Report(field, "several parts have this name");
      if (!inside.empty()) return Give(*inside[0], field, names);
    }
    own.children.push_back(field);
  }

  // A class takes the place of its simpler form, or comes on top.
  void PutClass(PlannedPart& part, const ContentNode& at, std::string_view name, int names) {
    const ComponentClass* type = templates_.Find(name);
    if (!type || !type->make) {
      return Report(at, "there is no class " + std::string(name) + DidYouMean(name, templates_.Names()));
    }
    for (PlannedPart::Role& role : part.roles) {
      if (role.type->As(type->forms[0].type)) return;
      if (!type->As(role.type->forms[0].type)) continue;
      role = {type, names};
      return;
    }
    part.roles.push_back({type, names});
  }

  const Template* FindTemplate(const ContentNode& at, std::string_view name) {
    const Template* found = store_.FindTemplate(name);
    if (found) return found;
    std::vector<std::string_view> names;
    for (const Template* known : store_.Templates()) names.push_back(known->name);
    Report(at, "there is no template " + std::string(name) + DidYouMean(name, names));
    return nullptr;
  }

  static ContentNode FieldsAt(const ContentNode& at) {
    ContentNode fields;
    fields.form = ContentNode::Form::Fields;
    fields.file = at.file;
    fields.line = at.line;
    return fields;
  }

  void Report(const ContentNode& at, const std::string& what) { store_.problems.AddAt(at, at.Name(), what); }

  AssetStore& store_;
  const Templates& templates_;
  std::vector<std::vector<std::string_view>>& files_;
  std::vector<const Template*> open_;
};

// Adds the components that no file has to name.
static void Complete(PlannedPart& part, const Templates& templates) {
  const auto is = [](const PlannedPart& p, TypeId type) {
    return std::any_of(p.roles.begin(), p.roles.end(), [type](const auto& role) { return role.type->As(type); });
  };
  bool holdsWidgets = false;
  for (const auto& inner : part.parts) {
    Complete(*inner, templates);
    holdsWidgets |= is(*inner, TypeIdOf<Widget>()) && !is(*inner, TypeIdOf<Canvas>());
  }
  const ComponentClass* box = templates.Find(TypeIdOf<Box>());
  const ComponentClass* animator = templates.Find(TypeIdOf<Animator>());
  // A widget is only laid out within another one. So an object around it that draws nothing becomes a box.
  if (box && holdsWidgets && !is(part, TypeIdOf<Widget>())) part.roles.insert(part.roles.begin(), {box, part.inner});
  if (animator && part.fields && part.fields->Find("animator")) part.roles.push_back({animator, part.inner});
}

TemplatePlan::TemplatePlan(const Template& which, AssetStore& store, const Templates& templates) {
  root_ = Planner(store, templates, files_).Open(which);
  if (!root_) {  // an empty object stands in for it
    root_ = std::make_unique<PlannedPart>();
    files_.emplace_back();
  }
  root_->name = which.name;
  Complete(*root_, templates);
  const auto number = [&](const auto& self, PlannedPart& part) -> void {
    part.index = size_++;
    if (!part.fields) part.fields = &store.Keep({.form = ContentNode::Form::Fields});
    for (const auto& inner : part.parts) self(self, *inner);
  };
  number(number, *root_);
}

// ---- names

std::vector<PlannedPart*> TemplatePlan::Find(const PlannedPart& below, std::string_view name, int names) {
  std::vector<PlannedPart*> named, called;
  const auto look = [&](const auto& self, const PlannedPart& part) -> void {
    for (const auto& inner : part.parts) {
      if (inner->names == names && inner->name == name) (inner->isNamed ? named : called).push_back(inner.get());
      self(self, *inner);
    }
  };
  look(look, below);
  return named.empty() ? called : named;
}

int TemplatePlan::NamesOf(std::string_view file, const PlannedPart& about) const {
  const auto isIn = [&](int names) {
    const auto& files = files_[static_cast<size_t>(names)];
    return std::find(files.begin(), files.end(), file) != files.end();
  };
  if (isIn(about.inner)) return about.inner;
  for (const PlannedPart* part = &about; part; part = part->parent) {
    if (isIn(part->names)) return part->names;
  }
  return about.inner;
}

const PlannedPart& TemplatePlan::RootOf(int names) const {
  const PlannedPart* found = root_.get();
  const auto look = [&](const auto& self, const PlannedPart& part) -> bool {
    if (part.inner == names) {
      found = &part;
      return true;
    }
    return std::any_of(part.parts.begin(), part.parts.end(), [&](const auto& inner) { return self(self, *inner); });
  };
  look(look, *root_);
  return *found;
}

}  // namespace morvane::engine
