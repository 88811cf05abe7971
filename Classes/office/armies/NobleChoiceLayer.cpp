/*
 * Draws a stage with silhouettes of nobles, a panel about the one in the middle and the button
 * that settles the choice. The order in figures_ is the only record of that choice: index 0 is the
 * middle, and nobleChoiceId() reads its tag. The constructor therefore draws the figures before
 * the panel. A turn rotates figures_ first, then sends each node to the place of its new index and
 * rebuilds the panel, while the buttons rest until the movement ends.
 */
#include "Classes/office/armies/NobleChoiceLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

using namespace Office;

namespace {

// Middle, left and right, in the order of figures_. There is no fourth place, so at most three
// candidates may be given.
constexpr Vec2 places[] = {{MidX, 124}, {MidX - 210, 210}, {MidX + 210, 210}};
// Control points for the curves of a turn: around the right side, around the left side, and across
// the back.
constexpr Vec2 swings[] = {{1040, 147}, {240, 147}, {640, 235}};
constexpr float sideScale = 0.8f, turnSeconds = 0.5f;
constexpr Color3 sideTint{64, 64, 64};
constexpr TextStyle nameStyle{.size = 28, .color = {254, 242, 83}, .outline = {5, 35, 29}, .kerning = 3};
constexpr TextStyle storyStyle{.size = 18, .color = {211, 182, 132}, .align = Align::Left};

// Starts at 150 and not at 0, so the node can already be seen during the delay.
void fadeIn(Node* node, float delay) {
    node->setOpacity(150);
    node->run(act::sequence({act::wait(delay), act::fadeIn(0.2f)}));
}

void drawValues(Node* parent, const _AMRY_DATA_INFO& noble) {
    struct Row {
        std::string_view key;
        int value;
        int most;
    };
    const Row rows[] = {
        {"kelMorOfficeLayer_045", noble.attack, 100},
        {"kelMorOfficeLayer_046", noble.hp, 500},
        {"kelMorOfficeLayer_047", 500 - whole(100 * noble.attSpeed), 500},
        {"kelMorOfficeLayer_048", noble.moveSpeed, 300},
    };
    int y = 125;
    for (const Row& row : rows) {
        drawSprite(parent, "ui_point_deco.png", {.x = MidX + 242, .y = y});
        _putTextScale(parent, MidX + 254, y, localizable(row.key), storyStyle, 82);
        _drawGage(drawSprite(parent, "ui_noblesse_gage_bg.png", {.x = MidX + 340, .y = y, .anchor = Anchor::left}),
                  "ui_noblesse_gage_bar.png", _percentf(row.most, row.value));
        y -= 28;
    }
}

/// The fourth skill is the one that the title opens.
void drawTitleSkill(Node* parent, const _AMRY_DATA_INFO& noble) {
    // Positions count from 0. A noble without a skill at position 3 gets no frame at all.
    auto skill = std::ranges::find(noble.skills, 3, &ArmySkillRow::position);
    if (skill == noble.skills.end()) return;
    addPlistCache("DetailLayer_Texture_01.plist");
    Node* frame =
        drawPanel(parent, "Images/DetailLayer/01_c_unit_infopop_skill_frame.png", {}, {600, 144}, {MidX + 147, 85});
    frame->setAnchor(Anchor::left);
    frame->setScale(0.8f);
    drawSprite(frame, formatted("Images/DetailLayer/SoldierSkill_%02d.png", skill->id), {.x = 72});
    _putStr(frame, 140, 112, skill->name, nameStyle.sized(24).aligned(Align::Left));
    _putStrRect(frame, 140, 92, skill->contents, storyStyle.sized(22),
                {.width = 440, .height = 80, .alignV = AlignV::Top})
        ->setAnchor(Anchor::topLeft);

    Label* header = _putStr(frame, center, 190, localizable("SOLDIER_INFO_805"), {.size = 28});
    // Each ornament ends 10 points from the header. With a frame of 600 and a header of 200, which
    // reaches from 200 to 400, they stand at 190 and 410.
    for (float side : {-1.0f, 1.0f})
        drawSprite(frame, "Images/DetailLayer/01_c_unit_noblesse_deco01.png",
                   {.x = (frame->width() + side * (header->width() + 20)) / 2,
                    .y = 190,
                    .anchor = side < 0 ? Anchor::right : Anchor::left})
            ->setFlipX(side > 0);
}

}  // namespace

NobleChoiceLayer::NobleChoiceLayer(const std::vector<int>& candidates, std::optional<int> price) : price_(price) {
    drawStage();
    for (int armyId : candidates) drawFigure(armyId);
    // A turn rotates by 1 or 2 and so needs three figures; a single noble gets no arrows.
    if (figures_.size() > 1) drawArrows();
    info_ = Layer::create();
    addChild(info_, OfficeZ::Panel);
    drawNoblesChoiceInfo();
}

void NobleChoiceLayer::drawStage() {
    stretchTo(drawSprite(this, "ui_noblesse_main_bg.png", {.z = -1}), Width, Height);
    // At z 1 the light lies above the side figures, which have 0, and below the middle one, which
    // has 2.
    Sprite* light = drawSprite(this, "ui_noblesse_spotlight.png",
                               {.x = MidX, .y = places[0].y, .z = 1, .scale = 2, .anchor = {0.5f, 0.24f}});
    light->setBlend(Blend::additive());
    light->run(doFadeRepeat(64, 255, 1));
}

