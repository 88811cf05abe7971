#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/RewardBrackets.h"
#include "Classes/Components/Guild/TwinTabs.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace Office;

namespace GuildLayer {

namespace {

using enum CGuildWarRewardPopupLayer::EViewType;

/// What the rows of a table range over.
enum class Wording { Ranks, Battles };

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

constexpr std::string_view tabButtons[] = {"GuildRewardButton", "IndividualRewardButton"};

// ---- A table

std::string iconOf(int type) {
    constexpr int cash = 3, guildCoins = 22, firstMedal = 27, lastMedal = 30;
    if (type == cash) return "ui_buy_icon_ruby.png";
    if (type == guildCoins) return "09_a_guildcoin_small.png";
    if (type >= firstMedal && type <= lastMedal) return formatted("medal_main_icon_%03d.png", type - firstMedal + 1);
    return {};
}

std::string battlesText(int64_t min, int64_t max) {
    return min == max ? formatted(CLocalizable::localizable("kelMorPopViewLayer_310"), min)
                      : formatted(CLocalizable::localizable("kelMorPopViewLayer_311"), min, max);
}

std::string percentText(int64_t min, int64_t max) {
    return min == max ? formatted("%d%%", min) : formatted("%d~%d%%", min, max);
}

/// Rows that the layout has no place for are left out.
void fillRows(const std::vector<Node*>& nodes, const Value& rows, std::string_view icon,
              std::string (*rangeText)(int64_t min, int64_t max)) {
    for (int i = 0; i < std::min<int>(rows.size(), static_cast<int>(nodes.size())); ++i) {
        const Value& row = rows[i];
        Layouts::part<TextWidget>(nodes[i], "RangeText")->setText(rangeText(row["Min"].toInt(), row["Max"].toInt()));
        showAmount(Layouts::part<TextWidget>(nodes[i], "ValueText"), row["Value"].toInt());
        if (!icon.empty()) Layouts::part<Sprite>(nodes[i], "IconSprite")->setFrame(GetPicture(icon));
    }
}

RefPtr<Node> createTable(const Tab& tab) {
    RefPtr<Node> root = Layouts::load(tab.layout);
    const Value& table = rewardTable(tab.table);
    std::string icon = iconOf(table["Type"].toInt());
    bool countsBattles = tab.wording == Wording::Battles;
    fillRows(
        Layouts::parts<Node>(root, "RankRewardNode"), table["RankRewards"], icon,
        countsBattles ? battlesText : +[](int64_t min, int64_t max) { return rankText(min, max); });
    fillRows(Layouts::parts<Node>(root, "PercentRewardNode"), table["PercentRewards"], icon,
             countsBattles ? battlesText : percentText);
    return root ? root : Node::create();
}

// ---- Its tab

TextWidget* titleOf(Node* root, int tab) {
    return Layouts::part<TextWidget>(Layouts::part<Button>(root, tabButtons[tab]), "TitleText");
}

void drawTab(Node* root, int tab, bool isOpen) {
    showTab(Layouts::part<Button>(root, tabButtons[tab]), titleOf(root, tab), isOpen, isOpen ? 483.5f : 491);
}

}  // namespace

CGuildWarRewardPopupLayer* CGuildWarRewardPopupLayer::show(EViewType viewType) {
    auto popup = makeWith<CGuildWarRewardPopupLayer>(&CGuildWarRewardPopupLayer::initWithViewType, viewType);
    office().addChild(popup, OfficeZ::Alert, "GuildWarRewardPopupLayer");
    backKey().pushPopup(popup, BackCode::GuildPopup);
    return popup;
}

RefPtr<Node> CGuildWarRewardPopupLayer::createRootNode() const { return Layouts::load("GuildWarRewardPopupLayer"); }

bool CGuildWarRewardPopupLayer::initWithViewType(EViewType viewType) {
    if (!init()) return false;
    const Ranking& ranking = *std::ranges::find(rankings, viewType, &Ranking::viewType);
    Node* background = addBackground(this, "GuildRankingBackgroundLayer");
    Layouts::part<TextWidget>(background, "TitleText")->setText(CLocalizable::localizable(ranking.titleKey));
    Layouts::part<Button>(background, "CloseButton")
        ->setClickHandler({this, &CGuildWarRewardPopupLayer::didTouchCloseButton});

    Node* root = getRootNode();
    for (int i : {0, 1}) {
        const Tab& tab = ranking.tabs[i];
        Layouts::part<Button>(root, tabButtons[i])->setVisible(!tab.table.empty());
        if (tab.table.empty()) continue;
        bindButton(root, tabButtons[i], {this, [this, i] { updateState(i); }});
        if (!tab.titleKey.empty()) titleOf(root, i)->setText(CLocalizable::localizable(tab.titleKey));
        tables_[i] = createTable(tab);
        addChild(tables_[i], 2);
    }
    // The crevice's one table is the player's own.
    if (viewType == TimeCrevice) titleOf(root, 0)->setText(titleOf(root, 1)->text());
    updateState(0);
    return true;
}

void CGuildWarRewardPopupLayer::updateState(int openTab) {
    for (int i : {0, 1}) {
        if (tables_[i]) tables_[i]->setVisible(i == openTab);
        drawTab(getRootNode(), i, i == openTab);
    }
}

void CGuildWarRewardPopupLayer::didTouchCloseButton() {
    game().PlayEffect(Effect::Close);
    close();
    closeCallback();
}

}  // namespace GuildLayer
