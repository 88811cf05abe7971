/*
 * Shows the summary after all wealth mails have been received: one row for each of gold, cash,
 * acting points and guild coins, and an OK button. The amounts are only read here, to write the
 * labels; booking them is the caller's business, so closing the popup changes nothing in the
 * player's holdings.
 */
#include "Classes/social/mail/BatchWealthPostPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/social/mail/MailRules.h"
#include "engine/draw/Sprite.h"

namespace {

using MailBox::Wealth;

// The member pointer names the field of Wealth that a row prints, so one loop can draw all the
// rows.
struct WealthRow {
    int64_t Wealth::*amount;
    std::string_view icon;
    float scale;
};
constexpr WealthRow rows[] = {
    {&Wealth::gold, "ui_post_item04.png", 0.6f},
    {&Wealth::cash, "ui_post_item05.png", 0.6f},
    {&Wealth::actingPoints, "05_main_post_item06.png", 0.65f},
    {&Wealth::guildCoins, "Images/GuildLayer/GuildMercLayer/09_a_guildcoin_small.png", 1},
};
// Four rows leave five equal gaps: (283 - 4 * 59) / 5 = 9.4. The 4 is the length of the table
// above, so another row needs a change here too.
constexpr float boxHeight = 283, rowHeight = 59, gap = (boxHeight - 4 * rowHeight) / 5;

void drawRows(Node* box, const Wealth& gains) {
    // Rows go from the top down by their centres: the first at 283 - 9.4 - 29.5 = 244.1, each next
    // one 68.4 lower, the last at 38.9, which leaves 9.4 below it. An amount of 0 gets its row as
    // well.
    for (float y = boxHeight - gap - rowHeight / 2; const WealthRow& row : rows) {
        Node* plate = drawPanel(box, "05_main_post_all_popup.png", {200, 30, 2, 2}, {686, 0}, {box->width() / 2, y});
        drawSprite(plate, row.icon, {.x = 94, .scale = row.scale});
        _putStr(plate, 437, center, Utility::CStringFormatter::getCommaString(gains.*row.amount),
                {.size = 26, .color = {241, 219, 196}});
        y -= gap + rowHeight;
    }
}

}  // namespace

RefPtr<BatchWealthPostPopupLayer> BatchWealthPostPopupLayer::createWithWealth(const Wealth& gains) {
    return makeWith<BatchWealthPostPopupLayer>(&BatchWealthPostPopupLayer::initWithWealth, gains);
}

bool BatchWealthPostPopupLayer::initWithWealth(const Wealth& gains) {
    if (!initWithSize({772, 524}, "", localizable("BatchWealthPostPopupLayer_001"), CloseButton::No)) return false;
    // The guild's sheet stays: the rows of the mail box take pictures from it too.
    loadSheets({"UI_Friend.plist", "UI_Common_RewardListView.plist"});
    addPlistCache("GuildLayer_Texture_01.plist");

    Node* box = frameNode();
    // The rows are laid out from boxHeight and centred on the box's width, so the frame takes this
    // height before drawRows runs.
    box->setContentSize({box->width(), boxHeight});
    box->setPosition(box->position() - Vec2{0, 15});
    message()->setPosition(message()->position() + Vec2{0, 15});
    drawRows(box, gains);
    SetButton(panel(), {"ui_buy_btn02.png", "ui_confirmation_text.png"},
              {this, &BatchWealthPostPopupLayer::didTouchOKButton},
              {.name = "OKButton", .y = 58, .z = frontZ, .press = Press::Grow});
    setName("PostboxAllPopup");
    return true;
}

void BatchWealthPostPopupLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    close();
}
