#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <string_view>

namespace Utility {

/// Asks the device for what it does outside the game: notifications, vibration. The activity has a static method for
/// each request, of the same name, which takes the payload as its one text. A missing one is left out. Only the latest
/// request hears an answer.
class CPlatformMessageSender {
public:
    using Reply = Callback<void(const std::string& answer)>;

    static CPlatformMessageSender* getInstance();

    void requestVibrate(std::string_view payload = "", Reply reply = {});

    // ---- Notifications while the game is away: see LocalNotifications.h

    /// As JSON: `[["id", "title", "message", "seconds from now"], ...]`. It replaces one with the same id.
    void requestAddBannerNotificationList(std::string_view notifications, Reply reply = {});
    /// `["id", ...]`
    void requestRemoveBannerNotificationList(std::string_view ids, Reply reply = {});
    /// The id alone.
    void requestRemoveBannerNotification(std::string_view id, Reply reply = {});

    // ---- Nothing asks for these

    void requestAddBannerNotification(std::string_view notification, Reply reply = {});
    void requestDeviceInformation(std::string_view payload = "", Reply reply = {});
    void requestVibrateEnable(std::string_view payload = "", Reply reply = {});

    /// Where the activity's answer goes.
    const Reply& getMessageCallback() const { return reply_; }

private:
    void send(std::string_view name, std::string_view payload, Reply reply);

    Reply reply_;
};

}  // namespace Utility
