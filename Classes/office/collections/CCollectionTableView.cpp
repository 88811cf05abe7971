/*
 * Lists either army sets, two in a row with a reward box each, or rows of items, and opens the
 * details of what is tapped. The two create() functions fill one of the two vectors, and an empty
 * sets_ marks the item list from then on. cellAt() builds a row and gives each card or item box a
 * tag that encodes its place; openDetailAt() decodes that tag to find the record again. Both sides
 * must therefore change together.
 */
#include "Classes/office/collections/CCollectionTableView.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/services/Files.h"

using namespace Office;

namespace {

// Box tags begin here, so that children with lower tags are not taken for cards or items.
constexpr int firstBoxTag = 100, setsInARow = 2, cardsOfSet = cardsInASet;
constexpr float armyRowHeight = 166, itemRowHeight = 221, rewardY = 74;
constexpr int firstCardX[setsInARow] = {13, 636}, cardStep = 147, rewardX[setsInARow] = {529, 1150};
constexpr std::string_view slotPicture = "ui_army_slot_bg.png", itemPicture = "ui_hero_list_box.png",
                           rewardPicture = "01_a-1_rewardbox.png";
constexpr TextStyle amountStyle{
    .size = 23, .outline = {70, 39, 13}, .outlineWidth = 3, .kerning = 5, .align = Align::Right};

// The highest z keeps the shade above whatever else the box holds, no matter when that is added.
void cover(Node* box, std::string_view picture, float scale, uint8_t opacity = 180) {
    Node* shade = drawSprite(box, picture, {.name = "Cover", .z = INT_MAX, .scale = scale});
    shade->setColor({0, 0, 0});
    shade->setOpacity(opacity);
}

void drawGift(Node* box, const _stRewardInfo& reward) {
    auto icon = CRewardIconNode::createWithRewardInfo(static_cast<MAIL_GIFT_TYPE>(reward.reward), reward.rewardSubType,
                                                      reward.rewardItemId, reward.rewardItemRank,
                                                      CRewardIconNode::Badge::Hidden);
    icon->setPosition(box->contentSize().middle());
    box->addChild(icon, 2);
    _putStrShadow(box, box->width() - 8, 22, CommaNumber(reward.rewardCount), amountStyle, 2);
}

void drawShine(Node* box, std::string_view sign) {
    drawSprite(box, "01_a-1_light_ring_s.png")->run(act::forever(act::rotateBy(3, 359)));
    drawSprite(box, "01_a-1_light_yell_small.png");
    drawSprite(box, sign, {.z = 2});
}

void drawRewardBtn(Node* row, int x, const ArmySet& set) {
    const std::optional<_stRewardInfo>& reward = set.reward;
    // Only a complete set with a gift still unclaimed becomes a button. In the other cases a dark
    // box is drawn, with the gift if there is one and a mark if it has been claimed.
    if (reward && !reward->claimed && set.ownedCount() == cardsOfSet) {
        // The reward is copied into the callback, which thus does not depend on the set that the
        // table holds.
        auto claim = [gift = *reward] { QuestDataManager::getInstance()->onRewardCollect(gift, {}); };
        Node* button =
            SetButton(row, rewardPicture, {row, claim},
                      {.name = formatted("SetReward%d", reward->firstArmyId), .x = x, .y = rewardY, .z = -1});
        drawGift(button, *reward);
        return drawShine(button, "01_a-1_reward.png");
    }
    Node* box = drawSprite(row, rewardPicture, {.x = x, .y = rewardY});
    if (reward) drawGift(box, *reward);
    if (reward && reward->claimed) drawShine(box, "Images/RewardLayer/00_b_reward_done_big.png");
    cover(box, rewardPicture, 1);
}

void draw_army(Node* row, int half, const ArmySet& set) {
    for (int index = 0; const CollectedArmy& card : set.cards) {
        Node* slot = drawSprite(row, slotPicture,
                                {.name = formatted("Army%d_%d", card.armyId, card.grade),
                                 .x = firstCardX[half] + cardStep * index,
                                 .y = 0,
                                 .tag = firstBoxTag + half * cardsOfSet + index,
                                 .anchor = Anchor::bottomLeft});
        drawArmySlotIcon(slot, card.sample(), CardCorner::Source);
        if (!card.owned) cover(slot, slotPicture, 1.1f);
        ++index;
    }
    // A set with fewer cards than the full number gets no reward box, not even a dark one.
    if (set.cards.size() == cardsInASet) drawRewardBtn(row, rewardX[half], set);
}

void draw_equip(Node* row, const ItemRow& items) {
    for (int index = 0; const CollectedItem& item : items) {
        Node* box = drawSprite(row, itemPicture,
                               {.name = formatted("Item%d", item.itemId),
                                .x = 6 + 153 * index,
                                .y = 0,
                                .tag = firstBoxTag + index,
                                .anchor = Anchor::bottomLeft});
        drawItemIcon(box, item.sample(), ItemSlot::Large);
        // Lighter than the others, so that the name can be read.
        if (!item.owned) cover(box, itemPicture, 1, 100);
        ++index;
    }
}

}  // namespace

