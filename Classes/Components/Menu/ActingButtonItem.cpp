/*
 * Draws a gauge of points and keeps its numbers and countdown current. The pictures are built at
 * once, while the hero and the timer follow in a deferred call. From then on updateTimer() works
 * out points() anew from the game state, redraws the numbers when the count has changed, and stops
 * itself when no point is coming back. Without a hero neither the numbers nor the timer start,
 * whatever the type.
 */
#include "Classes/Components/Menu/ActingButtonItem.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/PointRefill.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace {

using UiType = ActingButtonItem::UiType;

constexpr int maximumTag = 108;
constexpr int countTag = 109;
constexpr int countdownTag = 110;
constexpr std::string_view timer = "updateTimer";

constexpr TextStyle captionStyle{
    .size = 16, .color = {255, 216, 182}, .outline = {63, 35, 0}, .kerning = 2, .align = Align::Left};
constexpr TextStyle countdownStyle = captionStyle.sized(15).colored({255, 153, 153});
constexpr TextStyle withoutGaugeStyle = captionStyle.sized(20);
constexpr TextStyle pointsStyle{.size = 20, .outline = {35, 3, 3}, .kerning = 2, .align = Align::Right};

Icon iconOf(UiType type) {
    if (type == UiType::AttackAct) return Icon::AttackPoints;
    if (type == UiType::Defence) return Icon::Defence;
    return type == UiType::TimeCrevice ? Icon::Crevice : Icon::ActionPoints;
}

int secondsToNextPoint(double sinceUse, int secondsEach) {
    // With 60 seconds each, 130 elapsed seconds leave 50, and 120 leave 60. For elapsed times from
    // 0 up the result is never 0, which Points keeps for "none".
    return secondsEach - static_cast<int>(static_cast<int64_t>(sinceUse) % secondsEach);
}

}  // namespace

struct ActingButtonItem::Points {
    int count = 0;
    int maximum = 0;
    // For defences and crevice entries red means that none are left; for the points that refill it
    // means more than the maximum.
    bool isRed = false;
    int secondsToNext = 0;  // 0 when none is coming back
};

ActingButtonItem* ActingButtonItem::createWithParentNode(Node* parent, int heroId, UiType type, Function function,
                                                         const ButtonPlace& place, Tint tint) {
    auto button = makeWith<ActingButtonItem>(&ActingButtonItem::initWithType, heroId, type, std::move(function), tint);
    addButton(parent, button, place);
    return button;
}

ActingButtonItem::ActingButtonItem() = default;
ActingButtonItem::~ActingButtonItem() = default;

bool ActingButtonItem::initWithType(int heroId, UiType type, Function function, Tint tint) {
    uiType = type;
    // The small type uses neither the function nor the tint.
    if (type == UiType::ActingSmall) {
        setEnabled(false);
    } else {
        setCallback(std::move(function));
        drawGauge(tint);
    }
    drawIcon();
    drawCountdown();

    // Until this runs heroId_ is empty, so the button shows no numbers. The hero has to be set
    // first, because onTimer() gives up without one.
    Director::runLater(this, [this, heroId] {
        setHeroId(heroId);
        onTimer();
    });
    game().actingButtons.push_back(this);
    return true;
}

void ActingButtonItem::drawGauge(Tint tint) {
    bool isLarge = uiType == UiType::Acting;
    RefPtr<EffSprite> gauge = GetSprite(isLarge ? "ui_main_gage_bg.png" : "ui_main_gage_mini_bg.png");
    if (tint == Tint::Brown) gauge->setColor({73, 45, 16});
    setNormalImage(gauge);
    if (!isLarge) return;
    Sprite* plus =
        drawSprite(this, "ui_main_icon_plus.png", {.name = "PlusIcon", .x = width() - 20, .y = 19, .z = frontZ});
    // The plus is greyed when there is nothing to call. For this test initWithType() sets the
    // callback before it draws the gauge.
    if (!function_) plus->setColor({75, 75, 75});
}

void ActingButtonItem::drawIcon() {
    RefPtr<Sprite> icon = GetItemIcon(iconOf(uiType));
    if (!icon) return;
    if (uiType == UiType::ActingSmall) return drawSprite(this, icon, {.x = -68, .y = 15, .scale = 0.65f});
    addChild(icon);
    icon->setPosition(icon->width() / 2 - (uiType == UiType::Defence ? 6.0f : 24.0f), 20);
}

