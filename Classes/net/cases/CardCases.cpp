/*
 * Books replies about heroes and armies into CGlobalData and leads the player through joining two
 * army cards. Loaded cards go through SetHeroData and SetArmyData, which enter them in the game's
 * lists. The results of a grade-up wait in gradeUpResults instead, and only the chosen one reaches
 * the army list through takeChoice. An unfinished choice comes back with takeOpenGradeUp, which
 * rebuilds the previews and asks the player how to go on. The office layer is optional, so
 * handlers test for it before they touch it.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/VillageStatus.h"

namespace {

// ---- Heroes

/// Also those that come with a refusal.
void takeHeroes(ServerReply& reply, const HeroListReply& list) {
    for (CHeroData* hero : list.heroes) SetHeroData(reply.game, hero);
}

// This overload reads raw JSON and ignores a newCard that is no map.
void takeBoughtHero(ServerReply& reply) { SetHeroData(reply.game, reply.document["newCard"]); }

void takeActingPoints(ServerReply& reply) {
    CHeroData* hero = reply.game.currentHero;
    if (!hero) return;
    hero->actingPoints = reply.document["ap"].toInt();
    // The time is replaced only when the server sends one as text; otherwise the earlier time
    // stays.
    if (const Value& time = reply.document["cd"]; time.isText()) hero->lastActingTime = timeOf(time);
}

// ---- Armies

void takeArmies(ServerReply& reply, const ArmyListReply& list) {
    // Set after every reply, so a later success clears an earlier refusal.
    reply.game.armiesRefused = reply.result != 0;
    if (reply.result != 0) return;
    // IsNew::No keeps loaded cards out of the news and the quest progress.
    for (CArmyData* army : list.armies) SetArmyData(reply.game, army, IsNew::No);
}

void SetArmyCollectData(ServerReply& reply, const ArmyCollectionReply& collection) {
    reply.game.armyCollectionBits.assign(collection.owned);
    reply.game.collectionRewardBits.assign(collection.rewarded);
}

void takeNobleArmy(ServerReply& reply) {
    CGlobalData& game = reply.game;
    if (reply.result == 0) {
        // SetArmyData sets this pointer only for noble grades. Clearing it first makes sure that
        // it does not still point to an earlier card afterwards.
        game.lastNobleArmy = nullptr;
        SetArmyData(game, reply.document["newArmy"], IsNew::Yes);
        game.checkAddArmyCollection();
    }
    // An open office hears of refusals too, so the result is passed on in both cases.
    if (game.officeLayer) Office::recvNoblessPacket(reply.result);
}

void takeTitle(ServerReply& reply, const TitleReply& title) {
    CGlobalData& game = reply.game;
    if (reply.result == 0) {
        game.SetGold(title.gold);
        // The search may find nothing, in which case lastNobleArmy becomes null and no title is
        // marked.
        game.lastNobleArmy = game.armyList.find(title.armyKey);
        if (game.lastNobleArmy) game.lastNobleArmy->titleAwarded = true;
    }
    if (game.officeLayer) Office::recvNoblessPacket(reply.result);
}

// ---- Two cards become one of the next grade. The player owns it once he has chosen among the results.

void setGradeUp_Army(CGlobalData& game, CArmyData* army) {
    // Prepares one possible result: a negative id stands for no card and is skipped, options and
    // equipment slots are emptied, and the highest level is looked up by id, grade and level.
    if (army->armyId < 0) return;
    army->options.clear();
    army->equipSlotRecords.clear();
    army->maxLevel = game.GetArmyEnchantInfo(army->armyId, army->grade, army->level).maxLevel;
    game.gradeUpResults.push_back(army);
}

void takeGradeUp(ServerReply& reply, const CNetRetArmyGradeUp& gradeUp) {
    CGlobalData& game = reply.game;
    // A refusal shows a notice and leaves gold, crests and earlier results alone.
    if (reply.result != 0) return notice("CObjectManager_003");
    game.SetGold(gradeUp.gold);
    SetCashAfterPaying(game, gradeUp.cash);
    game.gradeUpResults.clear();
    for (CArmyData* army : gradeUp.results) setGradeUp_Army(game, army);
    SetCrestCount(game, gradeUp.crestsLeft);

    if (kelMorOfficeLayer* office = game.officeLayer) {
        Office::setArmyCompound(Office::Compound::First);
        // Both become -1 here, whereas takeOpenGradeUp fills them from the server's reply.
        office->armies().rankSelectCivil = office->armies().rankSelectType = -1;
    }
}

// Asks the player to go on with an open grade-up. OK notes in pendingArmyCompound which step is
// due, 2 for the retry or 3 for the choice, and then changes to the army manager. Cancelling keeps
// the first result by a request to the server. The callbacks run after this function has returned,
// so mayDecline is captured by value.
void offerOpenGradeUp(bool mayDecline) {
    using namespace Utility;
    enum { offerOfRetry = 2, choiceOfResult = 3 };
    CAlertPopupLayer* alert = CAlertPopupLayer::show(mayDecline ? EAlertType::Question : EAlertType::Notice, "");
    alert->setRichMessage(localizable(mayDecline ? "kelMorPopViewLayer_298" : "kelMorPopViewLayer_297"));
    alert->setOKCallback({&game(), [mayDecline] {
                              game().pendingArmyCompound = mayDecline ? offerOfRetry : choiceOfResult;
                              game().PushStatus(VillageStatus::ArmyManager);
                          }});
    alert->setCancelCallback([] { CWebClient::ask()->requestChooseArmyGradeUpRetryInfo(KeptResult::First); });
}

void takeOpenGradeUp(ServerReply& reply, const CNetRetGetArmyGradeUpRetryInfo& open) {
    constexpr int previewMaxLevel = 30;
    CGlobalData& game = reply.game;
    game.gradeUpResults.clear();
    for (const auto& preview : open.previews) {
        auto army = make<CArmyData>();
        // A preview is built from id and grade alone and gets a fixed highest level, unlike the
        // results in setGradeUp_Army.
        army->initData(preview.armyId, preview.grade);
        army->maxLevel = previewMaxLevel;
        game.gradeUpResults.push_back(army);
    }
    if (kelMorOfficeLayer* office = game.officeLayer) {
        office->armies().rankSelectCivil = open.civil;
        office->armies().rankSelectType = open.soldierType;
    }
    // Exactly the first two previews are tested, so the reply must hold at least two. With both
    // marked the argument is false and the player only gets a notice; with one or none marked he
    // gets the question.
    offerOpenGradeUp(!open.previews[0].isMarked || !open.previews[1].isMarked);
}

void takeRetry(ServerReply& reply, const GradeUpRetryReply& retry) { SetCashAfterPaying(reply.game, retry.cash); }

void takeChoice(ServerReply& reply, const GradeUpChoiceReply& choice) {
    // The kept card becomes the player's before the candidates are dropped, and the collection is
    // checked last so that it can count the card. IsNew::No means no news entry and no quest
    // progress.
    SetArmyData(reply.game, choice.kept.get(), IsNew::No);
    reply.game.gradeUpResults.clear();
    reply.game.checkAddArmyCollection();
}

}  // namespace

// Handlers under always also see refusals: takeHeroes takes its cards regardless, and the others
// there test reply.result.
ReplyCases cardCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takeHeroes>(Command::GetHero),
        ReplyCase::onSuccess<takeBoughtHero>(Command::BuyCard),
        ReplyCase::onSuccess<takeActingPoints>(Command::ChargeCardAP),
        ReplyCase::always<takeArmies>(Command::GetArmyCard),
        ReplyCase::onSuccess<SetArmyCollectData>(Command::ReqArmyCollection),
        ReplyCase::always<takeNobleArmy>(Command::MakeNoblesseArmy),
        ReplyCase::always<takeTitle>(Command::ArmyAwardOfTitle),
        ReplyCase::always<takeGradeUp>(Command::ArmyGradeUp),
        ReplyCase::onSuccess<takeOpenGradeUp>(Command::GetArmyGradeUpRetryInfo),
        ReplyCase::onSuccess<takeRetry>(Command::ArmyGradeUpRetry),
        ReplyCase::onSuccess<takeChoice>(Command::ChooseArmyGradeUpRetryInfo),
    };
    return cases;
}
