/*
 * Draws one day's card from a reward record and plays the stamping when the reward is accepted.
 * init copies the record into fields, loads a layout and draws what stays fixed; updateState then
 * sets whatever depends on acceptance. acceptReward goes through updateState again before its
 * animation. The drawing methods find their parts by name under root_ and choose by the kind,
 * highlight and special fields, so all of these must be set first.
 */
#include "Classes/Components/Popup/attendance/CAttendanceRewardNode.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace RewardLayer {

using Utility::CStringFormatter::getCommaString;

RefPtr<CAttendanceRewardNode> CAttendanceRewardNode::create(int day, ERewardType type, EViewState state,
                                                            const Value& reward) {
    return makeWith<CAttendanceRewardNode>(&CAttendanceRewardNode::init, day, type, state, reward);
}

// Defined here, where CRewardIconNode is a complete type: the header only declares it, and
// releasing the RefPtr member can depend on the full type.
CAttendanceRewardNode::CAttendanceRewardNode() = default;
CAttendanceRewardNode::~CAttendanceRewardNode() = default;

Node* CAttendanceRewardNode::part(std::string_view name) const { return Layouts::part<Node>(root_, name); }
TextWidget* CAttendanceRewardNode::text(std::string_view name) const { return Layouts::part<TextWidget>(root_, name); }

bool CAttendanceRewardNode::init(int day, ERewardType type, EViewState state, const Value& reward) {
    kind_ = static_cast<MAIL_GIFT_TYPE>(reward["Type"].toInt());
    subType_ = reward["SubType"].toInt();
    count_ = reward["Count"].toInt();
    // An underscore in the localized title marks a line break.
    title_ = StringReplace(localizable(reward["Title"].text()), "_", "\n");
    isHighlight_ = reward["Highlight"].toBool();
    isSpecial_ = type == ERewardType::Special;

    root_ = Layouts::load(isSpecial_ ? "NewAttendanceRewardNode" : "AttendanceRewardNode");
    if (!root_) root_ = Node::create();
    addChild(root_);
    // The button is fully transparent and only takes the tap. Its name carries the day, such as
    // "DayButton3".
    auto button = Button::create("Images/RewardLayer/card_bgline.png");
    button->setOpacity(0);
    button->setClickHandler({this, &CAttendanceRewardNode::onTouchButton});
    root_->addChild(button, -1, formatted("DayButton%d", day));

    // drawIcon has to run before enlarge, which scales the icon_ made there.
    drawIcon();
    drawTexts(day);
    if (isSpecial_) {
        part("LargeBGSprite")->setVisible(isHighlight_);
        part("SmallBGSprite")->setVisible(!isHighlight_);
        if (isHighlight_) enlarge();
    }
    updateState(state);
    return true;
}

// ---- What never changes

void CAttendanceRewardNode::drawIcon() {
    constexpr std::string_view plainPictures[] = {"gold_on.png", "ruby_on.png", "battle_on.png"};
    constexpr int normalDraw = 2, highDraw = 3;
    bool isDraw = kind_ == MAIL_GIFT_TYPE::ArmyDraw || kind_ == MAIL_GIFT_TYPE::EquipmentDraw;
    // Draws of subtype 2 or 3 go without the common icon background; other draws keep it.
    bool hasOwnGround = isDraw && (subType_ == normalDraw || subType_ == highDraw);
    part("IconBackgroundSprite")->setVisible(!isPlain() && !hasOwnGround);
    part("LightSprite")->setColor(isHighlight_ ? Color3{255, 255, 0} : Color3{255, 255, 255});

    auto* plain = Layouts::part<Sprite>(root_, "IconSprite");
    plain->setVisible(isPlain());
    if (isPlain()) {
        // The pictures are counted from kind 1, so kind 2 takes index 1, "ruby_on.png". Kind 0 is
        // raised to 1 and shows the gold too, instead of reading before the table.
        std::string_view picture = plainPictures[std::max(static_cast<int>(kind_), 1) - 1];
        // Leaving here keeps icon_ null for plain rewards, so code that uses icon_ must check
        // isPlain() first.
        return plain->setFrame(GetPicture(formatted("Images/RewardLayer/%s", picture)));
    }
    icon_ = CRewardIconNode::createWithRewardInfo(kind_, subType_, 0, 0, CRewardIconNode::Badge::Hidden);
    icon_->setScale(0.78f);
    // The layout's IconSprite is hidden for this kind of reward but still marks the place.
    icon_->setPosition(plain->position());
    root_->addChild(icon_, 5);
}

