/*
 * Puts the two shelves of the guild store behind a pair of tabs and shows the player's running
 * skills in info panels. The shelves and panels keep no copy of the data: updateState() reads it
 * afresh from the global game state. It runs on entering, four times a second after that, and
 * whenever "UpdateGuildStoreSkillState" is sent.
 */
#include "Classes/Components/Guild/store/CGuildStoreLayer.h"

#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/store/CGachaStoreLayer.h"
#include "Classes/Components/Guild/store/CSkillStoreLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

namespace {

/// None hides the panel.
void showRunningSkill(Node* panel, const CGuildStoreSkillData* running) {
    // Hiding comes first, so that an empty panel returns before its null pointer is read.
    panel->setVisible(running);
    if (!running) return;
    const Value& skill = tables().getGuildStoreSkillInfo(running->skillType);
    TimeSpan left = game().GetDeltaGameTime(running->expireTime);
    Layouts::part<Sprite>(panel, "IconSprite")->setFrame(GetPicture(storeSkillIcon(running->skillType)));
    showText(panel, "ContentText", formatted("%s %d%%", storeText(skill["Name"], " "), skill["Value"].toInt()));
    // The signs are dropped, so a difference of 1 hour, 5 minutes and 9 seconds reads 01:05:09 in
    // either direction.
    showText(panel, "TimeText",
             formatted("%02d:%02d:%02d", std::abs(left.hours), std::abs(left.minutes), std::abs(left.seconds)));
}

}  // namespace

RefPtr<CGuildStoreLayer> CGuildStoreLayer::create() { return make<CGuildStoreLayer>(); }

CGuildStoreLayer::CGuildStoreLayer()
    : root_(addLayout(this, "GuildStoreLayer")), skills_(make<CSkillStoreLayer>()), draws_(make<CGachaStoreLayer>()) {
    addChild(skills_, 1);
    addChild(draws_, 2);
    // Panels are filled in the order the layout gives them: the first running skill goes into the
    // first panel.
    for (Node* panel : Layouts::parts<Node>(root_, "StoreSkillInfoNode")) infoPanels_.push_back(panel);
    bindTwinTabs(root_, {{{"SkillStoreButton", "SkillStoreText", skills_, "CGuildStoreLayer_000"},
                          {"GachaStoreButton", "GachaStoreText", draws_, "CGuildStoreLayer_001"}}});
    Events::listen("UpdateGuildStoreSkillState", {this, &CGuildStoreLayer::updateState});
}

CGuildStoreLayer::~CGuildStoreLayer() = default;

void CGuildStoreLayer::onEnter() {
    Layer::onEnter();
    updateState();
    // The countdown shows seconds, so a quarter of a second keeps it from lagging visibly. The
    // first update is made directly above, without waiting for the timer.
    schedule("updateState", 0.25f, {this, &CGuildStoreLayer::updateState});
    unlockGuildMenu();
}

void CGuildStoreLayer::updateState() {
    skills_->updateState();
    draws_->updateState();
    const auto& running = game().guildStoreSkills;
    Layouts::part<Node>(root_, "EmptyText")->setVisible(running.empty());
    // With three panels and one running skill, the second and third get null and hide. Skills
    // beyond the last panel are not shown.
    for (size_t i = 0; i < infoPanels_.size(); ++i)
        showRunningSkill(infoPanels_[i], i < running.size() ? running[i].get() : nullptr);
}

}  // namespace GuildLayer
