/*
 * Shows the mercenaries in a scrolling list and the hired ones in three slots, and lets the player
 * move them between the two. drawAttackMercEmployment prepares the office's layers, copies the
 * present hires for a later cancel and builds the screen. Taps on a card and on a slot both end in
 * toggle, which changes the game's list of hires and redraws both sides from it. That list is thus
 * the only record of the choice, and units_ must share its objects, because a hire is recognised
 * by its pointer.
 */
#include "Classes/office/teams/MercenaryHire.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/TeamFrame.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

using namespace Office;

namespace {

// The unlocked units are the first two of the sorted list, at index 0 and 1; the limit of three
// applies to the hires.
constexpr int mostHired = 3, unlockedUnits = 2, mercenaryType = 4;
// Both team frames stand 30 lower while this screen is open. closeTeamScreen puts the player's own
// back to usualY.
constexpr float loweredFrameY = TeamFrame::usualY - 30;
// The card is 6 narrower than its cell, which leaves a gap between neighbours.
constexpr Size cellArea{164, 280}, cardArea{158, 280};
constexpr Color3 faceGrey{64, 64, 64};

constexpr TextStyle skillNameStyle{.size = 20, .color = {255, 197, 105}};
constexpr TextStyle skillTextStyle{.size = 16, .color = {232, 218, 190}, .align = Align::Left};
constexpr TextStyle lockStyle{.size = 20, .color = {255, 210, 155}};
constexpr TextStyle freeSlotStyle{.size = 28, .color = {90, 85, 73}, .outline = {45, 42, 43, 128}};

int crestId() { return getCrestRankToType(game().civil, 0); }
int crestCount() { return game().GetResource(crestId()); }
std::string crestPicture() { return tables().getResourceData(crestId())["img"].toText(); }

// The table holds a text key, not the text, so the value found there is looked up a second time.
std::string textOf(const CArmyData& unit, std::string_view key) {
    return localizable(tables().getArmyData(unit.armyId)[key].toText());
}

// Compares pointers, not army ids: another object for the same mercenary would count as not hired.
// drawList takes care that there is none.
bool isHired(const CArmyData* unit) {
    return std::ranges::count(game().hiredMercenaries, unit, &RefPtr<CArmyData>::get);
}

Sprite* drawFace(Node* parent, const CArmyData& unit, const Place& place) {
    Sprite* card = drawSprite(parent, "ui_card_bg_00.png", place);
    card->setColor(faceGrey);
    drawSprite(card, formatted("war_unit_Icon%02d.png", unit.armyId));
    return card;
}

// The anchor makes y the upper edge, so the box hangs down from it: the slots' box of 160 at 543
// reaches down to 383, and the crests' box of 48 at 605 ends at 557, above it.
Node* drawBox(Node* screen, float height, float y) {
    Node* box = drawPanel(screen, "ui_merc_box.png", {}, {354, height}, {214, y}, OfficeZ::Panel);
    box->setAnchor(Anchor::top);
    return box;
}

}  // namespace

// ---- The list

class CMercTableView : public CMyTableView {
public:
    explicit CMercTableView(MercenaryHire* screen) : screen_(screen) {}

    RefPtr<TableCell> cellAt(TableView*, int index) override {
        auto cell = TableCell::create(cellArea);
        // The list lies on the office's list layer, not on the screen, and may outlast it. The
        // cell then stays empty.
        if (screen_) draw_Item(cell, screen_->units_[index], index);
        return cell;
    }

