/*
 * Lists the weapons of one hero as cards and leads from a touched card to the pop-up that makes
 * the weapon. The list is a child of the office's background layer under a fixed tag, and the
 * Office functions at the end find it there through current(). Opening it hides parts of the
 * office and sets weaponListReturn; closing takes back the back key's code and presses an office
 * button. When a weapon is finished, the list closes itself and the new item is opened.
 */
#include "Classes/office/crafting/weapons/CWeaponListLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/weapons/CWeaponMakeLayer.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"

using namespace Office;
using Layouts::part;

namespace WeaponLayer {

namespace {

void showWeapon(Node* card, const Value& weapon) {
    const RankLook& look = lookOfWeapon(weapon);
    bool isLegend = weapon["Rank"].toInt() == 2;
    const Value& item = tables().getItemData(weapon["ID"].toInt());
    showText(card, "NameText", localizable(item["Name"].text()))->label()->setTextColor(look.color);
    // Rank 2, the legend, has its own background and goes without the coloured light.
    part<Sprite>(card, "LightSprite")->setVisible(!isLegend);
    part<Sprite>(card, "LightSprite")->setColor(look.color.rgb());
    part<Sprite>(card, "TitleSprite")->showFrame(look.titlePicture);
    part<Sprite>(card, "BackgroundSprite")
        ->showFrame(isLegend ? "Images/WeaponLayer/weapon_choice_legend_bg.png"
                             : "Images/WeaponLayer/weapon_choice_bg.png");
    part<Button>(card, "WeaponButton")->setPictures(pictureOfWeapon(weapon));
}

}  // namespace

RefPtr<CWeaponListLayer> CWeaponListLayer::create(int heroId) {
    return makeWith<CWeaponListLayer>(&CWeaponListLayer::initWithHero, heroId);
}

CWeaponListLayer* CWeaponListLayer::current() {
    // Found by its tag, so the list must be added with OfficeTag::WeaponList, as
    // drawWeaponListLayer does.
    return office().getBGLayer()->child<CWeaponListLayer>(OfficeTag::WeaponList);
}

bool CWeaponListLayer::initWithHero(int heroId) {
    addPlistCache("UI_ResourceItem.plist");
    root_ = Layouts::load("WeaponListLayer");
    if (!root_) return false;
    addChild(root_);
    setTouchEnabled(true);
    part<Button>(root_, "CloseButton")->setClickHandler({this, &CWeaponListLayer::closeWeaponListLayer});
    updateState(heroId);
    // Opened from the workshop, the back key leads there.
    if (backKey().checkSubSeq() != BackCode::ResourceItemManager) backKey().pushUnlessOnTop(BackCode::WeaponList);
    return true;
}

void CWeaponListLayer::updateState(int heroId) {
    // Kept for didTouchWeaponButton, which passes it on when a card is touched, long after this
    // call.
    heroId_ = heroId;
    std::vector<Value> weapons = weaponsOf(heroId);
    std::vector<Node*> cards = Layouts::parts<Node>(root_, "WeaponNode");
    for (size_t i = 0; i < cards.size(); ++i) {
        // The number of cards is fixed by the layout: with 2 weapons and 3 cards the third is
        // hidden, and weapons beyond the last card aren't shown.
        cards[i]->setVisible(i < weapons.size());
        if (i >= weapons.size()) continue;
        showWeapon(cards[i], weapons[i]);
        // The handler owns a copy of the row, because the vector ends with this method. A later
        // updateState replaces the handler, so the card opens the weapon it shows.
        part<Button>(cards[i], "WeaponButton")->setClickHandler({this, [this, weapon = weapons[i]] {
                                                                     didTouchWeaponButton(weapon);
                                                                 }});
    }
}

bool CWeaponListLayer::onTouchBegan(Touch& touch) {
    Rect covered = part<Node>(root_, "BackgroundImageView")->worldBox();
    // Only the width grows, so the list also claims touches in a strip of 500 to the right of its
    // background. Touches elsewhere are left to others.
    covered.width += 500;
    return covered.contains(touch.position());
}

void CWeaponListLayer::didTouchWeaponButton(const Value& weapon) {
    game().PlayEffect(Effect::Button);
    if (auto making = CWeaponMakeLayer::create(weapon, heroId_))
        making->show(&office(), OfficeTag::WeaponMaking, BackCode::WeaponMaking);
}

void CWeaponListLayer::closeWeaponListLayer() {
    backKey().deleteSubSeq(BackCode::WeaponList);
    game().PlayEffect(Effect::Close);
    office().press(OfficeButton::CloseWeaponList);
    // Comes last, because the parent may hold the last reference to this layer.
    removeFromParent();
}

void CWeaponListLayer::didFinishWeaponMake(CEquipItem* made) {
    // This takes the layer off the screen, so the steps after it use no members, only the argument
    // and free functions.
    closeWeaponListLayer();
    drawItemList();
    openViewItemInfo(made);
}

}  // namespace WeaponLayer

using WeaponLayer::CWeaponListLayer;

void Office::drawWeaponListLayer(CHeroData* hero) {
    // A second list under the same tag would make current() ambiguous.
    if (!hero || CWeaponListLayer::current()) return;
    auto list = CWeaponListLayer::create(hero->heroId);
    // The list is made before anything is hidden, so if that fails the office stays as it was.
    if (!list) return;
    Node* content = office().getBGLayer();
    for (Node* hidden : std::initializer_list<Node*>{office().childByTag(OfficeTag::ScrollShade), office().closeButton,
                                                     office().getListLayer(), content->childByName(itemButtonsName)})
        if (hidden) hidden->setVisible(false);
    // Any of the four nodes above may be absent at this moment; those are passed over.
    office().drawTitle("ui_title_make_weapon.png");
    office().items().weaponListReturn = true;
    content->addChild(list, OfficeZ::Popup, OfficeTag::WeaponList);
}

void Office::closeWeaponListLayer() {
    if (CWeaponListLayer* list = CWeaponListLayer::current()) return list->closeWeaponListLayer();
    // Without an open list there may still be a code for the back key, so it is dropped here too.
    backKey().deleteSubSeq(BackCode::WeaponList);
}

void Office::returnToWeaponList() {
    // Drawn anew with the office's present hero, who may differ from the one the list was opened
    // for.
    if (CWeaponListLayer* list = CWeaponListLayer::current()) list->updateState(office().heroId);
}
