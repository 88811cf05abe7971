#include "Classes/common/drawing/PriceTags.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/CUserPointData.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "tests/Classes/common/DrawingTest.h"

class PriceTagsTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        addPicture("button.png", 214, 86);
        for (const char* picture : {"ui_buy_icon_gold.png", "ui_buy_icon_ruby.png", "ui_icon_FriendsPoint.png",
                                    "medal_main_icon_002.png", "ui_sail_01.png", "ui_sail_02.png", "ui_sail_box.png"})
            addPicture(picture, 40, 40);
        game->SetGold(1500);
        game->SetCash(10);
        game->userPoint->weaponPoint = 80;
    }
    MenuItemSprite* newButton() { return SetButton(parent, "button.png", {}, {.name = "Button", .x = 0, .y = 0}); }
};

constexpr Color4 tooLittle{244, 54, 16}, sale{252, 255, 1}, outOfReach{176, 95, 95}, plain{255, 255, 255};

TEST_F(PriceTagsTest, TheColourTellsWhetherThePlayerCanPay) {
    struct Case {
        Currency currency;
        int price;
        int sale;
        const char* text;
        Color4 color;
        bool enabled = true;
    };
    for (const Case& c : {Case{Currency::Gold, 1500, 0, "1,500", plain},
                          {Currency::Gold, 1501, 0, "1,501", tooLittle},
                          {Currency::Gold, 3001, 0, "3,001", outOfReach},
                          {Currency::Cash, 1000, 25, "750", sale},
                          {Currency::Cash, 1000, 150, "0", sale},
                          {Currency::Medal2, 999, 0, "999", plain},
                          {Currency::WeaponPoints, 80, 0, "80", plain},
                          {Currency::WeaponPoints, 81, 0, "81", tooLittle, false},
                          {Currency::WeaponPoints, 100, 20, "80", sale}}) {
        SCOPED_TRACE(c.text);
        MenuItemSprite* button = newButton();
        drawBuyBtnIMG(button, c.currency, c.price, CanBuy::Yes, c.sale);
        auto* amount = button->child<Label>(PricePart::Amount);
        EXPECT_EQ(amount->text(), c.text);
        EXPECT_EQ(amount->textColor(), c.color);
        EXPECT_EQ(button->isEnabled(), c.enabled);
        EXPECT_EQ(button->childByTag(PricePart::Icon)->opacity(), c.color == outOfReach ? 128 : 255);
    }
    MenuItemSprite* button = newButton();
    drawBuyBtnIMG(button, Currency::Gold, 5, CanBuy::No);
    EXPECT_FALSE(button->isEnabled());
}

TEST_F(PriceTagsTest, AStorageThatIsTooSmallMattersMoreThanTheOldPrice) {
    for (auto [listed, isShown] : {std::pair(6000, true), {6002, false}}) {
        MenuItemSprite* button = newButton();
        drawBuyBtnIMG(button, Currency::Gold, listed, CanBuy::Yes, 50);
        bool shown = false;
        for (Node* child : button->children())
            if (auto* label = dynamic_cast<Label*>(child)) shown |= label->text() == CommaNumber(listed);
        EXPECT_EQ(shown, isShown) << listed;
    }
}

TEST_F(PriceTagsTest, GreatSalesHaveATagOfTheirOwn) {
    for (auto [percent, picture, color] :
         {std::tuple(30, "ui_sail_01.png", plain), {31, "ui_sail_02.png", Color4{0, 0, 0}}}) {
        MenuItemSprite* button = newButton();
        drawBuyBtnIMG(button, Currency::Gold, 100, CanBuy::Yes, percent);
        Sprite* tag = nullptr;
        for (Node* child : button->children())
            if (child->zOrder() == 5004) tag = dynamic_cast<Sprite*>(child);
        ASSERT_TRUE(tag);
        EXPECT_EQ(tag->frame()->name(), picture);
        auto* label = dynamic_cast<Label*>(tag->children()[0].get());
        EXPECT_EQ(label->text(), std::to_string(percent) + "%");
        EXPECT_EQ(label->textColor(), color);
    }
}

TEST_F(PriceTagsTest, LongPricesAreWrittenSmallerOnRoundButtons) {
    game->SetCash(100'000);
    struct Case {
        int price;
        float fontSize;
        float x;
    };
    for (const Case& c : {Case{999, 34, 78}, {9'999, 28, 74}, {10'000, 24, 74}}) {
        RefPtr<Node> button = Node::create();
        drawNowBtnIMG(button, Currency::Cash, c.price);
        auto* amount = button->child<Label>(0);
        EXPECT_EQ(amount->fontSize(), c.fontSize);
        EXPECT_EQ(amount->position(), Vec2(c.x, 66));
    }
    game->SetCash(0);
    drawNowBtnIMG(parent, Currency::Cash, 5, CanBuy::No);
    EXPECT_EQ(parent->child<Label>(0)->textColor(), Color4(122, 27, 8));
}

TEST_F(PriceTagsTest, ATimerSaysWhatIsLeft) {
    files.setTexts("\"CGameUtil_034\" = \"Done\";\n\"CGameUtil_020\" = \"%s min\";");
    for (auto [seconds, text] : {std::pair(0, "Done"), {120, "2 min"}}) {
        RefPtr<Node> plate = Node::create();
        drawTimerIMG(plate, seconds);
        EXPECT_EQ(plate->child<Label>(PricePart::Time)->text(), text);
    }
}
