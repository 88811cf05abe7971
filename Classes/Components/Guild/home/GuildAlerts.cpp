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
    return showOnOffice(EAlertType::Notice, CLocalizable::localizable(messageKey));
}

CAlertPopupLayer* askOnOffice(std::string_view message, Callback<void()> onOK) {
    CAlertPopupLayer* alert = showOnOffice(EAlertType::Question, message);
    alert->setOKCallback(std::move(onOK));
    return alert;
}

RichText* addLargeMessage(CAlertPopupLayer* alert, std::string_view markup) {
    Vec2 place = alert->getMessageText()->position();
    RichText* words = _putStrRich(alert, place.x, place.y, markup, {.size = 36, .color = messageColor}, {710, 230}, 10);
    words->setAlign(Align::Center, AlignV::Center);
    words->layOut();
    return words;
}

}  // namespace GuildLayer
