#include "Classes/Components/Guild/war/GuildBattleReadyLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/Components/Guild/ranking/RankingTable.h"
#include "Classes/app/BackManager.h"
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

static constexpr std::string_view tabButtons[] = {"AllRankingButton", "MyRankingButton"};

bool GuildBattleReadyLayer::initWithContent(const Content& content) {
    addPlistCache("Merc2UI.plist");
    root_ = Layouts::load(content.layout);
    if (!root_) return false;
    addHall(this);
    addChild(content.panel, 1);
    addChild(root_, 2);

    for (size_t tab = 0; tab < tabs_.size(); ++tab) {
        tabs_[tab] = content.tabs[tab];
        root_->addChild(tabs_[tab]);
        bindButton(root_, tabButtons[tab], {this, [this, tab] { openTab(tab); }});
    }
    openTab(0);
    bindScrollButtons(content.rankings);
    bindButton(root_, "MercManagerButton", {this, &GuildBattleReadyLayer::didTouchMercManagerButton});
    Layouts::part<Button>(root_, "WarButton")->setClickHandler({this, &GuildBattleReadyLayer::didTouchWarButton});

    Events::listen("InitGuildWar", this, &GuildBattleReadyLayer::updateState);
    Events::listen(CAttackManagerNode::finishEvent, this, &GuildBattleReadyLayer::removeArmyEditView);
    return true;
}

void GuildBattleReadyLayer::onEnter() {
    Layer::onEnter();
    updateState();
}

// ---- The tabs

void GuildBattleReadyLayer::bindScrollButtons(const std::vector<RankingTable*>& rankings) {
    auto scrollAll = [&](void (RankingTable::*scroll)()) {
        return Callback<void()>(this, [rankings, scroll] {
            for (RankingTable* ranking : rankings) (ranking->*scroll)();
        });
    };
    bindButton(root_, "ShowBestRankingButton", scrollAll(&RankingTable::adjustFocusOnTop));
    bindButton(root_, "ShowMyRankingButton", scrollAll(&RankingTable::adjustFocusOnUserIndex));
}

void GuildBattleReadyLayer::openTab(size_t tab) {
    for (size_t each = 0; each < tabs_.size(); ++each) {
        tabs_[each]->setVisible(each == tab);
        auto* button = Layouts::part<Button>(root_, tabButtons[each]);
        showTab(button, Layouts::part<TextWidget>(button, "TitleText"), each == tab, each == tab ? 523.1f : 530.5f);
    }
}

// ---- The team

void GuildBattleReadyLayer::didTouchMercManagerButton() {
    setVisible(false);
    game().SetInitHeroEquipItemSlot();
    onAttackManager(AttackManagerTab::Heroes);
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
    Layouts::part<TextWidget>(root_, "TimesText")->setText(formatted("%d/%d", std::max(left, 0), most));
}

void GuildBattleReadyLayer::startWithMercenary() {
    GuildDailyDungeon::useGuildArmy({this, [this](int result) {
                                         if (result == 0) requestStart();
                                     }});
}

void GuildBattleReadyLayer::enterBattle(BattleMode mode) {
    game().goAttack(mode);
    setVisible(false);
    office().battlePending = true;
    office().closeAction(kelMorOfficeLayer::GuildArmy::Stays);
}

}  // namespace GuildLayer
