/*
 * Draws a unit's state around it: the bar, its fill, the condition icons and the ring are children
 * of the unit, while numbers, verdicts and words go to the unit's parent. The constructor builds
 * the bar before fitting it to the hit points, so later calls find `bar_` and `fill_` set. The
 * last fill picture and the last pair of icons are remembered, so that a call without a change
 * swaps nothing. Numbers and words end their own action sequences by removing themselves.
 */
#include "Classes/battle/units/UnitGauge.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <cmath>

namespace {

// At exactly 50 percent a gate already has its second picture, while the other kinds change only
// below 50. The views point at string literals, so `fillPicture_` can keep one.
std::string_view fillOf(UnitKind kind, float percent) {
    if (kind == UnitKind::Gate) return percent > 50 ? "warUI_gate_gage_b.png" : "warUI_gate_gage.png";
    if (kind == UnitKind::Hero) return percent < 50 ? "WarUI_h_gage_r.png" : "WarUI_h_gage_g.png";
    return percent < 50 ? "hp_box_red.png" : "hp_box_blue.png";
}

// An empty view means no icon, and `showConditions` passes over such types. GodTime and DefenceUp
// share a picture but count as two types, so both may show at once.
std::string_view iconOf(ConditionType type) {
    switch (type) {
        case ConditionType::AttackUp:
            return "ui_icon_buf_01.png";
        case ConditionType::AttackSpeedUp:
            return "ui_icon_buf_02.png";
        case ConditionType::GodTime:
        case ConditionType::DefenceUp:
            return "ui_icon_buf_03.png";
        case ConditionType::MoveSpeedUp:
            return "ui_icon_buf_04.png";
        default:
            return {};
    }
}

struct Digits {
    std::string_view set;
    int step;
};
constexpr Digits healingDigits{"demage_num_e", 16};
/// By the side that is hit and its damage marker.
constexpr PerSide<std::array<Digits, 3>> damageDigits{
    {{{"demage_num_f", 16}, {"demage_num_d", 23}, {"demage_num_b", 30}}},
    {{{"demage_num_g", 16}, {"demage_num_c", 23}, {"demage_num_a", 30}}}};

act::TimedPtr bounceUp(float points) { return act::ease(Ease::BounceOut, act::moveBy(0.2f, {0, points})); }

void ActFadeAction(Node* node, float delay) {
    node->run(act::sequence({act::wait(delay), act::together({act::moveBy(0.7f, {0, 20}), act::fadeOut(0.7f)})}));
}

}  // namespace

UnitGauge::UnitGauge(CBattleUnit* unit) : unit_(unit) {
    initHpGage();
    setHpGage();
}

// Defined here because the header only forward-declares the classes its smart pointers hold.
UnitGauge::~UnitGauge() = default;

// ---- The bar

