/*
 * Checks how images are coded and decoded, and how textures, sheets and frames are loaded,
 * replaced and let go. The first tests work on byte strings alone, made by `Image::encodePng` or
 * directly by libjpeg and libpng. The later ones write PNG files and property lists into a
 * temporary folder, load them through `Pictures` and look at the result with `Drawn` or a
 * screenshot. Loaded pictures, search folders and the list of missing resources are shared by the
 * whole process, so the fixture clears them around its tests.
 */
#include "engine/base/Background.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Pictures.h"

// Needs the line above.
#include <jpeglib.h>
#include <png.h>

#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

#include <future>

namespace {

// Compresses a one-coloured picture in memory. The steps follow the order that libjpeg demands:
// error manager, compressor, destination, size and format, defaults, then the rows.
std::string jpegOf(int width, int height, Color4 color) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    // Must stand before the compressor is created, as creating it may already report an error.
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &data, &size);
    jpeg.image_width = static_cast<JDIMENSION>(width);
    jpeg.image_height = static_cast<JDIMENSION>(height);
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBA;
    // Chooses the coding by `in_color_space`, so that has to be set before. The input has four
    // bytes for each pixel, as `Image` has, but the alpha is dropped.
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    Image row = Image::filled(width, 1, color);
    // One row serves for all lines, as they have the same colour.
    JSAMPROW rows = row.pixels.data();
    for (int y = 0; y < height; ++y) jpeg_write_scanlines(&jpeg, &rows, 1);
    jpeg_finish_compress(&jpeg);
    // The buffer and its size are complete once compression has finished. The library allocated
    // the buffer, but freeing it is left to the caller, so it is copied first.
    std::string result(reinterpret_cast<char*>(data), size);
    jpeg_destroy_compress(&jpeg);
    free(data);
    return result;
}

TEST(Image, ReadsWhatItWrote) {
    // Some pixels are faint but coloured, such as 1, 2, 3 with alpha 4. Multiplying them with
    // their alpha and dividing again would lose the exact values, so this also shows that colours
    // are stored as they are.
    Image image{3, 2, {255, 0, 0, 255, 10, 200, 30, 128, 0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 255, 255, 255, 1}};
    std::string data = image.encodePng();
    EXPECT_EQ(Image::measure(data), (Size{3, 2}));
    EXPECT_EQ(Image::decode(data).pixels, image.pixels);
}

/// With the library, which can do more than `Image::encodePng`.
std::string pngOf(const Image& image, int colors, int filter, int interlacing) {
    std::string data;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // Captures nothing, because libpng wants a plain function pointer. The string travels as the
    // writer's io pointer instead.
    auto append = [](png_structp writer, png_bytep bytes, size_t count) {
        static_cast<std::string*>(png_get_io_ptr(writer))->append(reinterpret_cast<char*>(bytes), count);
    };
    png_set_write_fn(png, &data, append, nullptr);
    png_set_IHDR(png, info, static_cast<png_uint_32>(image.width), static_cast<png_uint_32>(image.height), 8, colors,
                 interlacing, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, filter);
    png_write_info(png, info);
    // The rows have four bytes for each pixel, but an RGB file takes three, so the library is told
    // to leave out the last one. Without this it would read the rows as packed triples.
    if (colors == PNG_COLOR_TYPE_RGB) png_set_filler(png, 0, PNG_FILLER_AFTER);
    std::vector<png_bytep> rows;
    // Interlacing goes over the picture several times, so the library gets pointers to all rows at
    // once instead of one row after another.
    for (int y = 0; y < image.height; ++y)
        rows.push_back(const_cast<png_bytep>(image.pixels.data()) + size_t{4} * image.width * y);
    png_write_image(png, rows.data());
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return data;
}

