/*
 * Draws the plate at the top of a battle in one of three forms, chosen by `MiniMap::create` from
 * the mode. The base class makes the plate and keeps the clock, and each form fills the rest of
 * the plate in its own `drawMiniMap`. That method runs every frame, so the forms remember what
 * they showed last and redraw texts and pictures only on a difference. The remembered values
 * mostly start at -1, which no real value equals, so that the first call draws.
 */
#include "Classes/battle/hud/MiniMap.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/battle/BattleState.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Color3 red{255, 0, 0};

/// A mark for everybody on the field.
class UnitMarks : public MiniMap {
public:
    void drawMiniMap(const BattleState& battle) override {
        drawClock(battle);
        // Marks are not tied to units: each frame deals them out afresh from the front of
        // `marks_`. With five marks and three units to show, the last two are hidden and kept for
        // later.
        size_t used = 0;
        for (const CBattleUnit* unit : battle.units) {
            float x = unit->position().x;
            // Dead units, blocks and whoever stands outside the map get no mark and use none up.
            if (unit->alive && unit->kind != UnitKind::Block && x >= 0 && x <= static_cast<float>(battle.mapWidth))
                show(mark(used++), *unit, battle.mapWidth);
        }
        for (; used < marks_.size(); ++used) marks_[used]->setVisible(false);
    }

private:
    static PerSide<RefPtr<SpriteFrame>> picturesOf(const char* pattern) {
        return {GetPicture(formatted(pattern, 0)), GetPicture(formatted(pattern, 1))};
    }

    // The index may be at most one past the last mark, in which case a new one is made. The caller
    // keeps to this by counting up in steps of one.
    Sprite& mark(size_t index) {
        if (index == marks_.size())
            drawSprite(plate_, marks_.emplace_back(Sprite::create()), {.anchor = Anchor::bottom});
        return *marks_[index];
    }

    void show(Sprite& mark, const CBattleUnit& unit, int mapWidth) const {
        constexpr float leftEnd = 120;
        bool standsOut = unit.kind == UnitKind::Army && unit.id == 1;
        const auto& pictures = unit.kind == UnitKind::Gate ? gates_ : unit.kind == UnitKind::Hero ? heroes_ : armies_;
        SpriteFrame* picture = standsOut ? special_ : pictures[unit.side];
        if (mark.frame() != picture) mark.setFrame(picture);

        // With a map 1350 wide, a unit at 500 lands at 336 * 500 / 1000 + 68 = 236. The lower
        // bound of 1 keeps the division valid on maps of 350 or less.
        float x = 336 * unit.position().x / static_cast<float>(std::max(mapWidth - 350, 1)) + 68;
        // Units are kept between 120 and 408: one at 100 on that map would come out at 101.6 and
        // is moved to 120. Gates ignore their real position and stand fixed at the two ends.
        x = unit.kind != UnitKind::Gate ? std::clamp(x, leftEnd, 408.0f) : unit.side == Side::Player ? leftEnd : 430;
        mark.setPosition(x, plate_->height() - 66);
        // A hit outranks the yellow of the special army, so that one flashes red as well.
        Color3 color = unit.action == ActionCode::LightHit ? red : standsOut ? Color3{255, 255, 0} : Color3{};
        if (mark.color() != color) mark.setColor(color);
        mark.setVisible(true);
    }

    const PerSide<RefPtr<SpriteFrame>> armies_ = picturesOf("warUI_map_unit%02d.png");
    const PerSide<RefPtr<SpriteFrame>> heroes_ = picturesOf("warUI_map_hero%02d.png");
    const PerSide<RefPtr<SpriteFrame>> gates_ = picturesOf("warUI_map_gate%02d.png");
    const RefPtr<SpriteFrame> special_ = GetPicture("warUI_map_unit03.png");
    std::vector<RefPtr<Sprite>> marks_;
};

/// The sectors of a stage, with an arrow over the present one.
class SectorRow : public MiniMap {
public:
    SectorRow() {
        drawCover();
        drawSprite(plate_, row_, {.y = plate_->height() - 52});
    }

