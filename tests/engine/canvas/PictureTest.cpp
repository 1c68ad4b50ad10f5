#include "engine/base/Files.h"
#include "engine/canvas/Image.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"

#include <SDL_image.h>
#include <ctime>
#include <png.h>
#include <thread>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr Pixel Black{0, 0, 0, 255}, White{255, 255, 255, 255}, Red{255, 0, 0, 255}, Green{0, 255, 0, 255},
    Blue{0, 0, 255, 255};

// As a chunk of a PNG file.
std::string PackedText(std::size_t length) {
    std::string file, letters(length, 'a'), key = "Comment";
    png_structp writer = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(writer);
    png_set_write_fn(
        writer, &file,
        [](png_structp to, png_bytep bytes, std::size_t size) {
            static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<const char*>(bytes), size);
        },
        nullptr);
    png_set_IHDR(writer, info, 1, 1, 8, PNG_COLOR_TYPE_GRAY, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    png_text text{};
    text.compression = PNG_TEXT_COMPRESSION_zTXt;
    text.key = key.data();
    text.text = letters.data();
    png_set_text(writer, info, &text, 1);
    png_write_info(writer, info);
    png_destroy_write_struct(&writer, &info);
    return file.substr(file.find("zTXt") - 4);
}

using PictureTest = EngineTest;

TEST_F(PictureTest, TheDesignFitsInWholeAndTheCanvasIsNeverWider) {
    const struct {
        Vector2 Window, Canvas;
        float Scale;
    } cases[] = {{{640, 1136}, {640, 1136}, 1}, {{320, 1000}, {640, 2000}, 0.5f}, {{2560, 2272}, {640, 1136}, 2}};
    Window& window = Window::Current();
    for (const auto& c : cases) {
        window.Resize(c.Window);
        EXPECT_EQ(window.Scale(), c.Scale);
        EXPECT_EQ(Root().LocalRect().Size(), c.Canvas);
        EXPECT_EQ(window.ToCanvas(c.Window * 0.5f), Vector2{});
        EXPECT_EQ(window.ToCanvas({0, 0}), (c.Window * Vector2{-0.5f, 0.5f} * (1 / c.Scale)));
    }

    window.Resize({400, 284});
    Show(R"({"size": [5000, 5000], "Image": {}})");
    const Pixels picture = TakePicture("margins");
    for (const float x : {-330, -310, 310, 330}) {
        EXPECT_EQ(PixelAt(picture, {x, 0}), std::abs(x) < 320 ? White : Black) << x;
        EXPECT_EQ(Display::Current().FrontMost({x, 0}) != nullptr, std::abs(x) < 320) << x;
    }
}

TEST_F(PictureTest, AnImageMayKeepItsProportions) {
    SceneObject& image = Show(R"({"Image": {"_keepsProportions": true}})");
    image.Get<Image>()->SetSprite(MakeSprite(Pixels(4, 2, Red)));
    for (const Vector2 size : {Vector2{200, 400}, {600, 100}}) {
        image.SetSize(size);
        const Pixels picture = TakePicture("proportions");
        EXPECT_EQ(std::ranges::count(picture.Data, Red), 200 * 100);
        EXPECT_EQ(PixelAt(picture, {98, -48}), Red);
    }
}