    void cellTouched(TableView*, TableCell* cell) override {
        if (office().popup()) return;
        game().PlayEffect(Effect::Button);
        if (!screen_ || cell->index() >= unlockedUnits) return;
        const CArmyData* unit = screen_->units_[cell->index()];
        // A hired unit passes whatever the crests, so that it can be let go again. For the others
        // an equal number is enough: with 50 crests a cost of 50 passes, while 51 brings the
        // notice.
        if (isHired(unit) || crestCount() >= unit->mercenaryCost) return screen_->setMercEmploy(cell->index());
        notice("CMercTableView_000");
    }

private:
    void draw_Item(Node* cell, const RefPtr<CArmyData>& unit, int index) {
        Color3 tint = index % 2 == 0 ? Color3{189, 181, 149} : Color3{207, 201, 169};
        Node* card = drawPanel(cell, "ui_mercenary_list_bg.png", {}, cardArea, cellArea.middle());
        card->setName(formatted("Mercenary%d", index + 1));
        card->setColor(tint);
        float top = cardArea.height;
        _putTextScale(card, center, top - 24, textOf(*unit, "Sk_Name"), skillNameStyle, 114);
        drawFace(card, *unit, {.y = top - 94, .scale = 0.7f});
        drawCost(card, *unit, tint);

        Language language = CLocalizable::getInstance()->language();
        // In the other languages the text stands 15 higher, at 53 instead of 38 from the card's
        // lower edge.
        int lift = language == Language::Korean || language == Language::SimplifiedChinese ? 0 : 15;
        _putStrRect(card, 12, top - 242 + static_cast<float>(lift), textOf(*unit, "Sk_Contents"), skillTextStyle,
                    {124, 82});
        // The capture copies the RefPtr, so the unit lives as long as the button that shows it.
        auto showInfo = [unit] {
            game().PlayEffect(Effect::Button);
            MercenaryHire::openViewMercInfo(*unit);
        };
        SetButton(card, "ui_btn_merc_info.png", {this, showInfo},
                  {.name = formatted("MercenaryInfo%d", index + 1), .x = 138, .y = 21, .z = OfficeZ::Button});
        if (isHired(unit)) drawSelectBox(card);
        if (index >= unlockedUnits) drawLock(card);
    }

    // The number turns red when the crests fall short of this unit's cost, the same comparison
    // that cellTouched makes.
    static void drawCost(Node* card, const CArmyData& unit, Color3 tint) {
        Node* box = drawPanel(card, "ui_enchant_bg.png", {}, {104, 24}, {cardArea.width / 2, cardArea.height - 164});
        box->setColor(tint);
        _putStr(box, box->width() / 2 + 10, center, formatted("%d", unit.mercenaryCost),
                {.size = 16, .color = crestCount() < unit.mercenaryCost ? Color4{255, 0, 0} : white});
        drawSprite(box, crestPicture(), {.x = 10, .scale = 0.4f});
    }

    static void drawLock(Node* card) {
        Node* cover = drawPanel(card, "ui_mercenary_list_bg.png", {}, cardArea, cardArea.middle(), OfficeZ::Panel);
        cover->setColor({0, 0, 0});
        cover->setOpacity(192);
        drawSprite(cover, "ui_object_lock.png", {.y = cardArea.height / 2 + 20, .z = 10});
        _putStrRect(cover, center, cardArea.height / 2 - 30, localizable("WAR_OFFICE_HUNTING_001"), lockStyle, {150},
                    11);
    }

    WeakPtr<MercenaryHire> screen_;
};

// ---- The screen

MercenaryHire::MercenaryHire() = default;
MercenaryHire::~MercenaryHire() = default;

