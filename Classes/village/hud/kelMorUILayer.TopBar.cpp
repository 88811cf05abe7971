/*
 * Builds the upper part of the overlay and keeps its figures current. The init methods place the
 * panels and keep weak pointers to their labels and counters; the draw methods compare level,
 * experience, trophy and battle points with shown_ and rewrite a label only when its value
 * differs. In a visited village the rank box and the counters are not built, and the draw methods
 * take a null gold_ or trophy_ as the sign to stop. The last methods open and close the rank panel
 * and the medal list, each of which is open exactly while its pointer is set.
 */
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/market/Draws.h"
#include "Classes/village/hud/GoldGauge.h"
#include "Classes/village/hud/HudRules.h"
#include "Classes/village/hud/MedalList.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/hud/PlayerInfo.h"
#include "Classes/village/hud/RankPanel.h"
#include "Classes/village/people/CUnitManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <utility>

namespace {

constexpr int barY = Height - 39;
constexpr std::string_view widePanel = "ui_main_gage_bg.png", narrowPanel = "ui_main_gage_mini_bg.png";

constexpr TextStyle nicknameStyle{.size = 24, .outline = {63, 35, 0}, .outlineWidth = 4, .align = Align::Left};
constexpr TextStyle levelStyle{.size = 22, .outline = {38, 24, 6}, .kerning = 2};
constexpr TextStyle experienceStyle{.size = 20, .outline = black, .kerning = 4, .align = Align::Right};
constexpr TextStyle battlePointStyle{.size = 24, .align = Align::Right};

/// Notes the new value.
bool changes(int& shown, int value) { return std::exchange(shown, value) != value; }

ButtonPlace inBar(std::string_view name, int x) {
    return {.name = name, .x = x, .y = barY, .tag = 1, .press = Press::Nothing};
}

/// Between an icon, which stands out to the left, and a plus sign.
PictureCounter* drawCounter(Node* panel, Icon kind, float standingOut) {
    // Half the width less standingOut lets the icon's left edge lie that far outside the panel: an
    // icon 60 wide with standingOut 29 gets its middle at x = 1 and its edge at -29.
    if (RefPtr<Sprite> icon = GetItemIcon(kind))
        drawSprite(panel, icon, {.x = icon->width() / 2 - standingOut, .y = 20, .z = 1});
    drawSprite(panel, "ui_main_icon_plus.png", {.name = "PlusIcon", .x = panel->width() - 20, .y = 19, .z = frontZ});
    return PictureCounter::addTo(panel, 45);
}

}  // namespace

// ---- Building

void kelMorUILayer::initInfoButtons() {
    MenuItemSprite* player =
        addElement(Element::PlayerInfo, widePanel,
                   {.name = "PlayerInfoButton", .x = 124, .y = barY, .tag = 999, .press = Press::Nothing});
    player->setCallback({this, [this] { doActViewMyInfo(*game_.get()); }});
    // The name starts 26 from the left edge, so a long one is shrunk to what remains of the panel.
    _putStrFontShadow(player, 26, player->height(), game_->nickname, nicknameStyle, 2)
        ->shrinkToWidth(player->width() - 26);

    if (game_->isVisiting) {
        SetButton(this, "ui_page_close.png", {this, [this] { game_->gameScene->leaveVisit(); }},
                  {.name = "LeaveButton",
                   .x = Width - 52,
                   .y = Height - 50,
                   .z = frontZ + 1,
                   .tag = 999,
                   .press = Press::Grow});
        // Leaving here keeps trophy_, gold_ and the counters null for the whole visit, which the
        // draw methods rely on.
        return;
    }
    initRankBox();
    initCounters();
}

void kelMorUILayer::initRankBox() {
    Node* box = addElement(
        Element::RankBox, "ui_main_battlepoint_box.png",
        {.name = "RankButton", .x = 116, .y = Height - 97, .z = frontZ, .tag = 119, .press = Press::Nothing});
    trophy_ = drawSprite(box, "ui_ranktop_00.png", {.x = 25, .y = 42});
    // The label may start empty, since shown_ starts at -1 and the first real value counts as a
    // change.
    battlePointLabel_ = _putStr(box, box->width() - 12, 42, "", battlePointStyle);
    drawMyRankInfo();
}

