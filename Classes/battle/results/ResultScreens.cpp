/*
 * Draws how a battle ends: victory, defeat, time running out or a guild's result, all as children
 * of the screen's layer. The panels of a victory are created hidden and filled one after the
 * other, so their numbers are read when they appear. The game state is expected to hold the
 * player's new level and experience already, while `gains` keeps the level from before and what
 * was added. The guild's records are the opposite: they don't yet hold the battle that has just
 * ended, so its damage is added here.
 */
#include "Classes/battle/results/ResultScreens.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Shake/ClipTo.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/ResultRewards.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Shapes.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

constexpr Color4 gold{254, 199, 4}, yellow{255, 255, 0}, darkRed{82, 12, 0}, darkBrown{51, 7, 0};
constexpr TextStyle titleStyle{.size = 35, .color = gold, .outline = darkRed, .kerning = 4, .align = Align::Left};
constexpr TextStyle captionStyle = titleStyle.sized(24);
constexpr TextStyle valueStyle{.size = 28, .outline = darkBrown, .kerning = 4, .align = Align::Left};
constexpr TextStyle levelStyle{.size = 24, .outline = {38, 24, 6}, .kerning = 4};
constexpr TextStyle adviceStyle{.size = 22, .color = {229, 178, 112}, .outline = {30, 4, 0}, .kerning = 4};
constexpr TextStyle guildTitleStyle{.size = 28, .color = {255, 244, 230}, .outline = {114, 88, 71}, .kerning = 4};

constexpr std::string_view dimPanel = "war_ui_dim_text_bg.png", dimPanel2 = "war_ui_dim_text_bg2.png";
constexpr float panelWidth = 450;
constexpr float margin = 30;

// matchData is looked at for battles against a player alone. Trials get the banner but neither
// panels nor rewards.
bool isTrial(BattleMode mode) { return isAgainstPlayer(mode) && game().matchData->isTrial; }

// The position is where the anchor lies. A panel 450 wide, anchored top right at x = 642, reaches
// from 192 to 642; its neighbour, anchored top left at 647, starts 5 points further on.
Node* addPanel(Node* parent, std::string_view picture, Size size, Vec2 position, Vec2 anchor) {
    Node* panel = drawPanel(parent, picture, {}, size, position, 1);
    panel->setAnchor(anchor);
    return panel;
}

/// Hidden until then; filled, it comes in from the side.
void fillLater(Node* panel, float delay, float fromX, std::function<void(Node*)> fill) {
    // fill runs when the delay is over, not when fillLater is called, so whatever it uses has to
    // live until then. The panel is shifted by fromX and moved back by as much: with -200 a panel
    // at 642 starts at 442 and slides right to its place.
    auto enter = [fromX, fill = std::move(fill)](Node* node) {
        fill(node);
        node->setVisible(true);
        node->setPosition(node->position() + Vec2{fromX, 0});
        node->run(act::moveBy(0.1f, {-fromX, 0}));
    };
    panel->setVisible(false);
    callAfter(delay, panel, enter);
}

// The figure plays its entrance once and then loops. There may be no figure, and then nothing is
// queued.
void drawBanner(Node* layer, std::string_view figure) {
    Skeleton* banner =
        drawSkeletonAction(layer, {MidX, MidY - 50}, {.figure = figure, .animation = "result", .z = 5, .done = {}});
    if (banner) banner->queue(0, "result_loop", true);
}

/// Answers whether the server gives more of it for a while.
bool markBonus(Node* panel, EBurningTimeType type, float y) {
    // Besides answering, this draws the mark, so callers check the kind of battle first; otherwise
    // the icon would show in battles the bonus isn't for.
    if (!game().isBurningTime(type)) return false;
    drawSprite(panel, "main_burning_time_icon_3.png", {.x = margin - 10, .y = y, .anchor = Anchor::right});
    return true;
}

