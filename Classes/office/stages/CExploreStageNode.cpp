/*
 * Builds the map button of one stage out of its table entry: frame, status mark, ribbon and
 * number. Status and type are stored first, because the drawing steps and setEnabled choose by
 * them. A boss takes its frame from its type and shows a lock in its own way, while the other
 * stages take their frame from the status and carry a status mark.
 */
#include "Classes/office/stages/CExploreStageNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace {

constexpr TextStyle numberStyle{.size = 16, .outline = {35, 33, 31}, .kerning = 3};

/// By status.
constexpr std::string_view statusPictures[] = {"ExploreStage_clear.png", "ExploreStage_lock.png",
                                               "ExploreStage_next.png"};

}  // namespace

RefPtr<CExploreStageNode> CExploreStageNode::createWithStageInfo(Status status, int chapter, int stage,
                                                                 Function handler) {
    return makeWith<CExploreStageNode>(&CExploreStageNode::initWithStageInfo, status, chapter, stage, handler);
}

bool CExploreStageNode::initWithStageInfo(Status status, int chapter, int stage, Function handler) {
    const Value& entry = tables().getStageDestory(chapter, stage);
    // A stage without an entry fails here, before anything is drawn.
    if (entry.empty()) return false;
    // This must come before setEnabled below. The member starts as Cleared, so a locked stage
    // would otherwise be enabled.
    status_ = status;
    type_ = static_cast<StageType>(entry["Type"].toInt());

    // Boss1 takes frame 01 and Boss2 frame 02, whatever their status. Other stages count from the
    // status: Cleared gives bo01, Locked bo02 and Next bo03.
    std::string picture = isBoss() ? formatted("06_c-1_boss_frame%02d.png", type_ == StageType::Boss1 ? 1 : 2)
                                   : formatted("bo%02d.png", static_cast<int>(status) + 1);
    if (!initWithFaces(drawSprite(nullptr, picture, {.x = 0, .y = 0}), nullptr, nullptr, std::move(handler)))
        return false;
    setAnchor(Anchor::middle);
    setName(formatted("Stage%d", stage));
    setEnabled(true);
    swellUnderFinger();

    if (!isBoss()) drawStatusDescImage();
    if (type_ != StageType::Normal) drawStageTypeDescImage(entry);
    drawChapterNStageNumber(chapter, stage);
    return true;
}

void CExploreStageNode::drawStatusDescImage() {
    float y = height() / 2 - (status_ == Status::Cleared ? 5 : 0);
    Sprite* mark = drawSprite(this, statusPictures[static_cast<int>(status_)], {.y = y, .anchor = Anchor::bottom});
    // Half a second up by 15 and half a second down by 15 bring the mark back to its start, so it
    // doesn't drift however often it repeats.
    if (status_ == Status::Next)
        mark->run(act::forever(act::sequence({act::moveBy(0.5f, {0, 15}), act::moveBy(0.5f, {0, -15})})));
}

void CExploreStageNode::drawStageTypeDescImage(const Value& entry) {
    bool isLocked = status_ == Status::Locked;
    float y = height() / 2 - (isBoss() ? 37 : 29);
    // The two boss words stand for the status and not for the boss type: a locked Boss1 gets
    // "boss02", an open Boss2 "boss01". Normal stages don't come here, so what isn't a boss or Exp
    // is Gold.
    std::string_view word = isBoss() ? (isLocked ? "boss02" : "boss01") : type_ == StageType::Exp ? "exp" : "gold";
    Sprite* ribbon = drawSprite(this, isBoss() ? "06_c-1_ribbon02.png" : "06_c-1_ribbon01.png",
                                {.x = width() / 2 + 2, .y = y, .z = 2});
    drawSprite(ribbon, formatted("06_c-1_ribbon_%s.png", word), {.y = 28});
    if (!isBoss()) return;

    // The boss stands on the ribbon's height but one layer below it, so the ribbon covers its
    // lower edge.
    Sprite* boss = drawSprite(this, entry["ThumbnailBossImage"].text(), {.y = y, .z = 1, .anchor = Anchor::bottom});
    if (!isLocked) return;
    boss->setColor({100, 100, 100});
    drawSprite(this, "06_c-1_boss_lock.png", {.y = height() / 2 + 7, .z = 2});
}

void CExploreStageNode::drawChapterNStageNumber(int chapter, int stage) {
    // The number moves down to make room for the ribbon, and furthest for a boss.
    float below = isBoss() ? 53 : type_ != StageType::Normal ? 46 : 23;
    _putStr(this, 0, 0, formatted("%d-%d", chapter, stage), numberStyle, 2)
        ->setPosition(width() / 2, height() / 2 - below);
}

// A locked stage passes false on even when asked to enable, which is why initWithStageInfo can ask
// for every stage alike.
void CExploreStageNode::setEnabled(bool enabled) { MenuItemSprite::setEnabled(enabled && status_ != Status::Locked); }
