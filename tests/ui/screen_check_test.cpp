#include "ui/screens/screen_check.h"

#include "player.h"

namespace morvane::ui {
namespace {

using ScreenCheckTest = PlayerTest;

TEST_F(ScreenCheckTest, FindsFaintWordsAndButtonsOutOfSight) {
  content.AddFile("ui/faulty_page.yaml", R"(base: page
head: [second_button belowTheStage: {at: top, width: 100, margin: [0, 2000]}]
content:
- card: [text faint: {color: epic}, text clear: {color: epic_text}, text outlined: {color: rare, outline: 2}]
- Image: {color: paper, parts: [text paleOnPaper: {color: note}, text inkOnPaper: {color: ink}]}
- Box: {height: 2000}
- row: [second_button scrolledAway: {grow: 0, width: 500}, second_button besideTheStage: {grow: 0, width: 100}]
)");
  Begin();
  CheckScreens(engine, content);
  std::vector<std::string> found = content.problems.Lines();
  std::erase_if(found, [](const std::string& line) { return line.find("faulty_page") == line.npos; });
  using testing::HasSubstr;
  EXPECT_THAT(found, testing::UnorderedElementsAre(HasSubstr("faint: is hard to read: its contrast is 2.6"),
                                                   HasSubstr("paleOnPaper"), HasSubstr("belowTheStage"),
                                                   HasSubstr("besideTheStage")));
}

}  // namespace
}  // namespace morvane::ui
