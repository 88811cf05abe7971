/*
 * Chooses and mounts the guild screens of the office. The entrance view asks the server about the
 * player's guild, then offers the ways to join, rank or found one, or goes on to the community.
 * GuildView picks a single layer by office().viewId, and the raid view loads the guild's raids
 * before it draws the hunting view. The first two mount their layers through place(), which also
 * sets contentId. Screens hand over to one another with office().showView(), while the codes
 * pushed to and deleted from backKey() settle where Back leads.
 */
#include "Classes/office/guild/GuildViews.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/emblem/GuildEmblemLayer.h"
#include "Classes/Components/Guild/founding/GuildFoundLayer.h"
#include "Classes/Components/Guild/home/CGuildCommunityLayer.h"
#include "Classes/Components/Guild/joining/CGuildJoinLayer.h"
#include "Classes/Components/Guild/joining/CGuildMainLayer.h"
#include "Classes/Components/Guild/joining/CGuildRankingLayer.h"
#include "Classes/Components/Guild/management/CGuildManagerLayer.h"
#include "Classes/Components/Guild/raid/CGuildRaidReadyLayer.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/war/CGuildWarReadyLayer.h"
#include "Classes/Components/Guild/war/GuildDailyDungeonStageChoiceLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/hunting/HuntingView.h"

// The guild's screens are layers of their own. The office only chooses one, and keeps the ways back in step.

namespace Office {

namespace {

using namespace GuildLayer;

// A null layer is allowed: the office is still cleared and contentId still set, so the screen
// stays empty instead of showing the former view. The new layer is added only after clearLayers(),
// or it would be swept away with the old ones.
void place(Node* layer, OfficeContent content) {
    constexpr int guildLayerZ = 8'000'000;
    office().clearLayers();
    office().contentId = content;
    if (layer) office().getBGLayer()->addChild(layer, guildLayerZ);
}

/// Asks the server whether the player is in a guild by now, and leads on from there.
class GuildEntranceView : public OfficeScreen {
    void drawView() override {
        game().ga_send_view("GUILD_OFFICE");
        office().backButton->setVisible(true);
        office().backButton->setEnabled(true);
        // The guild id is captured before the request, so that enter() can compare it with the one
        // held after the answer. With 0 before and 42 after, the guild's data must be fetched
        // first; with 42 both times the community opens at once.
        CWebClient::ask(this, [this, knownGuild = game().m_hGuildID] {
            Director::runLater(this, [this, knownGuild] { enter(knownGuild); });
        })->requestGetGuildUserStatus();
    }

    void enter(int64_t knownGuild) {
        if (game().m_hGuildID == 0) return drawMainLayer();
        if (game().m_hGuildID == knownGuild) return office().showView(OfficeView::GuildCommunity);
        requestGuildInfoFromServer({this, &GuildEntranceView::didLoadGuild});
    }

    // Any result but 0 leads to the main layer, as if the player had no guild.
    void didLoadGuild(int result) { result == 0 ? office().showView(OfficeView::GuildCommunity) : drawMainLayer(); }

    static void drawMainLayer() {
        RefPtr<CGuildMainLayer> layer = CGuildMainLayer::create();
        place(layer, OfficeContent::Front);
        if (!layer) return;
        layer->joinCallback = [] { office().showView(OfficeView::GuildJoin); };
        layer->rankingCallback = [] { office().showView(OfficeView::GuildRanking); };
        layer->setupCallback = [] { office().showView(OfficeView::GuildSetup); };
    }
};

/// Each view that is one layer.
class GuildView : public OfficeScreen {
    void drawView() override {
        switch (office().viewId) {
            case OfficeView::GuildJoin:
                return drawWayIn(CGuildJoinLayer::create(), OfficeContent::GuildJoin);
            case OfficeView::GuildRanking:
                return drawWayIn(CGuildRankingLayer::create(), OfficeContent::GuildRanking);
            case OfficeView::GuildSetup:
                return drawWayIn(GuildFoundLayer::create(), OfficeContent::GuildSetup);
            case OfficeView::GuildManager:
                return place(CGuildManagerLayer::create(), OfficeContent::GuildManager);
            case OfficeView::GuildEmblem:
                return drawEmblemEditor();
            case OfficeView::GuildWarChoice:
                return drawWarChoice();
            case OfficeView::GuildWar:
                return drawWarReady();
            case OfficeView::GuildRaid:
                return place(CGuildRaidReadyLayer::create(), OfficeContent::GuildRaid);
            default:
                place(CGuildCommunityLayer::create(), OfficeContent::Front);
                // From the community, Back mustn't lead to the joining, ranking or founding layer
                // that drawWayIn() recorded.
                backKey().deleteSubSeq(BackCode::GuildView);
        }
    }