TEST(Image, ReadsEveryKindOfRow) {
    // Neither 13 nor 9 is a multiple of the 8 by 8 blocks of Adam7, so its passes also meet
    // incomplete blocks.
    Image image = Image::filled(13, 9, white);
    // Uneven bytes give the filters real differences to store. Byte 8 becomes 64 / 7 + 3 * 50 =
    // 159, and sums above 255 wrap.
    for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = static_cast<uint8_t>(i * i / 7 + i % 5 * 50);
    Image opaque = image;
    // The RGB files carry no alpha, so decoding them has to fill in 255 at each fourth byte.
    for (size_t i = 3; i < image.pixels.size(); i += 4) opaque.pixels[i] = 255;

    // With `PNG_ALL_FILTERS` the library picks a filter for each row, so one picture may mix them.
    for (int interlacing : {PNG_INTERLACE_NONE, PNG_INTERLACE_ADAM7})
        for (int filter :
             {PNG_FILTER_NONE, PNG_FILTER_SUB, PNG_FILTER_UP, PNG_FILTER_AVG, PNG_FILTER_PAETH, PNG_ALL_FILTERS}) {
            EXPECT_EQ(Image::decode(pngOf(image, PNG_COLOR_TYPE_RGBA, filter, interlacing)).pixels, image.pixels);
            EXPECT_EQ(Image::decode(pngOf(image, PNG_COLOR_TYPE_RGB, filter, interlacing)).pixels, opaque.pixels);
        }
}

TEST(Image, ReadsPhotographs) {
    std::string data = jpegOf(40, 24, Color4(200, 100, 50));
    EXPECT_EQ(Image::measure(data), (Size{40, 24}));
    // JPEG does not keep colours exactly, hence the tolerance of 4. It has no alpha, so that must
    // be exactly 255.
    Color4 color = Image::decode(data).at(20, 12);
    EXPECT_NEAR(color.r, 200, 4);
    EXPECT_NEAR(color.b, 50, 4);
    EXPECT_EQ(color.a, 255);
}

TEST(Image, RefusesBrokenAndHugeData) {
    std::string png = Image::filled(64, 64, red).encodePng();
    std::string jpeg = jpegOf(64, 64, red);
    for (const std::string& data : {png, jpeg}) {
        // The cuts go from nothing at all to an end that is barely missing: a PNG closes with a
        // chunk of 12 bytes, of which the last cut leaves 4. Even `measure` must refuse that one,
        // though the header with the size is whole.
        for (size_t length : {size_t{0}, size_t{3}, size_t{20}, data.size() / 2, data.size() - 8}) {
            EXPECT_EQ(Image::measure(data.substr(0, length)), Size()) << length;
            EXPECT_TRUE(Image::decode(data.substr(0, length)).empty()) << length;
        }
    }
    // Widths of 20,000 and 0 where a PNG has its own.
    for (auto bytes : {std::string("\0\0\x4E\x20", 4), std::string(4, '\0')}) {
        std::string wrong = png;
        // Before the width come 8 bytes of signature, 4 of length and 4 of chunk type, so it
        // starts at 16. The strings above are given their length, as a zero byte would otherwise
        // end them.
        wrong.replace(16, 4, bytes);
        EXPECT_EQ(Image::measure(wrong), Size());
        EXPECT_TRUE(Image::decode(wrong).empty());
    }
    EXPECT_TRUE(Image::decode("GIF89a no picture that we know").empty());

    // A second header counts neither behind the end nor before it.
    std::string header = png.substr(8, 25);
    // The copied header is a chunk without the signature: 4 bytes of length, 4 of type, 13 of data
    // and 4 of checksum. Its width and height stand at 8 and 12 and both become 2,147,483,647.
    header.replace(8, 8, "\x7F\xFF\xFF\xFF\x7F\xFF\xFF\xFF");
    EXPECT_EQ(Image::decode(png + header).pixels, Image::decode(png).pixels);
    // The first header ends at 8 + 25 = 33, so the huge one follows it directly. The size must
    // still come from the first.
    EXPECT_EQ(Image::measure(png.substr(0, 33) + header + png.substr(33)), (Size{64, 64}));
}

// ---- The pictures that are loaded

class PicturesTest : public EngineTest {
protected:
    // The missing resources are forgotten here, so that a test finds just its own entries in the
    // list.
    void SetUp() override {
        EngineTest::SetUp();
        Files::setSearchFolders({folder.path()});
        forgetMissingResources();
    }
    // Goes back in the opposite order of `SetUp`. The folder is a member and outlives this call,
    // so the files are still there while the pictures go.
    void TearDown() override {
        Pictures::removeEverything();
        Files::setSearchFolders({});
        EngineTest::TearDown();
    }

    void writePicture(std::string_view name, Color4 color, int width = 4, int height = 4) const {
        folder.write(name, Image::filled(width, height, color).encodePng());
    }
    // Without a texture name the sheet says nothing about its picture, and the tests then expect
    // the one named like the list: one.png for one.plist.
    void writeSheet(std::string_view name, const Value& frames, std::string_view texture = "") const {
        Value sheet = Value::map({{"frames", frames}});
        if (!texture.empty()) sheet.set({"metadata", "textureFileName"}, texture);
        folder.write(name, writePropertyList(sheet));
    }
    static Value part(int x, int y, int width, int height) {
        return Value::map({{"x", x}, {"y", y}, {"width", width}, {"height", height}});
    }

