#pragma once
// What designers author: classes with fields, templates, pictures, sounds. Each has a name, is read once when the
// game starts, and never changes afterwards. Code refers to assets by typed references.
#include <string>

#include "foundation/base/type_id.h"

namespace morvane::foundation {

class Archive;
class Problems;

struct Asset {
  virtual ~Asset() = default;
  virtual void Serialize(Archive&) {}
  virtual void Check(Problems&) const {}  // what the rules rely on, for the content check
  std::string name;  // as others refer to it; "drummer.specialAttack" for one that is written inside another
};

// Refers to an asset of class T, which may be only declared where the reference stands.
template <class T>
class AssetRef {
 public:
  AssetRef() = default;
  AssetRef(const T* asset) : asset_(asset) {}  // tests make assets by hand
  explicit operator bool() const { return asset_; }
  const T* Get() const { return static_cast<const T*>(asset_); }
  const T* operator->() const { return Get(); }
  const T& operator*() const { return *Get(); }
  bool operator==(const AssetRef&) const = default;

 private:
  friend class Archive;
  const Asset* asset_ = nullptr;
};

// A picture or a sound is its file; the engine loads it when it is first shown or played.
struct Picture final : Asset {
  std::string path;
};
struct Sound final : Asset {
  std::string path;
};
using PictureRef = AssetRef<Picture>;
using SoundRef = AssetRef<Sound>;

// The authored tree of objects that the engine copies into a scene. The node holds the fields as this file gives them;
// what stands under `base` is another template, with names of its own.
struct ContentNode;
struct Template final : Asset {
  const ContentNode* content = nullptr;
};

// Refers to a template whose first object carries a component of class T.
template <class T>
class TemplateRef {
 public:
  TemplateRef() = default;
  explicit TemplateRef(const Template* asset) : template_(asset) {}
  explicit operator bool() const { return template_; }
  const Template* Get() const { return static_cast<const Template*>(template_); }
  bool operator==(const TemplateRef&) const = default;

 private:
  friend class Archive;
  const Asset* template_ = nullptr;
};

}  // namespace morvane::foundation
