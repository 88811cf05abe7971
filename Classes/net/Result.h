#pragma once

/// Why the server refuses a request, as far as the game does more about it than to show `getErrorCodeMsg`. 0 is
/// success.
namespace Result {
enum : int {
    LeftOut = -1,  // no refusal: a success without its record, which the game can spare
    WordsRefused = 3,
    TooLittleGold = 5,
    NotEnough = 6,
    Undecipherable = 10,

    // Login and account. The two new players are let in.
    NewPlayer = 101,
    NewPlayerWithId = 102,
    AlreadyMember = 103,
    LoggedInElsewhere = 104,
    Suspended = 107,
    Leaving = 108,
    Closed = 110,
    WrongTransferCode = 113,
    TransferCodeExpired = 114,
    UnknownTransferCode = 115,

    // Friends
    AskedFriendAlready = 201,
    FriendsAlready = 202,
    NoSuchPlayer = 206,
    TooManyFriends = 207,
    HasTooManyFriends = 208,
    HasTooManyRequests = 209,

    // Fights with other players
    PlayerAtHome = 252,
    PlayerShielded = 258,
    SeasonEnds = 259,
    PlayerUnderAttack = 261,

    TooLittleCash = 303,
    UpgradeFailed = 353,  // gold and material are used up all the same

    // Guilds
    GuildFull = 702,
    CardNotLent = 715,
    InAnotherGuild = 717,
    AskedGuildAlready = 718,
    WarIsOver = 723,
    NobodyHasWon = 729,
    NoRaidsLeft = 734,
    AnotherFights = 735,
    MercenaryChanged = 739,
    WarRewardWaits = 746,

    // Rankings
    NoReward = 800,
    RankingCounted = 1000,
    CreviceRewardWaits = 1003,

    // Purchases and coupons
    NoSuchPurchase = 902,
    ReceiptUsed = 60000,
    PurchaseClosed = 60001,
    CouponUsed = 60100,
    CouponUsedUp = 60101,
};
}
