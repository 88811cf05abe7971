/*
 * Asks the player before logging out or giving an account up, and acts from the OK callbacks of
 * the alerts. Logging out takes one question. Giving up takes two: the first alert holds an entry
 * box, and the right word in it opens the second, whose OK sends the request to the server.
 */
#include "Classes/Components/Popup/settings/Farewells.h"

#include "Classes/Components/Popup/settings/SettingsLooks.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Settings.h"
#include "engine/ui/EditBox.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

namespace {

// Returns the alert so that the caller can add its OK callback, without which a yes would do none
// of the work here.
CAlertPopupLayer* ask(EAlertType type, std::string_view titleKey, std::string_view messageKey) {
    game().PlayEffect(Effect::Button);
    CAlertPopupLayer* alert = CAlertPopupLayer::show(type, localizable(messageKey));
    alert->setTitle(localizable(titleKey));
    return alert;
}

void signOut() {
    SnsLoginLayer::getLoginState() ? SnsLoginLayer::logout() : SnsLoginLayer::restartGame();
    // These settings are written whichever of the two ways was taken above.
    for (const char* key : {"isGuestMode", "isGuestModePopup", "isFirstLoginCheck"}) Settings::set(key, false);
    Settings::set("isNeedLoginSelector", true);
    Settings::set("KM_KA_ID", "");
    Settings::flush();
}

void authout() {
    ask(EAlertType::Question, "kelMorPopViewLayer_144", "kelMorPopViewLayer_143")->setOKCallback([] {
        CWebClient::ask()->AuthLeave();
    });
}

}  // namespace

void Farewells::logout() {
    ask(EAlertType::Quit, "kelMorPopViewLayer_139", "kelMorPopViewLayer_138")->setOKCallback(&signOut);
}

void Farewells::check_authout() {
    CAlertPopupLayer* alert = ask(EAlertType::Question, "kelMorPopViewLayer_141", "kelMorPopViewLayer_140");
    alert->moveMessagePosition({0, 55});
    alert->setMessageOpacity(150);

    constexpr Size boxSize{400, 60};
    RefPtr<EditBox> word =
        SettingsLooks::createEntryBox(boxSize, drawPanel(nullptr, "ui_main_gage_bg.png", {}, boxSize, {}));
    drawSprite(alert, word, {.name = "LeaveWordBox", .z = 10'000});
    // The text must equal the localized word exactly; otherwise OK does not lead to the second
    // question.
    alert->setOKCallback({word, [box = word.get()] {
                              if (box->text() == localizable("kelMorPopViewLayer_044")) authout();
                          }});
}
