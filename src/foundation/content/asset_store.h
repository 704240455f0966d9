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
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/base/color.h"
#include "foundation/content/asset.h"
#include "foundation/content/content_node.h"
#include "foundation/content/problems.h"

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

class ContentReader;

class AssetStore {
 public:
  AssetStore();
  ~AssetStore();
  AssetStore(const AssetStore&) = delete;
  AssetStore& operator=(const AssetStore&) = delete;

  // ---- before reading
  void AddClasses(AssetClasses table);
  void SetTemplateClasses(const TemplateClasses* classes) { templateClasses_ = classes; }
  // From now on an unknown class and a missing picture are mistakes. Most tests of a library do not call this: they add
  // only what they need.
  void KnowsAllClasses() { knowsAll_ = true; }
  void AddFolder(const std::filesystem::path& folder);
  void AddFile(std::string_view path, std::string_view text = {});  // as seen from the content folder

  // First makes every asset, then reads the fields, so references may form circles. Files may be added afterwards: the
  // next call reads them.
  void Read();
  // Lets every asset check itself.
  void Check();
  // Reports the pictures and sounds that nobody refers to. Only to be called when all templates have been put together,
  // as their fields are not read before.
  void CheckUse();

  Problems problems;

  // ---- what there is; null when there is none
  template <class T>
  const T* Find(std::string_view name) const {
    return static_cast<const T*>(Find(name, TypeIdOf<T>()));
  }
  // All of a class, by name. What is written in place, or only there to start from, does not count.
  template <class T>
  std::vector<const T*> All() const {
    std::vector<const T*> all;
    for (const Asset* asset : InFolder("", TypeIdOf<T>())) all.push_back(static_cast<const T*>(asset));
    return all;
  }
  const Asset* Find(std::string_view name, TypeId type) const;
  std::vector<const Asset*> InFolder(std::string_view folder, TypeId type) const;
  const Template* FindTemplate(std::string_view name) const;
  const Picture* FindPicture(std::string_view name) const;
  const std::map<std::string, Picture, std::less<>>& Pictures() const { return pictures_; }
  const Sound* FindSound(std::string_view name) const;
  const std::vector<const Template*>& Templates() const { return templates_; }  // reading one may add others at the end
  const Color* FindColor(std::string_view name) const;

  // ---- texts
  // "de" and the files of its folder, which hold English words with their translations. Only those of the player's
  // language are ever read.
  struct TextFile {
    std::string_view path;
    std::string text;
  };
  const std::map<std::string, std::vector<TextFile>>& Translations() const { return translations_; }
  // All English words that were read so far, and where each stands first.
  struct WordPlace {
    std::string_view file;
    int32_t line = 0;
  };
  const std::map<std::string, WordPlace, std::less<>>& Words() const { return words_; }

  // Keeps a tree for as long as the store lives.
  const ContentNode& Keep(ContentNode tree);

 private:
  friend class ContentReader;
  struct Entry {
    const ContentNode* own = nullptr;    // with the fields that its file gives to all its assets
    const ContentNode* whole = nullptr;  // with the fields of its bases too; not for templates
    const AssetClass* assetClass = nullptr;
    std::unique_ptr<Asset> asset;  // a template, when its class is in no table
    bool isStarting = false;       // its base is being looked for
  };
  struct InPlace {
    const ContentNode* fields;
    std::unique_ptr<Asset> asset;
  };

  void AddAssets(std::string_view name, ContentNode file);
  void AddAsset(std::string_view name, const ContentNode& own);
  bool Make(const std::string& name, Entry& entry);
  std::unique_ptr<Asset> MakeTemplate(std::string name, const ContentNode& content);
  const ContentNode* HeadingOf(const Entry& entry);
  const ContentNode& WholeOf(Entry& entry);
  void ReadFields(std::string_view name, const ContentNode& fields, Asset& asset, const ContentReader* outer);
  void ReadColors(const ContentNode& fields);
  std::vector<std::string_view> Names(TypeId type) const;  // of all assets when there is no type

  // ---- for the reader of fields
  bool Has(std::string_view name) const { return entries_.contains(name); }
  const AssetClass* FindClass(std::string_view name) const;
  // The class to make where `type` is asked for and no kind is given.
  const AssetClass* OnlyClass(TypeId type, std::string& mistake) const;
  const Asset* Refer(std::string_view name, TypeId type, std::string& mistake);
  const Asset* ReferToTemplate(std::string_view name, TypeId component, std::string& mistake);
  const Asset* MakeInPlace(const ContentNode& at, std::string_view kind, const ContentNode* value, TypeId type,
                           const ContentReader& reader, std::string& mistake);
  const Asset* MakeTemplateInPlace(const ContentNode& at, std::string_view kind, const ContentNode* value,
                                   TypeId component, const ContentReader& reader, std::string& mistake);
  std::string NameInPlace(std::string name);
  const ContentNode* HeldBy(std::string_view name);
  std::vector<std::string_view> ColorNames() const;
  void AddWords(const std::string& english, WordPlace place) { words_.try_emplace(english, place); }

  std::map<std::string_view, const AssetClass*> classes_;
  const TemplateClasses* templateClasses_ = nullptr;
  bool knowsAll_ = false;
  std::string root_;  // of the folder that is being added
  std::deque<std::string> files_;
  std::deque<ContentNode> kept_;
  std::map<std::string, Entry, std::less<>> entries_;
  std::map<std::string, Picture, std::less<>> pictures_;
  std::map<std::string, Sound, std::less<>> sounds_;
  std::set<const Asset*> used_;  // of the pictures and sounds
  std::map<std::string, Color, std::less<>> colors_;
  std::map<std::pair<const ContentNode*, TypeId>, InPlace> inPlace_;
  std::map<std::string, int> namesInPlace_;
  std::vector<const Template*> templates_;
  std::map<std::string, std::vector<TextFile>> translations_;
  std::map<std::string, WordPlace, std::less<>> words_;
};

}  // namespace morvane::foundation
