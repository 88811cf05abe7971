/*
 * Sells a building: asks the player, then the server, and only then takes it off the map.
 * Building_DELETE opens the question and turns off touches on the map; popupNO closes it and turns
 * them on again. A yes goes through checkAddOverResource to Building_Remove, which sends the
 * request and finishes the sale in the answer.
 */
#include "Classes/village/map/BuildingPlacement.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "engine/text/RichText.h"

#include <algorithm>

namespace {

constexpr TextStyle heading = Style::onPaper.sized(45);
constexpr TextStyle question = Style::onPaper.sized(35);
constexpr TextStyle amount{.size = 30, .align = Align::Right};

void drawRefund(Node* box, int refund) {
    Node* plate = drawPanel(box, "ui_pricebox.png", {}, {226, 47}, {box->width() / 2, 70});
    if (RefPtr<Sprite> coin = GetBuyIcon(Currency::Gold)) drawSprite(plate, coin, {.x = plate->height() / 2});
    _putStr(plate, plate->width() - 20, center, CommaNumber(refund), amount);
}

std::string saleQuestion(const CObjectManager& building, int refund) {
    std::string pattern = localizable("kelMorWorldLayer_003");
    std::string name = localizable(building.staticData["name"].text());
    bool namesRefundFirst = CLocalizable::getInstance()->language() == Language::SimplifiedChinese;
    // The arguments are filled in by position, so their order has to follow the placeholders of
    // the translated pattern.
    return namesRefundFirst ? formatted(pattern, refund, name) : formatted(pattern, name, refund);
}

}  // namespace

// The price plate, the question, the check for too much gold and the final gain all take their
// figure from here. building_ must be set.
int BuildingPlacement::refund() const { return _section(building_->getNeedRes(), 10); }

void BuildingPlacement::Building_DELETE() {
    if (!canBeHandled() || !home_) return;
    drawSalePopup();
    menu_->setVisible(false);
    map_->setTouch(false);
    backKey().pushSubSeq(BackCode::BuildingSale);
}

void BuildingPlacement::drawSalePopup() {
    Node* popup =
        getMakePopup(map_->game().gameScene, 773, 524, "", popupTag, 0, 20, {this, &BuildingPlacement::popupNO}, 192);
    Node* panel = popup->childByTag(PopupPart::Panel);
    Node* box = drawPlainBox(panel, {715, 272}, panel->contentSize().middle(), {196, 172, 118});

    _putStr(box, center, box->height() + 36.5f, localizable("kelMorWorldLayer_002"), heading);
    RichText* text = _putStrRich(box, box->width() / 2, box->height() / 2 + 44,
                                 saleQuestion(*building_.get(), refund()), question, {.width = 700, .height = 160});
    text->setAlign(Align::Center, AlignV::Center);
    drawRefund(box, refund());

    auto agree = [this](Node* button) {
        map_->game().checkAddOverResource(RESOURCE_TYPE::Gold, refund(), {this, &BuildingPlacement::Building_Remove},
                                          button);
    };
    Node* yes = SetButton(box, {"ui_buy_btn02.png", "popup-txt-yes.png"}, {this, agree},
                          {.name = "SellYesButton", .y = -17, .z = frontZ});
    yes->setPosition(0, -yes->height() / 2);
}

void BuildingPlacement::popupNO() {
    backKey().deleteSubSeq(BackCode::BuildingSale);
    closePopup(map_->game().gameScene);
    Building_CANCEL();
    map_->setTouch(true);
}

/// It stands where it stood until the server has agreed.
void BuildingPlacement::Building_Remove() {
    constexpr int saleSound = 8;
    if (!canBeHandled()) return;
    // Closes the popup on a yes as well. building_ has to outlast this call, since the refund and
    // the request below read it.
    popupNO();
    CGlobalData& game = map_->game();
    game.PlayEffect(saleSound);
    // Only what fits under the maximum is credited: with a refund of 500, a maximum of 10000 and
    // 9800 in hand, the gain is 200. The same figure goes to the server and into AddGold.
    const auto gain = static_cast<int>(std::min<int64_t>(refund(), game.getMaxGold() - game.GetGold()));

    waiting_ = true;
    CWebClient::ask(this, [this, gain](int result) {
        // Cleared before the result is looked at, so that a refused sale ends the waiting too. The
        // building then simply stays.
        waiting_ = false;
        if (result != 0) return map_->game().NoticeMessage(getErrorCodeMsg(result));
        // building_ may have been cleared between request and answer.
        if (!building_) return;
        // The key has to be read before the next line empties building_.
        map_->game().removedBuildingKeys.push_back(building_->record.objectKey);
        removeFromVillage(std::exchange(building_, nullptr));
        map_->game().AddGold(gain);
    })->SellObject(building_->record.recordType, gain, building_->record.objectKey);
}
