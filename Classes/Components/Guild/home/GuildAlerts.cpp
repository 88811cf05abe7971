/*
 * Puts marked-up text on a popup, centred both ways in a given area and above the popup's layout.
 * `addLargeMessage` takes its place from the alert's own message.
 */
#include "Classes/Components/Guild/home/GuildAlerts.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

RichText* putMessage(Node* popup, Vec2 place, std::string_view markup, int fontSize, Size area) {
    constexpr int aboveLayouts = 10;
    RichText* words = _putStrRich(popup, place.x, place.y, markup, {.size = fontSize, .color = messageColor},
                                  {area.width, area.height}, aboveLayouts);
    words->setAlign(Align::Center, AlignV::Center);
    // Laid out after the alignment is set, so that the caller gets finished text.
    words->layOut();
    return words;
}

RichText* addLargeMessage(Utility::CAlertPopupLayer* alert, std::string_view markup) {
    return putMessage(alert, alert->getMessageText()->position(), markup, 36, {710, 230});
}

}  // namespace GuildLayer
