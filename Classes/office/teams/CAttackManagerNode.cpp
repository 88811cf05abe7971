/*
 * Opens, builds and closes the panel in which the hero and the armies are chosen. onAttackManager
 * stores the wanted tab and shows the busy sign; a moment later drawAttackManager replaces
 * whatever holds the TeamScreen tag with a new panel, and updateState works out the panel's state
 * before it draws tabs, box and buttons from it. A change of tab takes the same path, so the panel
 * is built anew and the open tab has to be kept in the office. Leaving runs through didTouchBack,
 * didTouchSave or the office's button actions, and cleanup gives hero and frame back to the view.
 */
#include "Classes/office/teams/CAttackManagerNode.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/TeamFrame.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Events.h"

using namespace Office;

namespace {

constexpr TextStyle openTabStyle{.size = 42, .color = {255, 248, 233}};
constexpr TextStyle closedTabStyle{.size = 38, .color = {51, 39, 23}};
constexpr int belowManager = 1;

struct Tab {
    AttackManagerTab tab;
    std::string_view name;
    std::string_view titleKey;
    int xInDefence = 0;
};
// The order counts: drawTabs takes the first two or three entries, so the mercenaries must stay
// last to drop out when only two are shown. They need no xInDefence, because the defence has two
// tabs.
constexpr Tab tabs[] = {
    {AttackManagerTab::Heroes, "HeroTab", "kelMorOfficeLayer_109", MidX + 231},
    {AttackManagerTab::Armies, "ArmyTab", "kelMorOfficeLayer_110", MidX + 73},
    {AttackManagerTab::Mercenaries, "GuildArmyTab", "kelMorOfficeLayer_111"},
};

bool isDefence() { return editedTeam() == TeamKind::Defence; }

/// The hero and his team beside the panel. On the tabs of armies the panel's own slots take their place.
void drawHeroAndTeam(AttackManagerTab tab) {
    Node* layer = office().getBGLayer();
    drawHeroChar(layer, isDefence() ? game().heroFormation->heroId : office().heroId, MidX - 305, TeamFrame::heroY,
                 HeroStand::Shadow);
    // A frame the view already has is kept and only lowered; a new one is drawn just where there
    // is none. Both are hidden rather than removed on the tabs of armies, so that cleanup can show
    // them again.
    if (!teamFrame()) TeamFrame::drawOwn(layer, belowManager)->setSwapping(false);
    teamFrame()->setZOrder(belowManager);
    teamFrame()->setVisible(tab == AttackManagerTab::Heroes);
    if (Node* hero = layer->childByTag(OfficeTag::Hero)) hero->setVisible(tab == AttackManagerTab::Heroes);
}

MenuItemSprite* drawSaveButton(Node* panel, Vec2 place, OfficeButton tag) {
    return office().drawButton(panel, {"ui_wr_btn01_bg.png", "ui_txt_btn_army_save.png"}, tag,
                               {.name = "SaveTeamButton", .x = place.x, .y = place.y, .z = OfficeZ::Button});
}

void showOfficeBackButton() {
    office().backButton->setVisible(true);
    office().backButton->setEnabled(true);
}

}  // namespace

// ---- Opening

CAttackManagerNode* Office::attackManager() {
    return office().getBGLayer()->child<CAttackManagerNode>(OfficeTag::TeamScreen);
}

// Does nothing without an open view. The tab is stored before the delay, because drawAttackManager
// takes only the backup and the new panel reads its tab from the office.
void Office::onAttackManager(AttackManagerTab tab, Backup backup) {
    OfficeScreen* view = office().screen();
    if (!view) return;
    office().attackManagerTab = tab;
    office().showBusy();
    view->scheduleOnce("drawAttackManager", 0.1f, [backup] { drawAttackManager(backup); });
}

void Office::drawAttackManager(Backup backup) {
    // The backup is what restoreAttackTeam goes back to. A change of tab passes Backup::No, or the
    // back button would return to the team as it was at the last change of tab instead of at the
    // opening.
    if (backup == Backup::Yes) backUpAttackTeam();
    office().armies().selectedArmies.clear();
    // The old panel goes before the new one is built. Its cleanup shows hero and frame again,
    // which would undo the hiding on a tab of armies if it came later.
    office().getBGLayer()->removeChildByTag(OfficeTag::TeamScreen);
    auto panel = make<CAttackManagerNode>();
    office().getBGLayer()->addChild(panel, OfficeZ::Panel, OfficeTag::TeamScreen);
    panel->updateState();
    office().hideBusy();
}

