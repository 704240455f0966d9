#pragma once
// A list of any length that only holds the cards in sight. They come from the pool when the player scrolls to them, and
// go back there.
//
//   LongList<HeroCard> cards_;
//   cards_.Show(heroCardPrefab_, *container_, heroes.size(), [this, heroes](HeroCard& card, size_t index) {
//     card.OnShow(heroes[index]);
//     return card.Clicked.Connect([this](HeroCard&, const HeroRef& hero) { Select(hero); });
//   });
//
// The container is a grid or column within a scroll view and holds nothing else. All cards have the same, written
// height.
#include <deque>
#include <functional>

#include "foundation/base/signal.h"
#include "ui/effects/object_pool.h"

namespace morvane::ui {

// The work behind it, as a part of the container.
class ListWindow final : public Component {
 public:
  struct Shown {
    size_t index;
    Ref<Poolable> card;
    Connection click;
  };
  using ShowCard = std::function<Connection(Poolable& card, size_t index)>;
  using HideCard = void (*)(Poolable& card);

  void Begin(const Template& which, size_t count, ShowCard show, HideCard hide);
  void End();
  std::function<std::string(size_t index)> idOf;
  const std::deque<Shown>& Cards() const { return cards_; }

 private:
  struct Range {
    size_t begin = 0, end = 0;
  };
  void LateUpdate() override;
  void ScrollToHighlight();
  size_t Columns() const;
  void Follow();
  Range RowsInSight(size_t rows) const;
  void Add(size_t index, bool inFront);
  void Remove(const Shown& shown) const;

  const Template* which_ = nullptr;
  size_t count_ = 0;
  ShowCard show_;
  HideCard hide_ = nullptr;
  float step_ = 0;  // from one row to the next
  std::deque<Shown> cards_;
};

template <class Card>
class LongList {
 public:
  // `show` fills a card, and answers what listens to its clicks.
  template <class ShowOne>
  void Show(TemplateRef<Card> which, SceneObject& container, size_t count, ShowOne show) {
    window_ = container.Get<ListWindow>();
    if (!window_) window_ = &container.Add<ListWindow>();
    window_->Begin(
        *which.Get(), count,
        [show = std::move(show)](Poolable& card, size_t index) { return show(static_cast<Card&>(card), index); },
        [](Poolable& card) { static_cast<Card&>(card).OnHide(); });
  }
  // After `Show`: the interface id of each card, so that the list can scroll to one that a tutorial points at.
  void NameCards(std::function<std::string(size_t index)> idOf) { window_->idOf = std::move(idOf); }
  void Clear() {
    if (window_) window_->End();
  }
  // Those in sight.
  template <class Visit>
  void Each(const Visit& visit) const {
    if (!window_) return;
    for (const ListWindow::Shown& shown : window_->Cards()) {
      if (shown.card) visit(static_cast<Card&>(*shown.card), shown.index);
    }
  }

 private:
  Ref<ListWindow> window_;
};

}  // namespace morvane::ui