/// Answers where it ends.
float putAfter(Node* panel, float x, float y, std::string_view words, const TextStyle& style) {
    // Words 120 wide put at 30 give 160: their end and a gap of 10, where the next text can start.
    return x + _putStr(panel, x, y, words, style)->width() + 10;
}

// The scale applies to the height too, so the picture keeps its proportions. The lower bound of 1
// avoids a division by zero for an empty picture.
Sprite* drawAcross(Node* layer, std::string_view picture, float y, Vec2 anchor) {
    Sprite* sprite = drawSprite(layer, picture, {.y = y, .anchor = anchor});
    sprite->setScale(Width / std::max(sprite->width(), 1.0f));
    return sprite;
}

void drawAdvice(Node* layer, const Callback<void(VillageStatus)>& goTo) {
    constexpr VillageStatus screens[] = {VillageStatus::HeroUpgrade, VillageStatus::HeroManagerShortcut,
                                         VillageStatus::ArmyManagerShortcut};
    Node* panel = addPanel(layer, dimPanel, {645, 240}, {MidX, 284}, Anchor::middle);
    _putStr(panel, center, panel->height() - 26, localizable("kelMorBattleScene_025"),
            captionStyle.sized(22).colored({255, 216, 0}).aligned(Align::Center));
    for (int i = 0; VillageStatus screen : screens) {
        // i is raised here, before its other uses, so it runs from 1 to 3: the icons are 01 to 03,
        // the texts 026 to 028 after the heading's 025, and the offsets from the centre -224, 0
        // and 224.
        std::string name = formatted("AdviceButton%d", ++i);
        // The lambda copies goTo and the screen, since a tap comes long after this function has
        // returned.
        MenuItemSprite* button =
            SetButton(panel, formatted("ui_war_defeat_icon%02d.png", i), {panel, [=] { goTo(screen); }},
                      {.name = name,
                       .x = panel->width() / 2 + 224 * (i - 2.0f),
                       .y = panel->height() / 2 + 12,
                       .press = Press::Grow});
        _putText(button, center, -32, localizable(formatted("kelMorBattleScene_%03d", 25 + i)), adviceStyle, {200, 60});
        // During the tutorial the buttons are shown, but grey and without effect.
        if (!game().tutorialInfo->isRunning) continue;
        disable(button, {100, 100, 100});
    }
}

// The title is centred on the panel's top edge. Half its width plus 6 tells where the two lines
// begin, so they keep clear of it in any language; the left one is the same picture mirrored.
void drawGuildTitle(Node* panel, std::string_view key) {
    constexpr float x = panelWidth / 2;
    float half = _putStr(panel, x, panel->height(), localizable(key), guildTitleStyle)->width() / 2 + 6;
    drawSprite(panel, "w_ui_end_yellow_line.png", {.x = x - half, .y = panel->height(), .anchor = Anchor::right})
        ->setFlipX(true);
    drawSprite(panel, "w_ui_end_yellow_line.png", {.x = x + half, .y = panel->height(), .anchor = Anchor::left});
}

// A score of 500 out of 2000 gives "(25.00%)". A total of 0 gives 0 instead of a division by zero.
std::string shareOf(int64_t total, int64_t score) {
    return formatted("(%.2f%%)", total > 0 ? _percentf(total, score) : 0);
}

struct WarScore {
    std::string name;
    int64_t score;
};

/// In the war of the day or the chosen raid, before the battle that has just ended.
int64_t scoreOf(const CGuildMemberData* member, BattleMode mode) {
    // The player may have no member record, so null counts as no score.
    if (!member) return 0;
    if (mode == BattleMode::GuildWar) return member->siegeScore;
    const auto* rules = GuildLayer::CGuildDataManager::getInstance();
    // The chosen raid's index counts from 0, the stage type from 1. A raid or a part in it that
    // isn't found gives 0.
    const CGuildRaidData* raid = rules->getGuildRaidInfoByStageType(GuildDailyDungeon::getSelectedGuildRaidIndex() + 1);
    const CGuildMemberRaidData* part = raid ? rules->findGuildMemberRaidInfo(member, raid->raidSeqId) : nullptr;
    return part ? part->score : 0;
}

