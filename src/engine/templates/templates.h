#pragma once
// Copies the objects that designers author into the scene:
//
//   OfferCard& card = Templates::Instance()->Copy(offerCard, container);   // TemplateRef<OfferCard> offerCard
//
// The copy is whole when its `Awake` runs: fields are read, parts are wired by their names.
#include <map>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/scene/component_class.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {

class TemplatePlan;

class Templates final : public TemplateClasses, public One<Templates> {
 public:
  explicit Templates(AssetStore& store);
  ~Templates() override;

  void AddClasses(ComponentClasses table);

  SceneObject& Copy(const Template& which, SceneObject& parent);
  template <class T>
  T& Copy(TemplateRef<T> which, SceneObject& parent) {
    if (!which) throw std::logic_error("there is no template to copy");
    if (T* component = Copy(*which.Get(), parent).template Get<T>()) return *component;
    throw std::logic_error(which.Get()->name + " is of another class");
  }
  // Fills an object that is being built.
  void Fill(const Template& which, SceneObject& object);

  // Puts every template together, so that all mistakes are in the store's problems.
  void Check(World& world);

  // ---- for the asset store
  bool Has(std::string_view className) const override { return Find(className); }
  std::vector<std::string_view> Names() const override;
  bool Carries(const Template& which, TypeId component) const override;

  const ComponentClass* Find(std::string_view name) const;
  const ComponentClass* Find(TypeId type) const;

 private:
  struct Known {
    std::unique_ptr<TemplatePlan> plan;
    bool wasCopied = false;  // its mistakes are reported
  };
  Known& PlanOf(const Template& which) const;

  AssetStore& store_;
  std::map<std::string_view, const ComponentClass*> classes_;
  std::unordered_map<TypeId, const ComponentClass*> types_;
  mutable std::unordered_map<const Template*, Known> known_;
};

}  // namespace morvane::engine
