#pragma once

#include <cstdint>
#include <memory>
#include <string>

/// What the activity reports back, through native methods of the same names. It may do so on any thread: the functions
/// run on the engine thread, at the start of a frame and in the order of the reports. The game derives from this and
/// hands its object over once.
class ActivityReports {
public:
    virtual ~ActivityReports() = default;

    // ---- Signing in and out
    /// By now `check_dasquin_login` is true, and `getSnsID` names the account. Else the game asks to sign in once more
    /// after a second.
    virtual void afterLogin() {}
    /// The game asks him to sign in again at once. Report it when he wants to try again, not before.
    virtual void loginFailed() {}
    /// The game forgets the account, and begins anew.
    virtual void afterLogout() {}

    // ---- Prices
    /// Answers `IAP_On` at once, also when the store can't be reached: nothing can be bought before. The prices may
    /// follow later.
    virtual void initIapPrice() {}
    /// Comes once for each product: "qdrv_gold_0" to "qdrv_gold_24", without 11 and 12. The price is what the player
    /// reads, with its currency.
    virtual void setIapPrice(const std::string& /*product*/, const std::string& /*price*/) {}

    // ---- Purchases: exactly one of these answers `dasquin_StartPurchase`

    /// A product is paid. The game server gets all five texts; an order without a number is called "aaaa". The key is
    /// the one that `dasquin_StartPurchase` gave, and is kept with the purchase.
    /// This also reports what the store hands over at any other time, as often as it does: the game sends that on when
    /// the player is in his village. A receipt comes only while the account that has paid is signed in, or else another
    /// one may get the goods.
    virtual void reqIapAuth(const std::string& /*key*/, const std::string& /*receipt*/,
                            const std::string& /*signature*/, const std::string& /*product*/,
                            const std::string& /*order*/) {}
    static constexpr int32_t cancelled = 0;
    /// Nothing was bought, when the step is `cancelled`. Other steps mean nothing.
    virtual void payProduct(int32_t /*step*/) {}
    /// The store has failed, and the game says so.
    virtual void iapFail() {}
    /// The purchase waits for something. The game says that it is looked into at the next start.
    virtual void remainPopup() {}
    /// The same, and the game ends.
    virtual void iapError() {}
    /// Like `reqIapAuth`, from the stores 2 and 3 of `getIapType`. Without a product, nothing was bought. From store 3
    /// the receipt comes just before, through `setReceiptData`.
    virtual void afterBuy(const std::string& /*product*/, const std::string& /*appId*/, const std::string& /*signData*/,
                          const std::string& /*transaction*/) {}
    /// Only for a publisher's own store, of whose payments the game server hears by itself: a product is paid. Such a
    /// purchase begins with a `storeSetting`; see JavaReports.cpp.
    virtual void afterDasQuinIAPBuy() {}

    // ---- Everything else
    /// "shop_event" opens the shop's offers, which `adbrix_showPopup` may tell of.
    virtual void setPopupAction(const std::string& /*action*/) {}
    /// The player has given the permission that `getPermissionOK` lacked.
    virtual void startIntro() {}
    /// He has refused it: the game says that it needs it, and ends.
    virtual void permissionAlert() {}
    /// The answer to a request of Classes/app/CPlatformMessageSender.h.
    virtual void sendDeviceMessage(const std::string& /*message*/) {}

    // ---- Other editions
    virtual void afterDasQuinLogin() {}
    virtual void afterUCLogin() {}
    virtual void setReceiptData(const std::string& /*receipt*/) {}
    virtual void afterUCIAPBuy() {}
    virtual void closeNoticePopup() {}
    virtual void reconnectNetwork(int32_t /*reason*/) {}

    static ActivityReports& current();
    /// Engine thread only. None lets the reports end in nothing.
    static void use(std::unique_ptr<ActivityReports> reports);

    /// The store's public key. The activity wants it at once and on any thread, so it is left here beforehand.
    static void setKey(std::string key);
    static std::string getKey();
};
