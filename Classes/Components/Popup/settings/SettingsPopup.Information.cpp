/*
 * Draws the information page of the settings: an upper box with the client's version, the player's
 * ID and the account buttons, and a lower one with links. Which links appear depends on the
 * channel, the language and whether coupons are allowed. The account link and coupon pop-ups are
 * opened on the parent of the settings, so they lie beside the settings and not inside them. The
 * credits take another way and close the settings first.
 */
#include "Classes/Components/Popup/settings/SettingsPopup.h"
#include "Classes/Components/Popup/settings/AccountLinkPopup.h"
#include "Classes/Components/Popup/settings/CouponPopup.h"
#include "Classes/Components/Popup/settings/CreditLayer.h"
#include "Classes/Components/Popup/settings/Farewells.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/intro/AgreedPopupLayer.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Http.h"
#include "engine/services/Settings.h"

using namespace SettingsLooks;

namespace {

constexpr float boxWidth = 730;
// The middles of the outer button columns, 128 and 602. With the middle column at 365 they stand
// 237 apart.
constexpr float left = 128, right = boxWidth - 128;

bool isKorean() { return CLocalizable::getInstance()->language() == Language::Korean; }

/// Publishers name themselves and help their players in their own ways.
bool isPublishersEdition() {
    const int channel = CWebClient::getInstance()->getPlatformType();
    return channel == Channel::Cc || channel == Channel::DasQuin || channel == Channel::Uc ||
           channel == Channel::Sdk360;
}

void drawFact(Node* box, float top, std::string_view labelKey, std::string_view value) {
    constexpr Size size{462, 59};
    // The plate hangs from its middle, so half its width is added: 14 + 231 = 245 puts its left
    // edge 14 inside the box.
    Node* row = drawPlate(box, size, {14 + size.width / 2, top});
    const TextStyle label = Style::onPaper.aligned(Align::Left).sized(isKorean() ? 24 : 25);
    _putTextScale(row, 16, center, localizable(labelKey), label, isKorean() ? 0 : 120);
    // The value may take 300 and so begins at 146 at the earliest. A label outside Korean has 120
    // from 16 on and ends by 136, which keeps the two apart.
    _putTextScale(row, size.width - 16, center, value, Style::onPaper.aligned(Align::Right), 300);
}

void drawLink(Node* box, std::string_view name, std::string_view captionKey, Vec2 place, MenuItem::Function function,
              std::string_view picture = "ui_option_btn.png") {
    drawButton(box, picture, captionKey, 26, std::move(function), {.name = name, .x = place.x, .y = place.y});
}

void showTerms() {
    auto terms = AgreedPopupLayer::createWithViewType(AgreedPopupLayer::ViewType::Read);
    terms->show(BackCode::Agreement);
    terms->setName("agreement");
}

}  // namespace

void SettingsPopup::drawInformation() {
    const CWebClient& client = *CWebClient::getInstance();
    // Both boxes are centred here and equally wide, so the column places hold for either.
    const float middle = content_->width() / 2;

    Node* about = drawBox(content_, {boxWidth, 200}, {middle, 377});
    _putStrShadow(
        about, 14, 168, localizable("kelMorPopViewLayer_031"),
        {.size = 30, .color = ink, .outline = {196, 171, 118}, .outlineWidth = 4, .kerning = 8, .align = Align::Left});
    drawFact(about, 139, "kelMorPopViewLayer_032", client.clientVersion);
    drawFact(about, 73, "kelMorPopViewLayer_033", client.m_KakaoID);
    drawLink(about, "AccountLinkButton", "kelMorPopViewLayer_038", {right, 162},
             {this, [this] { AccountLinkPopup::initInterLock(parent()); }});
    drawLink(about, "LogoutButton", "kelMorPopViewLayer_139", {right, 100}, &Farewells::logout);
    drawLink(about, "LeaveGameButton", "kelMorPopViewLayer_141", {right, 38}, &Farewells::check_authout);

    drawLinks(drawBox(content_, {boxWidth, 157}, {middle, 169}));
}

void SettingsPopup::drawLinks(Node* box) {
    // Each button has a fixed place in a grid of two rows and three columns. One that is left out
    // leaves its place empty and the others do not move up; the lower middle is not used.
    constexpr float upper = 111, lower = 44;
    if (!isPublishersEdition()) {
        drawLink(box, "CreditsButton", "kelMorPopViewLayer_039", {left, upper}, {this, &SettingsPopup::showCredit});
        drawLink(box, "CustomerCenterButton", "kelMorPopViewLayer_040", {boxWidth / 2, upper}, &openCustomerCenter);
    }
    if (isKorean()) {
        drawLink(box, "TermsButton", "kelMorPopViewLayer_041", {right, upper}, &showTerms);
        drawLink(box, "CommunityButton", "kelMorPopViewLayer_042", {left, lower}, &openOfficialCafe);
    }
    if (game().couponAllowed)
        drawLink(box, "CouponButton", "kelMorPopViewLayer_043", {right, lower},
                 {this, [this] { CouponPopup::showCouponPopup(parent()); }}, "ui_option_btn2.png");
}

void SettingsPopup::showCredit() {
    // The credits go to the running scene and not to this pop-up's parent, so nothing after the
    // closing touches a member.
    close();
    Director::runningScene()->addChild(CreditLayer::create(), popupZ, "CreditLayer");
}

void SettingsPopup::openCustomerCenter() {
    // The deployment's text holds line breaks as a backslash and an n, and a mail body wants CR
    // LF. The replacement must come before the encoding, which would change the backslash: "a\nb"
    // ends up as "a%0D%0Ab".
    const std::string form = StringReplace(Deployment::text("supportForm"), "\\n", "\r\n");
    openOutside(formatted("mailto:%s?&subject=&body=%s", Deployment::text("supportMail"), percentEncoded(form)));
}

void SettingsPopup::openOfficialCafe() { openOutside(Deployment::text("communityLink")); }
void SettingsPopup::openFacebook() { openOutside(Deployment::text("socialLink")); }
