#pragma once
// Rows that a view puts together. Long lists of cards stand in `ui/long_list.h`.
#include <vector>

#include "engine/ref.h"
#include "engine/templates.h"

namespace morvane::views {

// Copies of a template that a view shows, and takes away together.
template <class T>
class Rows {
 public:
  T& Add(TemplateRef<T> which, SceneObject& container) {
    T& row = Templates::Instance()->Copy(which, container);
    rows_.push_back(&row);
    return row;
  }
  void Clear() {
    for (const Ref<T>& row : rows_) {
      if (row) row->Object().Destroy();
    }
    rows_.clear();
  }
  const std::vector<Ref<T>>& All() const { return rows_; }

 private:
  std::vector<Ref<T>> rows_;
};

}  // namespace morvane::views
