/*
 * Reads a raid's four records from the server's reply and shows each in a slot of the hall of
 * fame. The reply is turned into plain values first, so the drawing knows nothing of JSON. The
 * layer starts with empty records, and each update throws the old slots away and builds new ones.
 * A slot without a holder keeps the look that its layout gives it; a holder changes the crown, the
 * texts and the picture.
 */
#include "Classes/Components/Guild/raid/CGuildRaidAwardLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/raid/RaidRules.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameClockText.h"
#include "engine/data/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

// ---- The records

static STRaidAwardInfo::Guild guildOf(const Value& json) {
    // The emblem is kept as its three numbers; it is drawn only when a slot shows the guild.
    const Value& emblem = json["emblemInfo"];
    return {json["allianceID"].toInt64(), std::string(json["allianceName"].text()), emblem["frameID"].toInt(),
            emblem["bg"].toInt(), emblem["markID"].toInt()};
}

static STRaidAwardInfo::Member memberOf(const Value& json) {
    // The name and card lie in the nested user record, but the score stands beside it.
    const Value& user = json["userInfo"];
    return {user["accountID"].toInt64(), std::string(user["name"].text()), user["selectCard"]["CardID"].toInt(),
            json["score"].toInt64()};
}

// The field clearTime has two meanings here: for the first clear it is a moment on the calendar,
// for the shortest one a length of time.
STRaidAwardInfo::STRaidAwardInfo(const Value& json)
    : firstClear(guildOf(json["firstClearAlliance"])),
      firstClearTime(timeOf(json["firstClearAlliance"]["clearTime"])),
      shortestClear(guildOf(json["shortestClearAlliance"])),
      bestFight(memberOf(json["oneTimeBestScoreUser"])),
      bestTotal(memberOf(json["cumulativeBestScoreUser"])) {
    constexpr int64_t ticksPerSecond = 10'000'000;
    // A tick is 100 nanoseconds, so 36,000,000,000 ticks are 3600 seconds; a part of a second is
    // dropped.
    shortestClearSeconds = json["shortestClearAlliance"]["clearTime"].toInt64() / ticksPerSecond;
}

// ---- Their slots

namespace {

// The numbers matter: they follow the order of the places in the layout, and raised by one they
// name the title's picture, so BestFight (2) takes "11_ready_user3.png".
enum class ERaidAwardType : int { FirstClear = 0, ShortestClear = 1, BestFight = 2, BestTotal = 3 };

/// Empty, it says so below its title.
class CGuildRaidAwardNode : public Node {
public:
    CGuildRaidAwardNode(ERaidAwardType type, const STRaidAwardInfo& records) {
        Layouts::part<Sprite>(root_, "TitleSprite")
            ->setFrame(GetPicture(formatted("11_ready_user%d.png", static_cast<int>(type) + 1)));
        const _GAME_TIME& first = records.firstClearTime;
        switch (type) {
            case ERaidAwardType::FirstClear:
                showGuild(records.firstClear, formatted(localizable("CGuildRaidAwardNode_000"), int{first.year},
                                                        int{first.month}, int{first.day}, int{first.hour}));
                break;
            case ERaidAwardType::ShortestClear:
                showGuild(records.shortestClear,
                          raidDurationText(records.shortestClearSeconds, "CGuildRaidAwardNode_001",
                                           "CGuildRaidAwardNode_002"));
                break;
            default:
                // What remains are the two records of single members, which differ only in whose
                // score is shown.
                showMember(type == ERaidAwardType::BestFight ? records.bestFight : records.bestTotal);
        }
    }

private:
    void showGuild(const STRaidAwardInfo::Guild& guild, std::string_view record) {
        // Returning here leaves the crown hidden and the layout's "empty" text in place, so an
        // unset record needs no drawing of its own.
        if (guild.id <= 0) return;
        showHolder("GuildCrownSprite", guild.name, record);
        const Node* icon = Layouts::part<Sprite>(root_, "IconSprite");
        // A guild's emblem is a node of its own, laid over the icon's place and scaled along with
        // it, whereas a member's face below is set into the icon itself.
        drawSprite(this, GuildEmblemNode::create(guild.emblemFrame, guild.emblemBackground, guild.emblemMark),
                   {.x = icon->position().x, .y = icon->position().y - 6.5f, .z = 2, .scale = 0.33f * icon->scale().x});
    }

    void showMember(const STRaidAwardInfo::Member& member) {
        if (member.id <= 0) return;
        showHolder("HeroCrownSprite", member.name, Utility::CStringFormatter::getCommaString(member.score));
        auto* face = Layouts::part<Sprite>(root_, "IconSprite");
        face->setFrame(GetPicture(heroFace(member.cardId, 1)));
        face->setScale(0.75f);
    }

    void showHolder(std::string_view crown, std::string_view name, std::string_view record) {
        // Each kind of holder has its own crown in the layout, and only the one named by the
        // caller is shown.
        Layouts::part<Sprite>(root_, crown)->setVisible(true);
        Layouts::part<TextWidget>(root_, "EmptyText")->setVisible(false);
        showText(root_, "RecordText", record);
        auto* nameText = Layouts::part<TextWidget>(root_, "NameText");
        applySystemFont(nameText);
        nameText->setText(name);
    }

    // Initialised here rather than in the constructor's body, which already looks for parts in it.
    const RefPtr<Node> root_ = addLayout(this, "GuildRaidAwardNode");
};

}  // namespace

// Draws the empty slots at once, so the hall is complete before a reply has come.
CGuildRaidAwardLayer::CGuildRaidAwardLayer() : root_(addLayout(this, "GuildRaidAwardLayer")) { updateViewState({}); }

void CGuildRaidAwardLayer::updateViewState(const STRaidAwardInfo& records) {
    // The places are matched to the record types by their order alone: the first gets the first
    // clear, the last the best total.
    for (int type = 0; Node * place : Layouts::parts<Node>(root_, "PositionNode")) {
        // Without this a second update would lay its slots over the old ones.
        place->removeAllChildren();
        place->addChild(make<CGuildRaidAwardNode>(static_cast<ERaidAwardType>(type++), records));
    }
}

}  // namespace GuildLayer
