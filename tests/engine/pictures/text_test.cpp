/*
 * Lays out texts and checks them through what a caller can observe: readable letters, letter size,
 * number of lines, links under a point, and the pixels of the drawn picture. LayOut turns a string
 * and its settings into a shared text, and Covered sums the opacity of a vertical slice of it.
 * Comparing slices tells where ink lies without stored reference pictures.
 */
#include "engine/pictures/text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// The share of a text's picture that is covered, left of a place and right of it.
double Covered(const Text& text, float from, float to) {
  // The slice is given in shares of the width, so 0 to 1 is the whole picture. Opacity is the last
  // of the four values of a pixel, hence the 3.
  const Pixels pixels = text.Shown()->Draw(1);
  double sum = 0;
  for (int y = 0; y < pixels.height; ++y)
    for (int x = int(from * pixels.width); x < int(to * pixels.width); ++x)
      sum += pixels.rgba[std::size_t(y * pixels.width + x) * 4 + 3];
  return sum;
}

TEST(TextTest, ReadsEveryScriptOfTheApp) {
  const char* const texts[] = {
      "Hello, ñandú! Łódź, Größe, çocuk, İğne, ősz, ţară, đak, ķīlis, žąsis, Ærø, “quoted” – 100 €",
      "Trẻ em Việt Nam ưỡng ệ",
      "Привет, съешь ёжика! Їжак ґава",
      "Καλημέρα, παιδιά!",
      "مرحبا يا أصدقاء، ١٢٣؟ 123",
      "שלום, ילדים! 123",
      "नमस्ते बच्चों, क्षत्रिय १२३",
      "สวัสดีเด็กๆ ที่น่ารัก",
      "こんにちは、直すカタカナ。",
      "안녕하세요, 어린이!",
      "你好，直接！孩子们",
      "你好，直接！孩子們",
      "✓ ★ → ♥ ©",
      "\uFEB3\uFEFC\uFEE1",  // joined letters, as kept in display order
  };
  for (const TextFace face : {TextFace::Child, TextFace::Page})
    for (const char* text : texts) {
      const TextRef laidOut = LayOut(text, {.face = face});
      EXPECT_TRUE(laidOut->IsReadable()) << text;
      // Guards against a layout that counts as readable but draws next to nothing.
      EXPECT_GT(Covered(*laidOut, 0, 1), 1000) << text;
    }
  EXPECT_FALSE(LayOut("\U0001F9A6", {})->IsReadable());  // so the test can fail
  // The byte ff cannot occur in UTF-8, so it is replaced and the rest of the text is kept.
  EXPECT_EQ(LayOut("broken \xff text", {})->Visible(), "broken \uFFFD text");
}

TEST(TextTest, TakesTheLargestSizeThatFits) {
  // A line count of 0 means that it is not checked. The last text is too much for its box even at
  // the smallest size, so its size must end at exactly 10.
  const struct {
    const char* text;
    Vec2 box;
    float least, most;
    int lines;
  } cases[] = {
      {"Hi", {400, 100}, 60, 60, 1},
      {"A line that is far too long for its box", {300, 50}, 14, 22, 2},
      {"A line that is far too long for its box", {300, 200}, 35, 55, 3},
      {"Donaudampfschifffahrtsgesellschaft", {300, 200}, 12, 18, 1},  // no word is broken while it can be smaller
      {"Donaudampfschifffahrtsgesellschaft Donaudampfschifffahrtsgesellschaft", {40, 40}, 10, 10, 0},
  };
  for (const auto& c : cases) {
    const TextRef text = LayOut(c.text, {.size = 60, .smallest = 10, .box = c.box});
    EXPECT_GE(text->LetterSize(), c.least) << c.text;
    EXPECT_LE(text->LetterSize(), c.most) << c.text;
    // Holds for the last case too: at size 10 the long words have to break to keep within 40.
    EXPECT_LE(text->Size().x, c.box.x + 0.1f) << c.text;
    if (c.lines) {
      EXPECT_EQ(text->Lines(), c.lines) << c.text;
    }
  }
}

TEST(TextTest, KoreanLinesEndBetweenWords) {
  const auto lines = [](const std::string& text, float width) {
    // The height is 0, yet two and three lines are expected, so it is the width that limits here.
    return LayOut(text, {.size = 40, .box = {width, 0}, .language = "ko"})->Lines();
  };
  const float word = LayOut("있습니다", {.size = 40, .language = "ko"})->Size().x;
  EXPECT_EQ(lines("있습니다 있습니다", word * 1.7f), 2);
  // This is the case that tells: three words broken anywhere would fit on two lines of 1.7 words,
  // while whole words need three.
  EXPECT_EQ(lines("있습니다 있습니다 있습니다", word * 1.7f), 3) << "one and a half words would fill a line";
}

