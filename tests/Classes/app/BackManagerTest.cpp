/*
 * Exercises the stack of codes that tells the back key what to close, together with the popups
 * that put their own codes on it. Screens push a code by hand, popups bring one along when shown,
 * and closing a popup must take out its code wherever that lies. Further tests cover scene
 * changes, the time in which the key is ignored, the way back from the shop and the question
 * before quitting.
 */
#include "tests/Classes/common/AlertTest.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/village/VillageStatus.h"

class BackManagerTest : public AlertTest {
protected:
    std::vector<BackCode> codes() {
        std::vector<BackCode> top;
        // Reading the codes empties the stack, so a test can do it once, at its end. The topmost
        // code comes first.
        for (; backKey().checkSubSeq() != BackCode::None; backKey().deleteSubSeq())
            top.push_back(backKey().checkSubSeq());
        return top;
    }
};

TEST_F(BackManagerTest, ClosesFromTheTop) {
    // Both calls must do nothing while no code and no popup is there.
    backKey().deleteSubSeq();
    backKey().removePopup();
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);

    backKey().pushSubSeq(BackCode::WarOffice);
    backKey().pushSubSeq(BackCode::WarOffice);
    EXPECT_FALSE(backKey().deleteSubSeq(BackCode::Mail));
    EXPECT_TRUE(backKey().deleteSubSeq(BackCode::WarOffice));
    EXPECT_EQ(codes(), std::vector{BackCode::WarOffice});
}

TEST_F(BackManagerTest, ClosesThePopupUnderTheCodesOfScreens) {
    auto detail = SPopupLayer::create(), alert = SPopupLayer::create();
    backKey().pushSubSeq(BackCode::WarOffice);
    detail->show(BackCode::Customising);
    alert->show(BackCode::Alert);
    backKey().pushSubSeq(BackCode::EquipmentChoice);
    EXPECT_TRUE(backKey().checkPopupSubSeq());

    // The topmost popup closes although a screen's code lies above its own. Its code is taken from
    // the middle of the stack and the others keep their order.
    backKey().removePopup();
    EXPECT_TRUE(alert->isClosed());
    EXPECT_FALSE(detail->isClosed());
    EXPECT_FALSE(backKey().checkPopupSubSeq());
    EXPECT_EQ(backKey().topPopup(), detail);
    EXPECT_EQ(codes(), (std::vector{BackCode::EquipmentChoice, BackCode::Customising, BackCode::WarOffice}));
}

TEST_F(BackManagerTest, TheKeyLeavesAPopupAloneThatAnotherSceneCovers) {
    Popup* alert = show(Utility::EAlertType::Question);
    EXPECT_EQ(backKey().uncoveredPopup(), alert);
    Director::pushScene(Scene::create());
    // A scene change takes effect with the next step, so a step of no duration is enough.
    Director::step(0);
    EXPECT_EQ(backKey().uncoveredPopup(), nullptr);
    Director::popScene();
    Director::step(0);
    EXPECT_EQ(backKey().uncoveredPopup(), alert);
}

TEST_F(BackManagerTest, PopupsOfAnOldSceneAreForgotten) {
    show(Utility::EAlertType::Question);
    Director::replaceScene(Scene::create());
    scene = nullptr;
    Director::step(0);
    EXPECT_EQ(backKey().topPopup(), nullptr);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
}

TEST_F(BackManagerTest, TheKeyRestsForAWhile) {
    backKey().doBackDelay2(0.5f);
    // A shorter rest must not cut the longer one: after 27 frames the 0.2 seconds are over, but
    // the half second is not.
    backKey().doBackDelay2(0.2f);
    frames(27);
    EXPECT_TRUE(backKey().ignoresKey());
    frames(5);
    EXPECT_FALSE(backKey().ignoresKey());

    backKey().doBackDelay2(5);
    backKey().locked = backKey().aborted = true;
    backKey().reset();
    EXPECT_FALSE(backKey().ignoresKey()) << "a new start begins afresh";
    EXPECT_FALSE(backKey().aborted);
}

TEST_F(BackManagerTest, LeadsBackFromTheShop) {
    // The stage map is the exception: it queues nothing, yet the remembered status is cleared as
    // for the other two.
    for (auto [status, queued] : {std::pair(VillageStatus::HeroManager, VillageStatus::HeroManager),
                                  {VillageStatus::ArmyManager, VillageStatus::ArmyManager},
                                  {VillageStatus::StageMap, VillageStatus::Nothing}}) {
        backKey().returnStatus = status;
        backKey().checkBackStatus();
        EXPECT_EQ(game->popStatus(), queued);
        EXPECT_EQ(backKey().returnStatus, VillageStatus::Nothing);
    }
}

TEST_F(BackManagerTest, AsksToQuitOnlyWhenNothingIsOpen) {
    backKey().pushSubSeq(BackCode::Mail);
    backKey().showExitPop();
    EXPECT_EQ(backKey().topPopup(), nullptr);
    backKey().deleteSubSeq();
    backKey().showExitPop();
    // Asking twice must leave a single popup in the scene.
    backKey().showExitPop();
    EXPECT_EQ(scene->children().size(), 1);
    backKey().removePopup();
    EXPECT_TRUE(scene->children().empty());
}
