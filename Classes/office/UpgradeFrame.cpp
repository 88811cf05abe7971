/*
 * Draws the shared parts of the pop-ups that raise something: the frame, the gauges on it and the
 * panel with the price. The frame comes first, since the other two hang on the node they are
 * given. No state is kept here; only the frame touches the office and the back key.
 */
#include "Classes/office/UpgradeFrame.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr TextStyle numberStyle{.size = 16, .outline = {0, 0, 0, 160}, .kerning = 3, .align = Align::Left};
constexpr TextStyle priceStyle{
    .size = 28, .color = {218, 201, 168}, .outline = {46, 35, 26}, .kerning = 4, .align = Align::Left};

}  // namespace

// The frame is placed higher than the middle, which leaves room for the price panel: that one
// hangs from 10 to 130 below the frame's lower edge. Closing goes through the office's ButtonCB
// under the ClosePopup id.
Node* drawUpgradeFrame(std::string_view titlePicture, int titleFromTop, BackCode code) {
    Node* frame = office().getPopupBG(PopupStyle::Ornamented, {845, 548}, {&office(), &kelMorOfficeLayer::ButtonCB},
                                      static_cast<int>(OfficeButton::ClosePopup));
    frame->setPosition(MidX, MidY + 65);
    frame->setTag(OfficeTag::PopupFrame);
    backKey().pushUnlessOnTop(code);

    drawSprite(frame, titlePicture, {.y = whole(frame->height()) - titleFromTop, .scale = 1.2f});
    drawPanel(frame, "ui_hero_pop_tagline.png", {}, {2, 306}, {frame->width() / 2 - 55, frame->height() - 92})
        ->setAnchor(Anchor::topLeft);
    drawPanel(frame, "ui_popup_width_line.png", {}, {802, 2}, {frame->width() / 2, 88});
    return frame;
}

// Whether a gain was given decides on the bar's picture and the second number, so a gain of 0
// still counts as one. A negative gain is passed on as 0.
void drawUpgradeGauge(Node* frame, Vec2 place, int value, int top, std::optional<int> gain) {
    Node* gauge = drawSprite(frame, "ui_hero_pop_gagebg.png", {.x = place.x, .y = place.y, .anchor = Anchor::left});
    _drawGage(gauge, gain ? "ui_hero_pop_gage_bar.png" : "ui_hero_pop_gage_bar2.png",
              static_cast<float>(_percent(top, value)));
    _putStr(gauge, 10, center, CommaNumber(value), numberStyle, 1);
    if (gain)
        _putStr(gauge, gauge->width() - 10, center, CommaNumber(std::max(*gain, 0), "+"),
                numberStyle.colored({255, 252, 0}).aligned(Align::Right), 1);
}

// The box ends 20 before the panel's right edge and grows to the left. A box 400 wide gives its
// text 140, starting at 20, and keeps the remaining 240 for the button. The width must therefore
// be above 260.
Node* drawPricePanel(Node* frame, float boxWidth) {
    Node* panel = drawPanel(frame, "ui_waroffice_popup_bg3.png", {}, {865, 120}, {frame->width() / 2 + 2, -10});
    panel->setAnchor(Anchor::top);
    Node* box = drawPanel(panel, "ui_pop_payinfo_box.png", {}, {boxWidth, 90}, {panel->width() - 20, 60});
    box->setAnchor(Anchor::right);
    _putTextScale(box, 20, center, localizable("kelMorOfficeLayer_079"), priceStyle, boxWidth - 260);
    return panel;
}

}  // namespace Office
