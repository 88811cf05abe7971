/*
 * Taps its way through an agreement popup that has two tick boxes and a confirm button. Set-up
 * writes the two XML texts the popup shows, so a test can replace one by a broken file before
 * opening it. The popup closes and reports the confirmation after both ticks, while the kind for
 * reading again closes without them.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/intro/AgreedPopupLayer.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "tests/Classes/common/DrawingTest.h"

class AgreementTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        addPicture("ui_btn_common_pop_bg02.png", 200, 80);
        std::string lines;
        for (int i = 0; i < 40; ++i) lines += "Line\\n";
        // The text shown comes from the key spelt agree_cotent; the entry under agree_content is a
        // decoy. The backslash and n are two characters in the file and become a line break on
        // loading.
        files.write("string_agreed_use.xml", "<r><s name=\"agree_title\">Terms</s><s name=\"agree_cotent\">" + lines +
                                                 "</s><s name=\"agree_content\">not this</s></r>");
        files.write("string_agreed_person.xml", "<r><s name=\"agreeperon_cotent\">Privacy</s></r>");
    }
    RefPtr<AgreedPopupLayer> show(AgreedPopupLayer::ViewType type) {
        auto popup = AgreedPopupLayer::createWithViewType(type);
        popup->show(BackCode::None, SPopupLayer::Entrance::AtOnce);
        popup->confirmed = unowned([this] { ++confirmed; });
        return popup;
    }

    static constexpr Vec2 leftBox{350, 210}, rightBox{920, 210}, confirmButton{640, 94};
    int confirmed = 0;
};

TEST_F(AgreementTest, BothMustBeTicked) {
    auto popup = show(AgreedPopupLayer::ViewType::Agree);
    auto press = [&](std::initializer_list<Vec2> places) {
        for (Vec2 place : places) tap(place);
        return popup->isClosed();
    };
    EXPECT_FALSE(press({confirmButton}));
    EXPECT_FALSE(press({leftBox, confirmButton}));
    // The left tick remains from the press before, so this tap removes it while the right one is
    // set. The next press therefore needs the left box alone.
    EXPECT_FALSE(press({rightBox, leftBox, confirmButton})) << "unticked again";
    EXPECT_EQ(confirmed, 0);
    EXPECT_TRUE(press({leftBox, confirmButton}));
    EXPECT_EQ(confirmed, 1);
}

TEST_F(AgreementTest, CanBeReadAgain) {
    auto popup = show(AgreedPopupLayer::ViewType::Read);
    tap(leftBox);
    tap(confirmButton);
    EXPECT_TRUE(popup->isClosed());
}

TEST_F(AgreementTest, ALongTextOpensAtItsTop) {
    auto content = AgreedContentNode::createWithXMLFileName("string_agreed_use.xml");
    ScrollView* view = nullptr;
    std::vector<Label*> labels;
    content->forEach([&](Node& node) {
        if (auto* found = dynamic_cast<ScrollView*>(&node)) view = found;
        if (auto* label = dynamic_cast<Label*>(&node)) labels.push_back(label);
    });
    ASSERT_TRUE(view);
    ASSERT_EQ(labels.size(), 2);
    EXPECT_EQ(labels[0]->text().substr(0, 10), "Line\nLine\n");
    EXPECT_EQ(view->innerSize().height, 70 + labels[0]->height());
    // An inner height of 1000 would give an offset of -668, which shows the top of the text in a
    // view 332 high.
    EXPECT_EQ(view->offset().y, 332 - view->innerSize().height);
    EXPECT_EQ(labels[1]->text(), "Terms");
}

TEST_F(AgreementTest, NobodyAgreesToWhatCantBeRead) {
    files.write("string_agreed_person.xml", "<r><s name=");
    auto popup = show(AgreedPopupLayer::ViewType::Agree);
    for (Vec2 place : {leftBox, rightBox, confirmButton}) tap(place);
    EXPECT_FALSE(popup->isClosed());
}