TEST_F(PictureTest, AFrameKeepsTheWidthOfItsBorder) {
    Pixels frame(12, 12, Red);
    for (int y = 4; y < 8; ++y)
        for (int x = 4; x < 8; ++x) frame.At(x, y) = Blue;
    SceneObject& image = Show(R"({"size": [400, 400], "Image": {"_border": 4}})");
    image.Get<Image>()->SetSprite(MakeSprite(frame));
    for (const float rotation : {0, 90}) {
        image.Placement.Rotation = rotation;
        const Pixels picture = TakePicture("frame");
        for (const Vector2 side : {Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            EXPECT_EQ(PixelAt(picture, side * 198), Red) << rotation;
            EXPECT_EQ(PixelAt(picture, side * 190), Blue) << rotation;
        }
    }
}

TEST_F(PictureTest, PlacesClipsMirrorsTurnsAndFades) {
    SceneObject& scene = Show(R"({"children": [
        {"name": "Camera", "Camera": {"_background": "#00ff00"}},
        {"position": [-200, 400], "size": [160, 80], "Image": {"_sprite": "Sprites/Flag"}},
        {"position": [0, 400], "size": [160, 80], "scale": [-1, -1], "Image": {"_sprite": "Sprites/Flag"}},
        {"position": [200, 400], "size": [160, 80], "rotation": 90, "Image": {"_sprite": "Sprites/Flag"}},
        {"position": [-200, 200], "size": [160, 80], "rotation": 90, "scale": [1, -1],
         "Image": {"_sprite": "Sprites/Flag"}},
        {"position": [-200, -430], "scale": [1, 0.5], "children": [
            {"size": [150, 150], "rotation": 30, "Image": {"_sprite": "Sprites/Medal"}}]},
        {"name": "View", "position": [0, 200], "size": [100, 100], "Clipper": {},
         "children": [{"size": [300, 50], "Image": {}}]},
        {"CanvasGroup": {"_alpha": 0.5}, "children": [{"size": [100, 100], "Image": {"_color": "#000000"}}]},
        {"position": [-190, -200], "size": [220, 220], "Image": {"_sprite": "Sprites/Medal"}},
        {"position": [130, -200], "size": [320, 120], "Image": {"_sprite": "Sprites/Medal"}},
        {"position": [0, -430], "size": [200, 200], "rotation": 30, "Image": {"_sprite": "Sprites/Medal"}},
        {"position": [200, -430], "size": [90, 90], "rotation": 30, "Image": {"_color": "#00000080"}}]})");
    Window::Current().Resize({480, 852});

    const Pixels picture = TakePicture("placing");
    const struct {
        const char* What;
        Vector2 Point;
        Pixel Expected;
    } cases[] = {{"left half", {-240, 380}, Red},     {"upper right", {-160, 420}, Blue},
                 {"see-through", {-160, 380}, Green}, {"mirrored", {40, 420}, Red},
                 {"mirrored", {-40, 380}, Blue},      {"turned", {180, 360}, Red},
                 {"turned", {220, 440}, Green},       {"turned and mirrored", {-180, 240}, Blue},
                 {"turned", {180, 440}, Blue},        {"inside the view", {45, 200}, White},
                 {"clipped", {55, 200}, Green}};
    for (const auto& c : cases) EXPECT_EQ(PixelAt(picture, c.Point), c.Expected) << c.What;
    EXPECT_NEAR(PixelAt(picture, {0, 0}).G, 128, 2);

    scene.Find("View")->SetActive(false);
    EXPECT_EQ(PixelAt(TakePicture("placing-no-view"), {0, 200}), Green);
    scene.Find("Camera")->SetActive(false);
    EXPECT_EQ(PixelAt(TakePicture("placing-no-camera"), {0, 200}), Black);
}

TEST_F(PictureTest, NeighboursLeaveNoGapAndDrawingsStaySharpAtAnyScale) {
    SceneObject& strip = Show(R"({"size": [640, 50], "LayoutGroup": {"_direction": "Horizontal"}})");
    for (int i = 0; i < 50; ++i) {
        SceneObject& tile = strip.AddChild("Tile");
        tile.SetSize({12.9f, 50});
        tile.Add<Image>();
    }
    Show(R"({"position": [0, 300], "size": [640, 100], "Image": {"_sprite": "Sprites/Flag"}})");

    for (const int width : {334, 640, 902}) {
        Window::Current().Resize({static_cast<float>(width), 1700});
        Step();
        const Pixels picture = Window::Current().Capture();
        const int flagRow = 850 - static_cast<int>(325 * Window::Current().Scale());
        for (int x = 0; x < width; ++x) {
            ASSERT_EQ(picture.At(x, 850), White) << x << " of " << width;
            ASSERT_EQ(picture.At(x, flagRow), x < width / 2 ? Red : Blue) << x << " of " << width;
        }
    }
}

