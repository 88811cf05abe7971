/*
 * Builds the buttons around the map and answers their presses. The battle buttons stand in a row
 * from the right edge, and one that can't be used yet gets a lock and a disabled menu. The ways to
 * hunts, raids and guild wars clear the office's layers and press the matching office button,
 * while the search for an opponent asks the server and then closes the map. The row slides out of
 * sight while a stage pop-up or the team editor needs the room.
 */
#include "Classes/office/stages/kelMorMapLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

using namespace Office;

namespace {

constexpr TextStyle lockStyle{.color = {255, 210, 155}, .outline = black, .kerning = 3};

// The cast is unchecked, so this suits only buttons that sit directly in their menu.
Menu* menuOf(MenuItem* button) { return static_cast<Menu*>(button->parent()); }

/// Its menu is disabled, because the office enables all its items at once.
void drawLockedButton(MenuItem* button, std::string_view reason) {
    float aboveCaption = button->height() / 2 + 16;
    drawSprite(button, "ui_object_lock.png", {.y = aboveCaption, .z = 10});
    _putTextScale(button, center, aboveCaption + 24, reason, lockStyle, 160, 11);
    button->setColor({150, 150, 150});
    menuOf(button)->setEnabled(false);
}

void lockBelowLevel(MenuItem* button, int level) {
    // The level itself is enough: with a limit of 15, a player at 14 sees the lock and one at 15
    // does not.
    if (game().GetLevel() < level) drawLockedButton(button, formatted(localizable("CObjectManager_000"), level));
}

void lockForNow(MenuItem* button) { drawLockedButton(button, localizable("WAR_OFFICE_HUNTING_001")); }

/// The view that the button opens finds its way back to the map.
void leaveMapFor(OfficeButton button) {
    office().viewId = OfficeView::StageMap;
    office().clearLayers();
    office().press(button);
}

// As template arguments the two values need no capture, so each use is a plain function. The map's
// back step is replaced by WayBack before the other view opens.
template <OfficeButton Button, BackCode WayBack>
void openGuildBattle() {
    backKey().deleteSubSeq(BackCode::StageMap);
    backKey().pushSubSeq(WayBack);
    leaveMapFor(Button);
}

}  // namespace

void kelMorMapLayer::drawFrameButtons() {
    office().drawBackButton(this, OfficeButton::Front)->setCallback({this, &kelMorMapLayer::ButtonCB});
    drawSprite(this, "title01.png", {.x = 84, .y = Height - 40, .z = OfficeZ::Title, .tag = 2, .anchor = Anchor::left});
    office().closeButton =
        SetButton(this, "ui_page_close.png", [] { office().pressClose(); },
                  {.name = "OfficeCloseButton", .x = Width - 48, .y = Height - 45, .z = OfficeZ::Button});
}

void kelMorMapLayer::drawBattleButtons() {
    MenuItemSprite* plunder = drawBattleButton(0, "MapPlunderButton", {this, &kelMorMapLayer::requestMatch});
    drawSprite(plunder, "ui_main_battle_pvp.png", {.x = 80, .z = 1});
    if (game().GetLevel() < CGlobalData::firstBattleLevel) drawLockedButton(plunder, localizable("kelMorMapLayer_000"));

    huntingButton_ = drawBattleButton(1, "DeffenceWar", [] { leaveMapFor(OfficeButton::Hunting); });
    huntingButton_->parent()->setName("DeffenceWarParent");
    drawSprite(huntingButton_, "battletype_c_btn.png", {.x = huntingButton_->width() / 2 - 15, .z = 1});
    lockBelowLevel(huntingButton_, huntingLevel);

    MenuItemSprite* raid =
        drawBattleButton(2, "MapRaidButton", &openGuildBattle<OfficeButton::GuildRaid, BackCode::StageMapSecondChoice>);
    drawSprite(raid, "ui_guild_battle02_a.png", {.z = 1});
    lockForNow(raid);

    MenuItemSprite* war =
        drawBattleButton(3, "MapGuildWarButton", &openGuildBattle<OfficeButton::GuildWar, BackCode::StageMapChoice>);
    drawSprite(war, "ui_guild_battle01_a.png", {.z = 1});
    const CObjectManager* hall = game().guildHall;
    // Without a guild hall there is no level to name, so the general text is shown.
    hall ? lockBelowLevel(war, hall->staticData["ActiveLevel"].toInt()) : lockForNow(war);
}

MenuItemSprite* kelMorMapLayer::drawBattleButton(int placeFromRight, std::string_view name,
                                                 Callback<void(Node*)> function) {
    // Place 0 lies 107 from the right edge and each further one 200 more to the left, so place 3
    // is at Width - 707. The shine values run the other way, from 0.8 at place 0 to 0.2 at place
    // 3.
    MenuItemSprite* button =
        SetButton(this, "ui_main_battle_btn_bg.png", std::move(function),
                  {.name = name, .x = Width - 107 - 200 * placeFromRight, .y = 63, .z = OfficeZ::Button});
    // It runs over all of them, from left to right.
    drawShine(button, 0.8f - 0.2f * static_cast<float>(placeFromRight));
    battleButtons_.emplace_back(button);
    return button;
}

void kelMorMapLayer::moveButtons(float y) {
    for (MenuItemSprite* button : battleButtons_) {
        // A slide still under way would pull against the new one, as when a pop-up closes right
        // after it opened.
        button->stopAllActions();
        button->run(act::moveTo(0.5f, {button->position().x, y}));
    }
}

void kelMorMapLayer::ButtonCB(Node* button) {
    auto tag = static_cast<Tag>(button->tag());
    if (tag == Tag::Back) return closeStageMap(MapExit::Back);
    if (tag != Tag::EditTeam) return;
    office().press(OfficeButton::EditTeam);
    makeWayForTeam();
}

void kelMorMapLayer::makeWayForTeam() {
    setMapTouch(false);
    hideButtons();
}

void kelMorMapLayer::openHunting() {
    // activate is called by code, not by a touch, so the lock has to be looked up here. It sits on
    // the menu, not on the button.
    if (menuOf(huntingButton_)->isEnabled()) huntingButton_->activate();
}

void kelMorMapLayer::requestMatch() {
    // Both are reset, so that a revenge prepared earlier does not carry over into this search.
    game().battleInfo->isRevenge = false;
    game().battleInfo->revengeRequest = nullptr;
    CWebClient::ask(this, [this](int result) {
        // The answer may arrive after the office was closed.
        if (!office().isOpen()) return;
        // A failed request does not stop the way to the attack: the match is marked as local and
        // the map closes all the same.
        if (result != 0) game().matchData->isLocal = true;
        // Set before closing, because it makes the way back lead to the attack.
        openedFromAttackReady = true;
        closeStageMap(MapExit::Back);
    })->GetMatch(MatchSearch::First, Cooldown::Over);
}
