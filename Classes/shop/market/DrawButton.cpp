/*
 * Keeps a draw's button in step with the clock by comparing the look and the seconds of now with
 * those last drawn. A changed look rebuilds the button in drawFace, and a changed second just
 * rewrites the time in drawTime. drawFace has to come first, since it sets button_ and the label
 * that drawTime writes to.
 */
#include "Classes/shop/market/DrawButton.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/Draws.h"
#include "engine/data/Format.h"

using namespace Shop;

static constexpr TextStyle words{.size = 30, .color = {253, 255, 255}, .outline = {44, 34, 24}, .kerning = 4};
static constexpr int waitTag = 1;

void DrawButton::refresh() {
    Look look = presentLook();
    // look_ starts empty, so the first call differs from any look and draws the face.
    if (std::exchange(look_, look) != look) drawFace(look);
    int seconds = look == Look::Sale ? drawSaleSeconds(kind_) : look == Look::Waiting ? secondsToFreeDraw(kind_) : 0;
    if (std::exchange(seconds_, seconds) != seconds && seconds > 0) drawTime(seconds);
}

DrawButton::Look DrawButton::presentLook() const {
    if (isDrawFree(kind_)) return Look::Free;
    if (isAlwaysFree(kind_)) return freeDrawsLeft(kind_) > 0 ? Look::Waiting : Look::UsedUp;
    return drawSaleSeconds(kind_) > 0 ? Look::Sale : Look::FullPrice;
}

void DrawButton::drawFace(Look look) {
    removeAllChildren();
    // The old time label went with the children, so zero makes refresh write the time again even
    // if the second is the same.
    seconds_ = 0;
    button_ = drawBuyButton(this, kind_, tallButtonY, pressed_);
    if (look == Look::Sale || look == Look::FullPrice) return drawPrice(kind_).drawOn(button_);
    if (look == Look::Free) {
        _putStrShadow(button_, center, center, localizable("kelMorStoreLayer_101"), words);
        return;
    }
    drawDisableBtn(button_);
    setUsable(button_, false);
    // drawTime finds this label by waitTag and fills it in.
    if (look == Look::Waiting)
        _putStrShadow(button_, center, center, "", words.sized(20), waitTag);
    else
        _putTextScale(button_, center, center, localizable("kelMorStoreLayer_040"),
                      {.size = 30, .color = {244, 54, 16}, .outline = {32, 32, 32}, .kerning = 4},
                      button_->width() - 20);
}

void DrawButton::drawTime(int seconds) {
    if (look_ == Look::Sale) return drawLotterySailTime(button_, seconds);
    button_->child<Label>(waitTag)->setText(
        formatted(localizable("kelMorStoreLayer_102"), getTimeToString(seconds), freeDrawsLeft(kind_), freeDrawsADay));
}
