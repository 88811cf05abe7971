/*
 * Draws a ranking panel from constants: a fixed box for rank 1 at the top and a scrolling list of
 * five rows beneath it. Both use drawRanker(), which puts medal or number, photo frame, name and
 * score into whatever box it gets. The reward button and the visit buttons do nothing but close
 * the popup.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/SnappingList.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/texts/GameNumbers.h"

using namespace PopupParts;

namespace {

/// The layout of a ranking with sample rows; it asks the server for nothing. The real one is in the war office.
class RankingPopup : public VillagePopup {
public:
    RankingPopup() : VillagePopup({.code = BackCode::Ranking, .closeEffect = silence}) {}

private:
    void build() override;
    void add_RankList(Node* row, int index);
};

constexpr int rowCount = 5, rowSpan = 125, medalRanks = 3, sampleScore = 99'999'999;

// The lift moves the whole content up. The top box is 136 high and uses a lift of 5, which puts
// the pictures at 68 + 5 = 73; the list rows use 0.
void drawRanker(Node* box, int rank, float lift) {
    float y = box->height() / 2 + lift;
    Sprite* plate = drawSprite(box, "ui_ranker_top00.png", {.x = 68, .y = y});
    // Ranks 1 to 3 have pictures of their own, such as ui_ranker_top02.png for rank 2. From rank 4
    // on the number is written on the bare plate.
    if (rank <= medalRanks)
        drawSprite(plate, formatted("ui_ranker_top%02d.png", rank));
    else
        _putStr(plate, center, center, std::to_string(rank), {.size = 44, .color = {255, 245, 216}});
    drawSprite(box, "ui_photo_frame01.png", {.x = 212, .y = y});
    _putStr(box, 282, 88 + lift, localizable("kelMorPopViewLayer_028"),
            {.size = 24, .color = {77, 66, 47}, .align = Align::Left});
    _putStr(box, 282, 46 + lift, CommaNumber(sampleScore), {.size = 36, .color = {94, 53, 0}, .align = Align::Left});
}

void RankingPopup::build() {
    loadSheets({"QZ_UI_RankList.plist"});
    Node* panel = drawFrame(796, 621, localizable("kelMorPopViewLayer_025"));
    auto [width, height] = panel->contentSize();
    drawListBox(panel, {736, 492}, {width / 2, height - 76});
    Sprite* timer = drawSprite(panel, "ui_rank_timer_bg.png", {.x = 42, .y = height - 22, .anchor = Anchor::topLeft});
    _putStr(timer, 14, 20, localizable("kelMorPopViewLayer_027"), {.size = 22, .align = Align::Left});
    drawCaptionedButton(panel, "ui_common_btn07.png", "ui_txt_rank_reward.png", {this, &RankingPopup::close},
                        {.name = "RewardButton", .x = 678, .y = height - 42});

    drawRanker(drawBox(panel, "ui_popview_userbox.png", {708, 136}, {width / 2, height / 2 + 150}), 1, 5);
    // Five rows of 125 need 625, more than the 340 the list shows, so the sample can be scrolled.
    SnappingList::addTo(panel->parent(), {183, 72, 892, 340})
        ->setRows(rowCount, rowSpan, MidY - 17, {this, &RankingPopup::add_RankList});
}

void RankingPopup::add_RankList(Node* row, int index) {
    Node* box = drawRowBox(row, index, {708, rowSpan}, {});
    box->setColor(index % 2 ? Color3{207, 201, 169} : Color3{189, 181, 149});
    // Rows count from 0 and ranks from 1, so the first row repeats the rank of the box above.
    drawRanker(box, index + 1, 0);
    drawCaptionedButton(box, "ui_pop_list_btn02.png", "ui_btn_rank_visit.png", {this, &RankingPopup::close},
                        {.name = "VisitButton", .x = 630});
}

}  // namespace

void CPopViewLayer::initRanking() { open<RankingPopup>(); }
void CPopViewLayer::closeRanking() { close<RankingPopup>(); }