/// The best first, with the battle that has just ended. The list of members tells nobody's rank.
std::vector<WarScore> guildScores(BattleMode mode, int64_t justScored) {
    std::vector<WarScore> scores;
    // The player's row is recognised by comparing pointers, so this has to be the same record that
    // guildMembers holds. With 300 from before and 200 now he is listed with 500; someone whose
    // sum is 0 isn't listed at all.
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    for (const CGuildMemberData* member : game().guildMembers)
        if (int64_t score = scoreOf(member, mode) + (member == player ? justScored : 0); score > 0)
            scores.push_back({member->player ? member->player->nickName : "", score});
    // Members with equal scores keep the order of the list.
    std::ranges::stable_sort(scores, std::greater(), &WarScore::score);
    return scores;
}

// rank counts from 1 and must not exceed 3, the number of medal colours. In a panel 172 high the
// rows have their tops at 144, 99 and 54, which leaves 5 points between rows of 40.
void drawMemberRow(Node* panel, int rank, const WarScore& member, int64_t total) {
    constexpr Color4 medalColors[] = {{253, 190, 17}, {210, 210, 212}, {240, 148, 111}};
    float y = panel->height() + 17 - 45 * static_cast<float>(rank);
    Node* row = addPanel(panel, dimPanel2, {panelWidth - 16, 40}, {panelWidth / 2, y}, Anchor::top);
    drawSprite(row, formatted("w_ui_end_rank%02d.png", rank), {.x = 24});
    // The name starts at 50 and is held to a width of 140, so it ends by 190; the score is held to
    // 125 and ends at 318, so it starts no earlier than 193. Long names and large scores can't run
    // into each other.
    scaleToFont(_putStrFont(row, 50, center, member.name, valueStyle.sized(24).colored(medalColors[rank - 1])), 140);
    _putTextScale(row, 318, center, CommaNumber(member.score),
                  valueStyle.sized(24).colored({255, 185, 1}).aligned(Align::Right), 125);
    _putStr(row, row->width() - 6, center, shareOf(total, member.score), valueStyle.sized(20).aligned(Align::Right));
}

}  // namespace

// ---- Victory

void ResultScreen::drawVictory() const {
    drawPanel(layer, "ui_battle_win_frame.png", {}, {Width, Height}, {MidX, MidY});
    for (int x : {MidX / 2, MidX + MidX / 2})
        drawSprite(layer, Particles::fromFile("eff_ylight.plist"), {.x = x, .y = -10, .scale = 1.5f});
    drawBanner(layer, "result_victory");
}

void ResultScreen::drawWinAction() const {
    drawVictory();
    if (isTrial(battle->battleMode)) return;
    bool hasScore = battle->battleMode == BattleMode::TimeCrevice;
    // bind_front copies this ResultScreen into the call, so the object may be gone by the time the
    // panel is filled. What it points to, such as the battle, has to live on. The delays of 0.5,
    // 0.6 and 0.7 seconds let the experience or score, the rewards and the gold come in that
    // order.
    fillLater(addPanel(layer, dimPanel, {panelWidth, 182}, {642, 470}, Anchor::topRight), 0.5f, -200,
              std::bind_front(hasScore ? &ResultScreen::actionScore : &ResultScreen::actionExp, *this));
    fillLater(addPanel(layer, dimPanel, {panelWidth, 136}, {642, 283}, Anchor::topRight), 0.7f, -200,
              std::bind_front(&ResultScreen::actionGold, *this));
    drawRewards();
    initMyResource(layer, battle->battleMode);
}

void ResultScreen::drawRewards() const {
    // The pointer to the battle is copied instead of the reference to this screen, for the same
    // reason as in drawWinAction.
    fillLater(addPanel(layer, dimPanel2, {panelWidth, 324}, {647, 470}, Anchor::topLeft), 0.6f, 200,
              [scene = battle](Node* panel) { actionReward(panel, *scene); });
}