RefPtr<CCollectionTableView> CCollectionTableView::create(Size view, std::vector<ArmySet> sets) {
    addPlistCache("RewardLayer_Texture_01.plist");
    auto table = make<CCollectionTableView>();
    // Rounds up, so 5 sets need (5 + 1) / 2 = 3 rows. It is counted before the sets are moved
    // away, which leaves the parameter without them.
    int rows = (static_cast<int>(sets.size()) + setsInARow - 1) / setsInARow;
    table->sets_ = std::move(sets);
    // The sets are stored before this call because cellAt() and the choice between the two lists
    // rely on them.
    table->setTableView(view, {}, {view.width, armyRowHeight}, rows, 1, ScrollDirection::Vertical);
    return table;
}

RefPtr<CCollectionTableView> CCollectionTableView::create(Size view, std::vector<ItemRow> rows) {
    auto table = make<CCollectionTableView>();
    table->itemRows_ = std::move(rows);
    table->setTableView(view, {}, {view.width, itemRowHeight}, static_cast<int>(table->itemRows_.size()), 1,
                        ScrollDirection::Vertical);
    return table;
}

RefPtr<TableCell> CCollectionTableView::cellAt(TableView* table, int row) {
    auto cell = TableCell::create(cellSize(table, row));
    // An army list without sets has no rows either, so it does not come here to be taken for an
    // item list.
    if (sets_.empty()) {
        draw_equip(cell, itemRows_[row]);
        return cell;
    }
    // The second bound covers an odd number of sets: of 5, row 2 shows only the set with index 4.
    for (int half = 0; half < setsInARow && row * setsInARow + half < std::ssize(sets_); ++half)
        draw_army(cell, half, sets_[row * setsInARow + half]);
    drawSprite(cell, "01_a-1_a_line.png", {.x = 617, .y = rewardY});
    return cell;
}

void CCollectionTableView::openDetailAt(Vec2 point) const {
    int row = getTouchTableItemIndex(point);
    // There is no cell when the point lies outside the rows.
    const TableCell* cell = tableView()->cell(row);
    if (!cell) return;
    for (const Node* box : cell->children()) {
        int index = box->tag() - firstBoxTag;
        // Passes over the dividing line and the reward boxes, which were given no box tag.
        if (index < 0 || !box->containsWorld(point)) continue;
        if (sets_.empty()) {
            game().PlayEffect(Effect::Button);
            return openViewItemInfo(itemRows_[row][index].sample(), ItemDetail::OnlyLook);
        }
        // Undoes the tag of draw_army(). In row 2, tag 100 + cardsOfSet gives index cardsOfSet,
        // thus set 2 * 2 + 1 = 5 and its first card.
        const CollectedArmy& card = sets_[row * setsInARow + index / cardsOfSet].cards[index % cardsOfSet];
        // The detail view opens only for armies whose skeleton file is there; a tap on another
        // card does nothing.
        if (Files::exists(formatted("WarUnit%03d.json", card.armyId)))
            openViewArmyInfo(card.sample(), DetailMode::Collection);
        // Ends the search at the first box that was hit, whether or not a view has opened.
        return;
    }
}
