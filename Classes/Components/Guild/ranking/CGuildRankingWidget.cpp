/*
 * Draws one guild as a row whose look depends on the kind of list it stands in. The kind is fixed
 * at creation, where the layout is rearranged for it once; resetState then only fills in another
 * guild's rank, emblem, texts and score. Touches go to the owner's callbacks together with the
 * row, from which the owner can get the guild. Selection and activity are not part of resetState,
 * so a list that reuses rows has to set them itself.
 */
#include "Classes/Components/Guild/ranking/CGuildRankingWidget.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

using enum CGuildRankingWidget::EViewState;

struct CGuildRankingWidget::Parts {
    // Must stay the first member: the parts are initialised in the order of their declaration, and
    // those below are looked up in this root.
    RefPtr<Node> root = Layouts::load("GuildRankingNode");
    RefPtr<GuildEmblemNode> emblem = GuildEmblemNode::create();
    RefPtr<ImageView> background = Layouts::part<ImageView>(root, "BackgroundImageView");
    RefPtr<Sprite> mark = Layouts::part<Sprite>(root, "MarkSprite");
    RefPtr<Sprite> medal = Layouts::part<Sprite>(root, "RankingSprite");
    RefPtr<Sprite> freeJoin = Layouts::part<Sprite>(root, "FreeJoinSprite");
    RefPtr<TextWidget> rank = Layouts::part<TextWidget>(root, "RankingText");
    RefPtr<TextWidget> level = Layouts::part<TextWidget>(root, "LevelText");
    RefPtr<TextWidget> name = Layouts::part<TextWidget>(root, "NameText");
    RefPtr<TextWidget> scoreTitle = Layouts::part<TextWidget>(root, "ScoreTitleText");
    RefPtr<TextWidget> score = Layouts::part<TextWidget>(root, "ScoreText");
    RefPtr<Button> info = Layouts::part<Button>(root, "InfoButton");
    RefPtr<Button> join = Layouts::part<Button>(root, "JoinButton");
};

RefPtr<CGuildRankingWidget> CGuildRankingWidget::create(CGuildData* guild, EViewState viewState) {
    return makeWith<CGuildRankingWidget>(&CGuildRankingWidget::initWithGuild, guild, viewState);
}

CGuildRankingWidget::CGuildRankingWidget() = default;
// Defined here because the unique_ptr needs the complete Parts to destroy it, and the header only
// declares that struct.
CGuildRankingWidget::~CGuildRankingWidget() = default;

bool CGuildRankingWidget::initWithGuild(CGuildData* guild, EViewState viewState) {
    viewState_ = viewState;
    parts_ = std::make_unique<Parts>();
    setName("GuildRankingWidget");
    setContentSize(size);
    drawSprite(this, parts_->root, {.x = 0, .y = 0, .anchor = Anchor::bottomLeft});
    applySystemFont(parts_->name);
    // The callback is looked up at the touch, so the owner may set it after the row has been
    // created.
    bindButton(parts_->root, "InfoButton", {this, [this] { infoCallback(this); }});
    bindButton(parts_->root, "JoinButton", {this, [this] { joinCallback(this); }});
    // Has to come before the emblem is placed, since in the recommended list it moves the mark
    // that the emblem sits on.
    updateViewState();

    parts_->emblem->setPosition(parts_->mark->position() - Vec2{0, 5});
    parts_->emblem->setScale(0.33f * parts_->mark->scale().x);
    addChild(parts_->emblem, 2);
    resetState(guild);
    return true;
}

void CGuildRankingWidget::resetState(CGuildData* guild) {
    guild_ = guild;
    // Without a guild the row keeps showing the last one, though getGuildData already answers
    // null.
    if (!guild) return;
    updateRank();
    updateState();
}

void CGuildRankingWidget::setActive(bool isActive) {
    setButtonActive(parts_->info, isActive);
    setButtonActive(parts_->join, isActive);
}

void CGuildRankingWidget::setSelect(bool isSelected) {
    constexpr float glow = 8;
    parts_->background->setPicture(
        formatted("Images/GuildLayer/GuildBottomLayer/09_a_list_bar_%s.png", isSelected ? "on" : "normal"));
    // A selected row's background grows from 110 to 118 points, while the row itself keeps its
    // size.
    parts_->background->setContentSize({size.width, size.height + (isSelected ? glow : 0)});
}

// To be run once for each row: a second run would add another bar to the score title and, in the
// recommended list, shift the parts again.
void CGuildRankingWidget::updateViewState() {
    Parts& parts = *parts_;
    bool offersJoining = viewState_ == Search || viewState_ == Recommended;
    parts.info->setVisible(!offersJoining);
    parts.join->setVisible(offersJoining);
    parts.scoreTitle->setText(parts.scoreTitle->text() + " |");
    if (viewState_ == WarRanking) {
        parts.level->setVisible(false);
        parts.name->setPosition(parts.level->position());
    } else if (viewState_ == Recommended) {
        // Measured before the loop, as the mark itself moves. With the rank at 50 and the mark at
        // 130, the parts go 80 to the left and the mark lands where the rank was. The name is not
        // among them because updateState places it behind the level.
        Vec2 rankColumn{parts.mark->position().x - parts.rank->position().x, 0};
        for (Node* node : std::initializer_list<Node*>{parts.mark, parts.level, parts.scoreTitle, parts.score})
            node->setPosition(node->position() - rankColumn);
    }
}

void CGuildRankingWidget::updateRank() {
    int rank = viewState_ == WarRanking ? guild_->siegeRank : guild_->rank;
    // Recommended guilds pass 0 whatever their rank, since their rows have given up the rank
    // column.
    showRank(parts_->medal, parts_->rank, viewState_ == Recommended ? 0 : rank);
}

void CGuildRankingWidget::updateState() {
    Parts& parts = *parts_;
    showEmblem(parts.emblem, *guild_);
    parts.freeJoin->setVisible(guild_->openJoin);
    parts.name->setText(guild_->name);
    parts.level->setText(formatted("Lv.%d", guild_->level));
    // After the level's text is set, because "Lv.10" is wider than "Lv.9" and the name follows its
    // end. In the war ranking the level is hidden and the name already has its place.
    if (viewState_ != WarRanking) placeBehind(parts.name, parts.level, 10);
    parts.score->setText(
        Utility::CStringFormatter::getCommaString(viewState_ == WarRanking ? guild_->siegeScore : guild_->score));
}

}  // namespace GuildLayer
