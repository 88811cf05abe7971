/*
 * Draws the panel of one stage from its table entry and steps through the chapter with the arrows.
 * Each change of stage goes through drawLayout, which puts the number into the global stage
 * record, throws the old children away and draws everything again. An arrow leads to moveStage,
 * which redraws first and calls stageChangedCallback afterwards, so the owner hears of a stage
 * that is already on show. The first drawing calls no callback.
 */
#include "Classes/office/stages/CExploreStageInfoNode.h"

#include "Classes/Components/Menu/CRewardHorizontalListNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageLooks.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr Size panelSize{640, 485};
constexpr float fieldHeight = 296, fieldBottom = panelSize.height - fieldHeight;
constexpr Vec2 titleMiddle{324, 442};
constexpr int textZ = 3;

constexpr TextStyle nameStyle{.size = 22, .color = stageTitleGold};
constexpr TextStyle numberStyle{.size = 16, .outline = {49, 31, 12}, .kerning = 3};
constexpr TextStyle descriptionStyle{
    .size = 16, .color = {239, 219, 195}, .outline = black, .kerning = 3, .align = Align::Left};

// Map numbers 0 to 6 and 101 to 109 come back unchanged. Anything else, such as 7 or 100, falls
// back to battlefield 0.
int battlefieldOf(int mapNumber) {
    bool hasPicture = (mapNumber >= 0 && mapNumber <= 6) || (mapNumber >= 101 && mapNumber <= 109);
    return hasPicture ? mapNumber : 0;
}

}  // namespace

RefPtr<CExploreStageInfoNode> CExploreStageInfoNode::createWithStageNumer(int chapter, int stage) {
    return makeWith<CExploreStageInfoNode>(&CExploreStageInfoNode::initWithStageNumer, chapter, stage);
}

bool CExploreStageInfoNode::initWithStageNumer(int chapter, int stage) {
    addPlistCache("UI_Hunt_Common.plist");
    addPlistCache("UI_ExploreStage.plist");
    chapter_ = chapter;
    setContentSize(panelSize);
    setAnchor(Anchor::middle);
    drawLayout(stage);
    return true;
}

void CExploreStageInfoNode::drawLayout(int stage) {
    // Record and member are set before anything is drawn, because drawTitle and drawArrows read
    // stage_.
    game().stageInfo->stageNumber = stage_ = stage;
    const Value& entry = tables().getStageDestory(chapter_, stage);
    // This also removes the arrow whose press may have led here.
    removeAllChildren();
    drawStagePanel(this, "ui_armyList_bg.png");
    drawField(entry);
    drawRewards(entry["Reward"]["Rewards"]);
    drawTitle(entry);
    // Chapter 0 gets no arrows, so its stage can't be changed from this panel.
    if (chapter_ != 0) drawArrows();
    drawDescription(entry);
}

void CExploreStageInfoNode::drawField(const Value& entry) {
    Node* field = drawBattlefield(this, battlefieldOf(entry["MapNumber"].toInt()), {4, fieldBottom, 635, fieldHeight});
    // Bosses have the highest ids.
    std::vector<ShownEnemy> enemies = enemiesOf(entry);
    // The sorting has to come before the cut: in descending order, resize drops the lowest ids.
    std::ranges::sort(enemies, std::greater());
    if (enemies.size() > enemiesShown) enemies.resize(enemiesShown);
    drawEnemies(field, enemies, 615, 595);
}

void CExploreStageInfoNode::drawRewards(const Value& rewards) {
    drawRewardTitle(this, 638, fieldBottom);
    // The count never falls below five: 3 rewards give 5, and 8 rewards give 8.
    auto list = CRewardHorizontalListNode::createWithValueVector(rewards, 1, std::max(rewards.size(), 5),
                                                                 CRewardHorizontalListNode::Kind::Scrolling);
    list->drawList();
    drawSprite(this, list, {.y = list->height() / 2 + 18, .z = 5});
}

void CExploreStageInfoNode::drawTitle(const Value& entry) {
    // Both halves are one picture and meet at the title's middle. The left one hangs by its right
    // edge, the right one is mirrored and hangs by its left edge.
    for (bool isRight : {false, true})
        drawSprite(this, "hunt_tit_bg_top.png",
                   {.x = titleMiddle.x, .y = titleMiddle.y, .z = 2, .anchor = isRight ? Anchor::left : Anchor::right})
            ->setFlipX(isRight);
    std::string name = localizable(entry["Name"].text());
    // Only the name is lifted, from 442 to 458. The line with the numbers stays at 412.
    float lift = CLocalizable::getInstance()->language() == Language::SimplifiedChinese ? 16 : 0;
    _putTextScale(this, titleMiddle.x, titleMiddle.y + lift, name, nameStyle, 480, textZ);
    _putTextScale(this, titleMiddle.x, titleMiddle.y - 30, formatted("%s %d-%d", name, chapter_, stage_), numberStyle,
                  480, textZ);
}

void CExploreStageInfoNode::drawArrows() {
    auto draw = [this](int step, std::string_view name) {
        // A step of -1 gives x = 60 and a step of 1 gives x = 588, so the arrows stand evenly
        // around the title.
        float x = titleMiddle.x + static_cast<float>(264 * step);
        return SetButton(this, "06_c-1_stage_next.png", {this, [this, step] { moveStage(step); }},
                         {.name = name, .x = x, .y = titleMiddle.y - 2, .z = textZ});
    };
    // The first stage has no arrow back and the last none onward. The onward arrow appears even if
    // the next stage can't be reached yet; moveStage checks that on the press.
    if (stage_ > 1) draw(-1, "PreviousStageArrow");
    if (stage_ < tables().getStageDestoryCount(chapter_)) draw(1, "NextStageArrow")->setTurn({0, 180});
}

void CExploreStageInfoNode::drawDescription(const Value& entry) {
    std::string text = localizable(entry["Description"].text());
    // The table writes a line break as two characters, a backslash and an n. Here the first such
    // pair becomes a real one.
    if (size_t lineEnd = text.find("\\n"); lineEnd != std::string::npos) text.replace(lineEnd, 2, "\n");
    Label* label = _putStrRect(this, 16, 212, text, descriptionStyle, {616, 44}, textZ);
    label->setLineHeight(descriptionStyle.size + 2);
}

void CExploreStageInfoNode::moveStage(int step) {
    game().PlayEffect(stageSound);
    // The sound has played by now even if the stage can't be reached; nothing else changes then.
    if (!isStageReachable(*game().stageInfo, chapter_, stage_ + step)) return;
    drawLayout(stage_ + step);
    stageChangedCallback(stage_);
}