void kelMorUILayer::initCounters() {
    bool hasHero = !game_->heroList.empty();
    if (hasHero) game_->SetSlotToHero();
    // The gauge is made even without a hero and only hidden, so that showActionPoints has
    // something to reveal once there is a current hero.
    Node* actionPoints =
        ActingButtonItem::createWithParentNode(this, CGlobalData::ofCurrentHero, ActingButtonItem::UiType::Acting,
                                               {this, &kelMorUILayer::ButtonCB}, inBar("ActionPointButton", 335));
    actionPoints->setVisible(hasHero);
    setElement(Element::ActionPoints, actionPoints);

    Node* gold = addElement(Element::Gold, widePanel, inBar("GoldButton", 542));
    gold_ = GoldGauge::addToVillage(this, gold, drawCounter(gold, Icon::Gold, 29));
    cashCounter_ = drawCounter(addElement(Element::Cash, widePanel, inBar("CashButton", 747)), Icon::Cash, 29);
    villagerCounter_ =
        drawCounter(addElement(Element::Villagers, narrowPanel, inBar("VillagerButton", 933)), Icon::Villager, 24);

    Node* medals = addElement(Element::Medals, narrowPanel, inBar("MedalButton", MedalList::x));
    drawSprite(medals, "medal_main_arrow_icon.png", {.y = -4});
    medalIcon_ = MedalList::drawMedal(medals, medalKind_);
    medalCounter_ = PictureCounter::addTo(medals, MedalList::countMargin);
}

void kelMorUILayer::initMyInfo() {
    Node* player = element(Element::PlayerInfo);
    experienceBar_ = drawSprite(player, "ui_main_gage_bar.png", {.x = 3, .anchor = Anchor::left});
    Sprite* star = drawSprite(player, "ui_main_icon_star.png", {.x = 2, .y = player->height() / 2 + 2, .z = 1});
    levelLabel_ = _putStrShadow(star, star->width() / 2 - 1, star->height() / 2, "", levelStyle);
    experienceLabel_ = _putStrShadow(player, player->width() - 8, player->height() / 2 - 2, "", experienceStyle, 1);
    // Called by itself because drawMyInfo returns early in a visited village, whose owner's level
    // has to appear too. In the player's own village the second call finds nothing changed.
    drawLevel();
    drawMyInfo();
}

void kelMorUILayer::setCountersVisible(bool visible) {
    // A visited village has none of these elements, and the lines below use them without a null
    // check.
    if (game_->isVisiting) return;
    for (Element counter : {Element::Gold, Element::Cash, Element::Villagers}) element(counter)->setVisible(visible);
    // The open medal list takes the place of this counter, which therefore stays hidden until
    // MedalButtonCB closes the list.
    element(Element::Medals)->setVisible(visible && !medalList_);
    visible ? showActionPoints() : element(Element::ActionPoints)->setVisible(false);
}

void kelMorUILayer::showActionPoints() {
    const CHeroData* hero = game_->currentHero;
    Node* gauge = element(Element::ActionPoints);
    // A gauge that is already visible ends the call, so updateCurrentHero runs only when the gauge
    // goes from hidden to visible.
    if (!hero || !gauge || gauge->isVisible()) return;
    gauge->setVisible(true);
    game_->updateCurrentHero(hero->heroId);
}

// ---- In every frame

