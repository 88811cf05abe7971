/*
 * Builds the common frame of the screens before a guild battle and carries out the steps around a
 * start. A derived class passes its panel, tabs and rankings to initWithContent, and its
 * updateState is called on each entry and on the InitGuildWar event. A start runs from
 * startWithMercenary to the derived requestStart, which in the guild war leads to enterBattle once
 * the server agrees.
 */
#include "Classes/Components/Guild/war/GuildBattleReadyLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/Components/Guild/ranking/RankingTable.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/Teams.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

bool GuildBattleReadyLayer::initWithContent(const Content& content) {
    addPlistCache("Merc2UI.plist");
    root_ = Layouts::load(content.layout);
    if (!root_) return false;
    addHall(this);
    addChild(content.panel, 1);
    addChild(root_, 2);

    auto [first, second] = content.tabs;
    root_->addChild(first);
    root_->addChild(second);
    bindTwinTabs(root_, {{{"AllRankingButton", "TitleText", first}, {"MyRankingButton", "TitleText", second}}});
    bindScrollButtons(content.rankings);
    bindButton(root_, "MercManagerButton", {this, &GuildBattleReadyLayer::didTouchMercManagerButton});
    Layouts::part<Button>(root_, "WarButton")->setClickHandler({this, &GuildBattleReadyLayer::didTouchWarButton});

    Events::listen("InitGuildWar", this, &GuildBattleReadyLayer::updateState);
    Events::listen(CAttackManagerNode::finishEvent, this, &GuildBattleReadyLayer::removeArmyEditView);
    return true;
}

void GuildBattleReadyLayer::onEnter() {
    Layer::onEnter();
    // A virtual call, so whatever the derived updateState touches must exist before the layer
    // enters the scene.
    updateState();
}

void GuildBattleReadyLayer::bindScrollButtons(const std::vector<RankingTable*>& rankings) {
    auto scrollAll = [&](void (RankingTable::*scroll)()) {
        // The vector is copied into each callback, as the parameter may be gone by the time a
        // button is pressed. The pointers are plain, so the tables must live as long as the
        // buttons. Each given list scrolls, the hidden tab's too.
        return Callback<void()>(this, [rankings, scroll] {
            for (RankingTable* ranking : rankings) (ranking->*scroll)();
        });
    };
    bindButton(root_, "ShowBestRankingButton", scrollAll(&RankingTable::adjustFocusOnTop));
    bindButton(root_, "ShowMyRankingButton", scrollAll(&RankingTable::adjustFocusOnUserIndex));
}

// ---- The team

void GuildBattleReadyLayer::didTouchMercManagerButton() {
    setVisible(false);
    game().SetInitHeroEquipItemSlot();
    onAttackManager(AttackManagerTab::Heroes);
    // removeArmyEditView takes this entry off again when the team's editor reports its end.
    backKey().pushSubSeq(BackCode::ArmyTeamEdit);
}

void GuildBattleReadyLayer::removeArmyEditView() {
    backKey().deleteSubSeq(BackCode::ArmyTeamEdit);
    office().attackManagerTab = AttackManagerTab::None;
    updateServerSlotArmys();
    Director::runLater(office().screen(), [] { office().drawBG(); });
}

// ---- The start

void GuildBattleReadyLayer::showStartsLeft(int left, int most) {
    // A negative count shows as 0, so -1 of 3 gives 0/3.
    showText(root_, "TimesText", formatted("%d/%d", std::max(left, 0), most));
}

void GuildBattleReadyLayer::startWithMercenary() {
    GuildDailyDungeon::useGuildArmy({this, [this](int result) {
                                         if (result == 0) requestStart();
                                     }});
}

void GuildBattleReadyLayer::enterBattle(BattleMode mode) {
    game().goAttack(mode);
    setVisible(false);
    // Set before the office closes, so that whatever closeAction runs already sees a battle
    // pending.
    office().battlePending = true;
    office().closeAction(kelMorOfficeLayer::GuildArmy::Stays);
}

}  // namespace GuildLayer