void Office::leaveDefenceHeroList() {
    // With the flag set and the back code gone, the rebuilt panel draws the button for choosing a
    // hero. Otherwise drawDefenceButtons would push the code again.
    office().defenseHeroPicked = true;
    game().PlayEffect(Effect::Button);
    backKey().deleteSubSeq(BackCode::AttackManager);
    drawAttackManager();
}

int Office::GetAttackManagerTabButtonCount() {
    // The conditions joined by || are tested as one before the question mark: no guild, the
    // defence or the time crevice gives 2. A guild member who attacks in the hunting view gets 3.
    return game().m_hGuildID == 0 || isDefence() || office().viewId == OfficeView::TimeCrevice ? 2 : 3;
}

// ---- Building

CAttackManagerNode::CAttackManagerNode() = default;
CAttackManagerNode::~CAttackManagerNode() = default;

void CAttackManagerNode::updateState() {
    using enum OfficeView;
    OfficeView view = office().viewId;
    // A stored value that orders below Heroes is lifted to Heroes. cleanup takes None in tab_ as
    // the sign that there is nothing to undo.
    tab_ = std::max(office().attackManagerTab, AttackManagerTab::Heroes);
    // The map is looked for first and wins over the view's id. If nothing here matches, the state
    // stays AttackReady.
    if (office().getBGLayer()->childByName("map"))
        viewState_ = EViewState::OverMap;
    else if (view == DefenceFormation)
        viewState_ = EViewState::Defence;
    else if (view == Hunting || view == GuildWar || view == GuildRaidChoice || view == GuildRaid || view == TimeCrevice)
        viewState_ = EViewState::Event;

    // This comes before the panel draws its own buttons, as the panel already lies within the
    // office. drawButtons later enables the close button again where it is wanted.
    _enableButtons(&office(), false);
    addChild(ColorLayer::create({0, 0, 0, 192}), -1);
    Node* list = office().getListLayer();
    list->removeAllChildren();
    // A slide begun by didTouchTab may still be running and would go on setting the position that
    // is reset here.
    list->stopAllActions();
    list->setPosition(0, 0);

    drawTabs();
    drawHeroAndTeam(tab_);
    Node* box = drawDecoBox(this, {MidX - 55, MidY + 166}, {750, 380});
    tab_ == AttackManagerTab::Heroes ? drawAttackManagerHero() : drawArmyTab(box);
    drawButtons();
}

void CAttackManagerNode::drawTabs() {
    for (int i = 0; i < GetAttackManagerTabButtonCount(); ++i) {
        // The callback below keeps this reference. That holds because the table has static storage
        // and outlives the buttons.
        const Tab& tab = tabs[i];
        bool isOpen = tab.tab == tab_;
        MenuItemSprite* button = SetButton(this, isOpen ? "ui_wr_tab_btn01_bg.png" : "ui_wr_tab_btn02_bg.png",
                                           {this, [this, &tab] { didTouchTab(tab.tab); }},
                                           {.name = tab.name,
                                            .x = isDefence() ? tab.xInDefence : MidX + 98 + 198 * i,
                                            .y = MidY + (isDefence() ? 196 : 206),
                                            .z = OfficeZ::Button,
                                            .tag = i});
        button->setScale(isDefence() ? 0.65f : 0.8f);
        _putTextScale(button, center, button->height() / 2 - (isOpen ? 0 : 10), localizable(tab.titleKey),
                      isOpen ? openTabStyle : closedTabStyle, button->width() - 30, 1);
    }
}

// A touch on the open tab only makes the sound. In the defence the flag and the back code are set
// as in leaveDefenceHeroList, so that a return to the heroes shows his settings. The list then
// slides in from the left for heroes and from below for armies.
void CAttackManagerNode::didTouchTab(AttackManagerTab tab) {
    game().PlayEffect(Effect::Button);
    if (tab == office().attackManagerTab) return;
    if (isDefence()) {
        office().defenseHeroPicked = true;
        backKey().deleteSubSeq(BackCode::AttackManager);
    }
    onAttackManager(tab, Backup::No);
    Node* list = office().getListLayer();
    list->setPosition(tab == AttackManagerTab::Heroes ? Vec2{-MidX, 0} : Vec2{0, -MidY});
    list->run(act::ease(Ease::ExponentialOut, act::moveTo(0.3f, {0, 0})));
}