void ResultScreen::actionExp(Node* panel) const {
    // Battles against a player and stages have a title on the left; in other kinds that place
    // stays empty, while time and experience are drawn all the same.
    float y = panel->height() - 45;
    if (battle->battleMode == BattleMode::Player) {
        _putTextScale(panel, margin, y, localizable("kelMorBattleScene_022"), titleStyle, 190);
    } else if (battle->battleMode == BattleMode::Stage) {
        Sprite* word = drawSprite(panel, "war_ui_txt_stage.png", {.x = margin, .y = y, .anchor = Anchor::left});
        _putStr(word, 100, center, formatted("%d-%d", game().stageInfo->chapter, game().stageInfo->stageNumber),
                titleStyle);
    }
    // Fractions are cut off: 125.8 seconds become 125 and are shown as 2 and 5. The localized text
    // has to take two whole numbers, minutes first.
    auto seconds = static_cast<int>(battle->elapsedTime);
    _putStr(panel, 230, y, formatted(localizable("kelMorBattleScene_023"), seconds / 60, seconds % 60), captionStyle);
    drawExpGauge(panel, y - 60);
}

void ResultScreen::drawExpGauge(Node* panel, float y) const {
    bool hasBonus = battle->battleMode == BattleMode::Stage && markBonus(panel, EBurningTimeType::Experience, y);
    Sprite* gauge = drawSprite(panel, "war_ui_rt_gauge_bg.png", {.y = y});
    auto bar = ProgressPicture::create(GetSprite("war_ui_rt_gauge_bar.png"), ProgressPicture::Kind::Bar);
    // A midpoint at the left edge and a change rate in x alone make the bar grow from left to
    // right at full height.
    bar->setMidpoint({0, 0.1f});
    bar->setChangeRate({1, 0});
    drawSprite(gauge, bar);
    Sprite* star = drawSprite(gauge, "ui_main_icon_star.png", {.x = 0, .z = 2});
    Label* level = _putStr(star, star->width() / 2 - 2, center, std::to_string(gains.levelBefore), levelStyle);
    _putStr(gauge, 30, center, formatted("+%d", gains.expGained),
            valueStyle.sized(20).colored(hasBonus ? yellow : white), 1);

    Label* percent = _putStr(gauge, gauge->width() - 8, center, "", valueStyle.sized(22).aligned(Align::Right), 1);
    // The label follows the running bar instead of counting for itself. The text is set when the
    // whole number changes, not in each frame; starting from -1 makes sure that 0 is written too.
    // The plain pointer to the bar holds because bar and label both hang on the same gauge.
    percent->schedule("updateExp", 0, [percent, filling = bar.get(), shown = -1]() mutable {
        auto now = static_cast<int>(filling->percent());
        if (std::exchange(shown, now) != now) percent->setText(formatted("%d%%", now));
    });
    // The game state already has the new level, so an equal number means that no level was gained,
    // and one run of the bar is enough.
    if (game().GetLevel() == gains.levelBefore) {
        bar->run(act::progressFromTo(0.7f, 0, game().getExpPercent()));
        return;
    }
    // After a level gained the bar fills to the end, waits, and starts again from 0 up to the
    // present percentage. Several levels at once still show as one such turn.
    bar->run(act::sequence(
        {act::progressFromTo(0.7f, 0, 100), act::wait(0.8f), act::progressFromTo(0.5f, 0, game().getExpPercent())}));
    auto actionLevelup = [](Node* node) {
        drawSkeletonAction(node, {center, center}, {.figure = "result_lv_up_effe", .animation = "animation", .z = 1});
    };
    // Timed against the bar: the effect starts at 0.5 seconds, shortly before the bar is full at
    // 0.7, and the number changes at 1.0, within the pause that lasts until 1.5.
    star->run(act::sequence({act::wait(0.5f), act::call(actionLevelup), act::wait(0.5f),
                             act::call(level, [level] { level->setText(std::to_string(game().GetLevel())); })}));
}

