/*
 * Lays out the mail box popup and ties it to CPopViewLayer, whose initPost and closePost open and
 * close it. The rows and their updates are the business of CPostTableView; the popup adds the
 * frame, a hint text and the button for receiving all wealth.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/social/mail/CPostTableView.h"
#include "Classes/social/mail/MailReceipts.h"
#include "engine/draw/Sprite.h"

namespace {

/// The mail box: the list, and below it the button that receives all wealth.
class MailPopup : public VillagePopup {
public:
    MailPopup() : VillagePopup({.code = BackCode::Mail, .view = "POST"}) {}

private:
    void build() override;
};

void MailPopup::build() {
    loadSheets({"UI_Common_RewardListView.plist", "UI_Friend.plist"});
    Node* panel = drawFrame(796, 621, localizable("ChatManager_009"));
    // The title belongs to the frame, beside the panel, and is reached through the panel's parent
    // by tags. Without a plate or a title the outline is simply left out.
    Node* plate = panel->parent()->childByTag(PopupPart::Frame)->childByTag(PopupPart::Plate);
    if (auto* title = plate ? plate->child<Label>(PopupPart::Title) : nullptr) title->setOutline({61, 55, 32}, 2);

    Node* box = drawPanel(panel, "ui_list_scroll_box.png", {}, {728, 462}, {panel->width() / 2, panel->height() - 52});
    box->setAnchor(Anchor::top);
    box->addChild(CPostTableView::create());
    _putText(panel, 39, 64, localizable("kelMorPopViewLayer_058"),
             {.size = 20, .color = {107, 40, 8}, .align = Align::Left}, {.width = 450});
    // A free function is enough here, since the batch works on the game state and needs nothing
    // from this popup.
    SetButton(panel, {"ui_post_btn_all.png", "05_main_post_all.png"}, &MailBox::getBatchWealthPostContents,
              {.name = "ReceiveAllButton", .x = panel->width() - 164, .y = 64, .z = frontZ});
}

}  // namespace

void CPopViewLayer::initPost() { open<MailPopup>(); }
void CPopViewLayer::closePost() { close<MailPopup>(); }
