/*
 * Fills the army manager's card list and handles what a tap on it picks for the open panel.
 * Office::drawArmyList() stores the mode in the shared ArmyListState; the view then rebuilds
 * ownedArmies from the player's cards and draws a table whose cell indexes match that vector. A
 * tap goes from didTap() to setArmySelect(), which changes selectedArmies, refreshes the touched
 * cells and lets the panel redraw its state. Buying room runs from a popup through a server
 * request to didBuySlots(), which redraws the list.
 */
#include "Classes/office/armies/ArmyManagerView.h"
#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/lists/CInventorySlotBuyPopupLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <ranges>

using namespace Office;

namespace {

constexpr int cardsPerRow = 7, listBottom = 254, headY = 590;
constexpr TextStyle countStyle{.size = 24, .color = {228, 147, 40}, .outline = {53, 36, 10, 128}, .kerning = 4};

/// Why the open panel takes no further card: the key of a notice, or "" to say nothing.
std::optional<std::string_view> refusalOfPick() {
    const CArmyData* target = armies().selectedArmy;
    const Armies& picked = armies().selectedArmies;
    auto unless = [&](int most, std::string_view key) {
        return std::ssize(picked) < most ? std::nullopt : std::optional(key);
    };
    switch (armies().armySelectMode) {
        case ArmySelectMode::LevelUp:
            if (std::ssize(picked) >= mostMaterials) return "kelMorOfficeLayer_100";
            // The level is worked out from the cards already picked, so the card that reaches
            // maxLevel is still taken and only the next one is refused.
            if (getArmyListExpPoint(*target, picked).level >= target->maxLevel) return "kelMorOfficeLayer_101";
            return std::nullopt;
        case ArmySelectMode::Transcendence:
            return unless(Transcendence(*target).stepsLeft(), "kelMorOfficeLayer_101");
        case ArmySelectMode::ClassUp:
            return unless(nobleMaterialCount(*target), "");
        case ArmySelectMode::Disassembly:
            return unless(mostMaterials, "kelMorOfficeLayer_099");
        // Sale has no limit on the number of picks. A tap in rank-up mode doesn't get this far,
        // since setArmySelect() swaps its one card.
        default:
            return std::nullopt;
    }
}

void didBuySlots(int result, const ArmyInventoryReply& reply) {
    if (result != 0) {
        drawFailRecvPopup();
        return office().closeAction();
    }
    // The reply brings the total of slots, but the game stores only the extra ones, so the base
    // has to be worked out before they change. With 60 slots, of which 10 are extra, the base is
    // 50, and a reply of 65 stores 15.
    int baseSlots = game().GetMaxArmySlot() - game().GetExtraArmySlotCount();
    SetCashAfterPaying(game(), reply.cash);
    game().SetExtraArmySlotCount(reply.slots - baseSlots);
    drawArmyList(ArmySelectMode::None);
}

/// Not while a card waits for its slot above the list.
void didTouchMoreSlots() {
    if (armies().armySelectMode != ArmySelectMode::None || office().popup()) return;
    game().PlayEffect(Effect::Button);
    buyArmyInventorySlot();
}

}  // namespace

// ---- Drawing

void Office::drawArmyList(ArmySelectMode mode, Selection selection) {
    // The mode and the picks are shared state and change even when no army manager is shown. The
    // view reads the mode to filter the cards, so it must be stored before the drawing.
    armies().armySelectMode = mode;
    if (selection == Selection::Drop) {
        armies().selectedArmies.clear();
        armies().selectAllGrade = ArmyListState::noGrade;
    }
    if (ArmyManagerView* view = armyManager()) view->drawArmyList();
}

void ArmyManagerView::drawArmyList() {
    ArmyListState& list = armies();
    list.ownedArmies.clear();
    for (CArmyData* card : game().armyList)
        if (isListed(*card, list.armySelectMode, list.selectedArmy)) list.ownedArmies.push_back(card);
    int listed = static_cast<int>(list.ownedArmies.size());
    // Free places count against all cards owned, not just the listed ones, and don't go below 0.
    // With 50 slots and 45 cards, 40 of them listed, the table gets 40 + 5 cells and the label
    // says 40/50.
    int freePlaces = std::max(game().GetMaxArmySlot() - static_cast<int>(game().armyList.size()), 0);
    countLabel_->setText(formatted("%d/%d", listed, game().GetMaxArmySlot()));

    addPlistCache("UI_ResourceItem.plist");
    ClippingLayer* layer = office().getListLayer();
    layer->removeAllChildren();
    layer->setClip(0, listBottom, Width, Height - listBottom);
    drawArmySortNode(layer, {942, 566}, 1);
    if (list.armySelectMode == ArmySelectMode::LevelUp || list.armySelectMode == ArmySelectMode::Sale)
        drawSelectAllBox();

    auto table = CArmyTableView::create();
    layer->addChild(table, 0, OfficeTag::ArmyTable);
    table->setTableView({1036, 310}, {123, 244}, {148, 160}, listed + freePlaces, cardsPerRow,
                        ScrollDirection::Vertical);
    table->tableView()->setTapReach(tapReach);
    table->setScrollShade(drawScrollShade({96, 242}, 1075));
    table_ = table;
    bool picks = list.armySelectMode != ArmySelectMode::None;
    moreSlotsButton_->setTouchable(!picks);
    moreSlotsButton_->setColor(picks ? Color3{110, 110, 110} : Color3{});
    sellButton_->setVisible(list.armySelectMode != ArmySelectMode::LevelUp);
    sellButton_->setColor(picks && list.armySelectMode != ArmySelectMode::Sale ? Color3{70, 70, 70} : Color3{});
}

