/*
 * Joins the player's own slots and the guild's list as two tabs, and keeps the slots' summaries in
 * step with them. The player's layer drives both: redrawing its slots refreshes the summaries, and
 * a reply about them starts the loading of the guild's list. The two requests thus run one after
 * the other, and the menu that is locked on entry is released at the end of the second.
 */
#include "Classes/Components/Guild/mercenaries/CGuildMercLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/mercenaries/CAllMercLayer.h"
#include "Classes/Components/Guild/mercenaries/CMyMercLayer.h"
#include "Classes/Components/Guild/mercenaries/Lending.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

namespace {

/// What one slot has earned.
void showSummary(Node* summary, const CArmyRegisterData* lent) {
    // The guide text and the earnings exclude each other: a null record shows the first, a lent
    // card the second.
    Layouts::part<Node>(summary, "GuideText")->setVisible(!lent);
    for (const char* name : {"TitleText", "SaveCoinText", "IconSprite"})
        Layouts::part<Node>(summary, name)->setVisible(lent);
    showCard(Layouts::part<Node>(summary, "ArmySlotSprite"), lent ? lent->army.get() : nullptr);
    if (!lent || !lent->army) return;
    int coins = CGuildDataManager::getInstance()->getGuildArmySaveCoin(lent);
    showNumber(summary, "SaveCoinText", coins);
}

}  // namespace

RefPtr<CGuildMercLayer> CGuildMercLayer::create() { return make<CGuildMercLayer>(); }

CGuildMercLayer::CGuildMercLayer() : root_(addLayout(this, "GuildMercLayer")) {
    auto mine = make<CMyMercLayer>();
    auto all = make<CAllMercLayer>();
    mine->eventCallback = {this, &CGuildMercLayer::updateSummaries};
    // The guild's list is asked for only here, so a refusal about the own slots must lead here
    // too, or the menu would stay locked.
    mine->loadedCallback = {all, &CAllMercLayer::loadGuildArmyDataFromServer};
    addChild(mine, 2);
    addChild(all, 3);
    bindTwinTabs(root_, {{{"MyMercButton", "MyMercText", mine, "CGuildMercLayer_000"},
                          {"AllMercButton", "AllMercText", all, "CGuildMercLayer_001"}}});
}

void CGuildMercLayer::onEnter() {
    // Locked before the base class lets the layer enter, because the player's slots send their
    // request on entering.
    lockGuildMenu();
    Layer::onEnter();
}

void CGuildMercLayer::updateSummaries() {
    int slot = 0;
    // Slots count from 1, so the counter is raised before its use: the first summary shows slot 1.
    for (Node* summary : Layouts::parts<Node>(root_, "RegisterInfoNode")) showSummary(summary, lentInSlot(++slot));
}

}  // namespace GuildLayer
