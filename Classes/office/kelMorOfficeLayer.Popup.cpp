/*
 * Shows and removes the office's single pop-up: a dark layer over the whole office that carries a
 * frame. getPopupBG turns off the office's touches and buttons, and closeViewPopup turns them on
 * again, so an opened pop-up has to end with that call. Opening a second one without closing the
 * first keeps the dark layer and replaces its contents.
 */
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

using enum BackCode;

constexpr BackCode popupCodes[] = {
    NobleArmy,   ArmySale,        ArmySlotChoice,   ArmyDetail,       ItemInfo,        ItemLevelUp,
    ItemRankUp,  ItemSale,        ItemSlotChoice,   HeroInfo,         HeroUpgrade,     ArmyReturn,
    WallUpgrade, ItemDisassembly, MultipleItemSale, MultipleArmySale, ArmyClassChoice, MercenaryInfo,
};

}  // namespace

Node* kelMorOfficeLayer::getPopupBG(PopupStyle style, Size size, MenuItem::Function close, int closeTag) {
    setTouch(false);
    _enableButtons(this, false);
    if (!popup()) addChild(ColorLayer::create({0, 0, 0, 192}), OfficeZ::Popup, OfficeTag::Popup);
    // With a panel at the bottom, the player chooses from what lies above it.
    child<ColorLayer>(OfficeTag::Popup)->setTouchEnabled(style != PopupStyle::Lined);
    popup()->removeAllChildren();
    return drawPopupFrame(popup(), style, size, std::move(close), closeTag);
}

void kelMorOfficeLayer::closeViewPopup() {
    // This comes before the test for a pop-up, so a listed back-key code goes even when no dark
    // layer exists. A code outside the list stays on top.
    if (std::ranges::count(popupCodes, backKey().checkSubSeq())) backKey().deleteSubSeq();
    if (!popup()) return;
    popup()->removeFromParent();
    // The backdrop and the companion are not children of the dark layer, so they don't go with it.
    bgLayer_->removeChildByTag(OfficeTag::PopupBackdrop);
    removeChildByTag(OfficeTag::PopupCompanion);
    setTouch(true);
    _enableButtons(this, true);
}

void kelMorOfficeLayer::drawPopUpBackRotationLight() {
    Sprite* light = drawSprite(popup(), "itemUp_beam_white.png", {.x = MidX, .y = MidY, .z = -1, .scale = 10.31f});
    light->setColor({255, 222, 0});
    light->run(act::forever(act::rotateBy(3, 359)));
}