void ResultScreen::actionScore(Node* panel) const {
    const CreviceScore& score = battle->creviceScore;
    // y is lowered line by line. In a panel 182 high the wave stands at 156, the total at 116 and
    // the three bonuses at 80, 50 and 20.
    float y = panel->height() - 26;
    _putTextScale(panel, margin, y, formatted("WAVE %d", battle->waves->waveSetNo), titleStyle, 190);
    float x = putAfter(panel, margin, y -= 40, localizable("kelMorUILayer_016"), titleStyle.sized(32));
    _putStr(panel, x, y, CommaNumber(score.total()), valueStyle.sized(30));
    y -= 6;
    for (auto [key, bonus] : {std::pair{"TIME_CREVICE_READY_LAYER_006", score.clearBonus},
                              {"TIME_CREVICE_READY_LAYER_007", score.timeBonus},
                              {"TIME_CREVICE_READY_LAYER_008", score.gaugeBonus}}) {
        x = putAfter(panel, margin, y -= 30, localizable(key), captionStyle);
        _putStr(panel, x, y, CommaNumber(bonus), valueStyle.sized(24));
    }
}

void ResultScreen::actionGold(Node* panel) const {
    float y = panel->height() / 2;
    // Stages and battles against players have a bonus time each. The kind of battle is asked
    // first, so at most one mark is drawn.
    bool hasBonus = (battle->battleMode == BattleMode::Stage && markBonus(panel, EBurningTimeType::StageGold, y)) ||
                    (battle->battleMode == BattleMode::Player && markBonus(panel, EBurningTimeType::BattleGold, y));
    _putStr(panel, margin, y, localizable("kelMorBattleScene_024"), captionStyle.sized(25));
    // A negative gain is shown as 0.
    Label* amount = _putStr(panel, panel->width() - 32, y, CommaNumber(std::max(gains.goldGained, 0)),
                            valueStyle.colored(hasBonus ? yellow : white).aligned(Align::Right));
    // The number is aligned to the right, so its position less its width is its left edge. In a
    // panel of 450 a number 100 wide ends at 418 and starts at 318, which puts the coin at 290.
    drawSprite(panel, "ui_war_icon_gold.png", {.x = amount->position().x - amount->width() - 28, .y = y});
}

// ---- Defeat

void ResultScreen::drawLoseAction(const Callback<void(VillageStatus)>& goTo) const {
    // The rock starts MidY below the screen's lower edge and rises until its foot rests on it.
    drawAcross(layer, "ui_battle_lose_rock.png", -MidY, Anchor::bottom)
        ->run(act::ease(Ease::In, act::moveTo(0.3f, {MidX, 0}), 0.2f));
    // One picture serves both edges; the upper one is turned upside down.
    for (bool isTop : {false, true}) {
        Sprite* fire =
            drawAcross(layer, "ui_battle_lose_fire.png", isTop ? Height : 0, isTop ? Anchor::top : Anchor::bottom);
        fire->setFlipY(isTop);
        fire->run(doFadeRepeat(192, 255, 0.5f));
    }
    drawBanner(layer, "result_defeat");
    // A trial ends here, so it offers no advice and shows neither points nor purse.
    if (isTrial(battle->battleMode)) return;
    initMyResource(layer, battle->battleMode);
    if (battle->battleMode == BattleMode::Player) drawPoints();
    drawAdvice(layer, goTo);
}