TEST_F(PictureTest, AScreenshotShowsTheEndOfItsFrame) {
    SceneObject& square = Show(R"({"size": [100, 100], "Image": {}})");
    const auto file = _data.Path() / "shot.png";
    Window::Current().SaveScreenshot(file);
    Window::Current().SaveScreenshot(_data.Path() / "no/such/folder.png");
    square.Get<Image>()->SetColor({1, 0, 0, 1});
    EXPECT_FALSE(exists(file));
    StepFrames(2);
    EXPECT_EQ(PixelAt(ReadSprite(file)->ToPixels(), {0, 0}), Red);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot write the picture")));
}

TEST_F(PictureTest, SpritesAreSharedWhileInUse) {
    Sprite medal = LoadSprite("Sprites/Medal");
    EXPECT_EQ(medal->Size(), (Vector2{32, 32}));
    EXPECT_EQ(LoadSprite("Sprites/Medal"), medal);
    EXPECT_EQ(LoadSprite("Sprites/Nothing"), nullptr);

    SceneObject& shown = Show(R"({"size": [100, 100], "Image": {"_sprite": "Sprites/Medal"}})");
    Step();
    Window::Current().Capture();
    shown.Get<Image>()->SetSprite(nullptr);
    const std::weak_ptr<const Picture> watched = medal;
    std::thread([last = std::move(medal)]() mutable { last = nullptr; }).join();
    EXPECT_TRUE(watched.expired());
}

TEST_F(PictureTest, ADrawingFillsAnySizeAndItsColoursMayHoldAlpha) {
    const auto drawing = Svg::Parse(R"(<svg xmlns="http://www.w3.org/2000/svg" width="2" height="2">
        <rect width="1" height="2" fill="#ff000080"/></svg>)");
    Pixels expected(4, 1);
    expected.At(0, 0) = expected.At(1, 0) = {255, 0, 0, 128};
    EXPECT_EQ(drawing->Rasterize(4, 1).ToPixels(), expected);
}

TEST_F(PictureTest, FilesAreReadAndBrokenOnesGiveNoneAndALine) {
    Pixels pixels(3, 2, Blue);
    pixels.At(2, 0) = {10, 20, 30, 40};
    ASSERT_TRUE(SavePng(pixels, _data.Path() / "good.png"));
    EXPECT_EQ(ReadSprite(_data.Path() / "good.png")->ToPixels(), pixels);

    SDL_Surface* surface = IMG_Load((_data.Path() / "good.png").c_str());
    IMG_SaveJPG(surface, (_data.Path() / "good.jpg").c_str(), 90);
    SDL_FreeSurface(surface);
    EXPECT_EQ(ReadSprite(_data.Path() / "good.jpg")->Size(), (Vector2{3, 2}));

    const std::pair<const char*, std::string> broken[] = {
        {"empty.png", ""},
        {"cut.png", ReadWholeFile(_data.Path() / "good.png")->substr(0, 45)},
        {"text.jpg", "no picture"},
        {"text.svg", "no picture"},
        {"cut.svg", R"(<svg width="4" height="2"><rect wi)"},
        {"sizeless.svg", "<svg></svg>"}};
    for (const auto& [name, content] : broken) {
        _data.Write(name, content);
        EXPECT_EQ(ReadSprite(_data.Path() / name), nullptr) << name;
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(name)));
    }
    Show(R"({"Image": {"_sprite": "Sprites/Nothing"}})");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Sprites/Nothing")));
}

