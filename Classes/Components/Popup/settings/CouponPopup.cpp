/*
 * Builds the pop-up in which a coupon's number is entered and sends that number to the server.
 * Text is stripped to ASCII letters and digits when the entry box reports a change, and the length
 * is checked only on sending. A number that passes is brought into its canonical form and handed
 * to the server client, and the pop-up closes without waiting for the reply. The reply goes to a
 * free function, so it needs nothing of the closed pop-up.
 */
#include "Classes/Components/Popup/settings/CouponPopup.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "device/ActivityCalls.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/ui/EditBox.h"

using namespace SettingsLooks;

namespace {

constexpr size_t shortestNumber = 5;
constexpr size_t fullNumber = 16;
constexpr size_t groupLength = 4;

bool isSmallLetter(char sign) { return sign >= 'a' && sign <= 'z'; }

void keepLettersAndDigits(EditBox* box) {
    std::string text = box->text();
    std::erase_if(text, [](char sign) {
        return !isSmallLetter(sign) && !(sign >= 'A' && sign <= 'Z') && !(sign >= '0' && sign <= '9');
    });
    box->setText(text);
}

void drawIconButton(Node* layer, std::string_view name, std::string_view picture, std::string_view icon, int y,
                    MenuItem::Function function) {
    constexpr int x = 889;
    // The scale is set on the button alone: the icon is its sibling, not its child, and keeps its
    // full size.
    SetButton(layer, picture, std::move(function), {.name = name, .x = x, .y = y, .z = frontZ})->setScale(0.75f);
    drawSprite(layer, icon, {.x = x, .y = y, .z = frontZ});
}

/// The server client says how it went.
void didRedeem(int result) {
    // Result 0 asks for the mail list again, since the coupon's worth arrives there. Another
    // result leads to nothing here.
    if (result == 0) Director::runLater([] { CWebClient::ask()->GetPostList(); });
}

}  // namespace

void CouponPopup::showCouponPopup(Node* host) {
    constexpr const char* name = "couponPop";
    // The fixed name lets a second call find the pop-up of the first under the same host and close
    // it.
    if (auto* before = host->child<Popup>(name)) before->close();
    RefPtr<CouponPopup> popup = makeWith<CouponPopup>(&CouponPopup::init);
    popup->setName(name);
    popup->show(host, popupZ, BackCode::Coupon);
}

CouponPopup::CouponPopup() = default;
CouponPopup::~CouponPopup() = default;

bool CouponPopup::init() {
    if (!initWithDim(0)) return false;
    // Comes before the other drawing, because drawFrame removes all children.
    Node* layer = drawFrame("kelMorPopViewLayer_146");
    drawBox(layer, {730, 316}, {MidX, 494});

    constexpr Size entrySize{481, 60};
    entry_ = createEntryBox(entrySize, createField(entrySize));
    entry_->setMaxLength(20);
    entry_->setPlaceholder(localizable("kelMorPopViewLayer_147"), "NotoSansCJKsc-Bold.otf", 25, {166, 166, 166});
    entry_->changed = &keepLettersAndDigits;
    drawSprite(layer, entry_, {.name = "CouponBox", .x = 568, .y = 431});
    drawIconButton(layer, "SendCouponButton", "ui_btn_common_pop_bg04.png", "ui_enter.png", 431,
                   {this, &CouponPopup::sendCouponNumber});

    _putStr(layer, 800, 356, localizable("kelMorPopViewLayer_148"), Style::onPaper.sized(30).aligned(Align::Right));
    drawIconButton(layer, "PasteButton", "ui_btn_common_pop_bg03.png", "ui_paste.png", 356,
                   {this, &CouponPopup::pasteCouponNumber});

    constexpr TextStyle note{.size = 20, .color = {160, 40, 31}, .align = Align::Left};
    _putStr(layer, 298, 275, localizable("kelMorPopViewLayer_149"), note);
    _putStr(layer, 298, 245, localizable("kelMorPopViewLayer_150"), note);
    _putStr(layer, 298, 215, localizable("kelMorPopViewLayer_151"), note);
    return true;
}

void CouponPopup::pasteCouponNumber() { entry_->setText(getClipBoard()); }

void CouponPopup::sendCouponNumber() {
    const std::string& number = entry_->text();
    // Fewer than 5 signs are ignored without a word and 17 or more bring a notice; the pop-up
    // stays open in both cases.
    if (number.size() < shortestNumber) return;
    if (number.size() > fullNumber) return notice("kelMorPopViewLayer_154");
    CWebClient::ask(CWebClient::getInstance(), &didRedeem)->sendCouponNumber(canonical(number));
    close();
}

std::string CouponPopup::canonical(std::string_view number) {
    if (number.size() != fullNumber) return std::string(number);
    std::string groups;
    // A dash goes before places 4, 8 and 12: "abcd1234efgh5678" becomes "ABCD-1234-EFGH-5678".
    for (size_t at = 0; at < fullNumber; ++at) {
        if (at > 0 && at % groupLength == 0) groups += '-';
        groups += isSmallLetter(number[at]) ? static_cast<char>(number[at] - 'a' + 'A') : number[at];
    }
    return groups;
}
