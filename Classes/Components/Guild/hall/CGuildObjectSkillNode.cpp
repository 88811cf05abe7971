/*
 * Shows one guild skill as an icon under a ring, with the time that it has left. `updateState`
 * compares twice: another type rebuilds the children, while another second only refreshes the ring
 * and the text. Without a skill the node empties itself.
 */
#include "Classes/Components/Guild/hall/CGuildObjectSkillNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"

#include <algorithm>

/// Only its largest unit.
static std::string shortTime(int seconds) {
    // Cuts and doesn't round: 7199 seconds give 1h, 119 give 1m, and 0 gives no text.
    if (seconds >= 3600) return formatted("%dh", seconds / 3600);
    if (seconds >= 60) return formatted("%dm", seconds / 60);
    return seconds >= 1 ? formatted("%ds", seconds) : "";
}

RefPtr<CGuildObjectSkillNode> CGuildObjectSkillNode::create() { return make<CGuildObjectSkillNode>(); }

void CGuildObjectSkillNode::updateState(const CGuildStoreSkillData* skill) {
    std::optional<int> type = skill ? std::optional(skill->skillType) : std::nullopt;
    if (std::exchange(type_, type) != type) {
        removeAllChildren();
        // Makes the time count as changed, so the new text and ring are filled within the same
        // call.
        secondsLeft_.reset();
        if (type) drawSkill(*type);
    }
    // Has to come before the time, as the ring and the text are gone without a skill.
    if (!skill) return;
    // Turns the sign: a moment still to come counts as negative, so -90 becomes 90 seconds left.
    int left = -game().GetCurrentGTime(skill->expireTime);
    if (std::exchange(secondsLeft_, left) != left) showTime(left);
}

void CGuildObjectSkillNode::drawSkill(int type) {
    constexpr int iconY = -20;
    // At least 1, because `showTime` divides by it.
    keepingTime_ = std::max<int64_t>(tables().getStoreSkillKeepingTime(type), 1);
    addPlistCache("GuildLayer_Texture_01.plist");
    addPlistCache("GuildLayer_Texture_05.plist");
    drawSprite(this, formatted("Images/GuildLayer/GuildStoreLayer/guild_store_skill%02d.png", type),
               {.x = 0, .y = iconY, .scale = 0.55f});

    Sprite* shade = drawSprite(nullptr, formatted("Images/GuildLayer/GuildSkillLayer/guild_skill_img%02d.png", type));
    shade->setColor({0, 0, 0});
    shade->setOpacity(150);
    RefPtr<ProgressPicture> ring = ProgressPicture::create(shade);
    drawSprite(this, ring, {.name = "SkillRing", .x = 0, .y = iconY, .z = 1, .scale = 0.69f});
    ring_ = ring.get();
    time_ = _putStrShadow(this, 0, -70, "", {.size = 20, .kerning = 3}, 2);
}

void CGuildObjectSkillNode::showTime(int secondsLeft) {
    time_->setText(shortTime(std::abs(secondsLeft)));
    // The dark ring grows as time runs out: with 3600 seconds in all and 900 left it stands at 100
    // - 25 = 75 percent.
    ring_->setPercent(static_cast<float>(100 - 100.0 * secondsLeft / static_cast<double>(keepingTime_)));
}
