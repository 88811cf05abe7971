#include "Classes/Components/Guild/home/GuildAlerts.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

static CAlertPopupLayer* showOnOffice(EAlertType type, std::string_view message) {
    RefPtr<CAlertPopupLayer> alert = CAlertPopupLayer::create(type);
    alert->setMessage(message);
    Office::office().addChild(alert, OfficeZ::Alert);
    return alert;
}

CAlertPopupLayer* tellOnOffice(std::string_view messageKey) {
    return showOnOffice(EAlertType::Notice, localizable(messageKey));
}

CAlertPopupLayer* askOnOffice(std::string_view message, Callback<void()> onOK) {
    CAlertPopupLayer* alert = showOnOffice(EAlertType::Question, message);
    alert->setOKCallback(std::move(onOK));
    return alert;
}

RichText* putMessage(Node* popup, Vec2 place, std::string_view markup, int fontSize, Size area) {
    constexpr int aboveLayouts = 10;
    RichText* words = _putStrRich(popup, place.x, place.y, markup, {.size = fontSize, .color = messageColor},
                                  {area.width, area.height}, aboveLayouts);
    words->setAlign(Align::Center, AlignV::Center);
    words->layOut();
    return words;
}

RichText* addLargeMessage(CAlertPopupLayer* alert, std::string_view markup) {
    return putMessage(alert, alert->getMessageText()->position(), markup, 36, {710, 230});
}

}  // namespace GuildLayer
