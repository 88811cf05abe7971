#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <string_view>

namespace Utility {

/// Asks the device for what it does outside the game: notifications, vibration. What each request takes as its payload
/// is agreed with the activity. Only the latest request hears an answer.
class CPlatformMessageSender {
public:
    using Reply = Callback<void(const std::string& answer)>;

    static CPlatformMessageSender* getInstance();

    void requestDeviceInformation(std::string_view payload = "", Reply reply = {});
    void requestVibrate(std::string_view payload = "", Reply reply = {});
    void requestVibrateEnable(std::string_view payload = "", Reply reply = {});

    // ---- Notifications while the game is away: see LocalNotifications.h
    void requestAddBannerNotification(std::string_view notification, Reply reply = {});
    void requestAddBannerNotificationList(std::string_view notifications, Reply reply = {});
    void requestRemoveBannerNotification(std::string_view id, Reply reply = {});
    void requestRemoveBannerNotificationList(std::string_view ids, Reply reply = {});

    /// Where the activity's answer goes.
    const Reply& getMessageCallback() const { return reply_; }

private:
    void send(std::string_view name, std::string_view payload, Reply reply);

    Reply reply_;
};

}  // namespace Utility
