/*
 * Fills the parts that the guild and ranking screens share: portraits, emblems, medals, cards,
 * prices and lists. The functions keep no state; they change the nodes they are given, or find
 * them by name in a layout. Those that show a value set what depends on it anew, so that a row can
 * be used again for another player or guild.
 */
#include "Classes/Components/Guild/GuildLooks.h"

#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

void addHall(Node* screen) {
    Sprite* hall = drawSprite(screen, "guild_bg.png");
    // Starts unseen, or the picture would stand there in full before it fades in.
    hall->setOpacity(0);
    hall->run(act::fadeIn(0.25f));
}

TableView* addTable(Node* root, std::string_view scrollView, TableSource* source) {
    auto* place = Layouts::part<ScrollView>(root, scrollView);
    // The scroll view is only hidden, and lends the list its size, anchor, position and z order.
    place->setVisible(false);
    RefPtr<TableView> table = TableView::create(source, place->contentSize());
    table->setAnchor(place->anchor());
    table->setPosition(place->position());
    if (place->parent()) place->parent()->addChild(table, place->zOrder());
    return table;
}

Vec2 placeInRow(Node* root, std::string_view name, int index) {
    Vec2 first = Layouts::part<Node>(root, formatted("%s_01", name))->position();
    Vec2 second = Layouts::part<Node>(root, formatted("%s_02", name))->position();
    // The index counts from 0, and the step between the two nodes is carried on: with x at 100 and
    // 180, index 3 stands at 340. Both nodes must be in the layout.
    return first + (second - first) * static_cast<float>(index);
}

void applySystemFont(TextWidget* text) {
    // Takes away the effects that the layout gave the label, before the empty font name replaces
    // its font.
    text->label()->clearEffects();
    text->setFont("");
}

void showPortrait(Sprite* icon, const FriendData& player) {
    // The picture depends on the card's level as well as on the chosen hero.
    icon->setFrame(GetPicture(heroFace(player.profileId, player.cardLevel)));
    icon->setScale(0.75f);
}

void showEmblem(GuildEmblemNode* emblem, const CGuildData& guild) {
    // An id of 0 would leave the part of the guild that was shown before.
    emblem->setEmblemWithData(std::max(guild.emblemFrame, 1), std::max(guild.emblemBackground, 1),
                              std::max(guild.emblemMark, 1));
}

void showRank(Sprite* medal, TextWidget* text, int rank) {
    constexpr int ranksWithMedals = 3;
    // Rank 2 shows the medal "09_a_lank02.png" and rank 4 the text. For 0 or less both conditions
    // fail, which hides the two of them.
    medal->setVisible(rank >= 1 && rank <= ranksWithMedals);
    if (medal->isVisible()) medal->setFrame(GetPicture(formatted("09_a_lank%02d.png", rank)));
    text->setVisible(rank > ranksWithMedals);
    text->setText(rankText(rank));
}

void showCard(Node* slot, const CArmyData* army) {
    // Everything in the slot goes, not just an old card, so nothing else should be kept as its
    // child.
    slot->removeAllChildren();
    drawArmySlotIcon(slot, army);
}

void showNotice(Node* root, const CGuildData& guild) {
    showText(root, "ContentText", guild.notice.empty() ? localizable("GuildHome_015") : guild.notice);
}

// Shared by prices and amounts, so that both are spaced alike.
static void showTightly(TextWidget* text, std::string_view number) {
    text->setText(number);
    text->label()->setLetterSpacing(-1);  // any closer, and the comma touches the digits
}

void showPrice(TextWidget* text, int64_t price) { showTightly(text, Utility::CStringFormatter::getCommaString(price)); }

void showAmount(TextWidget* text, int64_t amount) {
    showTightly(text, "x" + Utility::CStringFormatter::getCommaString(amount));
}

void placeBehind(Node* node, const Node* before, float gap) {
    // The width counts as scaled: a node at x 40, 100 wide at scale 0.5, with a gap of 8, puts the
    // next one at 98. Call it after the first one's text is set, as that changes the width. The
    // height stays.
    node->setPosition(before->position().x + before->width() * before->scale().x + gap, node->position().y);
}

std::string rankText(int64_t first, int64_t last) {
    // Equal ends are a single rank, which has a text with one number; a span needs the text with
    // two.
    return first == last ? formatted(localizable("CGuildMemberNode_000"), first)
                         : formatted(localizable("CGuildWarRewardLayer_001"), first, last);
}

// The text is shared with another screen, so its colon is exchanged here: "Score: " would become
// "Score |".
std::string creviceScoreTitle() { return StringReplace(localizable("kelMorUILayer_003"), ": ", " |"); }

}  // namespace GuildLayer
