/*
 * Shows what a ranking pays, from a constant list that says which tables, layouts and titles
 * belong to each view type. initWithViewType finds the entry, addTableOf builds the table of each
 * tab and fillRows writes its rows, with a function for the wording of the ranges. The tables then
 * go to bindTwinTabs together with their buttons.
 */
#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/RewardBrackets.h"
#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace GuildLayer {

namespace {

using enum CGuildWarRewardPopupLayer::EViewType;

/// What the rows of a table range over.
enum class Wording { Ranks, Battles };

// An empty table name means that the ranking has no such tab, and addTableOf then returns null.
struct Tab {
    std::string_view table = {};
    std::string_view layout = {};
    std::string_view titleKey = {};  // without one, what the layout says
    Wording wording = Wording::Ranks;
};

struct Ranking {
    CGuildWarRewardPopupLayer::EViewType viewType;
    std::string_view titleKey;
    Tab tabs[2];
};

// The values of the view types are 1, 2 and 4, so entries are found by value and not by index. A
// new view type needs an entry here, since initWithViewType uses the search result at once.
constexpr Ranking rankings[] = {
    {GuildWar,
     "CGuildWarRewardPopupLayer_000",
     {{"GuildRewards", "GuildWarRewardLayer"}, {"IndividualRewards", "IndividualRewardLayer"}}},
    {PvpRanking,
     "Add_plunder_ranking_reward",
     {{"PVPRewards", "PVPRankingRewardLayer", "kelMorPopViewLayer_314"},
      {"PVPJoinRewards", "PVPJoinRewardLayer", "kelMorPopViewLayer_315", Wording::Battles}}},
    {TimeCrevice, "TIME_CREVICE_READY_LAYER_003", {{"TimeCreviceRewards", "CreviceRankingRewardLayer"}, {}}},
};

std::string battlesText(int64_t min, int64_t max) {
    using Utility::CStringFormatter::getCommaString;
    // A bracket of a single count gets its own text, so that 5 to 5 is not written as a range.
    return min == max ? formatted(localizable("kelMorPopViewLayer_310"), getCommaString(min))
                      : formatted(localizable("kelMorPopViewLayer_311"), getCommaString(min), getCommaString(max));
}

std::string percentText(int64_t min, int64_t max) {
    return min == max ? formatted("%d%%", min) : formatted("%d~%d%%", min, max);
}

/// Rows that the layout has no place for are left out.
void fillRows(const std::vector<Node*>& nodes, const Value& rows, std::string_view icon,
              std::string (*rangeText)(int64_t min, int64_t max)) {
    // The shorter of the two lists sets the end. Nodes beyond the last row are not touched and
    // keep what the layout gave them.
    for (int i = 0; i < std::min<int>(rows.size(), static_cast<int>(nodes.size())); ++i) {
        const Value& row = rows[i];
        showText(nodes[i], "RangeText", rangeText(row["Min"].toInt(), row["Max"].toInt()));
        showAmount(Layouts::part<TextWidget>(nodes[i], "ValueText"), row["Value"].toInt());
        // Without an icon name the sprite keeps the picture of the layout.
        if (!icon.empty()) Layouts::part<Sprite>(nodes[i], "IconSprite")->setFrame(GetPicture(icon));
    }
}

/// None for a tab that the ranking lacks.
Node* addTableOf(const Tab& tab, Node* popup) {
    if (tab.table.empty()) return nullptr;
    Node* root = addLayout(popup, tab.layout);
    root->setZOrder(2);
    const Value& table = rewardTable(tab.table);
    // The type stands once for the whole table, so rank rows and percent rows share one icon.
    std::string icon = rewardIcon(static_cast<RewardType>(table["Type"].toInt()));
    bool countsBattles = tab.wording == Wording::Battles;
    // The plus turns the lambda into a plain function pointer, which is what fillRows takes and
    // what battlesText becomes when passed. Ranks and percentages need different wordings, but a
    // table of battles uses battlesText for both groups of rows.
    fillRows(
        Layouts::parts<Node>(root, "RankRewardNode"), table["RankRewards"], icon,
        countsBattles ? battlesText : +[](int64_t min, int64_t max) { return rankText(min, max); });
    fillRows(Layouts::parts<Node>(root, "PercentRewardNode"), table["PercentRewards"], icon,
             countsBattles ? battlesText : percentText);
    return root;
}

}  // namespace

CGuildWarRewardPopupLayer* CGuildWarRewardPopupLayer::show(EViewType viewType) {
    auto popup = makeWith<CGuildWarRewardPopupLayer>(&CGuildWarRewardPopupLayer::initWithViewType, viewType);
    popup->showOnOffice();
    return popup;
}

bool CGuildWarRewardPopupLayer::initWithViewType(EViewType viewType) {
    if (!initWithLayout("GuildWarRewardPopupLayer")) return false;
    const Ranking& ranking = *std::ranges::find(rankings, viewType, &Ranking::viewType);
    addFrame("GuildRankingBackgroundLayer", localizable(ranking.titleKey));

    // Braces are evaluated from left to right, so the first table is added to the popup before the
    // second. For the crevice the second table is null.
    const TwinTabs tabs{{{"GuildRewardButton", "TitleText", addTableOf(ranking.tabs[0], this)},
                         {"IndividualRewardButton", "TitleText", addTableOf(ranking.tabs[1], this)}}};
    // Looks for the title inside its button, because both buttons name their text "TitleText" and
    // a search from the popup could not tell them apart.
    auto titleOf = [&](int tab) { return Layouts::part<TextWidget>(part<Button>(tabs[tab].button), tabs[tab].title); };
    for (int tab : {0, 1})
        if (std::string_view key = ranking.tabs[tab].titleKey; !key.empty()) titleOf(tab)->setText(localizable(key));
    // The crevice's one table is the player's own.
    if (viewType == TimeCrevice) titleOf(0)->setText(titleOf(1)->text());
    bindTwinTabs(getRootNode(), tabs, {.open = 483.5f, .closed = 491});
    return true;
}

}  // namespace GuildLayer
