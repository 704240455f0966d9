#include "ui/controls/long_list.h"

#include "engine/scene/component_class.h"
#include "engine/widgets/scroll_view.h"
#include "player.h"

namespace morvane::ui {
namespace {

struct NumberCard : Poolable {
  size_t number = 0;
  Signal<size_t> Clicked;
  void OnHide() {}
};

struct LongListTest : PlayerTest {
  LongListTest() {
    static const ComponentClass classes[] = {ComponentClassOf<NumberCard, Poolable>("NumberCard")};
    engine.templates.AddClasses(classes);
    content.AddFile("ui/number_card.yaml", "{class: NumberCard, size: [90, 100], parts: [text: A number]}");
    content.AddFile("ui/number_page.yaml", R"(class: Box
parts: [scroll view: {height: 400, parts: [title: Numbers, grid numbers: {columns: 5, gap: 10}, title end: The end]}])");
    Begin();
    engine.templates.Copy(*content.FindTemplate("number_page"), Menu().Object());
  }
  void Fill(size_t count) {
    list.Show(Which<NumberCard>("number_card"), Part("number_page.numbers"), count, [this](NumberCard& card, size_t i) {
      card.number = i;
      return card.Clicked.Connect([this](size_t number) { clicked = number; });
    });
    Play(0.04f);
  }
  std::vector<size_t> Numbers() const {
    std::vector<size_t> numbers;
    list.Each([&numbers](NumberCard& card, size_t) { numbers.push_back(card.number); });
    return numbers;
  }
  ScrollView& View() { return *Part("number_page.view").Get<ScrollView>(); }
  float TopOf(size_t number) const {
    float top = -1;
    list.Each([&](NumberCard& card, size_t index) {
      if (index == number) top = card.Object().Get<Widget>()->Area().y;
    });
    return top;
  }

  LongList<NumberCard> list;
  size_t clicked = 0;
};

TEST_F(LongListTest, HoldsWhatIsInSight) {
  Fill(1001);
  EXPECT_EQ(Numbers().front(), 0);
  EXPECT_LE(Numbers().size(), 35);
  const float top = TopOf(0);

  View().ScrollTo(110 * 100);
  Play(0.04f);
  EXPECT_LE(Numbers().size(), 35);
  EXPECT_FLOAT_EQ(TopOf(500), top);  // where it would stand if all the others were there
  EXPECT_TRUE(std::ranges::is_sorted(Numbers()));

  View().ScrollTo(1e6);
  Play(0.04f);
  EXPECT_EQ(Numbers().back(), 1000);
  EXPECT_FLOAT_EQ(Part("number_page.end").Get<Widget>()->Area().Bottom(),
                  Part("number_page.view").Get<Widget>()->Area().Bottom());
}

TEST_F(LongListTest, StaysWhereItWasWhenItIsFilledAnew) {
  Fill(1000);
  View().ScrollTo(5000);
  Play(0.04f);
  const std::vector<size_t> before = Numbers();
  Fill(990);
  EXPECT_EQ(Numbers(), before);
  Fill(3);
  EXPECT_EQ(Numbers(), (std::vector<size_t>{0, 1, 2}));
  Fill(0);
  EXPECT_TRUE(Numbers().empty());
}

TEST_F(LongListTest, CardsForgetWhoListened) {
  Fill(100);
  NumberCard* first = nullptr;
  list.Each([&first](NumberCard& card, size_t i) { first = i == 0 ? &card : first; });
  first->Clicked(7);
  EXPECT_EQ(clicked, 7);
  list.Clear();
  first->Clicked(8);
  EXPECT_EQ(clicked, 7);
}

}  // namespace
}  // namespace morvane::ui