    TestFolder folder;
};

TEST_F(PicturesTest, SayOnceWhatIsMissing) {
    CaughtLog log;
    folder.write("broken.png", "no picture");
    // The second round must add nothing. Ten calls leave four entries, because the nine slice also
    // shares the entry of the sprite that asked for the same file.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Sprite::fromFile("missing.png"));
        EXPECT_FALSE(Sprite::fromFile("broken.png"));
        EXPECT_FALSE(Sprite::fromFrame("missing frame"));
        EXPECT_FALSE(NineSlice::create("missing.png"));
        EXPECT_FALSE(Pictures::addSheet("missing.plist"));
    }
    EXPECT_EQ(missingResources(), (std::vector<std::string>{"picture: missing.png", "picture: broken.png",
                                                            "frame: missing frame", "sheet: missing.plist"}));
}

TEST_F(PicturesTest, ADamagedSheetLeavesItsPlaceToThePackagedOne) {
    CaughtLog log;
    writePicture("one.png", red);
    writeSheet("one.plist", Value::map({{"button.png", part(0, 0, 4, 4)}}));
    // Blue stands for the pack and red for the packaged picture, so the drawn colour tells whose
    // texture was taken. The last pair below can be read, but its 3 by 3 texture is too small for
    // the frame of 4 by 4.
    const std::string list = Files::read("one.plist"), texture = Image::filled(8, 8, blue).encodePng();
    // The first comes without a list.
    const std::pair<std::string, std::string> damaged[] = {{"", texture.substr(0, texture.size() / 2)},
                                                           {list.substr(0, list.size() / 2), texture},
                                                           {list, texture.substr(0, texture.size() / 2)},
                                                           {list, Image::filled(3, 3, blue).encodePng()}};
    TestFolder pack;
    Files::addSearchFolder(pack.path(), true);
    for (const auto& [packsList, packsTexture] : damaged) {
        if (!packsList.empty()) pack.write("one.plist", packsList);
        pack.write("one.png", packsTexture);
        // The pack's files have just changed, so places found in an earlier round must not be used
        // again.
        Files::forgetLookups();
        ASSERT_TRUE(Pictures::addSheet("one.plist"));
        auto button = Sprite::fromFrame("button.png");
        button->setAnchor({0, 0});
        EXPECT_EQ(Drawn(4, 4, button).at(1, 1), red);
        // With true the sheet's texture leaves the cache as well. Otherwise the next round could
        // get the texture of this one.
        Pictures::removeSheet("one.plist", true);
    }
}

TEST_F(PicturesTest, ASheetsTexturesAreUnpackedLateButAsTheyWereWhenItWasLoaded) {
    ASSERT_TRUE(GraphicsDevice::ensure());
    writePicture("one.png", red);
    writePicture("one.2.png", blue);
    Value second = part(0, 0, 4, 4);
    // A frame may name a texture of its own, while the other frame stays with the sheet's one.png.
    second.set("texture", "one.2.png");
    writeSheet("one.plist", Value::map({{"red", part(0, 0, 4, 4)}, {"blue", second}}));
    ASSERT_TRUE(Pictures::addSheet("one.plist"));

    // Replaces the file after the sheet was loaded but before the frame is first drawn. If the
    // file were opened only on drawing, the result would be red.
    writePicture("one.2.png", red, 8, 8);
    auto button = Sprite::fromFrame("blue");
    button->setAnchor({0, 0});
    EXPECT_EQ(Drawn(4, 4, button).at(1, 1), blue);
}

