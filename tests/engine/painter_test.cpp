// What pictures, panels and light look like once they are drawn.
#include <fstream>

#include "../foundation/own_folder.h"
#include "engine/graphics/painting_in_turns.h"
#include "engine/stage/scenery.h"
#include "screen.h"

namespace morvane::engine {
namespace {

constexpr glm::vec4 kRed{1, 0, 0, 1}, kBlue{0, 0, 1, 1};

struct PainterTest : ScreenTest {
  const Picture& Write(const std::string& svg) {
    const std::string path = folder_ / (std::to_string(++count_) + ".svg");
    std::ofstream(path) << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 60 60'>" << svg << "</svg>";
    return pictures.Get(path);
  }
  const foundation::OwnFolder folder_;
  int count_ = 0;
};

TEST_F(PainterTest, TurnedEdgesAreMixedOfBothSides) {
  const Picture& square = Write("<rect width='60' height='60' fill='#ffffff'/>");
  painter.Fill(CornersOf({0, 0, 540, 960}), glm::vec4(1));
  painter.DrawPicture(square, Affine::Move({200, 200}) * Affine::Turn(20) * Affine::Scale({3.1f, 3.1f}), {});
  for (const uint32_t p : Show().argb) ASSERT_EQ(p, 0xffffffffu) << "white on white has no rim";
}

TEST_F(PainterTest, CoveringHidesAndAddingLightens) {
  painter.Fill(CornersOf({0, 0, 100, 100}), kRed);
  painter.list.Add(painter.atlas.White(), CornersOf({0, 0, 50, 50}), Adding({0, 1, 0, 0.5f}));
  painter.Fill(CornersOf({50, 50, 50, 50}), {0, 0, 1, 0.5f});
  const Pixels shown = Show();
  EXPECT_LE(Distance(shown.At(25, 25), 0xffff8000), 1);
  EXPECT_LE(Distance(shown.At(75, 75), 0xff800080), 1);
  EXPECT_EQ(shown.At(75, 25), 0xffff0000);
  EXPECT_EQ(shown.At(200, 200), kNight);
}

TEST_F(PainterTest, LooksChangeColoursAndKeepTheShape) {
  const Picture& disc = Write("<circle cx='30' cy='30' r='20' fill='#ff8000'/>");
  const struct {
    Look look;
    uint32_t middle;
  } cases[] = {
      {{}, 0xffff8000},
      {{.tint = {0.5f, 1, 1, 1}}, 0xff808000},
      {{.grey = 1}, 0xff919191},
      {{.mix = {0, 0, 1, 0.5f}}, 0xff804080},
      {{.tint = {1, 1, 1, 0.5f}, .mix = {1, 1, 1, 1}}, 0xff8a8d97},  // half of white over the night
  };
  for (const auto& c : cases) {
    painter.DrawIcon(disc, Affine(), {0, 0, 60, 60}, c.look);
    const Pixels shown = Show();
    EXPECT_LE(Distance(shown.At(30, 30), c.middle), 2) << std::hex << shown.At(30, 30);
    EXPECT_EQ(shown.At(5, 5), kNight);
  }
}

// They are painted in bands, and the last one is kept for its copies.
TEST_F(PainterTest, LargePicturesHaveNoSeamsAndAreNotMixedUp) {
  constexpr glm::ivec2 kSize(540);
  for (const std::string colour : {"#ff8000", "#0080ff"}) {
    const std::string shapes = "<rect width='60' height='60' fill='#203040'/><path d='M3 1 L50 59 L57 5' fill='" +
                               colour + "' stroke='#ffffff' stroke-width='2'/>";
    const Picture& picture = Write(shapes);
    const Drawing drawing = ReadDrawing("<svg viewBox='0 0 60 60'>" + shapes + "</svg>");
    const Pixels whole = ReadPicture(drawing.Show(Drawing::kAllPieces, {0, 0, 60, 60}, kSize));
    for (const float grey : {0.f, 1.f}) {
      painter.DrawIcon(picture, Affine(), {0, 0, kSize.x, kSize.y}, {.grey = grey});
      const Pixels shown = Show();
      int most = 0;
      for (int y = 0; y < kSize.y; ++y) {
        for (int x = 0; grey == 0 && x < kSize.x; ++x) most = std::max(most, Distance(shown.At(x, y), whole.At(x, y)));
      }
      EXPECT_LE(most, 3);
      const uint32_t middle = shown.At(300, 200);
      EXPECT_EQ((middle & 255) == (middle >> 16 & 255), grey == 1);
    }
  }
}

// Limbs at rest look like the picture itself, wherever it was cut.
TEST_F(PainterTest, APosedFigureAtRestIsTheWholePicture) {
  for (const char* name : {"heroes/warrior", "heroes/guardian", "enemies/rat", "enemies/bat"}) {
    const Picture& figure = pictures.Get(name);
    const std::string joint = painter.pictures.Get(figure).joints.at(0).name;
    const Affine place = Affine::Move({100, 100}) * Affine::Scale({2, 2});
    painter.DrawPicture(figure, place, {});
    const Pixels whole = Show();
    const Motion::Limb limbs[] = {{joint, 0}};
    painter.DrawPicture(figure, place, {}, limbs);
    const Pixels pieces = Show();
    int different = 0;
    for (size_t i = 0; i < whole.argb.size(); ++i) different += Distance(whole.argb[i], pieces.argb[i]) > 24;
    EXPECT_LT(different, 40) << name;
  }
}

TEST_F(PainterTest, InnerLimbsMoveWithOuterOnes) {
  const Picture& figure = Write(
      "<g id='arm' data-joint='10 10'><rect x='10' y='5' width='20' height='10' fill='#f00'/>"
      "<g id='weapon' data-joint='30 10'><rect x='30' y='5' width='20' height='10' fill='#00f'/></g></g>");
  const Motion::Limb limbs[] = {{"arm", 90}, {"weapon", 90}};
  painter.DrawPicture(figure, Affine::Move({100, 100}), {}, limbs);
  const Pixels shown = Show();
  EXPECT_EQ(shown.At(110, 120), 0xffff0000) << "the arm hangs down";
  EXPECT_EQ(shown.At(95, 130), 0xff0000ff) << "the weapon points back";
  EXPECT_EQ(shown.At(140, 110), kNight);
}

TEST_F(PainterTest, PanelsKeepTheirCorners) {
  const Picture& panel = Write("<rect width='60' height='60' fill='#0f0'/><rect width='20' height='20' fill='#f00'/>");
  painter.DrawPanel(panel, Affine(), {10, 10, 400, 200}, {});
  const Pixels shown = Show();
  EXPECT_EQ(shown.At(10, 10), 0xffff0000);
  EXPECT_EQ(shown.At(28, 28), 0xffff0000);
  EXPECT_EQ(shown.At(32, 20), 0xff00ff00);
  EXPECT_EQ(shown.At(409, 209), 0xff00ff00);
  EXPECT_EQ(shown.At(410, 100), kNight);
}

TEST_F(PainterTest, ATextureIsDrawnUpright) {
  const auto texture = renderer.MakeTexture({100, 100}, true);
  painter.Fill(CornersOf({0, 0, 100, 50}), kRed);
  painter.Fill(CornersOf({0, 50, 100, 25}), kBlue);
  renderer.BeginFrame();
  renderer.Draw(painter.list, texture.get());
  painter.list.Clear();
  painter.list.Add(texture->Whole(), CornersOf({0, 0, 100, 100}), Ink());
  const Pixels shown = Show();
  EXPECT_EQ(shown.At(50, 10), 0xffff0000);
  EXPECT_EQ(shown.At(50, 60), 0xff0000ff);
  EXPECT_EQ(shown.At(50, 90), kNight);
}

// Far more than fits on all pages: what is shown in a frame is right all the same.
TEST_F(PainterTest, TheAtlasMakesRoomForWhatIsShown) {
  const Picture& picture = Write("<rect width='60' height='60' fill='#08f'/>");
  for (int size = 300; size < 900; size += 10) {
    painter.DrawIcon(picture, Affine(), {0, 0, static_cast<float>(size), static_cast<float>(size)}, {});
    painter.DrawIcon(picture, Affine(), {0, 900, 20, 20}, {});
    const Pixels shown = Show();
    ASSERT_EQ(shown.At(299, 299), 0xff0088ff) << size;
    ASSERT_EQ(shown.At(10, 910), 0xff0088ff) << size;
  }
  EXPECT_LE(painter.atlas.Pages(), 4);
}

TEST_F(PainterTest, NothingShowsOfWhatStoodThereBefore) {
  Pixels red({Atlas::kLargest, Atlas::kLargest});
  std::fill(red.argb.begin(), red.argb.end(), 0xffff0000);
  Atlas::Spot pages[4], spot;
  for (Atlas::Spot& page : pages) painter.atlas.Put(page, red);
  painter.atlas.NextFrame();

  Pixels blue({40, 40});
  std::fill(blue.argb.begin(), blue.argb.end(), 0xff0000ff);
  painter.atlas.Put(spot, blue);
  ASSERT_EQ(painter.atlas.Pages(), 4);
  for (const float aside : {0.f, 0.25f, 0.5f, 0.75f}) {
    painter.list.Add(spot.Whole(), CornersOf({100 + aside, 100 + aside, 42, 42}), Ink());
    painter.list.Add(spot.Whole(), CornersOf({200 + aside, 100 + aside, 107, 107}), Ink());
    for (const uint32_t p : Show().argb) ASSERT_LE(p >> 16 & 255, kNight >> 16 & 255) << aside;
  }
}

TEST_F(PainterTest, AMissingPictureIsNotDrawn) {
  painter.DrawIcon(pictures.Get("nobody/drew_this"), Affine(), {0, 0, 60, 60}, {});
  EXPECT_EQ(Show().At(30, 30), kNight);
}

TEST_F(PainterTest, TheCurtainHidesASceneThatHasCrowdedItOffTheAtlas) {
  const auto isDrawn = [this](const std::string& name) {
    painter.list.Clear();
    painter.DrawIcon(pictures.Get(name), Affine(), {0, 0, 363, 1200}, {});
    return Show().At(180, 600) != kNight;
  };
  ASSERT_TRUE(isDrawn("ui/stage_curtain"));
  painter.atlas.Clear();

  PaintingInTurns painting;
  while (painting.MayPaint()) {}  // the scene has used up this frame's turn
  EXPECT_FALSE(isDrawn("ui/card"));
  EXPECT_TRUE(isDrawn("ui/stage_curtain"));
}

TEST(DrawingTest, SaysWhatCannotBeDrawn) {
  const auto mistakes = [](const std::string& shape) {
    return MistakesInDrawing("<svg viewBox='0 0 60 60'>" + shape + "</svg>");
  };
  EXPECT_EQ(mistakes("<g><path stroke-dasharray='1 2 3 4 5 6 7 8'/></g>").size(), 0u);
  EXPECT_EQ(mistakes("<linearGradient x1='0%' x2='100%' y1='0'/>").size(), 0u);
  for (const char* shape : {"<text>hello</text>", "<path stroke-dasharray='1 2 3 4 5 6 7 8 9'/>", "<g mask='url(#a)'/>",
                            "<linearGradient x2='0.5'/>"}) {
    EXPECT_EQ(mistakes(shape).size(), 1u) << shape;
  }
  EXPECT_EQ(MistakesInDrawing("<svg/>").size(), 1u);
}

}  // namespace
}  // namespace morvane::engine
