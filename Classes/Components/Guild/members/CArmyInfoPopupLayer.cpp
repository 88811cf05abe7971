/*
 * Shows the level, name, score and cards of one player in a popup. Entering draws what the member
 * record already holds, with ten empty slots, and then sends one of two requests, picked by the
 * view state. Either reply rebuilds the team and draws the whole popup again from the fields, so
 * drawing must stay repeatable.
 */
#include "Classes/Components/Guild/members/CArmyInfoPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

namespace {

constexpr int slotCount = 10, slotsInARow = 5;

// Both replies come through here, so that a card looks the same whichever request brought it.
RefPtr<CArmyData> makeCard(const LoggedArmy& army) {
    auto card = make<CArmyData>();
    card->initData(army.armyId, army.grade, army.level);
    card->maxLevel = 30;
    card->titleAwarded = army.titleAwarded;
    return card;
}

}  // namespace

CArmyInfoPopupLayer* CArmyInfoPopupLayer::show(CGuildMemberData* member, EViewState viewState) {
    auto popup = makeWith<CArmyInfoPopupLayer>(&CArmyInfoPopupLayer::initWithMember, member, viewState);
    if (!popup) return nullptr;
    popup->showOnOffice();
    return popup;
}

CArmyInfoPopupLayer::CArmyInfoPopupLayer() = default;
CArmyInfoPopupLayer::~CArmyInfoPopupLayer() = default;

bool CArmyInfoPopupLayer::initWithMember(CGuildMemberData* member, EViewState viewState) {
    // The record and its player are checked only here; later methods use both without asking. A
    // false result makes `show` return null.
    if (!member || !member->player || !initWithLayout("ArmyInfoPopupLayer")) return false;
    member_ = member;
    viewState_ = viewState;
    // A crevice record brings its score with it. The crevice reply never sets the points, so for
    // that view this is their only source.
    if (auto* runner = dynamic_cast<CCreviceRankingData*>(member)) warPoint_ = runner->creviceScore;
    addPlistCache("WarUI.plist");

    applySystemFont(part<TextWidget>("NameText"));
    auto* title = part<TextWidget>("WarPointTitleText");
    // The bar is added to the layout's own text, so this must run once per popup; in
    // `updateViewState` the bars would pile up.
    title->setText(viewState == EViewState::CreviceRun ? creviceScoreTitle() : title->text() + " |");
    return true;
}

void CArmyInfoPopupLayer::onEnter() {
    CPopupLayer::onEnter();
    // Draws before asking, so the player and the empty slots show while the request is under way.
    updateViewState();
    loadArmyTeamInfoFromServer();
}

void CArmyInfoPopupLayer::didTouchCancelButton() {
    GuildPopup::didTouchCancelButton();
    backKey().deleteSubSeq(BackCode::GuildArmyInfo);
}

void CArmyInfoPopupLayer::loadArmyTeamInfoFromServer() {
    int64_t playerId = member_->player->accountId;
    if (viewState_ == EViewState::CreviceRun)
        CWebClient::ask(this, &CArmyInfoPopupLayer::didLoadCreviceTeam)->requestCreviceArmyInfo(true, playerId);
    else
        CWebClient::ask(this, &CArmyInfoPopupLayer::didLoadTeam)->requestGetGuildSelectedArmyList(playerId);
}

void CArmyInfoPopupLayer::didLoadTeam(int result, const Value& document) {
    if (result != 0) return;
    team_.clear();
    // The score counts only when the reply has a card list; otherwise the points stay as they
    // were.
    if (document["Armys"].has("armyCardList")) warPoint_ = document["battleScore"].toInt();
    for (const Value& army : document["Armys"]["armyCardList"].items())
        team_.push_back(
            makeCard({army["aID"].toInt(), army["Grade"].toInt(), army["lv"].toInt(), army["nf"].toBool()}));
    updateViewState();
}

void CArmyInfoPopupLayer::didLoadCreviceTeam(int result, const CreviceArmiesReply& reply) {
    team_.clear();
    // A failed request leaves the team empty. Ids below 1 are passed over, so the later cards move
    // up and leave no gap.
    for (const LoggedArmy& army : reply.armies)
        if (result == 0 && army.armyId >= 1) team_.push_back(makeCard(army));
    updateViewState();
}

void CArmyInfoPopupLayer::updateViewState() {
    const FriendData& player = *member_->player;
    const Node* level = showText(this, "LevelText", formatted("Lv.%d", player.userLevel));
    // The level's text is set first because the name is placed 15 behind it.
    placeBehind(showText(this, "NameText", player.nickName), level, 15);
    showText(this, "CivilText", getCivilString(member_->civil));
    showNumber(this, "WarPointText", warPoint_);
    showPortrait(part<Sprite>("IconSprite"), player);
    updateArmyInfoState();
}

void CArmyInfoPopupLayer::updateArmyInfoState() {
    constexpr Size allSlots{632.5f, 238};
    constexpr Vec2 step{130.5f, -121.5f};
    Node* box = part<ImageView>("BoxImageView");
    // This runs on entering and again after a reply; without clearing, a second set of slots would
    // lie over the first.
    box->removeAllChildren();
    // Centres the block of slots in the box. A slot takes 632.5 - 4 * 130.5 = 110.5 across and 238
    // - 121.5 = 116.5 down, and 55.25 and 58.25 are half of these. A change of `step` or
    // `allSlots` has to change them too.
    Vec2 first{(box->width() - allSlots.width) / 2 + 55.25f, (box->height() + allSlots.height) / 2 - 58.25f};
    for (int i = 0; i < slotCount; ++i) {
        // Slot 7 is in column 2 of row 1, thus 261 to the right of the first and 121.5 below it.
        Vec2 way{step.x * static_cast<float>(i % slotsInARow), step.y * static_cast<float>(i / slotsInARow)};
        Node* slot = drawPanel(box, "ui_battle_unitblank.png", {50, 50, 1, 1}, {}, first + way);
        slot->setScale(0.75f);
        // Slots past the end of the team stay blank, and cards beyond the tenth are not drawn.
        if (i < std::ssize(team_)) drawArmySlotIcon(slot, team_[i])->setName(formatted("Card%d", i + 1));
    }
}

}  // namespace GuildLayer
