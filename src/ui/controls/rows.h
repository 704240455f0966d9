#pragma once
// Copies of a template that something shows and takes away together: prices, rewards, lines of numbers. A list that may
// become long is a `LongList`.
//
//   Rows<StatRow> rows_;
//   rows_.Clear();
//   for (const Stat& stat : stats) rows_.Add(statRow_, *container_).Show(stat);
#include <vector>

#include "engine/scene/ref.h"
#include "engine/templates/templates.h"

namespace morvane::ui {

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

}  // namespace morvane::ui