void NobleChoiceLayer::drawFigure(int armyId) {
    // The first figure takes the middle. Both this and the place are read before the push below,
    // while the size is still the index of the new figure.
    bool isAside = !figures_.empty();
    Vec2 place = places[figures_.size()];
    Node* stand =
        drawSprite(this, "ui_hero_stand_light_01.png",
                   {.x = place.x, .y = place.y, .z = isAside ? 0 : 2, .scale = isAside ? sideScale : 1, .tag = armyId});
    if (isAside) stand->setColor(sideTint);
    // Without a skeleton the stand is kept all the same, since its tag and its index are what the
    // choice depends on.
    if (Skeleton* noble =
            drawSkeleton(stand, formatted("WarUnit%03d", armyId), center, whole(stand->height()) - 25, 1, 0)) {
        noble->setColor({10, 10, 10});
        noble->play(0, "stand", true);
    }
    figures_.push_back(stand);
}

/// The arrows, and invisible ones over the figures at the sides.
void NobleChoiceLayer::drawArrows() {
    auto draw = [this](std::string_view name, int x, int y, Turn turn) {
        Node* arrow = SetButton(this, "ui_noblesse_arrow.png", {this, [this, turn] { ButtonNobelSelect(turn); }},
                                {.name = name, .x = x, .y = y, .z = 3, .tag = static_cast<int>(turn)});
        // One picture serves both directions; on the right half it is turned round.
        if (x > MidX) arrow->setRotation(180);
        return arrow;
    };
    for (Node* cover : {draw("LeftNobleButton", MidX - 300, MidY - 100, Turn::LeftToMiddle),
                        draw("RightNobleButton", MidX + 300, MidY - 100, Turn::RightToMiddle)}) {
        cover->setOpacity(0);
        // Widens the cover to 400 points: a picture of 80 is scaled by 5. The lower bound of 1
        // prevents a division by zero.
        cover->setScale(400 / std::max(cover->width(), 1.0f));
    }
    // An arrow turns the stage the opposite way from the cover on its side: the left cover fetches
    // the left figure, the left arrow the right one. The covers also span the x of the arrows, so
    // keep the arrows after them.
    draw("TurnLeftButton", MidX - 175, 205, Turn::RightToMiddle);
    draw("TurnRightButton", MidX + 175, 205, Turn::LeftToMiddle);
}

void NobleChoiceLayer::ButtonNobelSelect(Turn turn) {
    // From middle, left, right, a rotation by 1 gives left, right, middle, and one by 2 gives
    // right, middle, left. The front is the new choice from here on, before anything has moved.
    std::ranges::rotate(figures_, figures_.begin() + (turn == Turn::LeftToMiddle ? 1 : 2));
    for (int at = 0; at < std::ssize(figures_); ++at) {
        Node* figure = figures_[at];
        figure->setZOrder(at == 0 ? 2 : 0);
        // The sum picks the side that a figure passes. For LeftToMiddle, index 0 takes swing 1
        // around the left, index 1 takes swing 2 across the back and index 2 takes swing 0 around
        // the right.
        figure->run(act::together(
            {act::curveTo(turnSeconds, figure->position(), swings[(at + static_cast<int>(turn)) % 3], places[at]),
             act::scaleTo(turnSeconds, at == 0 ? 1 : sideScale),
             act::tintTo(turnSeconds, at == 0 ? Color3{} : sideTint)}));
    }
    drawNoblesChoiceInfo();
    // Comes after the panel is rebuilt, as a button made later would miss it. A second turn during
    // the movement would start its curves from positions half way.
    _enableButtons(office().popup(), false);
    scheduleOnce("turn", turnSeconds, [] { _enableButtons(office().popup(), true); });
}

void NobleChoiceLayer::drawNoblesChoiceInfo() {
    _AMRY_DATA_INFO noble = game().GetArmyInfo(nobleChoiceId(), 1, 1);
    // The whole panel is made anew for each noble, so nothing that must last may be put into
    // info_.
    info_->removeAllChildren();
    Node* plate = drawSprite(info_, "ui_noblesse_namebg.png", {.y = Height - 135});
    _putStr(plate, center, plate->height() / 2 + 10, noble.armyName, nameStyle)->setName("NobleName");
    _putStr(plate, center, 0, noble.secondContents, nameStyle.sized(20).colored(white))->setAnchor(Anchor::top);

    Label* story =
        _putStrRect(info_, 40, 145, noble.contents, storyStyle, {.width = 450, .height = 118, .alignV = AlignV::Top});
    story->setAnchor(Anchor::topLeft);
    story->setLineHeight(19);
    fadeIn(story, 0);
    // A single candidate is a noble who gains his title, so the skill it opens is shown in place
    // of the gauges.
    figures_.size() == 1 ? drawTitleSkill(info_, noble) : drawValues(info_, noble);
    drawClassChangeButton();
}

void NobleChoiceLayer::drawClassChangeButton() {
    MenuItemSprite* button = office().drawButton(info_, "ui_buy_btn.png", OfficeButton::NobleQuestion,
                                                 {.name = "ClassChangeButton", .y = 65, .z = OfficeZ::Panel});
    drawSprite(button, "ui_txt_btn_classchange.png", {.y = button->height() + 8});
    // Only a missing price means a gift; a price of 0 would still be drawn as a price.
    if (price_)
        drawBuyBtnIMG(button, Currency::Gold, *price_);
    else
        drawSprite(button, "civil_btn_choose.png");
    fadeIn(button, 0.1f);
}