void kelMorUILayer::drawMyInfo() {
    if (!gold_) return;
    const CGlobalData& game = *game_.get();
    drawLevel();
    cashCounter_->show(game.GetCash());
    // A negative idleVillagers hides the counter, and so does a village without villagers.
    villagerCounter_->setVisible(game.idleVillagers >= 0 && !game.villagers.empty());
    villagerCounter_->show(game.idleVillagers, static_cast<int>(game.villagers.size()));
    showBadge(Element::WarBook, !game.newsInfo->newBattleLogs.empty());
    showBadge(Element::Shop, Shop::isDrawFree(Shop::Draw::FreeArmy) || Shop::isDrawFree(Shop::Draw::FreeItem));
}

void kelMorUILayer::drawLevel() {
    if (changes(shown_.level, game_->GetLevel())) levelLabel_->setText(std::to_string(shown_.level));
    float percent = game_->getExpPercent();
    // Whole percents are compared, but the bar is cut by the exact value: going from 45.2 to 45.9
    // redraws nothing, and reaching 46.3 cuts the bar at 46.3 and writes "46%".
    if (!changes(shown_.experience, static_cast<int>(percent))) return;
    cutGauge(experienceBar_, percent);
    experienceLabel_->setText(formatted("%d%%", shown_.experience));
}

void kelMorUILayer::drawMyResource() {
    if (!gold_) return;
    gold_->refresh(view_ != UIView::FullScreen);  // that has counters of its own
    medalCounter_->show(game_->GetMedal(medalKind_));
    drawMyRankInfo();
}

void kelMorUILayer::drawMyRankInfo() {
    if (!trophy_) return;
    // The rank picks the picture by a two-digit number, so 3 loads ui_ranktop_03.png.
    if (changes(shown_.trophy, getRankTropy(game_->battleRecord->rankingRatio)))
        trophy_->setFrame(GetPicture(formatted("ui_ranktop_%02d.png", shown_.trophy)));
    // The raw value is remembered and only the text is held at 0 or more: -5 shows as 0 and isn't
    // drawn again until it changes.
    if (changes(shown_.battlePoints, game_->GetBattlePoint()))
        battlePointLabel_->setText(CommaNumber(std::max(shown_.battlePoints, 0)));
}

// Reading moves the figure, so another caller in the same frame would make it count faster.
// Without a game it returns 0 and leaves viewGold as it was.
int kelMorUILayer::GetViewGold() { return game_ ? viewGold = HudRules::countTowards(viewGold, game_->GetGold()) : 0; }
int kelMorUILayer::GetViewFood() { return game_ ? viewFood_ = HudRules::countTowards(viewFood_, game_->GetFood()) : 0; }

// ---- What drops from it

void kelMorUILayer::doActViewRank() {
    // The pointer is cleared before the panel is removed, so isRankPanelOpen is false from then
    // on.
    if (rankPanel_) return std::exchange(rankPanel_, nullptr)->removeFromParent();

    // A press on the panel is passed on as a press on the rank box.
    auto panel = RankPanel::create(game_, {this, [this] { ButtonCB(element(Element::RankBox)); }});
    drawSprite(this, panel, {.name = "RankPanel", .x = 116, .y = Height - 85, .z = frontZ, .anchor = Anchor::top});
    element(Element::RankBox)->parent()->bringToFront();  // the panel comes out from under it
    rankPanel_ = panel;
}

void kelMorUILayer::doActMedalView() {
    // With the list already open, this chooses the present kind again, which closes the list and
    // changes nothing else.
    if (medalList_) return MedalButtonCB(medalKind_);
    auto list = MedalList::create(*game_.get(), medalKind_, {this, &kelMorUILayer::MedalButtonCB});
    addChild(list, frontZ);
    medalList_ = list;
    element(Element::Medals)->setVisible(false);
}

// Needs an open medal list, since medalList_ is used without a check. The icon changes here, while
// the number follows with the next drawMyResource, which reads medalKind_.
void kelMorUILayer::MedalButtonCB(int kind) {
    medalKind_ = kind;
    medalIcon_->removeFromParent();
    medalIcon_ = MedalList::drawMedal(element(Element::Medals), kind);
    std::exchange(medalList_, nullptr)->removeFromParent();
    element(Element::Medals)->setVisible(true);
}
