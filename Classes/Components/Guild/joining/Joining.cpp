/*
 * Takes a player from the question to membership in a chain of alerts and requests. `askToJoin`
 * asks, OK leads to `send`, and an accepted request ends in one of two notices. For a guild with
 * open joining, `welcome` follows, and its OK starts `enterGuild`, which writes the membership and
 * then calls `onJoined`. For any other guild the chain stops at the notice, and the player's state
 * stays unchanged.
 */
#include "Classes/Components/Guild/joining/Joining.h"

#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/joining/CGuildJoinAlertLayer.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

using namespace Office;

// The steps belong to the game, not to the list that began them: a player who has joined is a member whatever
// becomes of that screen.

namespace GuildLayer {

namespace {

using enum CGuildJoinAlertLayer::EViewState;

// Copied into the callback of each step. The counted reference keeps the guild's record alive even
// if the list that showed it has been replaced.
struct Attempt {
    RefPtr<CGuildData> guild;
    Callback<void()> onJoined;
};

// ---- The question

void writeQuestion(CGuildJoinAlertLayer* alert, std::string_view name, std::string question) {
    // The name gets a line of its own: "Join %s?" breaks before the name, while "%s awaits you"
    // breaks after it. The break goes in before the name does, so the name's own characters are
    // not searched.
    bool endsWithName = question.find("%s?") != std::string::npos;
    question = endsWithName ? StringReplace(question, "%s?", "\n%s?") : StringReplace(question, "%s", "%s\n");
    alert->setRichMessage(formatted(question, formatted("<color=0xdc1b00ff>'%s'</color>", RichText::literal(name))),
                          {700, 250});
}

/// It begins with the name, and its verb has a line of its own.
void writeKoreanQuestion(CGuildJoinAlertLayer* alert, std::string_view name, std::string_view question) {
    constexpr TextStyle style{.size = 35, .color = messageColor, .align = Align::Left};
    constexpr float gap = 5;
    constexpr int z = 5;
    TextWidget* verb = alert->getMessageText();
    verb->setText(localizable("kelMorOfficeLayer_115"));
    verb->setPosition(verb->position() - Vec2{0, 25});

    // Two lines around the message's old place: from 300 the verb goes down to 275, and the name's
    // line stands at 325.
    float y = verb->position().y + 50;
    Label* left = _putStr(alert, 0, y, formatted("'%s'", name), style.colored({213, 24, 24}), z);
    Label* right = _putStr(alert, 0, y, question, style, z);
    // The two labels are centred as one line, which needs their widths, so they are made first and
    // moved after. With widths 100 and 200 the whole is 305: the left begins at MidX - 152.5, the
    // right at MidX - 47.5, and it ends at MidX + 152.5.
    left->setPosition(MidX - (left->width() + gap + right->width()) / 2, y);
    right->setPosition(left->position().x + left->width() + gap, y);
}

// ---- The answer

void handleGuildJoinFail(int result) {
    // Two refusals have messages of their own here; the others get the usual alert for their code.
    if (result != Result::GuildFull && result != Result::AskedGuildAlready) return showServerErrorCodeMessage(result);
    tellOnOffice(result == Result::GuildFull ? "CGuildRankingLayer_001" : "CGuildRankingLayer_002");
}

void enterGuild(const Attempt& attempt) {
    CWebClient::ask(&game(), [attempt](int result) {
        if (result != 0) return showServerErrorCodeMessage(result);
        // Written only after the server has answered with 0, so a refusal leaves the player
        // without a guild in the game state.
        game().m_hGuildID = attempt.guild->guildId;
        game().guildName = attempt.guild->name;
        setPlayerMemberType(CGuildMemberData::EType::Member);
        // `onJoined` waits for this second request, so it runs after the id, name and grade are
        // set.
        requestGuildInfoFromServer({&game(), [attempt] { attempt.onJoined(); }});
    })->requestGuildInfo(attempt.guild->guildId);
}

void welcome(const Attempt& attempt) {
    // Reported as soon as the server accepts, before the player presses OK.
    QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::GuildJoined, 1,
                                                              QuestDataManager::Progress::Set);
    std::string name = RichText::literal(attempt.guild->name);
    // The back key presses a notice's OK too, so `enterGuild` follows either way.
    CGuildJoinAlertLayer::show(Notice, {&game(), [attempt] { enterGuild(attempt); }})
        ->setRichMessage(formatted(localizable("CGuildRankingLayer_009"), name), {680, 240}, 5);
}

void send(const Attempt& attempt) {
    CWebClient::ask(&game(), [attempt](int result) {
        if (result != 0) return handleGuildJoinFail(result);
        if (attempt.guild->openJoin) return welcome(attempt);
        CGuildJoinAlertLayer::show(Notice)->getMessageText()->setText(localizable("CGuildRankingLayer_005"));
    })->requestJoinToGuild(attempt.guild->guildId);
}

}  // namespace

void askToJoin(CGuildData* guild, Callback<void()> onJoined) {
    Attempt attempt{guild, std::move(onJoined)};
    // Nothing is sent until OK is pressed; Cancel ends the attempt here.
    auto* alert = CGuildJoinAlertLayer::show(Question, {&game(), [attempt] { send(attempt); }});
    std::string question = localizable("CGuildRankingLayer_004");
    // Until it is translated, the question has a place for the name in every language.
    if (CLocalizable::getInstance()->language() == Language::Korean && question.find("%s") == std::string::npos)
        writeKoreanQuestion(alert, guild->name, question);
    else
        writeQuestion(alert, guild->name, question);
}

}  // namespace GuildLayer
