#include "Classes/office/rankings/Rankings.h"

#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <cmath>

namespace PVPLayer {

double percentOf(const Standing& standing) {
    double leftOut = standing.percentOffset, counted = standing.rankedTotal - leftOut;
    return counted == 0 ? NAN : (standing.rank - leftOut) / counted * 100;
}

Utility::CAlertPopupLayer* showOfficeAlert(Utility::EAlertType type, std::string_view messageKey, int z) {
    auto alert = Utility::CAlertPopupLayer::create(type);
    alert->setMessage(localizable(messageKey));
    Office::office().addChild(alert, z);
    return alert;
}

}  // namespace PVPLayer
