/*
 * Passes requests to the activity by name and keeps the reply of the latest one.
 */
#include "Classes/app/CPlatformMessageSender.h"

#include "Classes/common/Singleton.h"
#include "device/Activity.h"

#include <utility>

namespace Utility {

CPlatformMessageSender* CPlatformMessageSender::getInstance() { return Singleton<CPlatformMessageSender>::get(); }

void CPlatformMessageSender::send(std::string_view name, std::string_view payload, Reply reply) {
    // Stored before the message goes out, so that a quick answer finds it. A request without a
    // reply overwrites the previous one as well.
    reply_ = std::move(reply);
    Activity::current().sendMessage(name, payload);
}

// The activity's methods have the names of the requests.
#define REQUEST(name) \
    void CPlatformMessageSender::name(std::string_view payload, Reply reply) { send(#name, payload, std::move(reply)); }

// Defines the method and sends the text "requestDeviceInformation", so renaming one here renames
// the message too.
REQUEST(requestDeviceInformation)
REQUEST(requestVibrate)
REQUEST(requestVibrateEnable)
REQUEST(requestAddBannerNotification)
REQUEST(requestAddBannerNotificationList)
REQUEST(requestRemoveBannerNotification)
REQUEST(requestRemoveBannerNotificationList)

#undef REQUEST

}  // namespace Utility