void UnitGauge::initHpGage() {
    CBattleUnit& unit = *unit_;
    // Both are read before a hero or gate gets its new body size below; a hero then replaces
    // `iconsY` as well.
    float middle = unit.width() / 2, iconsY = unit.bodySize.height - 15;
    bool isPlayers = unit.side == Side::Player;
    Place fill{.x = 3, .tag = fillTag, .anchor = Anchor::left};
    if (unit.kind == UnitKind::Hero) {
        // Hero 2 gets his bar at 280, a body height of 220 and icons at 260; the others get 240,
        // 180 and 220.
        float y = unit.id == 2 ? 280 : 240;
        unit.bodySize.height = y - 60;
        iconsY = y - 20;
        bar_ = drawSprite(&unit, "WarUI_h_gagebg.png", {.x = middle, .y = y, .z = BattleZ::Effect, .tag = barTag});
        fill.x = 2;
    } else if (unit.kind == UnitKind::Gate) {
        unit.bodySize = {150, 280};
        bar_ = drawSprite(&unit, "warUI_gate_gage_bg.png",
                          {.x = isPlayers ? middle + 25 : middle - 25,
                           .y = 280,
                           .z = BattleZ::Effect,
                           .tag = barTag,
                           .anchor = isPlayers ? Anchor::topLeft : Anchor::topRight});
        fill.x = 6;
    } else {
        float y = unit.kind == UnitKind::Army && unit.id == 3 ? 120 : unit.bodySize.height;
        bar_ = drawSprite(&unit, "hp_box_bg.png", {.y = y, .z = 1001, .tag = barTag, .anchor = Anchor::left});
        // The width is known only once the sprite exists, so centring comes after drawing. With a
        // middle of 50 and a width of 61, 19.5 becomes 19.
        bar_->setPosition(std::trunc(middle - bar_->width() / 2), y);
        bar_->setFlipX(isPlayers);
        // Off the player's side the fill is anchored by its right end, 3 inside the bar's right
        // edge.
        if (!isPlayers) fill = {.x = bar_->width() - 3, .tag = fillTag, .anchor = Anchor::right};
    }
    // The fade in `setHpGage` runs on the bar alone and has to take the fill with it.
    bar_->setPassesOpacity(true);
    fillPicture_ = fillOf(unit.kind, 100);
    fill_ = drawSprite(bar_, fillPicture_, fill);
    fill_->setFlipX(bar_->isFlippedX());

    // A gate's `icons_` stays null, which `showConditions` checks.
    if (unit.kind == UnitKind::Gate) return;
    icons_ = Node::create();
    icons_->setPosition(middle, iconsY);
    unit.addChild(icons_, BattleZ::Effect, iconsTag);
}

void UnitGauge::setHpGage() {
    const CBattleUnit& unit = *unit_;
    bool isSmall = unit.kind == UnitKind::Army || unit.kind == UnitKind::Block;
    // At 0 hit points an army unit or block loses its bar, while a hero or gate keeps it with the
    // fill hidden.
    bool shows = unit.scene->battleMode != BattleMode::TutorialPreview && (unit.hp > 0 || !isSmall);
    bar_->setVisible(shows);
    if (!shows) return;

    float percent = _percentf(unit.maxHp, unit.hp);
    if (std::string_view picture = fillOf(unit.kind, percent); picture != fillPicture_)
        fill_->showFrame(fillPicture_ = picture);
    fill_->setVisible(percent > 0);
    cutGauge(fill_, percent);

    // Gates and enemy heroes keep their bar in view; for the others it fades out within a second
    // of the latest change.
    if (!isSmall && !(unit.kind == UnitKind::Hero && unit.side == Side::Player)) return;
    // A fade still running from an earlier change would hide the bar too soon, and has already
    // lowered its opacity.
    bar_->stopAllActions();
    bar_->setOpacity(255);
    bar_->run(act::sequence({act::fadeOut(1), act::hide()}));
}

void UnitGauge::showConditions(const Conditions& conditions) {
    std::array<ConditionType, 2> types{};
    size_t count = 0;
    for (const CCondition& condition : conditions.list()) {
        // Empty slots hold type 0, which has no icon. Checking the first slot is enough, as the
        // loop ends once the second is filled: AttackUp, AttackUp, DefenceUp gives AttackUp and
        // DefenceUp.
        if (condition.type == types[0] || iconOf(condition.type).empty()) continue;
        types[count++] = condition.type;
        if (count == types.size()) break;
    }
    if (types == shownIcons_ || !icons_) return;

    shownIcons_ = types;
    icons_->removeAllChildren();
    for (size_t i = 0; i < count; ++i) {
        Vec2 place = count == 1 ? Vec2{} : Vec2{i == 0 ? -32.0f : 0, 45};
        Sprite* icon =
            drawSprite(icons_, iconOf(types[i]), {.x = place.x, .y = place.y, .tag = static_cast<int>(types[i])});
        icon->setBlend({BlendFactor::OneMinusDestinationColor, BlendFactor::One});
    }
}

// ---- Numbers and marks