TEST_F(PicturesTest, AWindowLeavesOutWhatIsNotThereInTime) {
    ASSERT_TRUE(GraphicsDevice::ensure());
    using Wait = GraphicsDevice::Wait;
    // Draws one frame and reads the pixel at x 1 and y 1 from below, which all three pictures
    // cover.
    auto corner = [](Wait wait) {
        GraphicsDevice::drawFrame(wait);
        const Image screen = GraphicsDevice::screenshot();
        return screen.at(1, screen.height - 2);
    };
    std::promise<void> end;
    std::shared_future<void> ended = end.get_future();
    constexpr int workers = 8;
    // These jobs block until `end` is set, to hold up the background work on the pictures asked
    // for below. Each has its own copy of the shared future.
    for (int i = 0; i < workers; ++i) Background::run([ended] { ended.wait(); }, nullptr);
    writePicture("one.png", red, 8, 8);
    writePicture("other.png", blue, 8, 8);
    writePicture("last.png", green, 8, 8);
    scene->addChild(spriteAt(Pictures::texture("one.png"), {0, 0}));
    frames(1);
    // The first frame of a new scene waits for its pictures even in this mode, so red is there
    // although the jobs still block.
    EXPECT_EQ(corner(Wait::WhileThereIsTime), red) << "of a new scene";
    scene->addChild(spriteAt(Pictures::texture("other.png"), {0, 0}));
    // The newer sprite lies on top but is left out, so the one beneath shows. `ForAll` then has to
    // get the picture without waiting for `end`.
    EXPECT_EQ(corner(Wait::WhileThereIsTime), red);
    EXPECT_EQ(corner(Wait::ForAll), blue);

    scene->addChild(spriteAt(Pictures::texture("last.png"), {0, 0}));
    EXPECT_EQ(corner(Wait::WhileThereIsTime), blue);
    end.set_value();
    // When the background gets to the picture is not known, so up to 1000 frames are tried before
    // the test gives up.
    for (int frame = 0; frame < 1000 && corner(Wait::WhileThereIsTime) != green; ++frame) frames(1);
    EXPECT_EQ(corner(Wait::WhileThereIsTime), green);
}

TEST_F(PicturesTest, TheSheetLoadedLastWinsUntilItGoes) {
    writePicture("one.png", red);
    writePicture("other.png", blue, 8, 8);
    writeSheet("one.plist", Value::map({{"s_front.png", part(0, 0, 4, 4)}, {"folder/only", part(0, 0, 2, 2)}}));
    writeSheet("two.plist", Value::map({{"s_front.png", part(2, 2, 6, 6)}}), "other.png");
    EXPECT_TRUE(Pictures::addSheet("one.plist"));
    EXPECT_TRUE(Pictures::addSheet("two.plist"));
    // Loading a sheet that is already loaded succeeds but does not move it ahead, so the frame of
    // two.plist still counts below.
    EXPECT_TRUE(Pictures::addSheet("one.plist"));
    EXPECT_EQ(Pictures::frame("s_front.png")->rect(), Rect(2, 2, 6, 6));
    EXPECT_TRUE(Pictures::frame("folder/only"));

    auto shown = Sprite::fromFrame("s_front.png");
    Pictures::removeSheet("two.plist", true);
    EXPECT_FALSE(Pictures::loadedTexture("other.png"));
    EXPECT_EQ(Pictures::frame("s_front.png")->rect(), Rect(0, 0, 4, 4));
    shown->setAnchor({0, 0});
    // The sprite keeps its texture and its 6 by 6 frame although the sheet is gone. At (5, 5) the
    // 4 by 4 frame of the other sheet would have nothing to show.
    EXPECT_EQ(Drawn(6, 6, shown).at(5, 5), blue);

    // Without the second argument just the frames go, and the texture stays loaded.
    Pictures::removeSheet("one.plist");
    EXPECT_FALSE(Pictures::frame("s_front.png"));
    EXPECT_TRUE(Pictures::loadedTexture("one.png"));
}

