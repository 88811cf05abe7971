#pragma once

#include "Classes/data/records/CPostData.h"

#include <vector>

struct MailWealthReply;

/// The rules of the mail box that need no screen.
namespace MailBox {

using Mails = std::vector<RefPtr<CPostData>>;

/// Posted whenever the game state's mails have changed. An open box follows it.
inline constexpr std::string_view changed = "NotificationCenter_UpdatePostNoticeIcon";

/// Of a mail's seven days, in whole hours; never below 0.
int hoursLeft(const CPostData& mail, const _GAME_TIME& now);
/// Those with less than an hour left, if there are any. What was bought stays for ever.
bool dropExpired(Mails& mails, const _GAME_TIME& now);
/// From the game state, by their keys: the list may have been fetched anew since they were asked for.
void remove(const Mails& mails);

// ---- Wealth: gold, cash, action points and guild coins

struct WealthChoice {
    Mails mails;
    bool leavesGold = false;
};
/// All that can be received at once: gold as far as there is room, action points only for a hero.
WealthChoice chooseWealth(const Mails& mails, int64_t goldRoom, bool hasHero);

struct Wealth {
    int64_t gold = 0;
    int64_t cash = 0;
    int64_t actingPoints = 0;
    int64_t guildCoins = 0;
};
/// Books the server's totals, and adds what the player has gained by them.
void takeWealth(const MailWealthReply& totals, Wealth& gains);

}  // namespace MailBox
