/*
 * Lists the mails of the game state, with a counter above the rows and a note when there are none.
 * The table keeps no copy of the list: the MailBox::changed event leads to refresh, which sets the
 * new number of rows, and cellAt then reads the mail for a row from game().postList. The button of
 * a row hands its mail on to MailBox::getPostContents, for gold after a check of the storage.
 */
#include "Classes/social/mail/CPostTableView.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/social/mail/MailReceipts.h"
#include "Classes/social/mail/MailRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Events.h"

namespace {

constexpr int capacity = 200;
constexpr Size rowSize{718, 140};
constexpr Color4 brown{70, 39, 13};

// Mails with cashFlag get a fixed text instead of a remaining time. For the others the hours are
// split into days and hours: 53 hours are written as 2 and 5.
std::string timeLimitOf(const CPostData& mail) {
    if (mail.cashFlag) return localizable("CPostTableView_008");
    int hours = MailBox::hoursLeft(mail, game().GetGameTime());
    return formatted(localizable("CPostTableView_000"), hours / 24, hours % 24);
}

void drawInfo(Node* row, const CPostData& mail) {
    Node* info = drawPanel(row, "ui_post_infobox.png", {164, 50, 1, 1}, {558, 108}, {14, 76});
    info->setAnchor(Anchor::left);
    auto icon = CRewardIconNode::createWithRewardInfo(mail.giftType, mail.subType, mail.itemId, mail.subType,
                                                      CRewardIconNode::Badge::Shown);
    drawSprite(info, icon, {.x = 72});
    if (icon->showsAmount())
        _putStrShadow(info, 135, 92, Utility::CStringFormatter::getCommaString(mail.value),
                      {.size = 25, .outline = brown, .kerning = 2, .align = Align::Right});

    auto write = [info](float y, std::string_view text, int size, Color4 color) {
        return _putTextScale(info, 154, y, text, {.size = size, .color = color, .align = Align::Left}, 400);
    };
    // The label is written at 0 first because its position depends on its own height. In the panel
    // of 108, a label 24 high gets 108 - 7 - 12 = 89, which keeps 7 free above it.
    Label* limit = write(0, timeLimitOf(mail), 20, {150, 92, 36});
    limit->setPosition(154, info->height() - 7 - limit->height() / 2);
    write(45, mail.title, 25, brown);
    write(20, mail.message, 20, {91, 60, 34});
}

// Gold alone may exceed what the player can store, so it goes through checkAddOverResource, which
// gets the actual receiving as a callback. The callback holds a reference of its own, so the mail
// lives on even if it leaves the list meanwhile.
void didTouchReceiveButton(const RefPtr<CPostData>& mail, Node* button) {
    if (mail->giftType != MAIL_GIFT_TYPE::Gold) return MailBox::getPostContents(mail);
    game().checkAddOverResource(RESOURCE_TYPE::Gold, mail->value, {&game(), [mail] { MailBox::getPostContents(mail); }},
                                button);
}

}  // namespace

RefPtr<CPostTableView> CPostTableView::create() { return makeWith<CPostTableView>(&CPostTableView::init); }

CPostTableView::CPostTableView() = default;
CPostTableView::~CPostTableView() = default;

bool CPostTableView::init() {
    count_ = _putStr(this, 739, 476, "", {.size = 22, .color = brown, .align = Align::Right});
    emptyNote_ = PopupParts::drawEmptyNote(this, {364, 231}, "EmptyList_Mail");
    setTableView({728, 450}, {6, 4}, rowSize, 0, 1, ScrollDirection::Vertical);
    Events::listen(MailBox::changed, {this, &CPostTableView::refresh});
    // Mails may have been there before the listener was, so the first fill is done by hand. It
    // uses the counter, the note and the table, which all have to exist by now.
    refresh();
    return true;
}

void CPostTableView::refresh() {
    // If expired mails were dropped, this pass ends without drawing. The event comes back to this
    // method through the listener, and the pass that finds nothing more to drop does the drawing.
    if (MailBox::dropExpired(game().postList, game().GetGameTime())) return Events::send(MailBox::changed);
    int count = static_cast<int>(game().postList.size());
    // Has to be read before setMaxSell changes the number. A table that had no rows starts at the
    // top, one that had some keeps its place.
    bool wasEmpty = numberOfCells(tableView()) == 0;
    setMaxSell(count);
    tableView()->reload(wasEmpty ? TableView::Scroll::ToStart : TableView::Scroll::Stay);
    emptyNote_->setVisible(count == 0);
    count_->setText(formatted("%d/%d", count, capacity));
}

RefPtr<TableCell> CPostTableView::cellAt(TableView*, int index) {
    // The list is read live and may have become shorter than the row count set at the last
    // refresh.
    if (index >= std::ssize(game().postList)) return nullptr;
    RefPtr<CPostData> mail = game().postList[index];
    auto cell = TableCell::create(rowSize);
    Node* row = drawPanel(cell, "ui_popview_userbox.png", {}, rowSize, rowSize.middle());
    drawInfo(row, *mail);
    // The button captures the mail and not the index, so it receives the mail drawn in this row
    // even when the list has shifted since.
    SetButton(row, {"ui_pop_list_btn01.png", "ui_txt_btn_get.png"},
              {this, [mail](Node* self) { didTouchReceiveButton(mail, self); }},
              {.name = formatted("ReceiveButton%d", mail->mailKey), .x = rowSize.width - 76, .y = 76, .z = frontZ});
    return cell;
}
