/*
 * Replaces the graphics context on four screens of a running game and compares the pixels before
 * and after. Whatever was drawn or loaded must be restored completely, since one differing pixel
 * fails the test.
 */
#include "engine/draw/GraphicsDevice.h"
#include "tests/support/LostContext.h"
#include "tests/support/game/PlayedTest.h"

class LostContextTest : public PlayedTest {
protected:
    std::vector<uint8_t> picture(const std::string& name) {
        EXPECT_TRUE(play("shot " + name));
        return GraphicsDevice::screenshot().pixels;
    }
};

TEST_F(LostContextTest, VillageAndBattleComeBackAsTheyWere) {
    launch({.account = "Veteran"});
    // The order matters: each road starts on the screen where the one before it ended.
    const std::pair<std::string, std::string_view> screens[] = {
        {"village", "include ToTheVillage.play"},
        {"shop", "press GoldButton\nwait 1"},
        {"battle", "press ShopBackButton\nbattle stage 2 5\nwait 3\npress UnitButton1\nwait 2"},
        {"pause", "press PauseButton\nwait 1"},
    };
    for (const auto& [name, road] : screens) {
        ASSERT_TRUE(play(road));
        const auto before = picture(name + ".png");
        ASSERT_TRUE(replaceGraphicsContext());
        GraphicsDevice::takeNewContext();
        EXPECT_TRUE(picture(name + "-again.png") == before) << name;
    }
}
