/*
 * Turns a reward's kind, subtype, id and rank into an icon put together from sprites. drawIcon()
 * loads the sheets and passes on to one method for each family of kinds, which ends in a single
 * picture, a card in its class colour, or a plate with a badge. Along the way these methods also
 * set showsAmount_ and rewardName_, so the node knows more about the reward than its picture.
 * redraw() empties the node and takes the same path again.
 */
#include "Classes/Components/Menu/CRewardIconNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <optional>

namespace {

using Gift = MAIL_GIFT_TYPE;

struct PlainPicture {
    Gift kind;
    std::string_view picture;
    float scale;
    // Left unset, it keeps whatever showsAmount_ the node already has.
    std::optional<bool> showsAmount = {};
};

constexpr PlainPicture plainPictures[] = {
    {Gift::Gold, "ui_post_item04.png", 0.9f},
    {Gift::Cash, "ui_post_item05.png", 0.9f},
    {Gift::ActionPoints, "05_main_post_item06.png", 0.9f},
    {Gift::NobleArmy1, "00_b_reward_n.png", 1.1f, false},
    {Gift::GuildCoins, "Images/GuildLayer/GuildMercLayer/09_a_guildcoin_small.png", 1.4f},
    {Gift::WorkerHouse, "ui_post_item07.png", 0.9f},
    {Gift::Medal0, "medal_main_icon_001.png", 1.7f},
    {Gift::Medal1, "medal_main_icon_002.png", 1.7f},
    {Gift::Medal2, "medal_main_icon_003.png", 1.7f},
    {Gift::Medal3, "medal_main_icon_004.png", 1.7f},
    {Gift::MileagePoints, "mileage_icon.png", 1, true},
    {Gift::CashItem, "01_mail_giftbox_small.png", 0.85f, false},
    {Gift::SweepTickets, "ui_clearTicket_post.png", 1},
};

// The first three pictures stand alone; onCard is drawn inside a card whose grade comes from
// lotteryGrade().
struct LotteryPictures {
    std::string_view normal, high, special, onCard;
};
constexpr LotteryPictures armyLottery{"post_item_normal_army_lottery.png", "post_item_high_army_lottery.png",
                                      "sss_original_mini_card.png", "05_main_post_unitgacha.png"};
constexpr LotteryPictures equipmentLottery{"post_item_normal_item_lottery.png", "post_item_high_item_lottery.png",
                                           "mileage_reward_nobles_mini_card.png", "05_main_post_itemgacha.png"};

int lotteryGrade(int subType) {
    // The table starts at subtype 1, so subtype 5 reads entry 4 and gives grade 3. Values outside
    // 1 to 15 give grade 0.
    constexpr int fromSubType1[] = {2, 0, 2, 0, 3, 4, 5, 0, 1, 2, 3, 4, 5, 0, 5};
    return subType >= 1 && subType <= std::ssize(fromSubType1) ? fromSubType1[subType - 1] : 0;
}

Color3 classColor(int grade) {
    constexpr Color3 colors[] = {{146, 146, 146}, {111, 175, 71}, {42, 152, 230},
                                 {120, 75, 208},  {252, 49, 56},  {254, 238, 53}};
    // Grades beyond the ends take the nearest colour: 7 uses the sixth, -1 the first. The type is
    // named because std::size() is unsigned and the grade is not.
    return colors[std::clamp<int>(grade, 0, std::size(colors) - 1)];
}

// The 0 is part of the name, so this fits grades of one digit: 3 gives "grade03".
std::string gradeBadge(int grade) { return formatted("ui_resourceItem_grade0%d.png", grade); }

}  // namespace

RefPtr<CRewardIconNode> CRewardIconNode::createWithRewardInfo(Gift kind, int subType, int itemId, int rank,
                                                              Badge badge) {
    return makeWith<CRewardIconNode>(&CRewardIconNode::initWithRewardInfo, kind, subType, itemId, rank, badge);
}

bool CRewardIconNode::initWithRewardInfo(Gift kind, int subType, int itemId, int rank, Badge badge) {
    setAnchor(Anchor::middle);
    drawIcon(kind, subType, itemId, rank, badge);
    return true;
}

void CRewardIconNode::redraw(Gift kind, int subType, int itemId, int rank, Badge badge) {
    removeAllChildren();
    // Only drawCard() sets a size. Without this reset, a plain picture drawn after a card would
    // keep the card's 81 by 85.2.
    setContentSize({});
    drawIcon(kind, subType, itemId, rank, badge);
}

void CRewardIconNode::drawIcon(Gift kind, int subType, int itemId, int rank, Badge badge) {
    // They stay: other icons, select boxes and the guild's screens take pictures from them too.
    addPlistCache("UI_Common_RewardListView.plist");
    addPlistCache("GuildLayer_Texture_01.plist");
    switch (kind) {
        case Gift::Army:
            return drawArmy(itemId, rank);
        case Gift::Equipment:
            return drawEquipment(itemId);
        case Gift::ResourceItem:
            return drawResourceItem(itemId, badge);
        case Gift::ResourceItems:
            return drawResourceBox(subType, badge);
        case Gift::ArmyDraw:
        case Gift::EquipmentDraw:
            return drawLottery(kind, subType);
        default:
            return drawPlain(kind);
    }
}