void ResultScreen::drawPoints() const {
    constexpr TextStyle style{.size = 26, .outline = darkRed, .kerning = 4};
    Node* panel = addPanel(layer, dimPanel, {645, 64}, {MidX, 443}, Anchor::middle);
    // The number is centred, and half its width places the icon before it and the change behind
    // it, however many digits it has. The change brings its own minus sign: -12 is shown as
    // "(-12)".
    float half = _putStr(panel, center, center, std::to_string(game().GetBattlePoint()), style)->width() / 2;
    drawSprite(panel, "ui_war_icon_tp.png", {.x = panel->width() / 2 - half - 26, .scale = 0.8f});
    _putStr(panel, panel->width() / 2 + half + 12, center, formatted("(%d)", gains.pointChange),
            style.colored({213, 5, 5}).aligned(Align::Left));
}

void ResultScreen::drawTimeOverAction() const {
    Sprite* line = drawSprite(layer, "TFF_result_line.png",
                              {.x = Width - MidX / 2, .y = MidY - 10, .z = 5, .anchor = Anchor::left});
    Size size = line->contentSize();
    line->setOpacity(0);
    // The line slides in from the right and is then cut to 70 percent of its width. Its left edge
    // stops 35 percent left of the centre, so the rest is centred: with a width of 1000 it reaches
    // from MidX - 350 to MidX + 350.
    line->run(act::sequence(
        {act::together({act::fadeIn(0.3f), act::moveTo(0.3f, {MidX - size.width * 0.35f, MidY - 10})}),
         ClipTo::create(0.3f, size.width * 0.7f, size.height), act::wait(1), act::fadeOut(0.4f), act::removeSelf()}));

    Sprite* words = drawSprite(layer, "ui_n_war_txt_timeout.png", {.z = 5});
    // The full size is read before the height is set to 0, since it is what the words open up to
    // again.
    size = words->textureRect().size();
    words->setTextureRect({words->textureRect().origin(), {size.width, 0}});
    // The first wait lasts until the line has slid in. Both sequences take 2 seconds in all, so
    // line and words vanish together and remove themselves.
    words->run(act::sequence(
        {act::wait(0.3f), act::together({act::moveBy(0.2f, {0, 35}), ClipTo::create(0.2f, size.width, size.height)}),
         act::call([](Node* node) { flashBright(node, 0.05f, 1, 0.05f); }), act::wait(1), act::fadeOut(0.5f),
         act::removeSelf()}));
}

// ---- For a guild

void ResultScreen::drawGuildBattleResult() const {
    drawVictory();
    drawGuildResultData();
    drawRewards();
}

void ResultScreen::drawGuildResultData() const {
    // The sum leaves out the battle that has just ended, so each share below is taken of total +
    // score.
    int64_t total = 0;
    for (const CGuildMemberData* member : game().guildMembers) total += scoreOf(member, battle->battleMode);

    Node* mine = addPanel(layer, dimPanel, {panelWidth, 134}, {642, 470}, Anchor::topRight);
    drawGuildTitle(mine, "kelMorBattleScene_030");
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    int64_t score = battle->damageTotal;
    // The first row is this battle alone, the second adds what the player had before. With a total
    // of 900, of which 100 are his, and a score of 100, the rows show 100 with 10.00% and 200 with
    // 20.00%.
    for (auto [picture, y, value] : {std::tuple{"w_ui_end_text01.png", 85.0f, score},
                                     {"w_ui_end_text02.png", 41.0f, score + scoreOf(player, battle->battleMode)}}) {
        drawSprite(mine, picture, {.x = 140, .y = y, .anchor = Anchor::right});
        float x = putAfter(mine, 150, y, CommaNumber(value), valueStyle);
        _putStr(mine, x, y, shareOf(total + score, value), valueStyle.sized(24));
    }

    Node* best = addPanel(layer, dimPanel, {panelWidth, 172}, {642, 318}, Anchor::topRight);
    drawGuildTitle(best, "kelMorBattleScene_031");
    std::vector<WarScore> scores = guildScores(battle->battleMode, score);
    // Fewer than three members may have scored, and then the lower rows stay empty.
    for (int rank = 1; rank <= 3 && rank <= std::ssize(scores); ++rank)
        drawMemberRow(best, rank, scores[rank - 1], total + score);
}
