/*
 * A touch blocker that stays for one more second after it has been told to go. During that second
 * further removals are ignored, and entering a scene again resets this.
 */
#include "Classes/common/popups/CNoneInteractionLayer.h"

#include "engine/scene/Actions.h"

RefPtr<CNoneInteractionLayer> CNoneInteractionLayer::create() {
    return makeWith<CNoneInteractionLayer>(&CNoneInteractionLayer::initWithColor, Color4(0, 0, 0, 0), Size());
}

bool CNoneInteractionLayer::initWithColor(Color4 color, Size size) {
    setTouchEnabled(true);
    return ColorLayer::initWithColor(color, size);
}

void CNoneInteractionLayer::onEnter() {
    ColorLayer::onEnter();
    leaves_ = false;
}

void CNoneInteractionLayer::removeFromParentAndCleanup(bool cleanup) {
    if (leaves_) return;
    leaves_ = true;
    // The qualified call goes to the base class; an unqualified one would come back here and
    // return at once.
    run(act::sequence(
        {act::wait(1), act::call(this, [this, cleanup] { ColorLayer::removeFromParentAndCleanup(cleanup); })}));
}

bool CNoneInteractionLayer::onTouchBegan(Touch& touch) {
    // The rectangle matters only when interaction is ignored and the content size is not.
    if (ignoresContentSize_ || !ignoresInteraction_) return ignoresInteraction_;
    Rect box = worldBox();
    return Rect(box.origin() + offset_, box.size()).contains(touch.position());
}