void CAttackManagerNode::drawButtons() {
    OfficeButton save = viewState_ == EViewState::OverMap ? OfficeButton::SaveStageTeam : OfficeButton::SaveTeam;
    // The back button carries the tag of saving, but its callback is replaced, so that a touch
    // restores the team first.
    office().drawBackButton(this, save)->setCallback({this, &CAttackManagerNode::didTouchBack});
    if (viewState_ == EViewState::OverMap) {
        drawSaveButton(this, {180, 65}, save);
        return;
    }
    office().backButton->setVisible(false);
    office().closeButton->setEnabled(true);
    if (viewState_ == EViewState::Defence) return drawDefenceButtons();
    // Here the save button also gets its own callback, which ends in finish. Over the map and in
    // the attack-ready state it keeps the office's action for its tag.
    if (viewState_ == EViewState::Event)
        return drawSaveButton(this, {862, 60.5f}, save)->setCallback({this, &CAttackManagerNode::didTouchSave});
    drawSaveButton(this, {360, 65}, save);
}

void CAttackManagerNode::drawDefenceButtons() {
    auto draw = [this](std::string_view picture, OfficeButton tag, std::string_view name, int x) {
        return office().drawButton(this, picture, tag, {.name = name, .x = x, .y = 65.5f, .z = OfficeZ::Button});
    };
    saveButton_ = draw("plunder_set_button_ui_01.png", OfficeButton::SaveDefence, "SettingSaveButton", 1155);
    saveButton_->parent()->setName("SettingSaveButtonParent");
    updateSaveButton();
    draw("battle_butten.png", OfficeButton::MockBattle, "MockBattleButton", 355);
    // The place at 125 depends on the tab: the summon order for armies, the choice of hero for a
    // hero already picked. While he is still being picked there is no button, and the back key
    // gets a step of its own instead.
    if (tab_ != AttackManagerTab::Heroes)
        draw("plunder_Summons_button_ui.png", OfficeButton::SummonOrder, "SummonOrderButton", 125);
    else if (office().defenseHeroPicked)
        draw("plunder_hero_button_ui.png", OfficeButton::ChooseDefenceHero, "DefenceHeroButton", 125);
    else
        backKey().pushUnlessOnTop(BackCode::AttackManager);
}

void CAttackManagerNode::updateSaveButton() {
    // Only the defence sets this button, so the call has no effect in the other states.
    if (!saveButton_) return;
    bool isChanged = isDefenceChanged();
    saveButton_->setEnabled(isChanged);
    saveButton_->setColor(isChanged ? Color3{} : Color3{100, 100, 100});
}

// ---- Leaving

void CAttackManagerNode::didTouchSave() {
    game().PlayEffect(Effect::Button);
    finish();
}

void CAttackManagerNode::didTouchBack() {
    // This must come first: the two presses below lead to saving, which then sends the restored
    // team to the server. They also play their own sound, hence the early returns.
    restoreAttackTeam();
    if (viewState_ == EViewState::AttackReady) return office().press(OfficeButton::SaveTeam);
    if (viewState_ == EViewState::OverMap) return office().press(OfficeButton::SaveStageTeam);
    game().PlayEffect(Effect::Close);
    finish();
}

void CAttackManagerNode::finish() {
    showOfficeBackButton();
    if (viewState_ == EViewState::Defence) {
        office().pressBack();
    } else if (office().viewId == OfficeView::Hunting || office().viewId == OfficeView::GuildRaidChoice) {
        backKey().deleteSubSeq(BackCode::HuntingTeam);
        // The panel may lose its last owner here, so nothing after this line uses its members;
        // finishEvent is static.
        removeFromParent();
        _enableButtons(&office(), true);
        office().drawBG();
        updateServerSlotArmys();
    }
    Events::send(finishEvent);
}

void CAttackManagerNode::cleanup() {
    OfficeScreen::cleanup();
    // Swapping in None makes a second call harmless and skips a panel that was never built.
    // Without an office layer there is nothing left to restore.
    if (std::exchange(tab_, AttackManagerTab::None) == AttackManagerTab::None || !game().officeLayer) return;
    for (Node* node : onOffice_)
        if (node) node->removeFromParent();
    if (!office().isOpen()) return;
    if (Node* hero = office().getBGLayer()->childByTag(OfficeTag::Hero)) hero->setVisible(true);
    if (TeamFrame* frame = teamFrame()) {
        frame->setVisible(true);
        // The slots are drawn again because the team may have changed while the frame was hidden.
        frame->drawAttackSlot();
    }
}
