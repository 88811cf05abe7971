/*
 * Declares the game's answers to reports about sign-in, store and device. The class has no fields,
 * so whatever must outlast a report goes into the settings, the web client, the game's data or the
 * receipt queue.
 */
#pragma once

#include "device/ActivityReports.h"

/// What the game does when the activity around it reports something.
class GameReports : public ActivityReports {
public:
    void afterLogin() override;
    void loginFailed() override;
    void afterLogout() override;

    void initIapPrice() override;
    void setIapPrice(const std::string& product, const std::string& price) override;
    void reqIapAuth(const std::string& key, const std::string& message, const std::string& signature,
                    const std::string& product, const std::string& order) override;
    // For the "cc" store this must come before the `afterBuy` of the same purchase, which reads
    // the receipt.
    void setReceiptData(const std::string& receipt) override;
    // An empty product means that the purchase was cancelled.
    void afterBuy(const std::string& product, const std::string& appId, const std::string& signData,
                  const std::string& transaction) override;
    // Reacts to `cancelled` alone.
    void payProduct(int32_t step) override;
    void afterDasQuinIAPBuy() override;
    void iapError() override;
    void remainPopup() override;
    void iapFail() override;

    void closeNoticePopup() override;
    void setPopupAction(const std::string& action) override;
    void permissionAlert() override;
    void startIntro() override;
    void reconnectNetwork(int32_t reason) override;
    void sendDeviceMessage(const std::string& message) override;
};
