/*
 * Picks, prunes and books mails on plain lists and the game state, with no screen involved. The
 * expiry and wealth rules only look at the list they are given, while removal and booking change
 * the shared game state. The gold room given to `chooseWealth` limits what is picked, and
 * `takeWealth` later works from the server's totals, not from the picked mails.
 */
#include "Classes/social/mail/MailRules.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/RewardReplies.h"
#include "engine/scene/Events.h"

#include <algorithm>

namespace MailBox {

int hoursLeft(const CPostData& mail, const _GAME_TIME& now) {
    constexpr int64_t hour = 3600, life = 7 * 24 * hour;
    // The distance counts in both directions, so a receive time ahead of `now` ages the mail too.
    // At 6 days and 23.5 hours, 1800 seconds are left, which divide down to 0 hours.
    int64_t age = std::abs(epochSeconds(now) - epochSeconds(mail.recvTime));
    return static_cast<int>(std::max<int64_t>(life - age, 0) / hour);
}

bool dropExpired(Mails& mails, const _GAME_TIME& now) {
    return std::erase_if(mails, [&](const CPostData* mail) { return !mail->cashFlag && hoursLeft(*mail, now) == 0; }) >
           0;
}

void remove(const Mails& mails) {
    std::erase_if(game().postList, [&](const CPostData* listed) {
        return std::ranges::any_of(mails, [&](const CPostData* mail) { return mail->mailKey == listed->mailKey; });
    });
    Events::send(changed);
}

WealthChoice chooseWealth(const Mails& mails, int64_t goldRoom, bool hasHero) {
    using enum MAIL_GIFT_TYPE;
    WealthChoice choice;
    for (CPostData* mail : mails) {
        MAIL_GIFT_TYPE kind = mail->giftType;
        // A mail that is too big is passed over, and smaller ones after it still fit. With room
        // for 100, mails of 80, 50 and 20 give 80 and 20, and `leavesGold` is set.
        if (kind == Gold && mail->value > goldRoom) {
            choice.leavesGold = true;
            continue;
        }
        if (kind == Gold) goldRoom -= mail->value;
        if (kind == Gold || kind == Cash || kind == GuildCoins || (kind == ActionPoints && hasHero))
            choice.mails.push_back(mail);
    }
    return choice;
}

void takeWealth(const MailWealthReply& totals, Wealth& gains) {
    auto gain = [](int64_t total, int64_t before) { return std::max<int64_t>(total - before, 0); };
    if (totals.actingPoints > 0 && game().currentHero) {
        // The gain needs the old count, so it is taken before the new total overwrites it.
        gains.actingPoints += gain(totals.actingPoints, game().getValidActingCount());
        game().setCurrentHeroActingCountWrapper(totals.actingPoints);
    }
    if (totals.guildCoins > 0)
        gains.guildCoins += gain(totals.guildCoins, std::exchange(game().userPoint->guildCoins, totals.guildCoins));
    if (totals.cash > 0) {
        gains.cash += gain(totals.cash, game().GetCash());
        game().SetCash(totals.cash);
    }
    if (totals.gold > 0) gains.gold += SetGoldAfterGain(game(), totals.gold);
}

}  // namespace MailBox
