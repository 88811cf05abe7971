/*
 * Fills one row with the number, experience, gold and icons of a sweep. Each reset empties the
 * icon holder and builds a short-lived IconLine, which adds the icons at their own scales and
 * notes when each is to appear. Only when all are in can they be arranged, because their number
 * decides columns and size. The animations come last, as they need the final scale and the full
 * count.
 */
#include "Classes/office/stages/CClearTicketRewardNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/RareCardLights.h"
#include "Classes/common/effects/RewardSlots.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace {

constexpr TextStyle countStyle{.outline = black, .kerning = 3};

// Puts the count at the picture's lower edge, 20 short of its right end.
void drawCount(Node* picture, int count) {
    _putStr(picture, picture->width() - 20, 0, formatted("+%d", count), countStyle, 1);
}

/// Sets icons one beside the other, each a moment after the one before.
class IconLine {
public:
    explicit IconLine(Node* holder) : holder_(holder) {}

    // The delay is read before the icon is added, since adding one raises it; so the aura starts
    // together with its own icon. Armies below firstGrade get no aura and don't use up an aura
    // place.
    void addArmy(const CArmyData* army) {
        float appears = delay();
        Node* slot = add("ui_main_unit_box.png", 0.6f);
        drawArmySlotIcon(slot, army);
        if (army->grade < RareCardLights::firstGrade) return;
        addPlistCache("gacha_imgs.plist");
        callAfter(appears, slot, [slot, grade = army->grade, place = auras_++] { setAura(slot, grade, place); });
    }

    void addItem(const CEquipItem* item) { drawItemIcon(addBox(), item, ItemSlot::Small); }

    // A count below one, or a slot that can't be created, takes no place in the line.
    void addResource(const CResourceItem& item) {
        if (item.resourceCount < 1) return;
        addPlistCache("UI_ResourceItem.plist");
        auto slot = ResourceItemSlotSprite::createWithResourceID(item.resourceId, item.resourceCount);
        if (slot) add(slot, 0.65f);
    }

    void addAmount(std::string_view picture, int amount) {
        if (amount < 1) return;
        addPlistCache("WarUI_Loc.plist");
        drawCount(add(picture, 0.78f), amount);  // as large as a box
    }

    // The count hangs from the picture inside the box, so it is scaled along with it.
    void addBoxedAmount(std::string_view picture, float scale, int amount) {
        if (amount > 0) drawCount(drawSprite(addBox(), picture, {.scale = scale}), amount);
    }

    /// What doesn't fit into one line is set smaller, in two.
    void arrange() const {
        constexpr int fullLine = 7;
        constexpr Vec2 first{-230, -20}, step{104, -122};
        int count = static_cast<int>(icons_.size());
        // Up to 7 icons keep 7 columns and full size. With 9 there are 8 columns and a shrink of
        // 6/7, so the ninth starts the second line; with 20 there are 10 columns and 6/9. The
        // distance from first to last column stays 624 in each case.
        int columns = count <= fullLine ? fullLine : std::max(fullLine + 1, (count + 1) / 2);
        float shrink = (fullLine - 1) / static_cast<float>(columns - 1);
        for (int place = 0; auto [icon, appears] : icons_) {
            auto column = static_cast<float>(place % columns), line = static_cast<float>(place / columns);
            icon->setPosition(first + Vec2{column * step.x, line * step.y} * shrink);
            // Multiplies the scale that the icon already has, so arranging twice would shrink it
            // twice.
            icon->setScale(icon->scale().x * shrink);
            ++place;
        }
    }

    // Hands over the icon's present scale as the target, so arrange() must have run.
    void popIn() const {
        for (auto [icon, appears] : icons_) actionRweardItems(icon, appears, icon->scale().x);
    }

    // The delay now counts all icons, so they bounce at the same moment, after the last has
    // appeared: with 10 icons at 3.5, while the last appears at 2.3.
    void bounceTogether() const {
        for (auto [icon, appears] : icons_) callAfter(delay() + 1, icon, doBounce);
    }

private:
    // Grows with the icons already added: 0.5 for the first, 0.7 for the second.
    float delay() const { return 0.5f + 0.2f * static_cast<float>(icons_.size()); }

    Node* add(Node* icon, float scale) {
        drawSprite(holder_, icon, {.scale = scale});
        // The delay is worked out before the list grows, so it is the one for this icon.
        icons_.emplace_back(icon, delay());
        return icon;
    }
    Node* add(std::string_view picture, float scale) { return add(drawSprite(nullptr, picture), scale); }

    Node* addBox() {
        Node* box = add("ui_hero_itembox.png", 0.88f);
        drawSprite(box, "ui_hero_itembox_light.png", {.z = 1});
        return box;
    }

    RefPtr<Node> holder_;
    std::vector<std::pair<RefPtr<Node>, float>> icons_;
    int auras_ = 0;
};

}  // namespace

namespace WarLayer {

RefPtr<CClearTicketRewardNode> CClearTicketRewardNode::create() {
    return makeWith<CClearTicketRewardNode>(&CClearTicketRewardNode::init);
}

bool CClearTicketRewardNode::init() {
    layoutRoot_ = Layouts::load("ClearTicketRewardNode");
    if (!layoutRoot_) return false;
    setContentSize(Layouts::part<ImageView>(layoutRoot_, "BGImageView")->contentSize());
    addChild(layoutRoot_);
    showText(layoutRoot_, "RewardTitleText", localizable("sweep_text_03"));
    // Serves only as a parent for the icons; its own picture is made invisible.
    iconHolder_ = drawSprite(layoutRoot_, "ui_main_unit_box.png", {.name = "RewardIcons"});
    iconHolder_->setOpacity(0);
    return true;
}

// The index counts from 0, the shown number from 1. Texts and icons are cleared without a reward
// too, because a reused row still holds those of another sweep. Negative experience or gold shows
// as 0.
void CClearTicketRewardNode::reset(int index, const CStageRewardInfo* reward) {
    showText(layoutRoot_, "TicketCountText", formatted(localizable("sweep_text_01"), index + 1));
    showText(layoutRoot_, "ExpText", reward ? CommaNumber(std::max(reward->userExp, 0), "+") : "");
    showText(layoutRoot_, "GoldText", reward ? CommaNumber(std::max(reward->gold, 0), "+") : "");
    iconHolder_->removeAllChildren();
    if (reward) drawIcons(*reward);
}

// The order of the calls is the order of the icons on screen.
void CClearTicketRewardNode::drawIcons(const CStageRewardInfo& reward) {
    IconLine line(iconHolder_);
    for (const CArmyData* army : reward.armies) line.addArmy(army);
    for (const CEquipItem* item : reward.items) line.addItem(item);
    for (const CResourceItem* item : reward.resources) line.addResource(*item);
    line.addAmount("ui_reward_action_point.png", reward.actionPoint);
    for (int gold : reward.amounts) line.addBoxedAmount("ui_buy_icon_gold.png", 1, gold);
    line.addAmount("ui_reward_ruby.png", reward.cash);
    for (int medals : reward.medals) line.addBoxedAmount("medal_main_icon_001.png", 1.2f, medals);

    line.arrange();
    // The flag drops with the first reward drawn, so a row that is refilled while scrolling
    // doesn't pop in again. It still bounces.
    if (std::exchange(animateOnFill_, false)) line.popIn();
    line.bounceTogether();
}

}  // namespace WarLayer