TEST_F(PicturesTest, LeaveOutFramesBeyondTheTexture) {
    CaughtLog log;
    writePicture("sheet.png", red);
    // The texture is 4 by 4. "too wide" would end at 1 + 4 = 5 and "before" starts at -1, while
    // the last two have no area and no rectangle. They are left out, but the sheet itself still
    // loads, and one line in the log covers all four.
    writeSheet("sheet.plist", Value::map({{"good", part(0, 0, 4, 4)},
                                          {"too wide", part(1, 0, 4, 4)},
                                          {"before", part(-1, 0, 4, 4)},
                                          {"empty", part(0, 0, 0, 4)},
                                          {"no frame", 7}}));
    EXPECT_TRUE(Pictures::addSheet("sheet.plist"));
    EXPECT_TRUE(Pictures::frame("good"));
    for (const char* name : {"too wide", "before", "empty", "no frame"}) EXPECT_FALSE(Pictures::frame(name)) << name;
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(PicturesTest, UnusedTexturesGoWhenTheFrameIsOver) {
    CaughtLog log;
    for (const char* file : {"removed.png", "shown.png", "wanted.png"}) writePicture(file, red);
    auto removed = Sprite::fromFile("removed.png");
    auto shown = Sprite::fromFile("shown.png");
    Pictures::texture("wanted.png");
    scene->addChild(removed);
    scene->addChild(shown);

    // The sprite still holds its texture when the screen asks.
    removed->removeFromParent();
    removed = nullptr;
    // Whether a texture is in use is settled when the frame is over, not here. That is why a
    // sprite let go just before does not save its texture.
    for (const char* file : {"removed.png", "shown.png", "wanted.png"}) Pictures::removeTextureIfUnused(file);
    // Asking again withdraws the removal, even though nobody keeps the texture that is returned.
    EXPECT_TRUE(Pictures::texture("wanted.png"));
    frames(2);
    EXPECT_FALSE(Pictures::loadedTexture("removed.png"));
    EXPECT_TRUE(Pictures::loadedTexture("shown.png"));
    EXPECT_TRUE(Pictures::loadedTexture("wanted.png"));
}

TEST_F(PicturesTest, ComeFromTheBackgroundInTheOrderAsked) {
    CaughtLog log;
    writePicture("large.png", red, 1000, 1000);
    writePicture("small.png", green);
    std::vector<std::string> loaded;
    auto ask = [&](const char* file) {
        Pictures::loadLater(
            file, unowned([&loaded](Texture* texture) { loaded.push_back(texture ? texture->file() : "none"); }));
    };
    // The large picture takes longer to unpack than the small one behind it, so callbacks sent as
    // soon as each is ready would come in another order. The missing file keeps its place too and
    // brings a null texture.
    for (const char* file : {"large.png", "small.png", "missing.png", "large.png"}) ask(file);
    EXPECT_TRUE(loaded.empty());
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(loaded, (std::vector<std::string>{"large.png", "small.png", "none", "large.png"}));
    EXPECT_EQ(missingResources().size(), 1u);

    // This picture has been loaded before, yet its callback is not called at once, so cancelling
    // still reaches it and the count stays at 4.
    ask("large.png");
    Pictures::cancelLoading();
    EXPECT_TRUE(Director::settle());
    frames(2);
    EXPECT_EQ(loaded.size(), 4u);
}

TEST_F(PicturesTest, AlphaIsKnownWithoutDrawingAndAfterIt) {
    Image image = Image::filled(4, 4, Color4(255, 0, 0, 0));
    // Sets the alpha in column 2 of row 1, counted from the top: 4 * (1 * 4 + 2) + 3 = byte 27.
    // Asking for (1, 2) as well would show if x and y were mixed up.
    image.pixels[4 * (1 * 4 + 2) + 3] = 99;
    folder.write("odd.png", image.encodePng());
    EXPECT_EQ(Pictures::fileSize("odd.png"), (Size{4, 4}));
    EXPECT_FALSE(Pictures::loadedTexture("odd.png"));
    RefPtr<Texture> texture = Pictures::texture("odd.png");
    // The first round asks before the texture was ever drawn and the second after it. Places
    // outside, such as (-1, 4), count as transparent.
    for (int drawn = 0; drawn < 2; ++drawn) {
        EXPECT_EQ(texture->alphaAt(2, 1), 99);
        EXPECT_EQ(texture->alphaAt(1, 2), 0);
        EXPECT_EQ(texture->alphaAt(-1, 4), 0);
        Drawn(4, 4, Sprite::withTexture(texture));
    }
}

TEST_F(PicturesTest, ADownloadThatReplacesAFileDoesNotChangeWhatIsLoaded) {
    ASSERT_TRUE(GraphicsDevice::ensure());
    writePicture("flag.png", red);
    RefPtr<Texture> drawn = Pictures::texture("flag.png");
    // Empties the cache while `drawn` keeps its texture, so the next request loads the file anew.
    Pictures::removeEverything();
    RefPtr<Texture> askedFirst = Pictures::texture("flag.png");
    // Both textures were asked for before this and neither has been drawn. They must still show
    // the old 4 by 4 picture in red, not the new bytes.
    writePicture("flag.png", blue, 8, 8);
    EXPECT_EQ(askedFirst->alphaAt(3, 3), 255);
    for (Texture* texture : {drawn.get(), askedFirst.get()})
        EXPECT_EQ(Drawn(4, 4, spriteAt(texture, {0, 0})).at(3, 3), red);
}

}  // namespace