void ActingButtonItem::drawCountdown() {
    // A text's width leaves out its outline, so there is room for both outlines too.
    constexpr float gap = 2 + 2 * captionStyle.outlineWidth;
    bool hasGauge = uiType != UiType::ActingSmall;
    labelHolder_ = Node::create();
    Label* caption = _putStrShadow(labelHolder_, 0, 0, localizable("ActingButtonItem_000"),
                                   hasGauge ? captionStyle : withoutGaugeStyle);
    countdown_ = _putStrShadow(labelHolder_, whole(caption->width() + gap), 0, "00:00",
                               hasGauge ? countdownStyle : withoutGaugeStyle, countdownTag);
    caption->setAnchor(Anchor::bottomLeft);
    countdown_->setAnchor(Anchor::bottomLeft);

    // The holder is as wide as both texts and anchored in its middle, so they are centred as a
    // pair. The width is measured once with "00:00", and the pair does not shift as the digits
    // change.
    labelHolder_->setContentSize({caption->width() + gap + countdown_->width(), 0});
    labelHolder_->setAnchor(Anchor::middle);
    labelHolder_->setPosition(hasGauge ? Vec2{width() / 2, height() - 10} : Vec2{0, -30});
    // Hidden until updateTimer() finds a point on its way.
    labelHolder_->setVisible(false);
    addChild(labelHolder_, 5003);
}

void ActingButtonItem::setHeroId(int heroId) {
    const CHeroData* card = game().getHeroDataWithHeroId(heroId);
    // Keeps the id of the card that was found, not the argument: -1 would mean another hero as
    // soon as the current one changes.
    heroId_ = card ? std::optional(card->heroId) : std::nullopt;
}

const CHeroData* ActingButtonItem::hero() const { return heroId_ ? game().getHeroDataWithHeroId(*heroId_) : nullptr; }

// Callers check hero() first, since the acting types use heroId_ and the card without a test.
ActingButtonItem::Points ActingButtonItem::points() const {
    constexpr int defencesADay = 5, creviceEntriesADay = 3;
    if (uiType == UiType::Defence)
        return {game().userPoint->stagePoint, defencesADay, game().userPoint->stagePoint == 0};
    if (uiType == UiType::TimeCrevice) {
        // Four plays against three entries give 0, not -1.
        int left = std::max(creviceEntriesADay - game().timeCrevicePlayCount, 0);
        return {left, creviceEntriesADay, left == 0};
    }

    bool attacks = uiType == UiType::AttackAct;
    int count = attacks ? game().getValidAttackActCount() : game().getValidActingCount(*heroId_);
    int maximum = attacks ? PointRefill::maxAttackPoints : hero()->maxActingPoints;
    // At or above the maximum nothing refills, so secondsToNext stays 0 and the timer will stop. A
    // count of 12 with a maximum of 10 is shown in red, 10 of 10 is not.
    if (count >= maximum) return {count, maximum, count > maximum};
    return {count, maximum, false,
            attacks ? secondsToNextPoint(game().getUseAttackActElapsedTime(), PointRefill::secondsPerAttackPoint)
                    : secondsToNextPoint(game().getUseActingElapsedTime(*heroId_), PointRefill::secondsPerPoint)};
}

void ActingButtonItem::drawActingInfo() {
    if (!hero()) return;
    removeChildByTag(maximumTag);
    removeChildByTag(countTag);
    Points now = points();
    // updateTimer() compares with this to see whether the numbers are out of date.
    shownCount_ = now.count;
    if (uiType == UiType::ActingSmall) {
        _putStrShadow(this, 60, 17, formatted("%d/%d", now.count, now.maximum), pointsStyle, maximumTag);
        return;
    }
    constexpr std::string_view digits = "_base_num";
    int right = whole(width()) - (uiType == UiType::Acting ? 45 : 15);
    // The text is built from right to left: for 7 of 10, "/10" is drawn first, and its width moves
    // the edge at which the 7 ends.
    right -= _putStrImg(this, right, center, Align::Right, formatted("/%d", now.maximum), digits, maximumTag);
    _putStrImg(this, right, center, Align::Right, formatted("%d", now.count), digits, countTag, 1, 0,
               now.isRed ? Color3{225, 0, 0} : Color3{});
}

void ActingButtonItem::onTimer() {
    if (!hero()) return;
    // Drawn here as well as by the timer, which leaves the numbers alone while the count equals
    // shownCount_.
    drawActingInfo();
    schedule(timer, 0, {this, &ActingButtonItem::updateTimer});
}

void ActingButtonItem::offTimer() {
    // The numbers stay on the gauge; only the countdown goes.
    unschedule(timer);
    labelHolder_->setVisible(false);
}

void ActingButtonItem::updateTimer() {
    if (!hero()) return;
    Points now = points();
    // This comes before the stop below, so the point that fills the gauge is still drawn.
    if (now.count != shownCount_) drawActingInfo();
    if (now.secondsToNext == 0) return offTimer();
    labelHolder_->setVisible(true);
    // The text is set only when the second changes. shownSeconds_ starts at -1, which no countdown
    // equals, so the first pass writes it.
    if (std::exchange(shownSeconds_, now.secondsToNext) == now.secondsToNext) return;
    // 125 seconds read "02:05". Minutes are not turned into hours, so 3600 read "60:00".
    countdown_->setText(formatted("%02d:%02d", now.secondsToNext / 60, now.secondsToNext % 60));
}