void MercenaryHire::drawAttackMercEmployment() {
    Node* content = office().getBGLayer();
    ClippingLayer* lists = office().getListLayer();
    // This also reaches the team frame, whose buttons are enabled again below.
    _enableButtons(&office(), false);
    content->removeChildByTag(OfficeTag::TeamScreen);
    lists->removeAllChildren();
    lists->setPosition(0, 0);
    lists->setClip(0, 0, Width, Height);
    office().drawTitle("ui_title_merc_summon.png");
    // cancelMercenaries copies this back. It has to be taken before the first toggle, since hires
    // change the game's list at once.
    game().savedHiredMercenaries = game().hiredMercenaries;

    if (Node* hero = content->childByTag(OfficeTag::Hero)) hero->setZOrder(1);
    if (TeamFrame* team = teamFrame()) {
        team->setZOrder(OfficeZ::Popup);
        team->setPosition(team->position().x, loweredFrameY);
        _enableButtons(team, true);
    }
    // The match data must exist by now, as it is dereferenced unchecked. The frame goes onto the
    // list layer, so it has to follow the clearing above.
    TeamFrame::drawOpponent(lists, *game().matchData, loweredFrameY);

    auto screen = make<MercenaryHire>();
    content->addChild(screen, OfficeZ::Panel, OfficeTag::TeamScreen);
    screen->addChild(ColorLayer::create({0, 0, 0, 192}));
    drawDecoBox(screen, {16, 634}, {392, 334});
    drawDecoBox(screen, {428, 634}, {832, 334});
    screen->drawCrests();
    // drawMercSlot empties and refills this box, so it must exist before the first call.
    screen->slotBox_ = drawBox(screen, 160, 543);
    screen->drawMercSlot();
    screen->drawList();
    screen->drawButtons();
    backKey().pushUnlessOnTop(BackCode::MercenaryHire);
}

void MercenaryHire::drawCrests() {
    Node* box = drawBox(this, 48, 605);
    drawSprite(box, "ui_title_have_crest.png", {.x = 8, .anchor = Anchor::left});
    Label* count =
        _putStr(box, box->width() - 24, center, formatted("%d", crestCount()), {.size = 24, .align = Align::Right});
    scaleToFont(count, 58);
    // The picture is placed by the width of the number, so it follows the scaling. With a number
    // 40 wide in the box of 354, the number spans 290 to 330 and the picture ends at 284, a gap of
    // 6.
    drawSprite(box, crestPicture(),
               {.x = box->width() - 30 - count->boundingBox().width, .scale = 0.4f, .anchor = Anchor::right});
}

void MercenaryHire::drawList() {
    drawSprite(this, "ui_title_merc_list.png", {.x = 454, .y = 603, .z = OfficeZ::Panel, .anchor = Anchor::left});
    std::vector<std::pair<std::string, Value>> rows;
    for (const auto& [key, row] : tables().getArmyAllData().entries())
        if (row["SoldierType2"].toInt() == mercenaryType) rows.emplace_back(key, row);
    // The keys are compared as text. This order also decides which units are unlocked, as the list
    // goes by index.
    std::ranges::sort(rows, {}, &std::pair<std::string, Value>::first);

    for (const auto& [key, row] : rows) {
        int armyId = RecordKey::numberOf(key);
        // A mercenary who is already hired keeps his object. With a fresh one, isHired would fail:
        // his card would lose its mark and he could be hired twice.
        auto hired = std::ranges::find(game().hiredMercenaries, armyId, &CArmyData::armyId);
        bool isNew = hired == game().hiredMercenaries.end();
        units_.push_back(isNew ? make<CArmyData>() : *hired);
        if (isNew) units_.back()->initData(armyId);
        // The cost is read from the table for hired units too, so both kinds are current.
        units_.back()->mercenaryCost = row["Sk_Cost"].toInt();
    }
    auto list = make<CMercTableView>(this);
    office().getListLayer()->addChild(list);
    // units_ has to be filled by now, because its size gives the number of cells. The width of 820
    // shows exactly five cells of 164.
    list->setTableView({820, 280}, {442, 305}, cellArea, static_cast<int>(units_.size()), 1,
                       ScrollDirection::Horizontal);
    list_ = list;
}

void MercenaryHire::drawButtons() {
    office().drawButton(this, "ui_btn_merc_cancel.png", OfficeButton::CancelMercenaries,
                        {.name = "HireCancelButton", .x = 135, .y = 338, .z = OfficeZ::Button});
    office().drawButton(this, "ui_btn_merc_ok.png", OfficeButton::KeepMercenaries,
                        {.name = "HireOKButton", .x = 303, .y = 338, .z = OfficeZ::Button});
    // Going back has the same tag as cancelling, so it also restores the earlier hires.
    office().drawBackButton(this, OfficeButton::CancelMercenaries);
    office().backButton->setVisible(false);
    office().closeButton->setEnabled(true);
}

