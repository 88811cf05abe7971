/*
 * Shows the first record of the battle log as a report: the attacker's emoticon, his name, the
 * time and his message, with a button for revenge. build() draws the frame and the empty boxes,
 * and drawAttacker() fills them from the record. The revenge button closes the report before it
 * hands the record to goAttackRevenge(), which asks the server.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/battlelog/Revenge.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/battles/BattleLogRecords.h"

using namespace PopupParts;

namespace {

/// After the burnt village has recovered: who has done it, and what he had to say.
class AttackerPopup : public VillagePopup {
public:
    AttackerPopup() : VillagePopup({.code = BackCode::AttackReport, .closeEffect = silence}) {}

private:
    void build() override;
    void drawAttacker(CBattleLogData* log, Node* box, Node* messageBar, Node* buttonBar);
};

// The box is anchored at its top edge, so the given height is where it starts and it grows
// downwards from there.
Node* hangBox(Node* parent, Size size, float top, Color3 color) {
    Node* box = drawPlainBox(parent, size, {parent->width() / 2, top}, color);
    box->setAnchor(Anchor::top);
    return box;
}

void AttackerPopup::build() {
    loadSheets({"QZ_UI_BattleLog.plist"});
    Node* panel = drawFrame(684, 548, "");
    _putTextScale(panel, center, panel->height() - 58, localizable("kelMorPopViewLayer_059"), Style::onPaper.sized(42),
                  620);
    Node* box = hangBox(panel, {637, 365}, panel->height() - 100, tanBox);
    Node* messageBar = hangBox(box, {614, 60}, 185, {131, 71, 35});
    Node* buttonBar = hangBox(box, {614, 112}, 121, {111, 90, 47});
    // With an empty log the frame and its bars still appear, but without texts and without a
    // revenge button.
    if (!game().battleLogs.empty()) drawAttacker(game().battleLogs.front(), box, messageBar, buttonBar);
}

void AttackerPopup::drawAttacker(CBattleLogData* log, Node* box, Node* messageBar, Node* buttonBar) {
    constexpr TextStyle name{.size = 32, .outline = black, .outlineWidth = 1, .align = Align::Left};
    constexpr TextStyle time{
        .size = 20, .color = {244, 231, 28}, .outline = black, .outlineWidth = 1, .kerning = 2, .align = Align::Left};
    drawSprite(box, formatted("ui_Emoticon_%02d.png", log->emoticonId), {.x = 187, .y = 268});
    _putTextScale(box, 368, 265, timeSince(log->battleTime), time, 255);
    scaleToFont(_putStrFont(box, 368, 228, log->attackerName, name), 255);
    _putTextScale(messageBar, center, center, getEmotionMsg(log->emoticonId), {.size = 24}, messageBar->width() - 20);

    // The button keeps its own reference to the record, so it doesn't depend on the record staying
    // in battleLogs, which the battle book clears when it reloads.
    auto avenge = [this, log = RefPtr(log)] {
        game().PlayEffect(Effect::Button);
        close();
        goAttackRevenge(log);
    };
    drawCaptionedButton(buttonBar, "ui_pop_list_btn02.png", "ui_btn_txt_revenge.png", {this, avenge},
                        {.name = "RevengeButton", .x = buttonBar->width() - 60});
}

}  // namespace

void CPopViewLayer::initAttacker() { open<AttackerPopup>(); }
void CPopViewLayer::closeAttacker() { close<AttackerPopup>(); }
