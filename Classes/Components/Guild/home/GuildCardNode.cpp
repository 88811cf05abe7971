/*
 * Builds the guild's panel once and fills it as often as asked. `addTo` loads the layout, tidies
 * its titles and hangs the emblem in it; `show` then writes one guild's values into the same
 * parts, finding the emblem by its name.
 */
#include "Classes/Components/Guild/home/GuildCardNode.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

static constexpr std::string_view emblemName = "GuildEmblem";

GuildCardNode* GuildCardNode::addTo(Node* screen) {
    auto card = make<GuildCardNode>();
    addLayout(card, "GuildCardNode");
    auto text = [&](std::string_view name) { return Layouts::part<TextWidget>(card, name); };
    applySystemFont(text("NameText"));
    text("NameText")->label()->setOutline(black, 2);
    // One title gets a bar added, the other loses the space before its own, so that both end
    // alike: "Rank |" becomes "Rank|".
    text("ScoreTitleText")->setText(text("ScoreTitleText")->text() + "|");
    text("RankingTitleText")->setText(StringReplace(text("RankingTitleText")->text(), " |", "|"));

    Vec2 place = text("LevelText")->position() + Vec2{0, 90};
    drawSprite(card, GuildEmblemNode::create(),
               {.name = emblemName, .x = place.x, .y = place.y, .z = 1, .scale = 0.7f});
    // The screen holds the card from here on, so the plain pointer stays good after the local
    // reference is gone.
    screen->addChild(card, -1, "GuildCard");
    return card;
}

void GuildCardNode::show(const CGuildData& guild) {
    showEmblem(child<GuildEmblemNode>(emblemName), guild);
    showText(this, "NameText", guild.name);
    showText(this, "LevelText", formatted("Lv.%d", guild.level));
    showNumber(this, "RankingText", guild.rank);
    showNumber(this, "ScoreText", guild.score);
}

}  // namespace GuildLayer