    void drawMiniMap(const BattleState& battle) override {
        drawClock(battle);
        // The row is rebuilt only when the wave set changes; in between, just the arrow moves.
        if (battle.waves->waveSetNo != sector_) drawSectors(*battle.waves);
        // The fraction of the current second lifts the arrow from 15 towards 25, then it drops
        // back. At 2.5 seconds it is at 20.
        if (arrow_) arrow_->setPosition(arrow_->position().x, 15 + 10 * std::fmod(battle.elapsedTime, 1.0f));
    }

private:
    void drawSectors(const BattleWaves& waves) {
        constexpr float step = 64;
        sector_ = waves.waveSetNo;
        row_->removeAllChildren();
        // The row is centred on its node: five sectors give a length of 256 and places from -128
        // to 128. A single sector gives 0 and needs no bar.
        float length = step * static_cast<float>(waves.waveSetCount - 1);
        if (length > 0) drawPanel(row_, "ui_stage_navi_bar.png", {}, {length, 3}, {});
        for (int index = 0; index < waves.waveSetCount; ++index) {
            const Value& sector = waves.stageEntry["Sector"][index];
            // The first missing entry ends the row, even if `waveSetCount` promises more.
            if (sector.empty()) break;
            float x = step * static_cast<float>(index) - length / 2;
            // Sectors before the present one get the `_c` picture.
            drawSprite(
                row_,
                formatted("ui_stage_navi_%s%s.png", sector.has("Boss") ? "boss" : "wave", index < sector_ ? "_c" : ""),
                {.x = x, .y = 0});
            if (index == sector_)
                arrow_ = drawSprite(row_, "ui_stage_navi_arrow.png", {.x = x, .z = 1, .anchor = Anchor::bottom});
        }
    }

    const RefPtr<Node> row_ = Node::create();
    RefPtr<Sprite> arrow_;
    int sector_ = -1;
};

/// A guild's boss: the damage done to him, and his hit points in a raid or what is left of the day in a war.
class SiegeBoard : public MiniMap {
public:
    explicit SiegeBoard(BattleMode mode) {
        constexpr TextStyle caption{.color = {209, 193, 173}, .outline = {24, 24, 24}, .kerning = 4};
        bool isRaid = mode == BattleMode::GuildRaid;
        float top = plate_->height(), valueX = plate_->width() - 165;
        drawCover();
        drawSprite(plate_, "ui_siege_minimap_bg.png", {.y = 40});
        drawSprite(plate_, "ui_siege_gauge_frame.png", {.y = top - 90, .anchor = Anchor::bottomRight});
        drawSprite(plate_, "ui_siege_gauge_frame.png", {.y = top - 90, .anchor = Anchor::bottomLeft})->setFlipX(true);
        _putStr(plate_, 162, 52, localizable(isRaid ? "kelMorBattleScene_000" : "kelMorBattleScene_002"), caption);
        _putTextScale(plate_, 162, 28, localizable("ActingButtonItem_000"), caption, 140);
        damageLabel_ = _putStr(plate_, valueX, 52, "0", Style::outlined);
        damageLabel_->setName("DamageTotal");
        timeLabel_ = _putStr(plate_, valueX, 28, "00:00:00", Style::outlined);

        // The bar lies in a window made with the same picture, and `showPercent` shifts it to the
        // left inside that window.
        bar_ = drawSprite(drawWindow(plate_, barPicture(100), {.y = top - 62}, 1), barPicture(100));
        percentLabel_ = _putStr(plate_, center, top - 62, "", Style::outlined, 1);
        // In a war this is the only time the percentage is set, so it stays as it was when the
        // board was made. In a raid `drawMiniMap` goes on to follow the boss's hit points.
        showPercent(isRaid ? 100 : percentLeftOfDay());
        _putStr(plate_, center, top - 32, bossName(), Style::outlined.sized(22));
    }

    void drawMiniMap(const BattleState& battle) override {
        // `exchange` stores the new total and returns the old one, so storing and comparing are
        // one step. `damage_` starts at 0 to match the "0" already on the label.
        if (std::exchange(damage_, battle.damageTotal) != battle.damageTotal)
            damageLabel_->setText(CommaNumber(damage_));
        timeLabel_->setText(getFloatToTime(std::max(battle.remainingTime(), 0.0f)));
        if (battle.battleMode == BattleMode::GuildRaid && battle.enemyHero)
            showPercent(_percenti64(battle.enemyHero->maxHp, battle.enemyHero->hp));
    }

private:
    // Each true comparison adds one: 10 percent gives picture 01, 20 gives 02, 50 gives 03 and 51
    // gives 04.
    static std::string barPicture(int percent) {
        return formatted("ui_siege_gauge_bar_%02d.png", 1 + (percent > 10) + (percent > 30) + (percent > 50));
    }