TEST_F(PictureTest, AFileWithASideAbove4096IsNoPicture) {
    const auto png = _data.Path() / "a.png", jpeg = _data.Path() / "a.jpg";
    for (const auto& [width, height] : {std::pair{4096, 1}, {1, 4096}, {4097, 1}, {1, 4097}}) {
        ASSERT_TRUE(SavePng(Pixels(width, height, Blue), png));
        SDL_Surface* surface = IMG_Load(png.c_str());
        IMG_SaveJPG(surface, jpeg.c_str(), 90);
        SDL_FreeSurface(surface);
        const bool fits = std::max(width, height) <= 4096;
        EXPECT_EQ(DecodePngPixels(*ReadWholeFile(png)).has_value(), fits) << width << " x " << height;
        EXPECT_EQ(DecodePixels(*ReadWholeFile(jpeg)).has_value(), fits) << width << " x " << height;
    }
    const std::string file = *ReadWholeFile(jpeg);
    for (std::size_t length = 1; length < 200; ++length) EXPECT_FALSE(DecodePixels(file.substr(0, length))) << length;
}

// A packed text in a PNG file, and a further pass over a JPEG picture, take a few bytes each.
TEST_F(PictureTest, ASmallFileDoesNotKeepTheDecoderBusy) {
    ASSERT_TRUE(SavePng(Pixels(8, 8, Blue), _data.Path() / "a.png"));
    const std::string png = *ReadWholeFile(_data.Path() / "a.png");
    std::string hostile = png;
    const std::string text = PackedText(7'000'000);
    constexpr std::size_t BehindHeader = 33;
    for (int i = 0; i < 200; ++i) hostile.insert(BehindHeader, text);
    const std::clock_t start = std::clock();
    EXPECT_EQ(DecodePixels(hostile), Pixels(8, 8, Blue));
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 2);

    SDL_Surface* surface = IMG_Load((_data.Path() / "a.png").c_str());
    IMG_SaveJPG(surface, (_data.Path() / "a.jpg").c_str(), 90);
    SDL_FreeSurface(surface);
    std::string jpeg = *ReadWholeFile(_data.Path() / "a.jpg");
    const std::size_t scan = jpeg.find("\xff\xda"), end = jpeg.size() - 2;
    const std::size_t kind = jpeg.find("\xff\xc0") + 1;
    jpeg[kind] = '\xc9';  // arithmetic coding: a few bytes can stand for a whole scan of full blocks
    EXPECT_FALSE(DecodePixels(jpeg));
    jpeg[kind] = '\xc2';  // progressive: a scan may refine the former ones,
    jpeg[scan + 12] = 0;  // and this one says it is the first of them
    const std::string again = jpeg.substr(scan, end - scan);
    for (int scans = 1; scans < 200; ++scans) {
        EXPECT_EQ(DecodePixels(jpeg).has_value(), scans <= 100) << scans;
        jpeg.insert(end, again);
    }
}

TEST_F(PictureTest, RastersFollowTheShownSizeWithinTheirLimit) {
    constexpr std::size_t limit = 100'000;
    RasterCache rasters(limit);
    Sprite medal = LoadSprite("Sprites/Medal");
    const auto sideInNextFrame = [&](int side) {
        const int width = rasters.Get(medal, side, side, true)->Width;
        rasters.EndFrame();
        return width;
    };

    EXPECT_EQ(sideInNextFrame(40), 40);
    EXPECT_EQ(sideInNextFrame(44), 40) << "it grows";
    EXPECT_EQ(sideInNextFrame(48), 40);
    EXPECT_EQ(sideInNextFrame(48), 48) << "it has come to rest";
    EXPECT_EQ(sideInNextFrame(100), 100) << "too large to stretch";
    for (int frame = 0; frame < 40; ++frame) {
        sideInNextFrame(100 + frame / 2);
        ASSERT_LE(rasters.Bytes(), limit);
    }
    medal = nullptr;
    rasters.EndFrame();
    EXPECT_EQ(rasters.Bytes(), 0u);
}

}  // namespace
}  // namespace Engine
