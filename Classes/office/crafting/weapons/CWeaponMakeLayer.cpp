/*
 * Shows one weapon with its costs and carries out the making. drawFacts draws once what stays
 * fixed; updateState draws what depends on the chosen base item and the player's stock. The base
 * item is chosen on another screen and comes back through Office::setWeaponBaseItem. The make
 * button then leads through canPay and askAboutHeroWeapon to the server request in make(). Only a
 * good reply starts the effect, and the payment is booked after that.
 */
#include "Classes/office/crafting/weapons/CWeaponMakeLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/weapons/CCustomizeListLayer.h"
#include "Classes/office/crafting/weapons/CWeaponDetailLayer.h"
#include "Classes/office/crafting/weapons/CWeaponListLayer.h"
#include "Classes/office/crafting/weapons/CWeaponMakeEffectLayer.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace WeaponLayer {

namespace {

constexpr int childZ = 100, effectZ = 4'000'000;
// Indexed by the item's Type, so each type in the item table needs its text here, in the same
// order.
constexpr std::string_view typeKeys[] = {"CGameUtil_035", "CGameUtil_036", "CGameUtil_037"};

/// The server client has added the weapon.
void payFor(const Value& weapon, const CEquipItem* baseItem) {
    // Books locally what the server has already accepted, so it must run once for each good reply
    // and not after an error.
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::WeaponMade, 1);
    game().UseGold(weapon["Price"].toInt());
    for (const ResourceAmount& cost : resourcesOfWeapon(weapon)) game().UseResource(cost.id, cost.count);
    // The list lets go of the item here; the reply handler's own reference keeps it alive during
    // this call.
    game().equipItems.remove(baseItem);
}

}  // namespace

RefPtr<CWeaponMakeLayer> CWeaponMakeLayer::create(const Value& weaponInfo, int heroId) {
    return makeWith<CWeaponMakeLayer>(&CWeaponMakeLayer::initWithWeapon, weaponInfo, heroId);
}

CWeaponMakeLayer::CWeaponMakeLayer() = default;
CWeaponMakeLayer::~CWeaponMakeLayer() = default;

bool CWeaponMakeLayer::initWithWeapon(const Value& weaponInfo, int heroId) {
    using Self = CWeaponMakeLayer;
    if (!initWithLayout("WeaponMakeLayer")) return false;
    // Must be set before drawFacts and updateState, which both read it.
    weaponInfo_ = weaponInfo;
    part<Button>("BaseItemButton")->setClickHandler({this, &Self::didTouchWeaponButton});
    part<Button>("ListButton")->setClickHandler({this, &Self::didTouchListButton});
    part<Button>("SelectButton")->setClickHandler({this, &Self::didTouchSelectButton});
    part<Button>("MakeButton")->setClickHandler({this, &Self::didTouchMakeButton});
    drawFacts(heroId);
    updateState();
    return true;
}

// ---- What it shows

void CWeaponMakeLayer::drawFacts(int heroId) {
    const Value& item = tables().getItemData(weaponInfo_["ID"].toInt());
    const RankLook& look = lookOfWeapon(weaponInfo_);
    auto say = [this](std::string_view name, std::string_view key) {
        return showText(this, name, localizable(key))->label();
    };
    say("WeaponNameText", item["Name"].text())->setTextColor(look.color);
    say("RankText", look.textKey)->setTextColor(look.color);
    say("OwnerText", game().GetHeroInfo(heroId, 1).name);
    say("TypeText", typeKeys[item["Type"].toInt()]);
    say("DescriptionText", item["Contents"].text());
    // A range from 1200 to 3400 reads \"1,200 ~ 3,400\".
    showText(this, "AttackText",
             formatted("%s ~ %s", CommaNumber(weaponInfo_["ValueMin"].toInt()),
                       CommaNumber(weaponInfo_["ValueMax"].toInt())));
    part<Sprite>("LightSprite")->setColor(look.color.rgb());
    part<Sprite>("WeaponSprite")->setFrame(GetPicture(pictureOfWeapon(weaponInfo_)));
    showRankMark(part("WeaponIconNode"), weaponInfo_, 0.9f);
}

void CWeaponMakeLayer::setEquipInfo(CEquipItem* baseItem) {
    baseItem_ = baseItem;
    // Needed after each change of the base item, since it decides which of the two buttons is
    // visible. With null the select button comes back.
    updateState();
}