    static std::string bossName() {
        // `front` on an empty list would be undefined, so a battle without enemy armies gets an
        // empty name.
        if (game().battleInfo->enemyArmies.empty()) return "";
        const _WAR_UNIT_INFO& boss = game().battleInfo->enemyArmies.front();
        return std::string(game().GetArmyInfo(boss.armyId, boss.grade, boss.level).armyName);
    }

    static int percentLeftOfDay() {
        constexpr int day = 24 * 3600;
        int left = GuildDailyDungeon::calculateRemainTime();
        // Rounds up, then keeps to 10 at least: 43201 seconds give 51, while 3600 seconds would
        // give 5 and show as 10.
        return std::clamp((left * 100 + day - 1) / day, 10, 100);
    }

    void showPercent(int percent) {
        if (std::exchange(percent_, percent) == percent) return;
        bar_->showFrame(barPicture(percent));
        // Moves the bar left by the share that is missing: at 30 percent a bar 200 wide goes to
        // -140.
        bar_->setPosition(bar_->width() * static_cast<float>(percent - 100) / 100, 0);
        percentLabel_->setText(formatted("%d%%", percent));
    }

    RefPtr<Sprite> bar_;
    RefPtr<Label> percentLabel_, damageLabel_, timeLabel_;
    int64_t damage_ = 0;
    int percent_ = -1;
};

}  // namespace

// Guild battles are tested first, and every mode without a form of its own gets the unit marks.
RefPtr<MiniMap> MiniMap::create(BattleMode mode) {
    if (isGuildBattle(mode)) return make<SiegeBoard>(mode);
    if (mode == BattleMode::Stage) return make<SectorRow>();
    return make<UnitMarks>();
}

// The plate is made here because the constructors of `SectorRow` and `SiegeBoard` already draw on
// it.
MiniMap::MiniMap()
    : plate_(drawSprite(this, "warUI_MinimapBG.png",
                        {.name = "MiniMap", .x = MidX, .y = Height, .anchor = Anchor::top})) {}
MiniMap::~MiniMap() = default;

void MiniMap::drawCover() { drawPanel(plate_, "ui_stage_navi_cover.png", {}, {345, 66}, {plate_->width() / 2, 92}); }

void MiniMap::drawClock(const BattleState& battle) {
    constexpr int clockTag = 67;
    // The fraction is cut off, so 12.7 seconds show as 12, and overtime shows as 0.
    int seconds = std::max(static_cast<int>(battle.remainingTime()), 0);
    int before = std::exchange(shownSeconds_, seconds);
    if (seconds == before) return;
    // The old digits are found by their tag, so no other child of the plate may use it.
    plate_->removeChildByTag(clockTag);
    _putStrImg(plate_, center, whole(plate_->height() / 2) - 28, Align::Center, getSecToMin(seconds), "timenumber_",
               clockTag, 0.9f, 0, seconds <= 30 ? red : Color3{});
    // `before` is -1 on the first call, so a clock that opens within the last seconds does not
    // flash at once. `TimeCrevice` flashes from 15 seconds on, though its digits turn red at 30
    // like the others.
    if (before >= 0 && seconds <= (battle.battleMode == BattleMode::TimeCrevice ? 15 : 30)) flashCountdown();
}

// Reads `shownSeconds_`, which `drawClock` has already set to the new second. The flash grows to
// three times its size and then removes itself, so nothing has to keep hold of it.
void MiniMap::flashCountdown() {
    Sprite* flash = drawSprite(this, "fire.png", {.name = "Countdown", .x = MidX, .y = Height - 100});
    flash->setOpacity(0);
    _putStrImg(flash, center, center, Align::Center, getSecToMin(shownSeconds_), "timenumber_", 0);
    SetAllFadeOut(flash, 0.2f, 0.3f);
    flash->run(act::sequence({act::scaleTo(0.5f, 3), act::removeSelf()}));
    plate_->run(act::sequence({act::tintTo(0.1f, red), act::tintTo(0.2f, {})}));
}
