#include "tests/Classes/common/AlertTest.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/village/VillageStatus.h"

class BackManagerTest : public AlertTest {
protected:
    std::vector<BackCode> codes() {
        std::vector<BackCode> top;
        for (; back->checkSubSeq() != BackCode::None; back->deleteSubSeq()) top.push_back(back->checkSubSeq());
        return top;
    }
};

TEST_F(BackManagerTest, ClosesFromTheTop) {
    back->deleteSubSeq();
    back->removePopup();
    EXPECT_EQ(back->checkSubSeq(), BackCode::None);

    back->pushSubSeq(BackCode::WarOffice);
    back->pushSubSeq(BackCode::WarOffice);
    EXPECT_FALSE(back->deleteSubSeq(BackCode::Mail));
    EXPECT_TRUE(back->deleteSubSeq(BackCode::WarOffice));
    EXPECT_EQ(codes(), std::vector{BackCode::WarOffice});
}

TEST_F(BackManagerTest, ClosesThePopupUnderTheCodesOfScreens) {
    auto detail = SPopupLayer::create(), alert = SPopupLayer::create();
    for (SPopupLayer* popup : {detail.get(), alert.get()}) popup->show(SPopupLayer::Entrance::AtOnce);
    back->pushSubSeq(BackCode::WarOffice);
    back->pushPopup(detail, BackCode::Customising);
    back->pushPopup(alert, BackCode::Alert);
    back->pushSubSeq(BackCode::EquipmentChoice);
    EXPECT_TRUE(back->checkPopupSubSeq());

    back->removePopup();
    EXPECT_TRUE(alert->isClosed());
    EXPECT_FALSE(detail->isClosed());
    EXPECT_FALSE(back->checkPopupSubSeq());
    EXPECT_EQ(back->topPopup(), detail);
    EXPECT_EQ(codes(), (std::vector{BackCode::EquipmentChoice, BackCode::Customising, BackCode::WarOffice}));
}

TEST_F(BackManagerTest, TheKeyLeavesAPopupAloneThatAnotherSceneCovers) {
    Popup* alert = show(Utility::EAlertType::Question);
    EXPECT_EQ(back->uncoveredPopup(), alert);
    Director::pushScene(Scene::create());
    Director::step(0);
    EXPECT_EQ(back->uncoveredPopup(), nullptr);
    Director::popScene();
    Director::step(0);
    EXPECT_EQ(back->uncoveredPopup(), alert);
}

TEST_F(BackManagerTest, PopupsOfAnOldSceneAreForgotten) {
    show(Utility::EAlertType::Question);
    Director::replaceScene(Scene::create());
    scene = nullptr;
    Director::step(0);
    EXPECT_EQ(back->topPopup(), nullptr);
    EXPECT_EQ(back->checkSubSeq(), BackCode::None);
}

TEST_F(BackManagerTest, TheKeyRestsForAWhile) {
    back->doBackDelay2(0.5f);
    back->doBackDelay2(0.2f);
    frames(27);
    EXPECT_TRUE(back->ignoresKey());
    frames(5);
    EXPECT_FALSE(back->ignoresKey());

    back->doBackDelay2(5);
    back->locked = back->aborted = true;
    back->reset();
    EXPECT_FALSE(back->ignoresKey()) << "a new start begins afresh";
    EXPECT_FALSE(back->aborted);
}

TEST_F(BackManagerTest, LeadsBackFromTheShop) {
    for (auto [status, queued] : {std::pair(VillageStatus::HeroManager, VillageStatus::HeroManager),
                                  {VillageStatus::ArmyManager, VillageStatus::ArmyManager},
                                  {VillageStatus::StageMap, VillageStatus::Nothing}}) {
        back->returnStatus = status;
        back->checkBackStatus();
        EXPECT_EQ(game->popStatus(), queued);
        EXPECT_EQ(back->returnStatus, VillageStatus::Nothing);
    }
}

TEST_F(BackManagerTest, AsksToQuitOnlyWhenNothingIsOpen) {
    back->pushSubSeq(BackCode::Mail);
    back->showExitPop();
    EXPECT_EQ(back->topPopup(), nullptr);
    back->deleteSubSeq();
    back->showExitPop();
    back->showExitPop();
    EXPECT_EQ(scene->children().size(), 1);
    back->removePopup();
    EXPECT_TRUE(scene->children().empty());
}
