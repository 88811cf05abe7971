/*
 * Asks the server for what mails contain and handles the answers. getPostContents picks the
 * request by gift type; the handlers give up on a non-zero result and otherwise book the gift
 * before they remove the mail, so a failed request leaves it in the list.
 * getBatchWealthPostContents sends all suitable wealth mails in small groups that add to one
 * shared sum. Handlers are bound to the game state and hold references to their mails, so they
 * work without the popup.
 */
#include "Classes/social/mail/MailReceipts.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/social/mail/BatchWealthPostPopupLayer.h"
#include "Classes/social/mail/MailGifts.h"
#include "Classes/social/mail/MailRules.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"

#include <memory>

namespace MailBox {

namespace {

using enum MAIL_GIFT_TYPE;
using Mail = RefPtr<CPostData>;

// Action points belong to a hero, so without a current one nothing is asked. The reply is turned
// into gains by takeWealth, and adding the four fields saves choosing one by type: a gold mail of
// 5,000 gives 5,000 + 0 + 0 + 0.
void receiveWealth(const Mail& mail) {
    if (mail->giftType == ActionPoints && !game().currentHero) return game().NoticeMessage("Not selcet hero");
    CWebClient::ask(&game(), [mail](int result, const MailWealthReply& totals) {
        if (result != 0) return;
        Wealth gains;
        takeWealth(totals, gains);
        noticeGain(mail->giftType, gains.gold + gains.cash + gains.actingPoints + gains.guildCoins);
        remove({mail});
    })->ReceivePostItemCollective({mail->mailKey});
}

void receiveItem(const Mail& mail) {
    CWebClient::ask(&game(), [mail](int result, const MailGiftReply& gift) {
        // An answer that names another mail is ignored, so this one is neither booked nor removed.
        if (result != 0 || gift.mailKey != mail->mailKey) return;
        takeGift(gift);
        remove({mail});
    })->ReceivePostItem(mail->mailKey);
}

void receiveWorkerHouse(const Mail& mail) {
    CWebClient::ask(&game(), [mail](int result) {
        if (result != 0) return;
        notice("kelMorPopViewLayer_263");
        remove({mail});
        // Set only in a successful answer, after the mail has been removed; a failure leaves the
        // status as it was.
        GameStatus = G_STATUS_ADD_VILLAGER;
    })->BuyWorkerHouse(0, mail->mailKey);
}

// A used receipt gets a notice of its own before the general check ends the handler. On success
// the cash is set to the reply's total and the product is entered under its key. The mail itself
// goes only when the second request, for the new list, has been answered.
void receiveCashItem(const Mail& mail) {
    CWebClient::ask(&game(), [mail](int result, const DeliveredProductReply& delivery) {
        if (result == Result::ReceiptUsed) notice("CWebClient_027");
        if (result != 0) return;
        game().SetCash(delivery.cash);
        game().addCashItemList(delivery.product.primaryKey);
        game().setCashItemBuyCount(delivery.product.primaryKey, delivery.product.count);
        game().NoticeMessage(formatted(localizable("POST_TABLE_VIEW_001"), mail->title));
        // What is in the box comes as further mails.
        CWebClient::ask(&game(), [mail] { remove({mail}); })->GetPostList();
    })->ReceivePostCashItem(mail->mailKey);
}

// Nothing is requested here and the mail stays in the list. It is remembered in claimingPost for
// the choice that follows, and the box closes before that status is pushed.
void chooseNobleArmy(const Mail& mail) {
    game().claimingPost = mail;
    game().popViewLayer->closePost();
    game().PushStatus(VillageStatus::NobleArmyChoice);
}

/// Otherwise the player is offered to go and make some.
bool hasRoom(const Mail& mail, CGlobalData::Inventory inventory) {
    // Called with the player's answer: the mail box closes only if he agrees to go.
    auto answered = [](bool goes) {
        if (goes) game().popViewLayer->closePost();
    };
    // The check returns true when there is not enough room, hence the negation. It is asked about
    // as many places as the mail has pieces.
    return !game().checkInventoryVolume(answered, {}, mail->value, inventory);
}

}  // namespace

// The raw pointer becomes a counted reference in each helper call, and the lambdas keep that
// reference until the answer. Kinds that take up inventory places must pass hasRoom before
// anything is requested or chosen.
void getPostContents(CPostData* mail) {
    using Inventory = CGlobalData::Inventory;
    game().PlayEffect(Effect::Button);
    switch (mail->giftType) {
        case Gold:
        case Cash:
        case ActionPoints:
        case GuildCoins:
            return receiveWealth(mail);
        case Army:
        case ArmyDraw:
            if (hasRoom(mail, Inventory::Armies)) receiveItem(mail);
            return;
        case Equipment:
        case EquipmentDraw:
            if (hasRoom(mail, Inventory::Equipment)) receiveItem(mail);
            return;
        case NobleArmy1:
        case NobleArmy2:
            if (hasRoom(mail, Inventory::Armies)) chooseNobleArmy(mail);
            return;
        case ResourceItem:
        case ResourceItems:
        case Medal0:
        case Medal1:
        case Medal2:
        case Medal3:
        case MileagePoints:
        case SweepTickets:
            return receiveItem(mail);
        case WorkerHouse:
            return receiveWorkerHouse(mail);
        case CashItem:
            return receiveCashItem(mail);
    }
}

void getBatchWealthPostContents() {
    constexpr size_t batchSize = 5;
    // Gold is limited by the free storage: with a maximum of 10,000 and 9,000 held, 1,000 is
    // passed. The player is told about gold left behind only if no mail could be chosen at all;
    // with no wealth mails the loop below does not run.
    auto [mails, leavesGold] =
        chooseWealth(game().postList, game().getMaxGold() - game().GetGold(), game().currentHero);
    if (mails.empty() && leavesGold) return notice("CPostTableView_007");

    // Shared by the handlers, which run after this function has returned.
    auto gains = std::make_shared<Wealth>();
    // Twelve mails make groups of 5, 5 and 2. Only the last group, where end reaches 12, carries
    // the full list in leaving; the others carry an empty one and merely add their totals, so
    // there is one removal and one summary.
    for (size_t first = 0; first < mails.size(); first += batchSize) {
        size_t end = std::min(first + batchSize, mails.size());
        std::vector<int64_t> keys;
        for (size_t each = first; each < end; ++each) keys.push_back(mails[each]->mailKey);
        Mails leaving = end == mails.size() ? mails : Mails();  // all together, with the last batch
        CWebClient::ask(&game(), [gains, leaving](int result, const MailWealthReply& totals) {
            if (result != 0) return void(CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result)));
            takeWealth(totals, *gains);
            if (leaving.empty()) return;
            remove(leaving);
            BatchWealthPostPopupLayer::createWithWealth(*gains)->show(BackCode::MailReceipt,
                                                                      SPopupLayer::Entrance::AtOnce);
        })->ReceivePostItemCollective(keys);
    }
}

}  // namespace MailBox