void CWeaponMakeLayer::updateState() {
    std::vector<ResourceAmount> costs = resourcesOfWeapon(weaponInfo_);
    // The layout has two places: the first and the last cost. The list must not be empty, and a
    // single cost would fill both.
    showCost(part("ResourceIconNode_01"), costs.front());
    showCost(part("ResourceIconNode_02"), costs.back());
    part("SelectButton")->setVisible(!baseItem_);
    part("MakeButton")->setVisible(baseItem_.get());
    // The price and the make button matter only once there is a base item.
    if (!baseItem_) return;

    part<Button>("BaseItemButton")->setPictures(formatted("item_icon_%04d.png", baseItem_->itemId));
    showPrice(part<TextWidget>("PriceText"), weaponInfo_["Price"].toInt());
    bool hasAll = std::ranges::all_of(costs, &ResourceAmount::isOwned);
    // Grey is only a sign that a resource is lacking; the button still takes touches, and canPay
    // then decides. Lacking gold doesn't grey it but turns the price red.
    SetAllChildrenColor(hasAll ? Color3{} : Color3{128, 128, 128}, part("MakeButton"));
}

// ---- Buttons

void CWeaponMakeLayer::didTouchWeaponButton() {
    // Before a choice the button explains which base item is needed; afterwards it opens the
    // selection again, so that another can be taken.
    if (baseItem_) return didTouchSelectButton();
    game().PlayEffect(Effect::Button);
    if (auto detail = CWeaponDetailLayer::create(weaponInfo_)) detail->show(this, childZ, BackCode::WeaponDetail);
}

void CWeaponMakeLayer::didTouchListButton() {
    game().PlayEffect(Effect::Button);
    if (auto list = CCustomizeListLayer::create()) list->show(this, childZ, BackCode::CustomisingList);
}

void CWeaponMakeLayer::didTouchSelectButton() {
    game().PlayEffect(Effect::Button);
    // Set before the press, so that the selection finds the rank when it opens.
    office().items().weaponRank = weaponInfo_["Rank"].toInt();
    office().press(OfficeButton::OpenEquipSelect);
}

void CWeaponMakeLayer::didTouchMakeButton() {
    // The method hands itself on as the retry, so after a lack of gold everything is checked
    // again, the resources too.
    if (!baseItem_ || !canPay(resourcesOfWeapon(weaponInfo_), weaponInfo_["Price"].toInt(),
                              {this, &CWeaponMakeLayer::didTouchMakeButton}))
        return;
    // The question comes last, when the costs are known to be covered; make() runs through its
    // callback.
    askAboutHeroWeapon({baseItem_}, {this, &CWeaponMakeLayer::make});
}

void CWeaponMakeLayer::make() {
    // The handler keeps its own copies of the weapon and the base item, because show() closes this
    // pop-up and the payment still follows.
    auto didAnswer = [weapon = weaponInfo_, baseItem = baseItem_,
                      show = Callback<void()>(this, &CWeaponMakeLayer::showMaking)](int result) {
        // After an error nothing is paid and the pop-up stays open with its base item, so he can
        // try again.
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        // The effect shows how many crests he had.
        show();
        payFor(weapon, baseItem);
    };
    // The weapon is named by its table ID, but the base item by its itemKey; itemId serves for the
    // picture.
    CWebClient::ask(&game(), didAnswer)->MakeEquipmentItem(weaponInfo_["ID"].toInt(), baseItem_->itemKey);
}

void CWeaponMakeLayer::showMaking() {
    CWeaponListLayer* list = CWeaponListLayer::current();
    // The effect needs the list for its ending: the callback closes the list and opens the new
    // item. Without a list the effect is left out, yet the pop-up closes all the same.
    if (auto effect = list ? EffectLayer::CWeaponMakeEffectLayer::create(weaponInfo_, baseItem_) : nullptr) {
        // The finish callback offers two items; the list takes only the first, the one that was
        // made.
        effect->setFinishCallback({list, &CWeaponListLayer::didFinishWeaponMake});
        effect->startWeaponMakeEffect();
        office().addChild(effect, effectZ, effectZ);
    }
    didTouchCancelButton();
}

}  // namespace WeaponLayer

void Office::setWeaponBaseItem(CEquipItem* item) {
    // Found by the tag that CWeaponListLayer gives it. If the pop-up has been closed in the
    // meantime, the choice is dropped.
    if (auto* making = office().child<WeaponLayer::CWeaponMakeLayer>(OfficeTag::WeaponMaking))
        making->setEquipInfo(item);
}