    static void drawWayIn(Node* layer, OfficeContent content) {
        place(layer, content);
        backKey().pushUnlessOnTop(BackCode::GuildView);
    }

    static void drawWarChoice() {
        place(GuildDailyDungeonStageChoiceLayer::create(), OfficeContent::GuildWarChoice);
        backKey().deleteSubSeq(BackCode::GuildWarReady);
        // The choice and the ready view each delete the other's code before they push their own,
        // so going to and fro doesn't pile up entries. With the stage map's choice on top nothing
        // is pushed, and Back keeps to that code.
        if (backKey().checkSubSeq() != BackCode::StageMapChoice) backKey().pushUnlessOnTop(BackCode::GuildWarChoice);
    }

    static void drawWarReady() {
        RefPtr<Node> layer = CGuildWarReadyLayer::create();
        if (layer) layer->setName("CGuildWarReadyLayer");
        place(layer, OfficeContent::GuildWar);
        backKey().deleteSubSeq(BackCode::GuildWarChoice);
        backKey().pushUnlessOnTop(BackCode::GuildWarReady);
        game().ga_send_view("SIEGE_BATTLE");
    }

    void drawEmblemEditor() {
        // Without guild data no editor is made and place() gets null, so guild is dereferenced
        // only where it exists.
        const CGuildData* guild = game().GetPlayerGuildData();
        RefPtr<GuildEmblemLayer> editor = guild ? GuildEmblemLayer::create() : nullptr;
        if (editor) {
            editor->setViewState(GuildEmblemLayer::EViewState::Change);
            editor->setEmblemWithData(guild->emblemFrame, guild->emblemBackground, guild->emblemMark);
            editor->resultCallback = {this, &GuildView::didChangeEmblem};
        }
        place(editor, OfficeContent::GuildEmblem);
    }

    void didChangeEmblem() {
        // Back leaves this view and its editor, so it waits until the editor's callback has
        // returned.
        Director::runLater(this, [] { office().pressBack(); });
    }
};

/// The hunting view, once the guild's raids are known.
class GuildRaidSelectView : public HuntingView {
public:
    GuildRaidSelectView() : HuntingView(Type::GuildRaid) {}

private:
    void drawView() override {
        _enableButtons(&office(), false);
        office().clearLayers();
        // Without a guild there is nothing to ask for; result 0 takes the success path and draws
        // the view without a request.
        if (game().m_hGuildID == 0) return didLoadRaids(0);
        CWebClient::ask(this, &GuildRaidSelectView::didLoadRaids)->requestGetGuildRaidInfo(game().m_hGuildID);
    }

    void didLoadRaids(int result) {
        // Scheduled before the result is checked, so the buttons come back after a refusal too.
        scheduleOnce("DelayUpdateGuildRaidStage", 0.25f, [] { _enableButtons(&office(), true); });
        if (result != 0) return showServerErrorCodeMessage(result);
        GuildDailyDungeon::setSelectedGuildRaidIndex(0);
        drawHunting();
    }
};

}  // namespace

Callback<void()> restOfficeButtons() {
    _enableButtons(&office(), false);
    // Tied to the screen that is open now, not to the one open when the answer arrives.
    return {office().screen(), [] { _enableButtons(&office(), true); }};
}

void goToGuildEntrance() {
    backKey().clearSubSeqAndPopupNode();
    // The earlier codes have just been cleared, so Back leads to the war office and not to the
    // screen the player came from.
    backKey().pushSubSeq(BackCode::WarOffice);
    office().clearLayers();
    office().initOfficeBG(OfficeView::Guild, OfficeContent::Front);
    office().drawBackButton();
    office().drawCloseButton();
}

RefPtr<OfficeScreen> makeGuildEntranceView() { return make<GuildEntranceView>(); }
RefPtr<OfficeScreen> makeGuildView() { return make<GuildView>(); }
RefPtr<OfficeScreen> makeGuildRaidSelectView() { return make<GuildRaidSelectView>(); }

}  // namespace Office
