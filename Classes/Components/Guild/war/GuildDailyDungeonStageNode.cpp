/*
 * Draws one stage's marker from a layout chosen by its status, and rebuilds all of it when that
 * status changes. The stage number taken at initialisation is the key to the table row that gives
 * the position, the mirroring and the boss's rank. drawLayout() replaces root_, and the other
 * drawing methods find their parts by name beneath it, so it has to run before them.
 */
#include "Classes/Components/Guild/war/GuildDailyDungeonStageNode.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using GuildDailyDungeon::getStageBossID;
using GuildDailyDungeon::getStageData;

RefPtr<GuildDailyDungeonStageNode> GuildDailyDungeonStageNode::createWithStageID(int stage, Status status) {
    return makeWith<GuildDailyDungeonStageNode>(&GuildDailyDungeonStageNode::initWithStageID, stage, status);
}

bool GuildDailyDungeonStageNode::initWithStageID(int stage, Status status) {
    addPlistCache("UI_GuildDailyDungeon.plist");
    stageNumber_ = stage;
    status_ = status;
    setName(formatted("WarStage%d", stage));
    setPosition(getStageData(stage)["PositionX"].toFloat(), getStageData(stage)["PositionY"].toFloat());
    drawLayout();
    return true;
}

void GuildDailyDungeonStageNode::setStatus(Status status) {
    // The new status is stored before the redraw, because drawLayout() reads status_. Setting the
    // same status again rebuilds nothing.
    if (std::exchange(status_, status) != status) drawLayout();
}

// The text belongs to the present root_, so a rebuild drops it and it has to be set again.
void GuildDailyDungeonStageNode::setRemainTime(std::string_view text) { showText(root_, "TextTime", text); }

void GuildDailyDungeonStageNode::drawLayout() {
    removeAllChildren();
    root_ = addLayout(this, status_ == Status::Open ? "GuildDailyDungeonOnStageNode" : "GuildDailyDungeonOffStageNode");
    setFlipX(getStageData(stageNumber_)["Flip"].toInt() != 0);
    drawBossIcon();
    if (status_ != Status::Open) return;
    drawBossTexts();
    bindButton(root_, "ButtonEnter", {this, [this] { selectCallback(); }});
    bindButton(root_, "ButtonViewInfo", {this, &GuildDailyDungeonStageNode::toggleBubble});
}

void GuildDailyDungeonStageNode::setFlipX(bool isFlipped) {
    Layouts::part<ImageView>(root_, "ImageBG")->setFlipX(isFlipped);
    // Only the background is mirrored. The content would become unreadable that way, so it moves
    // to one of two places that the layout marks.
    Layouts::part<Node>(root_, "NodeContent")
        ->setPosition(Layouts::part<Node>(root_, isFlipped ? "NodeFlipOn" : "NodeFlipOff")->position());
}

void GuildDailyDungeonStageNode::drawBossIcon() {
    int rank = getStageData(stageNumber_)["ArmyRank"].toInt();
    Sprite* icon = drawSprite(Layouts::part<Node>(root_, "NodeImage"),
                              formatted("war_unit_Icon%02d_%d.png", getStageBossID(stageNumber_), rank));
    stretchTo(icon, 58, 60);
    if (status_ == Status::Closed)
        icon->setColor({122, 122, 122});
    else
        drawSkeletonAction(
            icon, {514, -20},
            {.figure = "effect_line", .animation = "animation", .loop = Loop::Yes, .z = 5005, .tag = 1, .done = {}});
}

void GuildDailyDungeonStageNode::drawBossTexts() {
    constexpr TextStyle contentsStyle{.size = 18, .color = {197, 149, 97}};
    const Value& boss = tables().getArmyData(getStageBossID(stageNumber_));
    showText(root_, "TextTitle", localizable(boss["Name2"][0].text()));
    showText(root_, "TextName", localizable(boss["Name"][0].text()));
    Node* bubble = Layouts::part<Node>(root_, "ImageInfoBG");
    // The text gets a box 253 wide and 16 less than the bubble's height.
    _putStrRect(bubble, center, center, localizable(boss["Contents"].text()), contentsStyle,
                {253, bubble->height() - 16});
}

/// It turns to the side on which the screen has room for it.
void GuildDailyDungeonStageNode::toggleBubble() {
    Node* bubble = Layouts::part<Node>(root_, "ImageInfoBG");
    // The bubble's position is relative to NodeContent, and the tests below need it in screen
    // terms.
    Vec2 place = Layouts::part<Node>(root_, "NodeContent")->toWorld(bubble->position());
    Vec2 anchor = bubble->anchor();
    // With an anchor of 0.9, nine tenths of the width lie left of the point: a bubble 200 wide at
    // Width - 50 then ends at Width - 30.
    if (place.x + bubble->width() > Width) anchor.x = 0.9f;
    if (place.y - bubble->height() < 0) anchor.y = 0.1f;
    bubble->setAnchor(anchor);
    bubble->setVisible(!bubble->isVisible());
    bringToFront();
}
