#include "Classes/office/stages/CClearTicketRewardNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace {

// ---- The aura of a rare card

struct AuraColors {
    Color3 aura;
    Color3 sparkle;
};
constexpr int firstRareGrade = 3;
constexpr AuraColors colorsByGrade[] = {
    {{200, 95, 255}, {200, 95, 255}},
    {{255, 95, 95}, {255, 95, 95}},
    {{255, 210, 0}, {253, 255, 95}},
};
constexpr int auraFrames[] = {0, 1, 2, 3, 4, 2, 1};
constexpr int auraFrameCount = std::size(auraFrames);

float tenths(int lowest) { return static_cast<float>(Random::below(10) + lowest) / 10; }

/// One sparkle after the other rises from it.
void drawAura(Node* glow, Color3 color) {
    Sprite* sparkle = drawSprite(glow, "gacha_light_round.png", {.x = 80 + Random::below(87), .y = 265, .scale = 0});
    sparkle->setColor(color);
    sparkle->setBlend(Blend::additive());
    float grows = tenths(1), size = tenths(1);
    auto height = static_cast<float>(Random::below(80) + 30);
    float rises = grows + tenths(5), fades = rises * 2 / 3;
    sparkle->run(act::sequence({act::scaleTo(grows, 2 * size, size), act::moveBy(rises, {0, height})}));
    sparkle->run(act::sequence(
        {act::wait(rises / 3), act::together({act::scaleBy(fades, 0.1f, 5), act::fadeOut(fades)}), act::removeSelf()}));
    glow->run(act::sequence({act::wait(tenths(1) / 5), act::call(glow, [glow, color] { drawAura(glow, color); })}));
}

/// Lights up when it is its turn among the frames.
void doFadeRepeat(Node* picture, int turn) {
    constexpr float seconds = 1.5f, pause = (auraFrameCount - 2) * seconds;
    picture->setOpacity(0);
    auto begin = [picture] {
        picture->run(act::forever(act::sequence({act::fadeIn(seconds), act::fadeOut(seconds), act::wait(pause)})));
    };
    picture->run(act::sequence({act::wait(static_cast<float>(turn) * seconds), act::call(picture, begin)}));
}

/// The auras of a row begin with different frames.
void setAura(Node* icon, int grade, int auraIndex) {
    const AuraColors& colors = colorsByGrade[std::min<size_t>(grade - firstRareGrade, std::size(colorsByGrade) - 1)];
    Sprite* first = nullptr;
    for (int turn = 0; turn < auraFrameCount; ++turn) {
        std::string picture = formatted("gacha_card_aura%d.png", auraFrames[(auraIndex + turn) % auraFrameCount]);
        Sprite* frame = drawSprite(first ? first : icon, picture, {.z = -1});
        Sprite* glow = drawSprite(frame, picture);
        glow->setBlend(Blend::additive());
        for (Sprite* part : {frame, glow}) {
            part->setColor(colors.aura);
            doFadeRepeat(part, turn);
        }
        if (first) continue;
        first = frame;
        first->setScale(1, 0.8f);
        drawAura(glow, colors.sparkle);
    }
}

// ---- The icons

constexpr TextStyle countStyle{.outline = black, .kerning = 3};

void drawCount(Node* picture, int count) {
    _putStr(picture, picture->width() - 20, 0, formatted("+%d", count), countStyle, 1);
}

void doBounce(Node* icon) {
    auto beat = act::sequence({act::scaleBy(0.1f, 1.1f), act::scaleBy(0.1f, 1 / 1.1f)});
    icon->run(act::forever(act::sequence({act::repeat(2, beat), act::wait(1.5f)})));
}

/// Sets icons one beside the other, each a moment after the one before.
class IconLine {
public:
    explicit IconLine(Node* holder) : holder_(holder) {}

    void addArmy(const CArmyData* army) {
        float appears = delay();
        Node* slot = add("ui_main_unit_box.png", 0.6f);
        drawArmySlotIcon(slot, army);
        if (army->grade < firstRareGrade) return;
        addPlistCache("gacha_imgs.plist");
        auto shine = [slot, grade = army->grade, index = auras_++] { setAura(slot, grade, index); };
        slot->run(act::sequence({act::wait(appears), act::call(slot, shine)}));
    }

    void addItem(const CEquipItem* item) { drawItemIcon(addBox(), item, ItemSlot::Small); }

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

    void addBoxedAmount(std::string_view picture, float scale, int amount) {
        if (amount > 0) drawCount(drawSprite(addBox(), picture, {.scale = scale}), amount);
    }

    /// What doesn't fit into one line is set smaller, in two.
    void arrange() const {
        constexpr int fullLine = 7;
        constexpr Vec2 first{-230, -20}, step{104, -122};
        int count = static_cast<int>(icons_.size());
        int columns = count <= fullLine ? fullLine : std::max(fullLine + 1, (count + 1) / 2);
        float shrink = (fullLine - 1) / static_cast<float>(columns - 1);
        for (int place = 0; auto [icon, appears] : icons_) {
            auto column = static_cast<float>(place % columns), line = static_cast<float>(place / columns);
            icon->setPosition(first + Vec2{column * step.x, line * step.y} * shrink);
            icon->setScale(icon->scale().x * shrink);
            ++place;
        }
    }

    void actionRweardItems() const {
        for (auto [icon, appears] : icons_) {
            float scale = icon->scale().x;
            icon->setScale(2.5f * scale);
            icon->run(act::sequence({act::wait(appears), act::ease(Ease::Out, act::scaleTo(0.3f, scale), 0.2f)}));
            SetAllFadeIn(icon, 0.1f, appears, FadeFrom::Nothing);
        }
    }

    void bounceTogether() const {
        for (auto [icon, appears] : icons_) icon->run(act::sequence({act::wait(delay() + 1), act::call(doBounce)}));
    }

private:
    float delay() const { return 0.5f + 0.2f * static_cast<float>(icons_.size()); }

    Node* add(Node* icon, float scale) {
        drawSprite(holder_, icon, {.scale = scale});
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
    Layouts::part<TextWidget>(layoutRoot_, "RewardTitleText")->setText(localizable("sweep_text_03"));
    iconHolder_ = drawSprite(layoutRoot_, "ui_main_unit_box.png", {.name = "RewardIcons"});
    iconHolder_->setOpacity(0);
    return true;
}

void CClearTicketRewardNode::reset(int index, const CStageRewardInfo* reward) {
    auto write = [this](std::string_view name, std::string_view text) {
        Layouts::part<TextWidget>(layoutRoot_, name)->setText(text);
    };
    write("TicketCountText", formatted(localizable("sweep_text_01"), index + 1));
    write("ExpText", reward ? CommaNumber(std::max(reward->userExp, 0), "+") : "");
    write("GoldText", reward ? CommaNumber(std::max(reward->gold, 0), "+") : "");
    iconHolder_->removeAllChildren();
    if (reward) drawIcons(*reward);
}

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
    if (std::exchange(animateOnFill_, false)) line.actionRweardItems();
    line.bounceTogether();
}

}  // namespace WarLayer