void UnitGauge::ActDamage(int64_t value, Number number) {
    const CBattleUnit& unit = *unit_;
    if (!unit.parent()) return;
    Vec2 place{unit.position().x, std::trunc(unit.position().y + unit.bodySize.height + 60)};
    if (unit.kind == UnitKind::Gate) place = {place.x + static_cast<float>(140 * forwardOf(unit.side)), 540};
    // Must come before the new number is listed, or that one would be lifted too.
    makeRoomForNumber();

    RefPtr<Node> node = Node::create();
    node->setPosition(place);
    node->setPassesOpacity(true);
    unit.parent()->addChild(node, BattleZ::Effect, numberTag);
    // Healing ignores side and marker. For damage the marker is the index, so Normal, which is 1,
    // takes the entry with step 23.
    Digits digits =
        number == Number::Healing ? healingDigits : damageDigits[unit.side][static_cast<int>(unit.damageMarker)];
    _putImgNumSize(node, 0, 0, Align::Center, value, digits.set, digits.step, BattleZ::Effect);
    // A digit 40 high gives a lift of 24 for each later number. Where no digit is found, the
    // number isn't listed and later ones don't move it.
    if (const Node* digit = node->childByTag(BattleZ::Effect))
        numbers_.push_back({node, std::trunc(digit->height() * 0.6f)});
    // This sequence removes the node after 1.5 seconds; the fade beside it is over after 1.0, so
    // nothing visible is cut off.
    node->run(act::sequence(
        {act::scaleTo(0.2f, 1.9f), act::scaleTo(0.1f, 1), bounceUp(15), act::wait(1), act::removeSelf()}));
    ActFadeAction(node, 0.3f);

    // Returning here leaves a noted critical waiting for the enemy's next damage number.
    if (number == Number::Healing || unit.side != Side::Enemy) return;
    if (unit.damageMarker == DamageMarker::Strong) drawVerdict("ui_battle_great.png", place + Vec2{22, -45});
    if (unit.damageMarker == DamageMarker::Weak) drawVerdict("ui_battle_bad.png", place + Vec2{0, -45});
    if (std::exchange(isCritical_, false)) popWord("ui_critical.png", 0.8f);
}

void UnitGauge::makeRoomForNumber() {
    // The list holds weak pointers, so numbers that have removed themselves must go before the
    // loop uses the rest.
    std::erase_if(numbers_, [](const ShownNumber& number) { return !number.node; });
    for (const auto& [node, lift] : numbers_) node->setPosition(node->position() + Vec2{0, lift});
}

void UnitGauge::drawVerdict(std::string_view picture, Vec2 place) {
    Sprite* mark = drawSprite(unit_->parent(), picture,
                              {.x = place.x, .y = place.y, .z = BattleZ::Effect, .scale = 2, .tag = numberTag});
    // Removal comes at 1.9 seconds, after the fade has ended at 1.5.
    mark->run(act::sequence({act::ease(Ease::BackOut, act::scaleTo(0.4f, 1)), act::wait(0.3f),
                             act::moveBy(0.2f, {0, 15}), act::wait(1), act::removeSelf()}));
    ActFadeAction(mark, 0.8f);
}

void UnitGauge::ActDog() { popWord("ui_battle_miss.png", 0.7f); }

void UnitGauge::popWord(std::string_view picture, float partOfHeight) {
    const CBattleUnit& unit = *unit_;
    // The word's height is a part of the skeleton's box, so without a skeleton there is nowhere to
    // put it.
    if (!unit.skeleton) return;
    float y = unit.position().y + unit.skeleton->boundingBox().height * partOfHeight;
    Sprite* word = drawSprite(unit.parent(), picture, {.x = unit.position().x, .y = y, .z = BattleZ::Effect});
    word->run(act::sequence({bounceUp(10), act::fadeOut(0.5f), act::removeSelf()}));
    word->run(act::sequence({act::scaleTo(0.2f, 2), act::scaleTo(0.3f, 1)}));
}

void UnitGauge::SetHitAction() {
    if (!ring_)
        ring_ = drawSprite(unit_, unit_->side == Side::Enemy ? "WarUI_target.png" : "unit_point03.png", {.y = 0});
    // The ring is made once and reused. A strike 0.3 seconds after another cancels the older hide,
    // so the ring goes at 0.8 and not at 0.5.
    ring_->stopAllActions();
    ring_->setVisible(true);
    ring_->run(act::sequence({act::wait(0.5f), act::hide()}));
}
