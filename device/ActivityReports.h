#pragma once

#include <cstdint>
#include <memory>
#include <string>

/// What the activity reports back: sign-ins, prices, purchases, permissions. The game derives from this and hands its
/// object over once. Whatever thread the activity reports from, the functions run on the engine thread, at the start
/// of a frame and in the order of the reports.
class ActivityReports {
public:
    virtual ~ActivityReports() = default;

    // ---- Sign-in
    virtual void afterLogin() {}
    virtual void loginFailed() {}
    virtual void afterLogout() {}
    virtual void afterDasQuinLogin() {}
    virtual void afterUCLogin() {}

    // ---- Store
    virtual void initIapPrice() {}
    virtual void setIapPrice(const std::string& /*product*/, const std::string& /*price*/) {}
    virtual void reqIapAuth(const std::string&, const std::string&, const std::string&, const std::string&,
                            const std::string&) {}
    virtual void setReceiptData(const std::string& /*receipt*/) {}
    /// The first text is empty when the player has cancelled.
    virtual void afterBuy(const std::string&, const std::string&, const std::string&, const std::string&) {}
    static constexpr int32_t cancelled = 0;  // as a step
    virtual void payProduct(int32_t /*step*/) {}
    virtual void afterDasQuinIAPBuy() {}
    virtual void afterUCIAPBuy() {}
    virtual void iapError() {}
    virtual void remainPopup() {}
    virtual void iapFail() {}

    // ---- Everything else
    virtual void closeNoticePopup() {}
    virtual void setPopupAction(const std::string& /*action*/) {}
    virtual void permissionAlert() {}
    virtual void startIntro() {}
    virtual void reconnectNetwork(int32_t /*reason*/) {}
    /// The answer to a message of `Activity::sendMessage`.
    virtual void sendDeviceMessage(const std::string& /*message*/) {}

    static ActivityReports& current();
    /// Engine thread only. None lets the reports end in nothing.
    static void use(std::unique_ptr<ActivityReports> reports);

    /// The store's public key. The activity wants it at once and on any thread, so it is left here beforehand.
    static void setKey(std::string key);
    static std::string getKey();
};
