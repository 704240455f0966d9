#pragma once
// What lists of cards and rows have in common.
#include <chrono>
#include <vector>

#include "engine/ref.h"
#include "engine/templates.h"
#include "foundation/signal.h"
#include "ui/object_pool.h"

namespace morvane::views {

// Cards from the pool. They go back there together.
template <class Card>
class CardList {
 public:
  template <class Call>
  Card& Add(TemplateRef<Card> which, SceneObject& container, Call clicked) {
    Card& card = PooledObjectManager::Instance()->GetTypedObject(which, container);
    cards_.push_back(&card);
    clicks_.push_back(card.Clicked.Connect(std::move(clicked)));
    return card;
  }
  template <class Test>
  void RemoveIf(Test test) {
    for (size_t i = cards_.size(); i-- > 0;) {
      if (cards_[i] && !test(*cards_[i])) continue;
      GiveBack(cards_[i]);
      cards_.erase(cards_.begin() + static_cast<std::ptrdiff_t>(i));
      clicks_.erase(clicks_.begin() + static_cast<std::ptrdiff_t>(i));
    }
  }
  void Clear() {
    clicks_.clear();
    for (const Ref<Card>& card : cards_) GiveBack(card);
    cards_.clear();
  }

  template <class Visit>
  void Each(const Visit& visit) const {
    for (const Ref<Card>& card : cards_) {
      if (card) visit(*card);
    }
  }
  size_t Size() const { return cards_.size(); }
  Card& operator[](size_t i) const { return *cards_[i]; }

 private:
  static void GiveBack(const Ref<Card>& card) {
    if (!card) return;
    card->OnHide();
    card->Release();
  }
  std::vector<Ref<Card>> cards_;
  std::vector<Connection> clicks_;
};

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

// How long a list may fill itself in one frame. It goes on in the next one.
class FrameShare {
 public:
  void Begin() { begin_ = Clock::now(); }
  bool IsUsedUp() const { return Clock::now() - begin_ > std::chrono::milliseconds(4); }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point begin_ = Clock::now();
};

}  // namespace morvane::views