void ArmyManagerView::drawCountButton() {
    auto button = Button::create("slot_plus_001.png");
    button->setMiddle({57, 11, 1, 1});
    button->setContentSize({150, 38});
    button->setPosition(191.5f, headY);
    button->setClickHandler(didTouchMoreSlots);
    office().getBGLayer()->addChild(button, OfficeZ::Button, "MoreSlotsButton");
    moreSlotsButton_ = button;
    countLabel_ = _putStr(office().getBGLayer(), 178, headY, "", countStyle, OfficeZ::Title);
}

void ArmyManagerView::drawSelectAllBox() {
    constexpr int selectAllTag = 105;
    int grade = armies().selectAllGrade;
    // The box has 0 for no grade, so grades are shifted by one each way: grade 2 is shown as 3,
    // and a choice of 3 selects grade 2 again.
    auto box = SelectAllNode::createWithType(grade + 1, SelectAllNode::Kind::Armies);
    box->setPosition(642, 566);
    box->reportCallback = [](int choice) { selectAllArmyClass(choice - 1); };
    office().getListLayer()->addChild(box, 1, selectAllTag);
    if (grade == ArmyListState::noGrade)
        drawSprite(box->findBelow("SelectAllButton"), "ui_batch_all_Text.png", {.y = 23});
}

// ---- Picking

void ArmyManagerView::didTap(Vec2 point) {
    int index = table_ ? table_->getTouchTableItemIndex(point) : -1;
    // The first cell after the cards offers more room. With 40 listed cards and 5 free places that
    // is cell 40; cells 41 to 44, and an index of -1, find no card and do nothing.
    if (index == std::ssize(armies().ownedArmies)) return didTouchMoreSlots();
    CArmyData* card = armies().getArmyToIndex(index);
    if (!card) return;
    ArmySelectMode mode = armies().armySelectMode;
    if (mode == ArmySelectMode::None) return card->guildLent ? notice("kelMorOfficeLayer_231") : openViewArmyInfo(card);
    if (mode == ArmySelectMode::Disassembly &&
        game().GetArmyInfo(card->armyId, card->grade, card->level).activeCivil == 0)
        return notice("Add_Cannotselect_army");
    setArmySelect(card);
}

void Office::setArmySelect(CArmyData* card) {
    ArmyPanel* panel = ArmyPanel::current();
    CArmyTableView* table = armyManager() ? armyManager()->table() : nullptr;
    if (!card || !panel || !table) return;
    game().PlayEffect(Effect::Button);

    ArmySelectMode mode = armies().armySelectMode;
    Armies& picked = armies().selectedArmies;
    auto same = std::ranges::find(picked, card, &RefPtr<CArmyData>::get);
    bool takesOne = mode == ArmySelectMode::RankUp ||
                    (mode == ArmySelectMode::ClassUp && nobleMaterialCount(*armies().selectedArmy) == 1);
    // In rank-up mode a second tap doesn't put the card back: it falls through to the next branch,
    // where the card replaces itself.
    if (same != picked.end() && mode != ArmySelectMode::RankUp) {
        picked.erase(same);
    } else if (takesOne) {
        // The exchange happens before the loop starts, so the selection is already the new one
        // when the cells refresh, and the returned old list keeps its cards alive meanwhile.
        for (const CArmyData* replaced : std::exchange(picked, Armies{card})) table->refresh(replaced);
    } else if (auto refusal = refusalOfPick()) {
        if (!refusal->empty()) notice(*refusal);
        return;
    } else {
        picked.push_back(card);
    }
    table->refresh(card);
    panel->updateState();
}

void Office::selectAllArmyClass(int grade) {
    ArmyListState& list = armies();
    ArmyPanel* panel = ArmyPanel::current();
    if (!panel || !armyManager()) return;
    list.selectAllGrade = grade;
    list.armySortKey = ArmySortKey::Grade;
    // Switches to the order by grade but keeps the direction, which is the odd part: 5 becomes 3
    // and 4 becomes 2.
    list.armySortValue = 2 * static_cast<int>(ArmySortKey::Grade) + list.armySortValue % 2;
    list.selectedArmies.clear();
    ButtonArmySort();

    // From the end of the list, where the weakest of a grade stand.
    int firstPick = 0;
    for (int index = static_cast<int>(list.ownedArmies.size()) - 1; index >= 0 && !refusalOfPick(); --index) {
        if (list.ownedArmies[index]->grade != grade) continue;
        if (list.selectedArmies.empty()) firstPick = index;
        list.selectedArmies.push_back(list.ownedArmies[index]);
    }
    panel->updateState();
    // firstPick is the pick nearest to the end of the list; when no card matches it stays 0, the
    // first cell.
    armyManager()->table()->scrollToItem(firstPick);
    armyManager()->table()->refresh();
}

// ---- More room

void Office::buyArmyInventorySlot() {
    CInventorySlotBuyPopupLayer::offer(game().GetMaxArmySlot(), game().GetArmySlotBuyTimes(), [](int) {
        CWebClient::ask(&game(), [](int result, const ArmyInventoryReply& reply) {
            didBuySlots(result, reply);
        })->requestExpanseArmyInventSlot();
    });
}
