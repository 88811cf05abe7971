/*
 * Loads small sheets written by the test and checks when SpriteSheets reads a file again and which
 * language gets the title sheet. The width of a frame tells which version of a file was loaded.
 */
#include "Classes/data/state/SpriteSheets.h"

#include "Classes/common/texts/CLocalizable.h"
#include "engine/data/Documents.h"
#include "engine/draw/Pictures.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

class SpriteSheetsTest : public testing::Test {
protected:
    // Pictures is shared by the whole program, so it is emptied on both sides of a test. A sheet
    // left over would count as already loaded.
    SpriteSheetsTest() { Pictures::removeEverything(); }
    ~SpriteSheetsTest() override { Pictures::removeEverything(); }

    void writeSheet(const std::string& name, int side) {
        files.write(name + ".png", Image::filled(side, side, {}).encodePng());
        auto frame = Value::map({{"x", 0}, {"y", 0}, {"width", side}, {"height", side}});
        files.write(name + ".plist",
                    writePropertyList(Value::map({{"frames", Value::map({{name + "_frame", frame}})}})));
    }

    GameFiles files;
};

TEST_F(SpriteSheetsTest, APatchedSheetShowsAfterTheNextStart) {
    writeSheet("MainUI", 4);
    SpriteSheets::loadMain();
    writeSheet("MainUI", 8);
    // loadVillage() keeps the sheet already loaded, so the width stays 4 although the file now has
    // 8. Only loadMain() reads it again.
    SpriteSheets::loadVillage();
    EXPECT_EQ(Pictures::frame("MainUI_frame")->fullSize().width, 4);
    SpriteSheets::loadMain();
    EXPECT_EQ(Pictures::frame("MainUI_frame")->fullSize().width, 8);
    // The texture is checked too, because a new frame could still point to the old picture.
    EXPECT_EQ(Pictures::frame("MainUI_frame")->texture()->size().width, 8);
}

TEST_F(SpriteSheetsTest, OnlyTheEnglishTitleIsDrawnAsPictures) {
    writeSheet("MainTitleText", 4);
    CLocalizable::getInstance()->setLanguage(Language::Korean);
    SpriteSheets::loadVillage();
    EXPECT_FALSE(Pictures::hasSheet("MainTitleText.plist"));
    CLocalizable::getInstance()->setLanguage(Language::English);
    SpriteSheets::loadVillage();
    EXPECT_TRUE(Pictures::hasSheet("MainTitleText.plist"));
}
