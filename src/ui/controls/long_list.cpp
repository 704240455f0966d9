#include "ui/controls/long_list.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/scroll_view.h"
#include "engine/widgets/widget.h"
#include "ui/guidance/tutorial_ui_manager.h"

namespace morvane::ui {

static constexpr int kSpareRows = 1;  // beyond the edges of the view, where a fast finger finds them

void ListWindow::Begin(const Template& which, size_t count, ShowCard show, HideCard hide) {
  End();
  if (which_ != &which) step_ = 0;
  which_ = &which;
  count_ = count;
  show_ = std::move(show);
  hide_ = hide;
  Follow();
}

void ListWindow::End() {
  for (const Shown& shown : cards_) Remove(shown);
  cards_.clear();
  count_ = 0;
  Object().Get<Widget>()->beyond = {};
}

void ListWindow::LateUpdate() {
  ScrollToHighlight();
  Follow();
}

size_t ListWindow::Columns() const {
  const Layout& layout = Object().Get<Widget>()->layout;
  return layout.kind == Layout::Kind::Grid ? std::max(1, layout.columns) : 1;
}

// Only until the card is there: from then on it is brought into sight like any other part.
void ListWindow::ScrollToHighlight() {
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  if (!idOf || cards_.empty() || !tutorial || tutorial->Highlighted().empty()) return;
  size_t index = 0;
  while (index < count_ && !tutorial->Highlighted().contains(idOf(index))) ++index;
  ScrollView* scroll = Object().GetAbove<ScrollView>();
  if (!scroll || index == count_ || (index >= cards_.front().index && index <= cards_.back().index)) return;
  const float top = AreaOf(Object()).y + static_cast<float>(index / Columns()) * step_;
  scroll->ScrollTo(scroll->Position() + top + step_ / 2 - AreaOf(scroll->Object()).Center().y, true);
}

void ListWindow::Follow() {
  if (count_ == 0) return;
  Widget& list = *Object().Get<Widget>();
  const size_t columns = Columns();
  const size_t rows = (count_ + columns - 1) / columns;
  if (step_ == 0) {
    Add(0, false);
    step_ = cards_.front().card->Object().Get<Widget>()->layout.height.points + list.layout.gap;
  }
  const Range inSight = RowsInSight(rows);
  const size_t begin = inSight.begin * columns, end = std::min(count_, inSight.end * columns);

  std::erase_if(cards_, [&](const Shown& shown) {
    if (shown.index >= begin && shown.index < end) return false;
    Remove(shown);
    return true;
  });
  while (!cards_.empty() && cards_.front().index > begin) Add(cards_.front().index - 1, true);
  for (size_t next = cards_.empty() ? begin : cards_.back().index + 1; next < end; ++next) Add(next, false);
  list.beyond = {static_cast<float>(inSight.begin) * step_, static_cast<float>(rows - inSight.end) * step_};
}

// One at least. Before the first layout nobody knows where the list stands, so it begins with as many as the stage
// holds.
ListWindow::Range ListWindow::RowsInSight(size_t rows) const {
  const Widget& list = *Object().Get<Widget>();
  const Renderer& renderer = Painter::Instance()->renderer;
  Rect view{0, 0, 0, static_cast<float>(renderer.Size().y) / renderer.Scale()};
  if (const ScrollView* scroll = Object().GetAbove<ScrollView>()) view = scroll->Object().Get<Widget>()->Area();
  const float hidden = view.y - list.Area().y - list.layout.pad.y;  // above the view

  const int first = static_cast<int>(std::floor(hidden / step_)) - kSpareRows;
  const int last = static_cast<int>(std::ceil((hidden + view.height) / step_)) + kSpareRows;
  const int all = static_cast<int>(rows), begin = std::clamp(first, 0, all - 1);
  return {static_cast<size_t>(begin), static_cast<size_t>(std::clamp(last, begin + 1, all))};
}

void ListWindow::Add(size_t index, bool inFront) {
  Poolable& card = PooledObjectManager::Instance()->GetObject(*which_, Object());
  if (inFront) card.Object().SetSiblingIndex(0);
  Shown shown{index, &card, show_(card, index)};
  inFront ? cards_.push_front(std::move(shown)) : cards_.push_back(std::move(shown));
}

void ListWindow::Remove(const Shown& shown) const {
  if (!shown.card) return;
  hide_(*shown.card);
  shown.card->Release();
}

}  // namespace morvane::ui
