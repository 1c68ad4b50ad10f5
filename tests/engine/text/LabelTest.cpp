#include "engine/text/Label.h"

#include "engine/canvas/Window.h"
#include "engine/text/Utf8.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/engine/TextFaults.h"

#include <fmt/format.h>

namespace Engine {
namespace {

// "text" and then, for each span, " style[=value]:what it covers".
std::string Describe(const RichText& text) {
    std::string described = text.Plain;
    for (const RichText::Span& span : text.Spans)
        described +=
            fmt::format(" {}{}:{}", "biucl"[static_cast<int>(span.Style)], span.Value.empty() ? "" : "=" + span.Value,
                        text.Plain.substr(span.Begin, span.End - span.Begin));
    return described;
}

TEST(RichText, TagsAreTakenOutAndAllElseStays) {
    const std::pair<std::string, std::string> cases[] = {
        {"<b><color=#03688E>@Åsa</color></b>!", "@Åsa! b:@Åsa c=#03688E:@Åsa"},
        {"<link=\"http://a.b/?c=d&e\"><u>go</u></link>", "go l=http://a.b/?c=d&e:go u:go"},
        {"<b>a<i>b</b>c</i>d", "abcd b:ab i:bc"},
        {"<color=red>a<color=blue>b</color>c</color>", "abc c=red:abc c=blue:b"},
        {"a<i>never closed", "anever closed i:never closed"},
        {"1 < 2 & 3 > 2 <3 &amp;", "1 < 2 & 3 > 2 <3 &amp;"},
        {"<<b>a</b>> <b", "<a> <b b:a"},
        {"<></></b><big><b=1><color>", "<></></b><big><b=1><color>"},
        {std::string("\xFF<b>\xC3</b>\0!", 11), "\uFFFD\uFFFD\uFFFD! b:\uFFFD"},
        {"<b>" + EscapeTags("</b><lt><i>") + "</b>", "</b><lt><i> b:</b><lt><i>"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Describe(ReadTags(text)), expected);
}

TEST(Utf8, KnowsLetterCaseInEveryScript) {
    EXPECT_EQ(FoldCase("ÄRGER Straße ЖУК"), FoldCase("ärger STRASSE жук"));
    EXPECT_NE(FoldCase("Ä"), FoldCase("a"));
    EXPECT_EQ(ToUpperCase("äß ж1\xFF"), "Äß Ж1\uFFFD");
    EXPECT_EQ(FoldCase("") + ToUpperCase(""), "");
}

class LabelTest : public EngineTest {
protected:
    Label& ShowLabel(const std::string& text, std::string_view fields = R"("_fontSize": 24)") {
        Label& label = *Show(fmt::format(R"({{"size": [300, 200], "Label": {{{}}}}})", fields)).Get<Label>();
        label.SetText(text);
        return label;
    }

    // Around all that differs from the background, in screen space.
    Rect InkOnScreen() {
        Step();
        const Pixels picture = Window::Current().Capture();
        Rect ink{{1e6, 1e6}, {-1e6, -1e6}};
        for (int y = 0; y < picture.Height; ++y)
            for (int x = 0; x < picture.Width; ++x)
                if (picture.At(x, y) != picture.At(0, 0)) {
                    const Vector2 point = Window::Current().ToCanvas({x + 0.5f, y + 0.5f});
                    ink = {{std::min(ink.Min.X, point.X), std::min(ink.Min.Y, point.Y)},
                           {std::max(ink.Max.X, point.X), std::max(ink.Max.Y, point.Y)}};
                }
        return ink;
    }
};

TEST_F(LabelTest, MeasuresWrappedAndSingleLines) {
    const std::string text = "Five brave knights\nride to the far tower";
    Label& wrapped = ShowLabel("A");
    const float line = wrapped.PreferredSize().Y;
    wrapped.SetText(text);
    EXPECT_EQ(wrapped.PreferredSize(), (Vector2{-1, 2 * line}));
    EXPECT_EQ(wrapped.SizeAt(150).Y, 4 * line);
    wrapped.Object().SetSize({150, 10});
    EXPECT_EQ(wrapped.PreferredSize().Y, 4 * line);
    wrapped.SetText(std::string(60, 'w'));
    EXPECT_LE(wrapped.SizeAt(150).X, 150) << "a word that is too long is broken";
    wrapped.SetText("");
    EXPECT_EQ(wrapped.PreferredSize().Y, 0);

    const Vector2 single = ShowLabel(text, R"("_wraps": false)").PreferredSize();
    EXPECT_GT(single.X, 300);
    EXPECT_EQ(single.Y, line);
    EXPECT_GT(ShowLabel("<i>a</i>", R"("_readsTags": false)").SizeAt(300).X, 4 * ShowLabel("<i>a</i>").SizeAt(300).X);
}

TEST_F(LabelTest, ShortensToItsRectangleInOneGo) {
    for (const bool wraps : {false, true}) {
        SCOPED_TRACE(wraps);
        Label& label = ShowLabel("Short", fmt::format(R"("_shortens": true, "_wraps": {})", wraps));
        label.Object().SetSize({300, 64});
        EXPECT_FALSE(label.Layout().IsShortened());
        const float line = label.Layout().Size().Y;

        const std::string name(4000, 'W');
        const std::clock_t start = std::clock();
        label.SetText(name);
        const TextLayout& layout = label.Layout();
        EXPECT_TRUE(layout.IsShortened());
        EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 4);
        EXPECT_NEAR(layout.Size().X, 285, 15);
        EXPECT_EQ(layout.Size().Y, wraps ? 2 * line : line);
        EXPECT_EQ(label.PreferredSize(), (Vector2{-1, wraps ? -1 : line}));
        label.SetText(name);
        EXPECT_EQ(&label.Layout(), &layout);

        label.SetText("Wilhelmine von Wümmewiesen");
        label.Object().SetSize({120, 10});
        EXPECT_TRUE(label.Layout().IsShortened());
        EXPECT_LE(InkOnScreen().Size().X, 120);
        label.Object().SetSize({600, 10});
        EXPECT_FALSE(label.Layout().IsShortened());
        label.Object().Destroy();
    }
}

TEST_F(LabelTest, LaysOutHugeTextsInNoTime) {
    std::string letters(50'000, 'w'), lines = letters;
    for (std::size_t at = 1; at < lines.size(); at += 2) lines[at] = '\n';
    for (const std::string& text : {letters, lines}) {
        const std::clock_t start = std::clock();
        Label& label = ShowLabel(text);
        EXPECT_GT(label.Layout().Size().Y, 50'000);
        EXPECT_LE(label.Layout().Size().X, 300);
        EXPECT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << "each line looks at all the others";
    }
    const std::clock_t start = std::clock();
    ShowLabel(std::string(50'000, '\t'), R"("_wraps": false)").Layout().Size();
    EXPECT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << "each tab counts the stops before it";
}

TEST_F(LabelTest, FaultsOfTextsInSightAreFound) {
    const std::string tooWide(30, 'W'), tooHigh(300, 'W');
    const struct {
        std::string Text, Fields, Fault;
    } cases[] = {{tooWide, R"("_wraps": false)", "of 300 x 200"},
                 {tooWide, "", "breaks a word"},
                 {tooWide, R"("_readsTags": false)", ""},
                 {"two-" + tooWide.substr(0, 12) + " words", "", ""},
                 {tooHigh, "", "of 300 x 200"},
                 {tooHigh, R"("_shortens": true)", ""},
                 {tooHigh, R"("_color": "#ffffff00")", ""},
                 {"Get <b>T_GEMS</b>", "", "tag"},
                 {"OK, my_name", "", ""},
                 {"{0} gems", "", "unfilled"},
                 {"1:{1:00}", "", "unfilled"}};
    for (const auto& c : cases) {
        Label& label = ShowLabel(c.Text, c.Fields);
        Step();
        if (c.Fault.empty())
            EXPECT_THAT(TextFaults(), testing::IsEmpty());
        else
            EXPECT_THAT(TextFaults(), testing::ElementsAre(testing::HasSubstr(c.Fault))) << c.Text;
        label.Object().Destroy();
    }
}

TEST_F(LabelTest, LinkIsHitOnEachOfItsLinesAndNowhereElse) {
    Label& label = ShowLabel("See <link=\"one\">this\nand that</link> or <link=\"two\">else</link>",
                             R"("_alignment": "Left", "_verticalAlignment": "Top")");
    label.Object().Placement.Position = {50, -300};
    label.Object().Placement.Scale = {2, 2};
    const std::pair<Vector2, std::string> cases[] = {// from the upper left corner
                                                     {{15, -14}, ""},    {{60, -14}, "one"}, {{200, -14}, ""},
                                                     {{10, -43}, "one"}, {{102, -43}, ""},   {{140, -43}, "two"},
                                                     {{10, -80}, ""}};
    for (const auto& [point, link] : cases)
        EXPECT_EQ(label.LinkAt(label.Object().ToWorld(Vector2{-150, 100} + point)), link) << point.X << " " << point.Y;
}

TEST_F(LabelTest, IsAlignedAlikeAtEveryScaleWrappingOrNot) {
    const std::pair<const char*, Vector2> cases[] = {{R"("Left", "_verticalAlignment": "Top")", {-132, 86}},
                                                     {R"("Center")", {0, 0}},
                                                     {R"("Right", "_verticalAlignment": "Bottom")", {132, -85}}};
    for (const auto& [windowScale, wraps] : {std::pair{0.5f, true}, {0.8f, false}}) {
        Window::Current().Resize(DesignSize * windowScale);
        for (const auto& [alignment, middle] : cases) {
            Label& label = ShowLabel("HH", fmt::format(R"("_wraps": {}, "_alignment": {})", wraps, alignment));
            SCOPED_TRACE(fmt::format("{} at {}", alignment, windowScale));
            const Vector2 shown = InkOnScreen().Center();
            EXPECT_NEAR(shown.X, middle.X, 2);
            EXPECT_NEAR(shown.Y, middle.Y, 2);
            label.Object().Destroy();
        }
    }
}

TEST_F(LabelTest, TextLargerThanAnyTextureIsShownWhereverItIsScrolledTo) {
    Label& label = ShowLabel(std::string(2000, '.') + std::string(2000, 'H'), R"("_wraps": false)");
    EXPECT_NEAR(InkOnScreen().Size().Y, 17, 1.5);
    label.Scroll.X = label.PreferredSize().X / 2 - 1000;
    const Rect dots = InkOnScreen();
    EXPECT_LT(dots.Size().Y, 6);
    EXPECT_GT(dots.Size().X, 620);
}

TEST_F(LabelTest, IsRasterizedOnlyWhenItsPictureNoLongerFits) {
    RasterCache rasters;  // until its frame ends it grows with each new picture
    Label& label = ShowLabel("Victory");
    Placement& place = label.Object().Placement;
    const auto picturesIn = [&](int frames, std::function<void(float)> change) {
        int pictures = 0;
        for (int frame = 1; frame <= frames; ++frame) {
            change(static_cast<float>(frame) / frames);
            Step();
            const std::size_t before = rasters.Bytes();
            Painter painter(rasters, {640, 200}, 1, Painter::Quality::Fast);
            label.Draw(painter, Display::Current().Elements().front().Visual);
            pictures += rasters.Bytes() > before;
        }
        return pictures;
    };

    EXPECT_EQ(picturesIn(3, [&](float) { label.SetText("Victory"); }), 1);
    EXPECT_EQ(picturesIn(20,
                         [&](float share) {
                             label.SetAlpha(share);
                             label.SizeAt(100);
                             place.Position.X = share * 33.3f;
                             place.Rotation = share * 90;
                         }),
              0);
    EXPECT_EQ(picturesIn(30, [&](float share) { place.Scale = Vector2{2, 2} * share; }), 1);
    EXPECT_EQ(picturesIn(3, [](float) {}), 1) << "sharp again once it rests";
    EXPECT_EQ(picturesIn(3, [&](float) { label.SetColor({1, 0, 0}); }), 1);

    rasters.EndFrame();
    const std::size_t ofOnePicture = rasters.Bytes();
    for (int frame = 0; frame < RasterCache::FramesKept / 2; ++frame) rasters.EndFrame();
    EXPECT_EQ(picturesIn(1, [](float) {}), 0) << "out of sight for a moment";
    for (int frame = 0; frame <= RasterCache::FramesKept; ++frame) rasters.EndFrame();
    EXPECT_EQ(rasters.Bytes(), 0u) << "out of sight for long";
    EXPECT_EQ(picturesIn(1, [](float) {}), 1);
    EXPECT_EQ(rasters.Bytes(), ofOnePicture);
}

// The pictures are for the eye too.
TEST_F(LabelTest, StylesAtSeveralScales) {
    Show(R"({"size": [640, 1136], "Image": {"_color": "#e8e0cc"}})");
    ShowLabel(
        "Plain, <b>bold</b>, <i>italic</i>, <u>underlined</u>, <b><i>both</i></b>, <color=#ff0000><b>red "
        "<color=#007700>green</color> red</b></color> <color=nonsense>plain</color> <link=\"x\"><color=#000077><u>"
        "https://example.org/a/long/address</u></color></link> 1 < 2 & \xFF Ærøskøbing Привет שלום minimum illicit",
        R"("_color": "#202020", "_alignment": "Left")")
        .Object()
        .SetSize({500, 200});
    for (const float scale : {0.7f, 1.0f, 2.0f}) {
        Window::Current().Resize(DesignSize * scale);
        const Pixels picture = TakePicture(fmt::format("labels-{}", scale));
        for (const Pixel pure : {Pixel{255, 0, 0, 255}, Pixel{0, 0x77, 0, 255}, Pixel{0x20, 0x20, 0x20, 255}})
            EXPECT_GT(std::ranges::count(picture.Data, pure), 10) << "strokes are not blurred at " << scale;
    }
}

}  // namespace
}  // namespace Engine
