/*
 * Draws a progress bar whose fill slides inside a window on the bar, with a star moving along at
 * the fill's edge. Each new percentage starts a one-second slide from the percentage set before,
 * which percent_ keeps between calls. From entering the scene to leaving it, the layer holds a
 * lock on the back key.
 */
#include "Classes/common/popups/CLoadingGageLayer.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <cmath>

RefPtr<CLoadingGageLayer> CLoadingGageLayer::create() { return makeWith<CLoadingGageLayer>(&CLoadingGageLayer::init); }

CLoadingGageLayer::CLoadingGageLayer() = default;
CLoadingGageLayer::~CLoadingGageLayer() = default;

bool CLoadingGageLayer::init() {
    setTouchEnabled(true);
    showLoadingGage();
    return true;
}

void CLoadingGageLayer::showLoadingGage() {
    constexpr std::string_view fillPicture = "title_bar_background_color.png";
    bar_ = drawSprite(this, "title_bar_background.png", {.y = 120});
    fill_ = Sprite::withFrame(GetPicture(fillPicture));
    if (!fill_) return;
    drawWindow(bar_, fillPicture)->addChild(fill_);
    star_ = drawSprite(bar_, "title_star_icon.png", {.x = 0, .y = 0});
    percent_ = 0;
    setGagePercent(0);
}

void CLoadingGageLayer::setGagePercent(int percent) {
    if (!bar_ || !fill_) return;
    auto slide = [](Node* node, Vec2 from, Vec2 to) {
        if (!node) return;
        // A slide still under way is dropped, and the new one starts where that one was meant to
        // end.
        node->stopAllActions();
        node->setPosition(from);
        node->run(act::moveTo(1, to));
    };
    float width = fill_->width();
    float before = width * static_cast<float>(percent_) / 100, now = width * static_cast<float>(percent) / 100;
    percent_ = percent;
    // The fill is moved, not stretched: at 0 it lies one full width to the left, at 100 at x 0.
    // With a width of 400, going from 25 to 50 slides it from -300 to -200.
    slide(fill_, {before - width, 0}, {now - width, 0});

    float left = std::trunc((bar_->width() - width) / 2), middle = std::trunc(bar_->height() / 2);
    slide(star_, {std::trunc(left + before), middle}, {std::trunc(left + now), middle});
}

void CLoadingGageLayer::onEnter() {
    Layer::onEnter();
    backKey().lockFor(this);
}

void CLoadingGageLayer::onExit() {
    Layer::onExit();
    backKey().unlock(this);
}
