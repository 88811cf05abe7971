/*
 * Shows a marker for each stage of the war, with the open one marked and the waiting times of the
 * others. The calendar decides at first, the server's answer may replace its choice, and a timer
 * looks at the calendar again every minute. Both later paths go through setOpenStage, which keeps
 * openStage_, the markers' states and the times in step. Choosing a marker leads to the guild
 * war's view or, without a guild, to a question.
 */
#include "Classes/Components/Guild/war/GuildDailyDungeonStageChoiceLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/war/GuildDailyDungeonStageNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/guild/GuildViews.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

using namespace GuildDailyDungeon;
using namespace Office;
using Status = GuildDailyDungeonStageNode::Status;

namespace {

constexpr int hour = 3600, day = 24 * hour;

int stageByCalendar() { return isClosedHour() ? 0 : calculateOpenStageID(); }

/// 7 for "id_07".
int numberOfKey(std::string_view key) { return key.size() > 3 ? Value(key.substr(3)).toInt() : 0; }

}  // namespace

RefPtr<GuildDailyDungeonStageChoiceLayer> GuildDailyDungeonStageChoiceLayer::create() {
    return makeWith<GuildDailyDungeonStageChoiceLayer>(&GuildDailyDungeonStageChoiceLayer::init);
}

GuildDailyDungeonStageChoiceLayer::GuildDailyDungeonStageChoiceLayer() = default;
GuildDailyDungeonStageChoiceLayer::~GuildDailyDungeonStageChoiceLayer() = default;

bool GuildDailyDungeonStageChoiceLayer::init() {
    drawSprite(this, "selectGuildBattle.png", {.x = MidX, .y = MidY, .z = -1});
    openStage_ = calendarStage_ = stageByCalendar();
    for (const auto& [key, row] : tables().getGuildDailyDungeonData()["StageID"].entries()) {
        int stage = numberOfKey(key);
        if (stage < 1) continue;
        auto marker =
            GuildDailyDungeonStageNode::createWithStageID(stage, stage == openStage_ ? Status::Open : Status::Closed);
        marker->selectCallback = {this, &GuildDailyDungeonStageChoiceLayer::didReceiveSelectCallback};
        addChild(markers_.emplace_back(marker));
    }
    setRemainTime();
    schedule("remainSchedule", 60, [this] { remainSchedule(); });
    loadGuildWarInfoFromServer();
    return true;
}

// ---- Which stage is open

void GuildDailyDungeonStageChoiceLayer::loadGuildWarInfoFromServer() {
    CWebClient::ask(this, &GuildDailyDungeonStageChoiceLayer::didLoadWarInfo)
        .whenAnswered(restOfficeButtons())
        ->requestGetGuildSiegeInfo(game().m_hGuildID);
}

void GuildDailyDungeonStageChoiceLayer::didLoadWarInfo(int result) {
    if (result == 0) {
        // In the closed hours the number is put to 0 first, so setOpenStage finds no marker to
        // open.
        if (isClosedHour()) setCurrentStageNumber(0);
        setOpenStage(getCurrentStageNumber());
    } else if (game().m_hGuildID != 0) {
        GuildLayer::showServerErrorCodeMessage(result);
    }
}

void GuildDailyDungeonStageChoiceLayer::remainSchedule() {
    int stage = stageByCalendar();
    // The calendar wins only when it has changed since the last look. If the server opened 3 while
    // the calendar says 2, 3 stays open until the calendar moves on, and the call just renews the
    // times.
    setOpenStage(std::exchange(calendarStage_, stage) == stage ? openStage_ : stage);
}

void GuildDailyDungeonStageChoiceLayer::setOpenStage(int stage) {
    openStage_ = stage;
    for (GuildDailyDungeonStageNode* marker : markers_)
        marker->setStatus(marker->stageNumber() == stage ? Status::Open : Status::Closed);
    setRemainTime();
}

// ---- When the others open

void GuildDailyDungeonStageChoiceLayer::setRemainTime() {
    for (GuildDailyDungeonStageNode* marker : markers_) {
        if (marker->status() == Status::Open) continue;
        int seconds = secondsUntilOpen(marker->stageNumber());
        marker->setRemainTime(formatted(localizable("GuildDailyDungeonStageChoiceLayer_000"), seconds / day,
                                        seconds / hour % 24, seconds / 60 % 60));
    }
}

int GuildDailyDungeonStageChoiceLayer::secondsUntilOpen(int stage) const {
    // Called from the loop over markers_, so this is at least 1 and can divide. The stages are
    // taken to open in turn, one a day.
    int stages = static_cast<int>(markers_.size());
    int today = openStage_ != 0 ? openStage_ : calculateOpenStageID();
    // The second modulo lifts a negative remainder: among 7 stages with 6 open, stage 1 gives -5 %
    // 7 + 7 = 2 days.
    int days = ((stage - today) % stages + stages) % stages;
    // Today's stage opens when the closed hours end. If they end at 5 and 79200 seconds of the day
    // are left, 7200 have passed and 18000 - 7200 = 10800 remain.
    if (days == 0 && isClosedHour()) return getClosedHours().end * hour - (day - calculateRemainTime());
    // The rest of today stands for the first day, hence the - 1: 2 days with 3600 seconds left
    // make 86400 + 3600 = 90000. Zero days outside the closed hours count as a full round.
    return ((days == 0 ? stages : days) - 1) * day + calculateRemainTime();
}

// ---- The way in

void GuildDailyDungeonStageChoiceLayer::didReceiveSelectCallback() {
    if (game().m_hGuildID != 0) return Director::runLater(this, [] { office().showView(OfficeView::GuildWar); });
    askOnOffice("GuildDailyDungeonStageChoiceLayer_001",
                {this, [this] { Director::runLater(this, goToGuildEntrance); }});
}