void CAttendanceRewardNode::drawTexts(int day) {
    TextWidget *dayText = text("DayText"), *value = text("ValueText");
    // Only a normal card with a reward that is not plain shows its title in place of the count.
    bool showsTitle = !isPlain() && !isSpecial_;
    dayText->setText(formatted(localizable("CGameUtil_016"), day));
    value->setText(showsTitle ? title_ : formatted("x%s", getCommaString(count_)));
    if (showsTitle) value->label()->setFontSize(18);
    if (isSpecial_) {
        text("NameText")->setVisible(isHighlight_);
        // A plain reward keeps the name text that the layout came with.
        if (!isPlain()) text("NameText")->setText(title_);
        return;
    }
    Node* badge = part("BadgeSprite");
    badge->setVisible(isHighlight_);
    // The badge sits half the text's width to the right of the day text's position: at x 100 and
    // width 40 it goes to 120. The day must be set before this, as the width follows from it.
    badge->setPosition(dayText->position().x + dayText->width() / 2, badge->position().y);
    part("ValueBackgroundSprite")->setVisible(isHighlight_);
    if (isHighlight_) dayText->label()->setTextColor({255, 255, 0});
}

/// The last day of a special calendar has a large card.
void CAttendanceRewardNode::enlarge() {
    part("AcceptMarkSprite")->setPosition(-100.5f, 115.5f);
    // Plain rewards have no icon_ to scale, so for them only the accept mark moves.
    if (isPlain()) return;
    icon_->setScale(1.5f);
    for (const char* name : {"LightSprite", "LightBackgroundSprite"}) part(name)->setScale(1.5f);
    part("DayText")->setPosition(part("DayText")->position().x, 145.5f);
    part("ValueText")->setVisible(false);
}

// ---- What follows from its state

void CAttendanceRewardNode::updateState(EViewState state) {
    // Set first, because updateValueText and the lines below read it.
    isAccepted_ = state == EViewState::Accepted;
    updateValueText();
    for (const char* name : {"IconSprite", "IconBackgroundSprite"})
        part(name)->setColor(isAccepted_ ? Color3{255, 255, 255} : Color3{150, 150, 150});
    part("AcceptMarkSprite")->setVisible(isAccepted_);
    if (isSpecial_) {
        part("SmallBlindSprite")->setVisible(isAccepted_ && !isHighlight_);
        part("LargeBlindSprite")->setVisible(isAccepted_ && isHighlight_);
    }
    bool shines = isHighlight_ && !isAccepted_;
    for (const char* name : {"LightSprite", "LightBackgroundSprite"}) part(name)->setVisible(shines);
    // The endless rotation is stopped before a new one may start; otherwise repeated updates would
    // add up, and an accepted card would go on turning a hidden light.
    part("LightSprite")->stopAllActions();
    if (shines) part("LightSprite")->run(act::forever(act::rotateBy(2, 360)));
}

void CAttendanceRewardNode::updateValueText() {
    Label* value = text("ValueText")->label();
    // Cards that match no case keep the layout's colours: highlighted special ones, and plain
    // rewards on a normal card that still waits. A waiting normal card with another reward changes
    // only its outline.
    if (isHighlight_ && !isSpecial_) {
        value->setTextColor({255, 255, 0});
        value->setOutline({130, 0, 0}, 2);
    } else if (!isHighlight_ && (isAccepted_ || isSpecial_)) {
        value->setTextColor({230, 230, 230});
        value->setOutline({89, 64, 0}, 2);
    } else if (!isHighlight_ && !isPlain()) {
        value->setOutline({180, 150, 100}, 2);
    }
}

void CAttendanceRewardNode::acceptReward() {
    // The state changes at once, so isAccepted() is already true while the animation is still to
    // come.
    updateState(EViewState::Accepted);
    // updateState has just shown the mark; it is hidden again until the stamp falls.
    part("AcceptMarkSprite")->setVisible(false);
    scheduleOnce("stamp", 1.5f, [this] {
        Node *mark = part("AcceptMarkSprite"), *light = part("LightSprite");
        // Read before the light is blown up to 4, since this is the scale it must shrink back to.
        // It is 1.5 on a large card whose reward is not plain.
        float usualScale = light->scale().x;
        mark->setVisible(true);
        mark->setScale(3);
        mark->run(act::scaleTo(0.25f, 1));
        light->setVisible(true);
        light->setScale(4);
        // The light is hidden again before the callback runs. With the delay of 1.5 seconds and
        // the turn of 2, that is no sooner than 3.5 seconds after acceptReward.
        light->run(act::sequence({act::together({act::rotateBy(2, -360), act::scaleTo(usualScale, usualScale)}),
                                  act::hide(), act::call(this, [this] { acceptCallback_(); })}));
    });
}

void CAttendanceRewardNode::onTouchButton() {
    // The title keeps the line breaks that init put in.
    game().NoticeMessage(formatted("%s x%s", title_, getCommaString(count_)));
}

}  // namespace RewardLayer
