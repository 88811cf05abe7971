/*
 * Sells army cards, either the one selected in the detail screen or several picked in a panel.
 * Both ways first show the price and check the gold storage; the confirmed sale then asks about
 * worn equipment before anything is sent. A single sale changes the game state only after the
 * server's consent, whereas a multiple sale books its gold and removes its cards first and
 * restarts the game on a refusal.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyManagerView.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr int saleSound = 24;

// ---- One card

void sellSelectedCard() {
    // Holds the card on its own, because the answer arrives later and the selection is cleared
    // there.
    RefPtr<CArmyData> card = armies().selectedArmy;
    // The server grants what it is told: as much as the storage takes.
    int64_t room = game().getMaxGold() - game().GetGold();
    // With a price of 500 and room for 300 the card brings 300. A storage that is already over its
    // limit gives a negative room, which counts as 0.
    int gold = static_cast<int>(std::clamp<int64_t>(room, 0, salePrice({card})));
    game().PlayEffect(saleSound);
    CWebClient::ask(&game(), [card, gold](int result) {
        if (result == 0) {
            // The quest counts what AddGold returns, not the price.
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, game().AddGold(gold));
            useUp({card});
            armies().selectedArmy = nullptr;
        }
        returnToArmyManager();
        // Shown after the return to the manager, which would otherwise close the message along
        // with everything else that lies over it.
        if (result != 0) GuildLayer::showServerErrorCodeMessage(result);
    })->SellArmy({{card->armyKey, gold}});
}

// ---- Several

void checkArmyMultiSellMaterial(Node* sender) {
    game().PlayEffect(saleSound);
    int total = salePrice(armies().selectedArmies);
    if (checkHighGradeMaterial(Material::ArmyMultiSale))
        return showHighGradeMaterialAlert("CGlobalData_040", sender, total);
    checkSaleStorage(total, OfficeButton::ConfirmArmyMultiSale);
}

class MultiSalePanel : public ArmyPanel {
    void drawFixedParts() override {
        drawSprite(office().popup(), "ui_list_btn_select.png", {.x = 788, .y = 592});
        armyManager()->slideSlotBox(true);
        // Undoes the slide above whichever way the panel closes. The view is captured now, so the
        // same one is slid back.
        setOnExit({armyManager(), [view = armyManager()] { view->slideSlotBox(false); }});
    }

    // Runs again after each pick, so the total follows the selection.
    void drawState(Node* parent) override {
        drawSaleRow(parent, salePrice(armies().selectedArmies),
                    {.confirm = checkArmyMultiSellMaterial, .cancel = pressing<OfficeButton::CloseArmyPanel>});
    }
};

/// It is booked at once. After a refusal the game starts anew, with what the server has.
void sellBatch(const Armies& cards) {
    std::vector<Sale> sales;
    // The keys and prices are gathered before useUp takes the cards out of the game state.
    for (const CArmyData* card : cards) sales.push_back({card->armyKey, enchantInfoOf(*card).sellCost});
    // The gained gold is kept for the answer, as the quest may only count it once the server has
    // agreed.
    int64_t gold = game().AddGold(salePrice(cards));
    useUp(cards);
    CWebClient::ask(&game(), [gold](int result) {
        returnToArmyManager();
        if (result == 0) return QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, gold);
        CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result));
    })->SellArmy(sales);
}

void sellPickedCards() {
    constexpr ptrdiff_t batchSize = 10;
    // Empties the selection before the first batch is sent, so the sold cards are no longer
    // picked. The local list keeps them alive until all batches are out.
    Armies cards = std::exchange(armies().selectedArmies, {});
    for (auto next = cards.begin(); next != cards.end();) {
        // Moves next on and keeps its old place as the start of the batch. With 25 cards the
        // batches are 10, 10 and 5, each with a request and an answer of its own.
        auto first = std::exchange(next, next + std::min(batchSize, cards.end() - next));
        sellBatch({first, next});
    }
}

}  // namespace

void openViewArmySell() {
    if (!armies().selectedArmy) return;
    // Must come before the pop-up is built, since that takes the place of the detail screen.
    leaveArmyDetail();
    Node* box = office().getPopupBG(PopupStyle::Plain, {782, 458});
    drawSprite(box, "ui_title_army_sell.png", {.y = box->height() - 64, .scale = 1.5f});
    Node* words =
        drawPanel(box, "ui_pop_line_box.png", {26, 26, 1, 1}, {708, 172}, box->contentSize().middle() + Vec2{0, 15});
    _putText(words, center, center, localizable("kelMorOfficeLayer_035"), {.size = 28, .color = {190, 167, 141}},
             {.width = 680});

    // Worked out once and captured by the button, so the player confirms the price that is shown.
    int price = salePrice({armies().selectedArmy});
    drawGoldBox(box, {162, panelRowY}, 220, price, {.x = 10, .scale = 1.3f});
    drawSaleButtons(box, {.cancelX = 442, .sellX = 650},
                    {.confirm = {box, [price] { checkSaleStorage(price, OfficeButton::ConfirmArmySale); }},
                     .cancel = pressing<OfficeButton::ClosePopup>});
    backKey().pushUnlessOnTop(BackCode::ArmySale);
}

// Refusing to lose the equipment leads back to the manager with the card unsold.
void setArmyCardSell() {
    if (armies().selectedArmy) askAboutEquipment({armies().selectedArmy}, sellSelectedCard, returnToArmyManager);
}

void openViewArmyMultiSell() {
    // The panel slides the manager's slot box when it opens, so it cannot do without that view.
    if (!armyManager()) return;
    make<MultiSalePanel>()->open(
        {ArmySelectMode::Sale, BackCode::MultipleArmySale, "ui_title_getgold2.png", "kelMorOfficeLayer_032", 188});
}

void setArmyCardMultiSell() {
    // In another mode the picks are meant for something else and must not be sold.
    if (armies().armySelectMode == ArmySelectMode::Sale)
        askAboutEquipment(armies().selectedArmies, sellPickedCards, returnToArmyManager);
}

}  // namespace Office
