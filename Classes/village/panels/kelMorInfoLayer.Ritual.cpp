/*
 * Shows what a ritual at the selected building brings and costs, and starts it. initMYS() fills
 * the pop-up from the building's staticData, and its button leads to EventButton(). That needs a
 * free villager and enough gold before it asks the server. Only a reply of 0 takes the gold and
 * calls StartEvent(), which sets the running time, sends the villager and closes the panel.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "Classes/village/panels/PanelParts.h"

namespace {

constexpr TextStyle experienceStyle{
    .size = 40, .color = {255, 255, 22}, .outline = {39, 28, 7}, .kerning = 4, .align = Align::Left};
constexpr TextStyle resourceStyle{.size = 20, .outline = {69, 52, 17}, .kerning = 4};

// The rise is added to the box's full height, so the caption stands above the box: 88 high with a
// rise of 21 gives y = 109.
void drawCaption(Node* box, std::string_view key, int size, int rise) {
    _putText(box, center, whole(box->height()) + rise, localizable(key), Style::onPaper.sized(size),
             {.width = box->width(), .height = box->height(), .shrink = 6});
}

void drawExperience(Node* rewards, int amount) {
    Node* box = drawPlainBox(rewards, {384, 88}, {rewards->width() / 2, rewards->height() - 39.5f}, brownBox);
    box->setAnchor(Anchor::top);
    drawCaption(box, "CWebClient_001", 28, 21);
    _putStrShadow(box, box->width() / 2 - 10, box->height() / 2 - 5, CommaNumber(amount), experienceStyle, 20);
    drawSprite(box, "ui_stage_star.png", {.x = box->width() / 2 - 45});
}

void drawResources(Node* rewards, const Value& ids) {
    constexpr int step = 125;
    Node* box = drawPlainBox(rewards, {384, 104}, {rewards->width() / 2, 6}, brownBox);
    box->setAnchor(Anchor::bottom);
    drawCaption(box, "kelMorInfoLayer_071", 24, 24);
    // Columns are centred at 69, 194 and 319 in a box 384 wide. A fourth would be at 444, outside
    // it. Each name gets 115, so neighbours keep a gap of 10.
    int x = 69;
    for (const Value& id : ids.items()) {
        const Value& resource = tables().getResourceData(id.toInt());
        drawSprite(box, resource["img"].text(), {.x = x, .y = 60});
        _putTextScale(box, x, 20, localizable(resource["name"].text()) + localizable("kelMorInfoLayer_072"),
                      resourceStyle, step - 10);
        x += step;
    }
}

}  // namespace

void kelMorInfoLayer::initMYS(const CObjectManager& building) {
    const Value& ritual = building.staticData;
    Node* frame =
        getMakePopup(this, 804, 422, titleOf(building), 0, 0, 55, {this, &kelMorInfoLayer::closeButton}, panelDim);
    Node* time = drawBuildObjectWithTime(drawPlainBox(frame, {324, 290}, {MidX - 205, MidY - 10}), building);
    time->setPosition(time->position() + Vec2{5, 40});

    Node* rewards = drawPlainBox(frame, {400, 290}, {MidX + 165, MidY - 10});
    drawExperience(rewards, ritual["PlayRewardXP"].toInt());
    drawResources(rewards, ritual["PlayRewardResource"]);

    Node* lower = drawMakeBox(frame, 790, 140, MidX, MidY - 254);
    _putTextScale(frame, center, MidY + 172, localizable("kelMorInfoLayer_069"), Style::onPaper.sized(40),
                  lower->width() - 80);
    drawOffer(lower,
              {.buttonName = "StartRitualButton",
               .caption = "kelMorInfoLayer_062",
               .price = ritual["PlayNeedRes"].toInt(),
               .margin = 28},
              {this, &kelMorInfoLayer::EventButton});
}

void kelMorInfoLayer::EventButton() {
    constexpr int ritualSound = 56;
    game().PlayEffect(ritualSound);
    WeakPtr<CObjectManager> mystery = building();
    if (!mystery) return;
    // The retry runs this whole method again, so the villager and the gold are both checked anew
    // after the player has got what was lacking.
    Callback<void()> retry{this, &kelMorInfoLayer::EventButton};
    int price = mystery->staticData["PlayNeedRes"].toInt();
    // findWorker() comes first and leaves its choice in game().selectedUnit, which the request
    // below copies.
    if (!findWorker(*mystery, retry) || !hasEnough(Lack::Gold, price, retry)) return;

    // The reply comes later, when the shared selection may have changed and the building may be
    // gone. So the villager is captured by value and the building by a weak pointer.
    CWebClient::ask(this, [this, mystery, price, villager = game().selectedUnit](int result) {
        if (result != 0) return notice("kelMorInfoLayer_080");
        game().UseGold(price);
        // The gold is taken even if the building has gone meanwhile, since the server has accepted
        // the ritual by then; only the local start is skipped.
        if (mystery) StartEvent(*mystery, villager);
    })->MisteryRitual(mystery);
}

void kelMorInfoLayer::StartEvent(CObjectManager& building, int villager) {
    building.record.runTime = building.staticData["PlayTime"].toDouble();  // in minutes, unlike all other timers
    building.setOBJ_EVENT_Ready();
    // GetSelectedUnit() goes by the shared selection, so the villager chosen before the request is
    // put back first. If he can't be found, the event still starts, but no one is assigned.
    game().selectedUnit = villager;
    if (CUnitManager* worker = game().GetSelectedUnit())
        game().SetObjToWorker(&building, worker, CGlobalData::Work::Assign);
    closeAction();
}