void CRewardIconNode::drawPlain(Gift kind) {
    const PlainPicture* plain = std::ranges::find(plainPictures, kind, &PlainPicture::kind);
    // A kind without an entry draws nothing and leaves the node empty.
    if (plain == std::end(plainPictures)) return;
    showsAmount_ = plain->showsAmount.value_or(showsAmount_);
    drawSprite(this, plain->picture, {.scale = plain->scale});
}

void CRewardIconNode::drawArmy(int armyId, int rank) {
    constexpr int firstNoble = 501, lastNoble = 999;
    showsAmount_ = false;
    drawCard(formatted("war_unit_Icon%02d_%d.png", armyId, rank), rank);
    // Both ends belong to the range. An army outside it gets its card but sets no name.
    if (armyId < firstNoble || armyId > lastNoble) return;
    const Value& names = tables().getArmyData(armyId)["Name"];
    // The rank picks the name, and one outside the list falls back to the first: rank 3 with two
    // names takes names[0].
    if (!names.empty()) rewardName_ = names[rank >= 0 && rank < names.size() ? rank : 0].text();
}

void CRewardIconNode::drawEquipment(int itemId) {
    const Value& entry = tables().getItemData(itemId);
    showsAmount_ = false;
    rewardName_ = entry["Name"].text();
    // The grade comes from the item's table entry; the rank given to drawIcon() plays no part for
    // equipment.
    drawCard(formatted("item_icon_%04d.png", itemId), entry["Rank"].toInt());
}

void CRewardIconNode::drawResourceItem(int itemId, Badge badge) {
    const Value& entry = tables().getResourceData(itemId);
    rewardName_ = entry["name"].text();
    drawOnPlate(entry["img"].text(), gradeBadge(entry["grade"].toInt()), badge);
}

/// Any item of one grade, or one item in any grade.
void CRewardIconNode::drawResourceBox(int subType, Badge badge) {
    constexpr std::string_view ofGrade[] = {"00_main_top_random_mark.png", "00_main_top_random_mark02.png",
                                            "00_main_top_random_mark03.png"};
    constexpr int firstOfItem = 3, lastOfItem = 6;
    // Subtypes 0 to 2 stand for a grade, and their badges count from 1: subtype 2 shows badge 3.
    if (subType >= 0 && subType < firstOfItem) return drawOnPlate(ofGrade[subType], gradeBadge(subType + 1), badge);
    bool isOfItem = subType >= firstOfItem && subType <= lastOfItem;
    // Subtypes 3 to 6 stand for the resources with ids 4 to 7, so subtype 3 looks up id 4.
    drawOnPlate(isOfItem ? tables().getResourceData(subType + 1)["img"].text() : "",
                "00_main_top_random_markclass_random.png", badge);
}

void CRewardIconNode::drawLottery(Gift kind, int subType) {
    constexpr int normal = 2, high = 3, special = 15;
    const LotteryPictures& pictures = kind == Gift::ArmyDraw ? armyLottery : equipmentLottery;
    showsAmount_ = false;
    // These two and the special subtype are caught before lotteryGrade(), so its entries for them
    // are not used here.
    if (subType == normal || subType == high) {
        drawSprite(this, subType == high ? pictures.high : pictures.normal, {.scale = 0.9f});
    } else if (subType == special) {
        drawSprite(this, pictures.special, {.scale = 1.1f});
    } else {
        drawCard(pictures.onCard, lotteryGrade(subType));
    }
}

void CRewardIconNode::drawOnPlate(std::string_view picture, std::string_view badgePicture, Badge badge) {
    drawSprite(this, "00_main_top_random_mark_bg.png");
    // Without a picture the plate carries at most its badge.
    if (!picture.empty()) drawSprite(this, picture);
    if (badge == Badge::Hidden) return;
    Sprite* ground =
        drawSprite(this, "00_main_top_random_markclass_bg.png", {.x = -10, .y = -22, .z = 100, .anchor = Anchor::top});
    // The badge is a child of its ground, so it moves with it and shares its place in front of the
    // picture.
    drawSprite(ground, badgePicture);
}

void CRewardIconNode::drawCard(std::string_view picture, int grade) {
    constexpr Size full{135, 142};
    constexpr float scale = 0.6f;
    // The node takes the scaled size, 81 by 85.2, while the box is laid out at full size and then
    // scaled as a whole. Pictures added to the box are therefore placed in full-size measures.
    setContentSize(full * scale);
    Node* box = drawPanel(this, "ui_hero_box01.png", {}, full, contentSize().middle());
    box->setScale(scale);
    // The order of these calls is the order of the layers: the class colour lies lowest, then the
    // picture, then the card's own picture for the grade.
    drawSprite(box, "N_01_a_hero_inven_classcolor.png")->setColor(classColor(grade));
    drawSprite(box, picture);
    drawSprite(box, formatted("ui_card_bg_%02d.png", grade));
}