void MercenaryHire::drawMercSlot() {
    constexpr float scale = 0.7f;
    slotBox_->removeAllChildren();
    drawSprite(slotBox_, "ui_title_choice_merc.png", {.x = 8, .y = slotBox_->height() - 16, .anchor = Anchor::left});
    for (int i = 0; i < mostHired; ++i) {
        // Three slots 108 apart around the middle: in the box of 354 they stand at 69, 177 and
        // 285. Those past the last hire are drawn as free.
        float x = slotBox_->width() / 2 + 108 * static_cast<float>(i - 1), y = 70;
        if (i >= std::ssize(game().hiredMercenaries)) {
            Node* slot = drawSprite(slotBox_, "ui_army_slot_bg.png", {.x = x, .y = y, .scale = scale});
            _putTextScale(slot, center, 30, localizable("kelMorOfficeLayer_004"), freeSlotStyle, slot->width() - 10);
            continue;
        }
        // The button keeps the unit itself, not its index, because the later hires move up when
        // one is let go.
        RefPtr<CArmyData> unit = game().hiredMercenaries[i];
        MenuItemSprite* button =
            SetButton(slotBox_, "ui_card_bg_00.png", {this, [this, unit] { toggle(unit); }},
                      {.name = formatted("HiredMercenary%d", i + 1), .x = x, .y = y, .tag = i, .press = Press::Grow});
        drawFace(button, *unit, {.z = 1});
        button->parent()->setScale(scale);
    }
}

void MercenaryHire::setMercEmploy(int index) {
    // An index outside the list is ignored.
    if (index >= 0 && index < std::ssize(units_)) toggle(units_[index]);
}

// Lets a hired unit go, or adds a new one at the end while there are fewer than three; with three
// hired, a fourth changes nothing. Crests and locks are not looked at here: cellTouched does that
// beforehand, and a touched slot holds a unit that is already hired.
void MercenaryHire::toggle(CArmyData* unit) {
    std::vector<RefPtr<CArmyData>>& hired = game().hiredMercenaries;
    if (isHired(unit))
        std::erase_if(hired, [unit](const CArmyData* other) { return other == unit; });
    else if (hired.size() < mostHired)
        hired.push_back(unit);
    // The reload has the cells made anew and so moves the selection marks, while the list stays
    // where it was scrolled to.
    if (list_) list_->tableView()->reload(TableView::Scroll::Stay);
    drawMercSlot();
}

// Opens as a popup over the screen. While it is there, cellTouched ignores the cards, and the back
// key gets a step of its own.
void MercenaryHire::openViewMercInfo(const CArmyData& unit) {
    Node* frame = office().getPopupBG(PopupStyle::Plain, {785, 475});
    drawSprite(frame, "ui_title_merc_info.png", {.y = frame->height() - 64, .z = 1});
    Node* box = drawPanel(frame, "ui_pop_line_box.png", {26, 26, 1, 1}, {756, 185},
                          frame->contentSize().middle() + Vec2{0, 15}, 1);
    drawFace(box, unit, {.x = 92});
    _putStr(box, 199, 150, textOf(unit, "Sk_Name"), skillNameStyle.sized(32).aligned(Align::Left));
    _putStrRect(box, 199, 78, textOf(unit, "Sk_Detail"), skillTextStyle.sized(26), {490, 92});
    office().drawButton(frame, {"ui_btn_common_pop_bg02.png", "popup-txt-yes.png"}, OfficeButton::ClosePopup,
                        {.name = "OKButton", .y = 65, .z = OfficeZ::Button});
    backKey().pushSubSeq(BackCode::MercenaryInfo);
}
