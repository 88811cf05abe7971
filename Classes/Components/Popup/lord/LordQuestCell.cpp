/*
 * Draws one step of a quest line as a small box with its number. Unless the step is locked, the
 * reward and the name follow, and then a stamp if it is done or a marker if it is current.
 */
#include "Classes/Components/Popup/lord/LordQuestCell.h"

#include "Classes/Components/Popup/quests/QuestRewardIcon.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/data/Format.h"

RefPtr<LordQuestCell> LordQuestCell::createWithType(Type type, int number, const Value& step, std::string_view name) {
    return makeWith<LordQuestCell>(&LordQuestCell::initWithType, type, number, step, name);
}

bool LordQuestCell::initWithType(Type type, int number, const Value& step, std::string_view name) {
    initWithFrame(GetPicture("00_b_step_box.png"));
    _putStrShadow(this, 16, 104, formatted("%d", number),
                  {.size = 18, .color = {125, 99, 60}, .outline = {49, 29, 13}, .kerning = 2});
    // A locked step shows just its number and the lock; `step` and `name` go unused.
    if (type == Type::Locked) {
        drawSprite(this, "00_b_step_box_lock.png", {.y = 74});
        return true;
    }
    drawQuestReward(this, step, {width() / 2, 74}, 0.6f);
    Label* label = _putStrShadow(this, center, 27, name,
                                 {.size = 14, .color = {189, 166, 117}, .outline = {33, 18, 8}, .kerning = 2});
    // Two lines of 18 take 36 of the 38 in height; longer names are shrunk to fit.
    label->setBox({104, 38});
    label->setAlign(Align::Center, AlignV::Center);
    label->setLineHeight(18);
    label->setShrinksToFit(true);
    if (type == Type::Done) drawSprite(this, doneStamp, {.x = 86, .y = 66, .scale = 0.75f});
    if (type == Type::Current) drawSprite(this, "00_b_step_choose.png");
    return true;
}
