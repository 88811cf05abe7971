/*
 * Books the gift that a mail's reply carries and shows the player what came. takeGift picks the
 * way by gift type: cards and equipment are stored and then played in an effect scene, crests are
 * added and listed in a popup, and medals, mileage and sweep tickets are set to the reply's total
 * with a notice of the difference. noticeGain also serves callers that have worked out a gain
 * themselves.
 */
#include "Classes/social/mail/MailGifts.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/shop/effects/EffectScene.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <ranges>

namespace MailBox {

namespace {

using enum MAIL_GIFT_TYPE;

// A kind that is not in this table gets no notice: noticeGain finds no entry and does nothing.
constexpr std::pair<MAIL_GIFT_TYPE, const char*> nameKeys[] = {
    {Gold, "CGameUtil_012"},
    {Cash, "LordQuestInfoNode_010"},
    {ActionPoints, "CPostTableView_003"},
    {GuildCoins, "CPostTableView_004"},
    {Medal0, "kelMorStoreLayer_152"},
    {Medal1, "kelMorStoreLayer_153"},
    {Medal2, "kelMorStoreLayer_154"},
    {Medal3, "kelMorStoreLayer_155"},
    {MileagePoints, "kelMorStoreLayer_151"},
    {SweepTickets, "sweep_text_02"},
};

// ---- Cards and equipment. A single one is shown in detail after its effect.

void showDetail(CArmyData* army) {
    addPlistCache("gacha_imgs.plist");
    Office::lookAtArmy(army, Office::DetailMode::Actions, {});
}

void showDetail(CEquipItem* item) {
    auto detail = EquipItemDetailPopupLayer::create(item, EquipItemDetailPopupLayer::ViewType::Received);
    detail->show(game().gameScene, 999'999'999, BackCode::Info, SPopupLayer::Entrance::AtOnce);
}

// Serves armies and equipment alike: the member pointer says how a card is queued, and the card's
// type picks the matching showDetail. The cards are queued from last to first. The end callback
// copies the vector, which keeps the cards alive until the effect is over.
template <class Card>
void present(const std::vector<RefPtr<Card>>& cards, void (EffectScene::*queue)(Card*)) {
    if (cards.empty()) return;
    EffectScene* effect = EffectScene::push();
    for (Card* card : cards | std::views::reverse) (effect->*queue)(card);
    effect->endCallback = {game().gameScene.get(), [cards] {
                               if (cards.size() == 1) showDetail(cards.front());
                           }};
    effect->drawGachaArmyEffect(static_cast<int>(cards.size()));
}

// Only armies that SetArmyData accepts stay in the vector and are presented. If one of two is
// refused, the effect plays for one, and that one is then opened in detail. The collection is
// checked once, after all of them have been stored.
void getArmies(std::vector<RefPtr<CArmyData>> armies, IsNew isNew) {
    std::erase_if(armies, [isNew](CArmyData* army) { return !SetArmyData(game(), army, isNew); });
    game().checkAddArmyCollection();
    present(armies, &EffectScene::setArmyData);
}

// Works as getArmies does, but drawn equipment is marked as new too, whereas takeGift passes
// IsNew::No for drawn armies.
void getItems(std::vector<RefPtr<CEquipItem>> items) {
    std::erase_if(items, [](CEquipItem* item) { return !SetItemData(game(), item, IsNew::Yes); });
    game().checkAddEquipCollection();
    present(items, &EffectScene::setEquipData);
}

// ---- What is counted

void getCrests(const std::vector<CCrestInfo>& gains) {
    // The reply gives crests as amounts to add, unlike the medals and counters below, which come
    // as new totals.
    std::vector<RefPtr<CResourceItem>> shown;
    for (const auto& [id, count] : gains) {
        game().AddResource(id, count);
        shown.emplace_back(make<CResourceItem>())->init(id, count);
    }
    if (shown.empty()) return;
    auto popup = GetCrestPopupLayer::createWithResourceItems(shown, GetCrestPopupLayer::Title::RandomReward);
    popup->show(BackCode::Confirmation);
}

// The medal's number is its distance from Medal0, so the four enum values must stay consecutive:
// Medal2 gives 2. The notice comes before SetMedal because it needs the old count: a total of 12
// with 9 held announces 3.
void getMedal(MAIL_GIFT_TYPE kind, int64_t total) {
    int medal = static_cast<int>(kind) - static_cast<int>(Medal0);
    noticeGain(kind, total - game().GetMedal(medal));
    game().SetMedal(medal, total);
}

// Same order as in getMedal: once the counter is overwritten, the difference would be 0.
void takeTotal(const MailGiftReply& gift, int& counter) {
    noticeGain(gift.giftType, gift.total - counter);
    counter = static_cast<int>(gift.total);
}

}  // namespace

void takeGift(const MailGiftReply& gift) {
    switch (gift.giftType) {
        case Army:
            return getArmies(gift.armies, IsNew::Yes);
        case ArmyDraw:
            return getArmies(gift.armies, IsNew::No);
        case Equipment:
        case EquipmentDraw:
            return getItems(gift.items);
        case ResourceItem:
        case ResourceItems:
            return getCrests(gift.resources);
        case Medal0:
        case Medal1:
        case Medal2:
        case Medal3:
            return getMedal(gift.giftType, gift.total);
        case MileagePoints:
            return takeTotal(gift, game().mileage);
        case SweepTickets:
            return takeTotal(gift, game().userPoint->sweepTickets);
        // Kinds without a case are neither booked nor announced. Gold, cash, action points and
        // guild coins have their own request, whose reply is handled in receiveWealth.
        default:
            return;
    }
}

// A total below what the game held would give a negative gain; it is announced as 0.
void noticeGain(MAIL_GIFT_TYPE kind, int64_t gain) {
    for (const auto& [named, key] : nameKeys)
        if (named == kind)
            game().NoticeMessage(formatted(localizable("CPostTableView_005"), localizable(key),
                                           Utility::CStringFormatter::getCommaString(std::max<int64_t>(gain, 0))));
}

}  // namespace MailBox
