/*
 * Gives the script its commands for battles: starting one, choosing the team and hero, helping or
 * ending the fight and waiting for a state. addBattleCommands ties each word to its function, and
 * trouble is reported by throwing a Failure with the reason. A sample battle starts in a fixed
 * order: its data is prepared, the server is told, and then the scene is pushed. Commands that
 * reach into the fight, such as strike or cast, want a battle in the Play status.
 */
#include "desktop/session/BattleCommands.h"

#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "desktop/session/GameSession.h"
#include "desktop/session/PlainFighter.h"
#include "desktop/session/SampleBattle.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <sstream>

namespace {

using Arguments = ScriptPlayer::Arguments;
using Failure = ScriptPlayer::Failure;

template <class T>
using Names = std::initializer_list<std::pair<std::string_view, T>>;

// T can't be deduced from a braced list, so callers name it. An unknown word throws, so a misspelt
// one doesn't pass as some default.
template <class T>
T named(std::string_view name, Names<T> names) {
    for (const auto& [each, value] : names)
        if (each == name) return value;
    throw Failure(formatted("what is '%s'?", name));
}

void countForQuests(QUEST_TYPE type, int amount) { QuestDataManager::getInstance()->addProgressValue(type, amount); }

/// As the war office does, so that the server takes the result.
void announce(const SampleBattle& battle) {
    CWebClient* client = CWebClient::getInstance();
    if (!client->isLoggedIn) return;
    // A stage of chapter 0 is played without telling the server, and so are player, war and raid
    // battles.
    if (battle.mode == BattleMode::Stage && battle.chapter > 0) {
        client->requestStageStart({battle.chapter, StageType::Normal, battle.stage}, StagePlay::Battle);
        countForQuests(QUEST_TYPE::ActionPointsSpent, game().stageInfo->needActivePoint);
    }
    if (battle.mode == BattleMode::DefenceStage) {
        game().useCurrentHeroActingCount(game().stageInfo->needActivePoint);
        client->requestDefenseBattleStart({battle.chapter, StageType::Defence, battle.stage});
    }
    if (battle.mode == BattleMode::TimeCrevice) client->requestCreviceStart();
}

/// A player whom the server finds, or the one who has attacked last.
void attackPlayer(GameSession& session, bool isRevenge) {
    CWebClient* client = CWebClient::getInstance();
    if (isRevenge && game().battleLogs.empty()) throw Failure("nobody has attacked the player");
    game().battleInfo->isRevenge = isRevenge;
    // log is null for a found opponent and picks the call in both requests below. revengeLog is
    // set either way, so that one from an earlier revenge doesn't stay.
    const CBattleLogData* log = game().battleInfo->revengeLog = isRevenge ? game().battleLogs.front() : nullptr;
    // Comes before the request, as the wait below takes any accountId above 0 for the answer.
    game().matchData->init();
    log ? client->RevengeBattleInfo(log->attackerId, log->logKey)
        : client->GetMatch(MatchSearch::First, Cooldown::Over);
    if (!session.script().waitUntil([&] { return game().matchData->accountId > 0; })) throw Failure("no opponent came");
    int64_t opponent = game().matchData->accountId;
    log ? client->RevengeBattleStart(opponent, log->logKey, AttackFee::Point)
        : client->BattleStart(opponent, AttackFee::Point);
    // The quest's count, the spent attack point and the end of the player's own shield are entered
    // in the game's state here, beside the request to the server.
    countForQuests(QUEST_TYPE::PlayerAttacked, 1);
    game().userPoint->useAttackActPointCount();
    game().shield->shieldPeriod = 0;
    game().goAttack(BattleMode::Player);
    pushBattle();
}

// The kind comes first, then the numbers: "stage 3 5" is chapter 3, stage 5, and "defence 4" is
// stage 4. Numbers left out at the end keep the values SampleBattle starts with, since reading
// past the end of the text changes nothing.
void startBattle(GameSession& session, const Arguments& arguments) {
    using enum BattleMode;
    std::istringstream words(arguments.text);
    std::string kind;
    words >> kind;
    if (kind == "match" || kind == "revenge") return attackPlayer(session, kind == "revenge");
    // Set for each kind that gets here, so that an earlier "repeat" doesn't linger.
    game().setAutoHunting(kind == "repeat");
    SampleBattle battle{named<BattleMode>(kind, {{"stage", Stage},
                                                 {"repeat", Stage},
                                                 {"defence", DefenceStage},
                                                 {"crevice", TimeCrevice},
                                                 {"player", Player},
                                                 {"war", GuildWar},
                                                 {"raid", GuildRaid}})};
    if (battle.mode == Stage) words >> battle.chapter;
    words >> battle.stage;
    prepareSampleBattle(battle);
    announce(battle);
    pushBattle();
}

void useTeam(const Arguments& arguments) {
    std::istringstream words(arguments.text);
    // "2 15 101 102" is grade 2, level 15 and armies 101 and 102. The loop ends at the first word
    // that isn't a number.
    SampleTeam team{.armies = {}};
    words >> team.grade >> team.level;
    for (int id = 0; words >> id;) team.armies.push_back(id);
    if (team.armies.empty()) throw Failure("a team needs a grade, a level and armies");
    useSampleTeam(team);
}

void useHero(const Arguments& arguments) {
    useSampleHero(static_cast<int>(arguments.numbers[0]), static_cast<int>(arguments.numbers[1]));
}

kelMorBattleScene& playedBattle() {
    kelMorBattleScene* battle = game().battleScene;
    if (!battle || battle->battleStatus != BattleStatus::Play) throw Failure("no battle is being played");
    return *battle;
}

void strikeEnemies(kelMorBattleScene& battle) {
    // hp stays as it is and only pendingDamage is set, just enough to use it up. Outside Play
    // nothing is touched, which rout relies on, as it keeps calling this while the sectors change.
    for (CBattleUnit* unit : battle.units)
        if (battle.battleStatus == BattleStatus::Play && unit->side == Side::Enemy && unit->canBeHurt())
            unit->pendingDamage = unit->hp;
}

/// Sector after sector, the boss and the gate.
void routEnemies(GameSession& session, const Arguments&) {
    kelMorBattleScene& battle = playedBattle();
    // Called anew until the battle is won, so enemies that come with a later sector are struck as
    // well.
    auto strike = [&] {
        strikeEnemies(battle);
        return battle.battleOutcome == BattleOutcome::Won;
    };
    if (!session.script().waitUntil(strike)) throw Failure("the battle isn't won yet");
}

void fight(GameSession& session, const Arguments& arguments) {
    // Read before the fight, so a misspelt word fails at once. Any outcome other than Won counts
    // as lost.
    const bool shouldWin = named<bool>(arguments.text, {{"won", true}, {"lost", false}});
    const bool hasWon = fightPlainly(session.script()) == BattleOutcome::Won;
    if (hasWon != shouldWin) throw Failure(hasWon ? "the battle is won" : "the battle is lost");
}

void endTime(const Arguments&) { playedBattle().elapsedTime = playedBattle().timeLimit; }

// Clears the field of all but heroes and sets one army against three partners with a very long
// attack interval, each unit with a million hp so that nobody falls soon. The first number is the
// army, the second the slot of the skill to show, from 1; 0 or a slot it doesn't have leaves the
// skills as they are.
void spar(const Arguments& arguments) {
    kelMorBattleScene& battle = playedBattle();
    battle.units.removeIf([](const CBattleUnit& unit) { return unit.kind != UnitKind::Hero; });
    auto add = [&](int armyId, Side side, float x) {
        _WAR_UNIT_INFO card = warCardOf(armyId, 2, 15);
        Vec2 place{x, Lane::middle};
        CBattleUnit* unit = battle.placement->addArmy(card, side, noDeckIndex, {place, place, ActionCode::Stand});
        if (!unit) throw Failure(formatted("there is no army %d", armyId));
        unit->hp = unit->maxHp = 1'000'000;
        return unit;
    };
    constexpr int partner = 2;
    for (float x : {620.0f, 740.0f, 860.0f}) add(partner, Side::Enemy, x)->attackInterval = 999;
    CBattleUnit* unit = add(static_cast<int>(arguments.numbers[0]), Side::Player, 530);
    unit->attackTimer = unit->attackInterval;
    if (int slot = static_cast<int>(arguments.numbers[1]); slot > 0 && slot <= std::ssize(unit->skills)) {
        SkillSlot& skill = unit->skills[slot - 1];
        // With this trigger 1 stands for every attack, with the others 100 is a sure chance. The
        // clock is then put at the end of the cooldown, so the skill needn't be waited for.
        skill.activeChance = skill.data->trigger == SkillTrigger::EveryNthAttack ? 1 : 100;
        skill.clock.elapsed = static_cast<float>(skill.coolTime);
    }
}

void castHeroSkill(const Arguments& arguments) {
    kelMorBattleScene& battle = playedBattle();
    CBattleUnit* hero = battle.heroes->steeredHero();
    const auto& skills = battle.heroes->heroSkills.player;
    // Skills count from 1 in the script: "cast 1" is index 0, while 0 gives -1 and the Failure.
    int index = static_cast<int>(arguments.numbers[0]) - 1;
    if (!hero || index < 0 || index >= std::ssize(skills)) throw Failure("there is no such hero skill");
    // The march point moves along with the hero, so that he isn't still headed for the old one.
    hero->setPosition(hero->marchPoint = {450, Lane::middle});
    if (skills[index]->slot == CSkillDat::specialSlot) return battle.fever->doStartFever();
    battle.heroes->doActHeroSK(index, skills[index], Side::Player);
}

void awaitStatus(GameSession& session, const Arguments& arguments) {
    using enum BattleStatus;
    auto wanted = named<BattleStatus>(arguments.text, {{"ready", Ready},
                                                       {"play", Play},
                                                       {"event", Event},
                                                       {"sector", SectorChange},
                                                       {"paused", Paused},
                                                       {"finish", SlowMotion},
                                                       {"result", ResultFinished}});
    // A reference to the game's own weak pointer and not a copy, so that a scene that only appears
    // during the wait is seen.
    const WeakPtr<kelMorBattleScene>& battle = game().battleScene;
    if (session.script().waitUntil([&] { return battle && battle->battleStatus == wanted; })) return;
    throw Failure(battle ? formatted("the battle's status is %d", static_cast<int>(battle->battleStatus))
                         : "there is no battle");
}

void awaitArmies(GameSession& session, const Arguments& arguments) {
    const WeakPtr<kelMorBattleScene>& battle = game().battleScene;
    auto count = [&]() -> int64_t {
        // Without a battle the count is 0, so "armies 0" is met then too. Heroes and the fallen
        // don't count.
        return !battle ? 0 : std::ranges::count_if(battle->units, [](const CBattleUnit* unit) {
            return unit->side == Side::Player && unit->kind == UnitKind::Army && unit->alive;
        });
    };
    if (!session.script().waitUntil([&] { return count() == static_cast<int>(arguments.numbers[0]); }))
        throw Failure(formatted("the player has %d units", count()));
}

void useGateSkill(const Arguments& arguments) {
    kelMorBattleScene* battle = game().battleScene;
    if (!battle || battle->battleStatus != BattleStatus::Play) throw Failure("no battle is being played");
    Vec2 place{static_cast<float>(battle->mapWidth - 800), Lane::middle};
    battle->mapLayer->doMoveMap(place, 1);
    // The place moves on by 10 before each use: on a map 2000 wide it starts at 1200, and the
    // fighters stand at 1210, 1220 and so on.
    for (CBattleUnit* unit : battle->units)
        if (unit->side == Side::Player && unit->isFighter()) unit->setPosition(place += {10, 0});
    battle->events->start(EventKind{static_cast<int>(arguments.numbers[0])}, static_cast<int>(arguments.numbers[1]));
}

}  // namespace

void addBattleCommands(GameSession& session) {
    constexpr int text = ScriptPlayer::Command::text;
    ScriptPlayer& script = session.script();
    // The second field is text for a command that takes its words whole, or else how many numbers
    // it takes; the functions read numbers by index unchecked, so it has to match. std::ref hands
    // over the session itself, which has to outlive the script's commands.
    script.add({"battle", text, std::bind_front(startBattle, std::ref(session))});
    script.add({"fight", text, std::bind_front(fight, std::ref(session))});
    script.add({"rout", 0, std::bind_front(routEnemies, std::ref(session))});
    script.add({"strike", 0, [](const Arguments&) { strikeEnemies(playedBattle()); }});
    script.add({"timeup", 0, endTime});
    script.add({"team", text, useTeam});
    script.add({"hero", 2, useHero});
    script.add({"gateskill", 2, useGateSkill});
    script.add({"spar", 2, spar});
    script.add({"cast", 1, castHeroSkill});
    script.add({"status", text, std::bind_front(awaitStatus, std::ref(session))});
    script.add({"armies", 1, std::bind_front(awaitArmies, std::ref(session))});
}
