#pragma once
// Everything that designers author, by name. Each library lists its classes in one table; files of classes that are in
// no table stay unread.
//
//   AssetClasses BattleAssets() {
//     static const AssetClass classes[] = {
//         AssetClassOf<MoveAction, AbstractAction>("MoveAction"),  // the class, then what it may stand for
//         AssetClassOf<AttackAction, AbstractAction>("AttackAction"),
//     };
//     return classes;
//   }
//
//   AssetStore store;
//   store.AddClasses(BattleAssets());
//   store.AddFolder("content");
//   store.Read();
//   const HeroConfig* drummer = store.Find<HeroConfig>("drummer");
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "foundation/asset.h"
#include "foundation/color.h"
#include "foundation/content_node.h"
#include "foundation/problems.h"

namespace morvane::foundation {

struct AssetClass {
  const char* name;
  std::unique_ptr<Asset> (*make)();  // null for an abstract class
  std::span<const TypeId> types;     // its own first, then its bases
  bool Is(TypeId type) const;
};
using AssetClasses = std::span<const AssetClass>;

template <class... Types>
inline const TypeId kTypeIds[] = {TypeIdOf<Types>()...};

template <class T, class... Bases>
AssetClass AssetClassOf(const char* name) {
  static_assert((std::is_base_of_v<Bases, T> && ...));
  std::unique_ptr<Asset> (*make)() = nullptr;
  if constexpr (!std::is_abstract_v<T>) make = [] { return std::unique_ptr<Asset>(std::make_unique<T>()); };
  return {name, make, kTypeIds<T, Bases...>};
}

// What the engine knows of templates. Without it, as in tests of the rules, references to templates are taken on trust.
class TemplateClasses {
 public:
  virtual ~TemplateClasses() = default;
  // A class that a template may name, such as "UpgradeAreaScreen".
  virtual bool Has(std::string_view className) const = 0;
  virtual std::vector<std::string_view> Names() const = 0;
  // Whether the first object of the template carries a component of this class.
  virtual bool Carries(const Template& which, TypeId component) const = 0;
};

class AssetStore {
 public:
  AssetStore();
  ~AssetStore();
  AssetStore(const AssetStore&) = delete;
  AssetStore& operator=(const AssetStore&) = delete;

  // ---- before reading
  void AddClasses(AssetClasses table);
  void SetTemplateClasses(const TemplateClasses* classes) { templateClasses_ = classes; }
  // All classes are known: one that is not is a mistake. The game and the content check say so, tests of a library not.
  void KnowsAllClasses() { knowsAll_ = true; }
  void AddFolder(const std::filesystem::path& folder);
  void AddFile(std::string_view path, std::string_view text = {});  // as seen from the content folder

  // First makes every asset, then reads the fields, so references may form circles.
  void Read();
  // Lets every asset check itself, and the translations.
  void Check();

  Problems problems;

  // ---- what there is; null when there is none
  template <class T>
  const T* Find(std::string_view name) const {
    return static_cast<const T*>(Find(name, TypeIdOf<T>()));
  }
  // All of a class, by name. Those that are written in place do not count.
  template <class T>
  std::vector<const T*> All() const {
    std::vector<const T*> all;
    for (const Asset* asset : All(TypeIdOf<T>())) all.push_back(static_cast<const T*>(asset));
    return all;
  }
  const Asset* Find(std::string_view name, TypeId type) const;
  std::vector<const Asset*> All(TypeId type) const;
  const Template* FindTemplate(std::string_view name) const;
  std::vector<const Template*> Templates() const;
  const Color* FindColor(std::string_view name) const;
  // "de" and what its folder says in German.
  using Translations = std::unordered_map<std::string, std::string>;
  const std::map<std::string, Translations>& Languages() const { return languages_; }

  // ---- for readers
  // Keeps a tree for as long as the store lives.
  const ContentNode& Keep(ContentNode tree);

 private:
  friend class ContentReader;
  struct Entry;
  // ...
  const TemplateClasses* templateClasses_ = nullptr;
  bool knowsAll_ = false;
  std::map<std::string, Translations> languages_;
  std::deque<ContentNode> kept_;
};

}  // namespace morvane::foundation