TEST(TextTest, StandsInItsBoxWhereItIsAsked) {
  const auto middle = [](const char* text, TextAlign align, TextRise rise, bool wrap) {
    // Places are measured from the middle of the box with y upwards, so this box reaches from -300
    // to 300 across and from -150 to 150 in height.
    return LayOut(text, {.box = {600, 300}, .wrap = wrap, .align = align, .rise = rise})->Shown()->Area().Centre();
  };
  for (const bool wrap : {true, false})
    for (const char* text : {"left to right", "مرحبا"}) {
      // The first byte is enough to tell the two texts apart. Start follows the direction of the
      // script, so the Arabic text stands on the right, while Left and Right mean the same side
      // for both.
      const bool fromRight = text[0] != 'l';
      EXPECT_LT(middle(text, TextAlign::Left, TextRise::Top, wrap).x, -100) << text;
      EXPECT_GT(middle(text, TextAlign::Right, TextRise::Top, wrap).x, 100) << text;
      EXPECT_NEAR(middle(text, TextAlign::Centre, TextRise::Top, wrap).x, 0, 5) << text;
      EXPECT_EQ(middle(text, TextAlign::Start, TextRise::Top, wrap).x > 0, fromRight) << text;
      EXPECT_GT(middle(text, TextAlign::Left, TextRise::Top, wrap).y, 80);
      EXPECT_LT(middle(text, TextAlign::Left, TextRise::Bottom, wrap).y, -80);
    }
}

TEST(TextTest, FindsTheLinkUnderAPoint) {
  const TextRef text =
      LayOut("Read <link=\"https://example.org\">this page</link> or <link=\"b\">that</link>", {.size = 40});
  EXPECT_EQ(text->Visible(), "Read this page or that");
  // Without a box the text lies around the origin, from -half to half.
  const float half = text->Size().x / 2;
  EXPECT_EQ(text->LinkAt({-half + 5, 0}), std::nullopt);
  // This is 35 hundredths of the way along the line, inside the words of the first link. The
  // answer holds both the target and the visible words.
  EXPECT_EQ(text->LinkAt({-half * 0.3f, 0}), (Text::Link{"https://example.org", "this page"}));
  EXPECT_EQ(text->LinkAt({half - 5, 0}), (Text::Link{"b", "that"}));
  EXPECT_EQ(text->LinkAt({half + 5, 0}), std::nullopt);
  EXPECT_EQ(text->LinkAt({half - 5, 90}), std::nullopt);

  // Marks that are unfinished, unknown or hold a bad number stay in the text as they were written.
  for (const char* plain : {"1 < 2", "<link=\"open", "<alpha=#zz>x", "a <b>c</b>", "<alpha=#8"})
    EXPECT_EQ(LayOut(plain, {})->Visible(), plain);
}

TEST(TextTest, AlphaHoldsUntilTheNextMarkOrALinksEnd) {
  const TextRef text = LayOut("MMMM<alpha=#00>MMMM<alpha=#80>MMMM", {});
  // Three groups of four equal letters take a third of the width each; the small gaps between the
  // slices keep a neighbour's edge out of the sum.
  const double full = Covered(*text, 0, 0.33), none = Covered(*text, 0.35, 0.65), half = Covered(*text, 0.67, 1);
  EXPECT_LT(none, full * 0.01);
  // Hexadecimal 80 is 128 of 255, about 0.502.
  EXPECT_NEAR(half / full, 0.5, 0.03);

  const TextRef link = LayOut("MMMM<link=\"a\"><alpha=#00>MMMM</link>MMMM", {});
  // The end of the link brings back full opacity, so the last third weighs as much as the first.
  EXPECT_NEAR(Covered(*link, 0.67, 1) / Covered(*link, 0, 0.33), 1, 0.03);
}

// A Hebrew wide letter and a narrow one: which side is which tells the order.
TEST(TextTest, ShowsStoredOrderOnlyWhenAsked) {
  const char* const text = "שששש''''\nשששש''''";
  const auto leftIsFuller = [&](bool asStored) {
    const TextRef laidOut = LayOut(text, {.asStored = asStored});
    EXPECT_TRUE(laidOut->IsReadable());
    // The middle fifth is left out, as the wide and the narrow letters may meet there.
    return Covered(*laidOut, 0, 0.4) > Covered(*laidOut, 0.6, 1);
  };
  EXPECT_TRUE(leftIsFuller(true));
  EXPECT_FALSE(leftIsFuller(false));
}

TEST(TextTest, WritesChineseAndJapaneseInTheirOwnForms) {
  const auto form = [](const char* language) { return LayOut("直骨", {.language = language})->Shown()->Draw(1).rgba; };
  EXPECT_NE(form("ja"), form("zh"));
  EXPECT_NE(form("zh"), form("zh-Hant"));
  // Shows that the differences above come from the language and not from the drawing itself.
  EXPECT_EQ(form("ja"), form("ja"));
}

TEST(TextTest, IsOneObjectWhileSomebodyHoldsIt) {
  // The reference has to stay held, as sharing is promised while somebody holds the text.
  const TextRef held = LayOut("same", {});
  EXPECT_EQ(held, LayOut("same", {}));
  EXPECT_NE(held, LayOut("same", {.size = 46}));
}

}  // namespace
}  // namespace engine
