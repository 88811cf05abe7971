/*
 * Shows one message about a weapon, with the mark of its rank beside it. The text comes from the
 * layout but is drawn anew as rich text, because a rank in front of it has a colour of its own.
 */
#include "Classes/office/crafting/weapons/CWeaponDetailLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/text/RichText.h"

namespace WeaponLayer {

RefPtr<CWeaponDetailLayer> CWeaponDetailLayer::create(const Value& weaponInfo) {
    return makeWith<CWeaponDetailLayer>(&CWeaponDetailLayer::initWithWeapon, weaponInfo);
}

bool CWeaponDetailLayer::initWithWeapon(const Value& weaponInfo) {
    if (!initWithLayout("WeaponDetailLayer")) return false;
    part<Button>("OKButton")->setClickHandler({this, &CWeaponDetailLayer::didTouchCancelButton});
    showRankMark(part("Node"), weaponInfo, 0.8f);

    // Only the Korean message begins with the rank.
    bool namesRank = CLocalizable::getInstance()->language() == Language::Korean;
    std::string rank = namesRank ? formatted("'%s'", localizable(lookOfWeapon(weaponInfo).textKey)) : "";
    auto* message = part<TextWidget>("MessageText");
    // The hidden widget serves as the pattern: the rich text takes over its place, size and words.
    // Where the rank is empty, the red part of the markup simply has nothing in it.
    message->setVisible(false);
    _putStrRich(this, message->position().x, message->position().y,
                formatted("<color=0xe33030ff>%s</color>%s", rank, message->text()),
                {.size = 36, .color = {198, 183, 145}, .align = Align::Left}, {message->width(), message->height()}, 1)
        ->setAnchor(Anchor::middle);
    return true;
}

}  // namespace WeaponLayer
