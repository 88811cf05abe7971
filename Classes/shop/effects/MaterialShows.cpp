/*
 * Plays two effects: cards that turn to gold and fly into one target, and cards that crack, burst
 * and send stars to slots. Both `play` methods lay the cards out with `placeInRows`, and each card
 * starts 0.15 seconds after the one before. Everything is scheduled at the start as a delay, so
 * the constants that describe a card's turn have to agree with the lengths of the actions they
 * stand for. A last `callAfter` clears the stage and hands back to the office or to the callback.
 */
#include "Classes/shop/effects/MaterialShows.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/FrontRotateSprite.h"
#include "Classes/common/effects/RandomRanges.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/shop/effects/ShowParts.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

#include <cmath>
#include <numbers>

using namespace act;

// ---- What both have

namespace {

constexpr std::string_view goldCard = "levelUp_card_gold.png";
constexpr std::string_view whiteCard = "levelUp_card_white.png";
constexpr std::string_view ringPicture = "levelUp_bing2.png";
constexpr Size whiteCardSize{141, 151};
constexpr int flashZ = 10001;
constexpr float gap = 10;
constexpr float singleRowY = 446;

/// When a card's turn comes.
float turnOf(int index) { return 0.8f + 0.15f * static_cast<float>(index); }

/// Five stand in the upper row and the others below; each row in the middle of the screen.
Vec2 placeInRows(int index, int count, Size card) {
    constexpr int fullRow = 5;
    bool isUpper = index < fullRow;
    int inRow = isUpper ? std::min(count, fullRow) : count - fullRow;
    // Columns count from the middle of the row. Of seven cards the upper five get -2 to 2, and the
    // lower two -0.5 and 0.5.
    float column = static_cast<float>(isUpper ? index : index - fullRow) - static_cast<float>(inRow - 1) / 2;
    // Up to five cards stay at `singleRowY`. With more, cards 100 high move 55 up or 55 down,
    // which leaves the gap of 10 between the rows.
    float rise = count <= fullRow ? 0 : (card.height + gap) / (isUpper ? 2 : -2);
    return {MidX + column * (card.width + gap), singleRowY + rise};
}

void drawBackground(Node* stage) {
    drawSprite(stage, "ArmyBackBG.png", {.x = 0, .y = 0, .scale = 2, .anchor = Anchor::bottomLeft});
}

ActionPtr sndPlayEffect(int effect) {
    return call(unowned([effect] { playSound(effect); }));
}

/// A soft light with five stars that twinkle.
Sprite* drawSmudge(Node* parent, float appears, float twinkles) {
    struct Twinkle {
        Vec2 place;
        float scale;
    };
    constexpr Twinkle stars[] = {
        {{36, 66}, 1.5f}, {{47, 134}, 1}, {{118, 139}, 1.2f}, {{130, 76}, 1.1f}, {{81, 32}, 1.3f}};
    Sprite* smudge = drawLight(parent, "levelUp_smudge.png", {.additive = true});
    runAfter(appears, smudge, {fadeIn(0.3f)});
    for (auto [place, scale] : stars)
        runAfter(twinkles, drawLight(smudge, "levelUp_twinkle.png", {.at = place, .scale = scale, .additive = true}),
                 {fadeTo(0.1f, 180),
                  together({doFadeRepeat(90, 180, 0.05f), doScaleRepeat(0.8f * scale, 1.2f * scale, 0.05f)})});
    return smudge;
}

Sprite* drawExplosion(Node* parent, Vec2 place, int z, float delay) {
    Sprite* explosion = drawLight(parent, "levelUp_explosion.png", {.at = place, .z = z, .additive = true});
    runAfter(delay, explosion, {setOpacity(255), scaleTo(0.1f, 3), fadeOut(0.2f), removeSelf()});
    return explosion;
}

void drawCardParticle(Node* card) {
    playSound(ShowSound::Impact);
    runAfter(1.5f, drawParticles(card, "particle_itemUp2.plist", card->contentSize().middle(), 5), {removeSelf()});
}

/// A slot flares up as something lands in it. Its particles stay so many seconds after the light has faded.
void drawImpact(Node* screen, Vec2 place, Size slot, float delay, float lingers) {
    Sprite* glow = drawLight(screen, whiteCard, {.at = place, .z = flashZ, .additive = true});
    // The particles hang on the glow and go with it. With `lingers` at 2 they last their own 1.5
    // seconds; with 0 they vanish when the glow has faded, after 1 second.
    runAfter(delay, glow, {setOpacity(255), call(drawCardParticle), fadeOut(1), wait(lingers), removeSelf()});
    Sprite* wave = drawLight(screen, whiteCard, {.at = place, .z = flashZ, .additive = true});
    runAfter(delay, wave, {setOpacity(255), together({fadeOut(0.5f), scaleTo(0.5f, 3)}), removeSelf()});
    // The lights are drawn for a white card of 141 by 151, and are stretched here to the slot. A
    // slot of that size leaves them at 1.
    for (Sprite* light : {glow, wave, drawExplosion(screen, place, flashZ, delay)})
        light->setScale(slot.width / whiteCardSize.width, slot.height / whiteCardSize.height);
}

}  // namespace

// ---- The level-up

namespace {

constexpr std::string_view slotPicture = "ui_army_slot_bg.png";
/// Of a card's turn.
constexpr float turnsGold = 0.5f, streaksOff = 1.15f;

void drawCardStreak(Node* gold) {
    constexpr Vec2 target{138, 115}, targetSlot{138, 92};
    constexpr float flight = 0.25f, detoursFrom = 690;
    Node* screen = gold->parent();
    std::vector<Vec2> path{{0, 0}};
    // The path is relative to the card. From x = 690 on it first swings 300 to the left, and by
    // chance either 300 down or 15 up.
    if (gold->position().x >= detoursFrom) path.push_back({-300, Random::below(2) == 1 ? -300.0f : 15.0f});
    path.push_back(target - gold->position());
    // Makes a new action at each call, as the streak and the card both need one. The random detour
    // is already fixed in `path`, so they fly the same way.
    auto fly = [&] { return ease(Ease::Out, splineBy(flight, path), 0.25f); };

    // Without a streak the card still flies and the slot still flares up.
    if (auto streak = Streak::create(0.4f, 3, 150, {255, 255, 255}, "levelUp_card_streak.png")) {
        streak->setBlend(Blend::additive());
        streak->setPosition(gold->position());
        screen->addChild(streak, flashZ - 1);
        streak->run(sequence({fly(), wait(0.4f), removeSelf()}));
    }
    gold->run(sequence({fly(), removeSelf()}));
    drawImpact(screen, targetSlot, whiteCardSize, flight, 2);
}

void drawGoldenCard(Node* screen, Vec2 place, float turn) {
    constexpr Vec2 swing{50, 100}, faces{146, 123};
    Sprite* gold = drawLight(screen, goldCard, {.at = place, .z = flashZ, .additive = true});
    runAfter(turn + turnsGold, gold, {fadeTo(0.3f, 180), doFadeRepeat(120, 180, 0.03f)});
    // The swing starts at 0.8 seconds of the turn, and 0.3 of moving and 0.05 of waiting bring it
    // to 1.15. That is `streaksOff`, which `play` uses for the end, so change them together.
    runAfter(
        turn + turnsGold + 0.3f, gold,
        {together({ease(Ease::In, moveBy(0.3f, swing), 0.3f), rotateTo(0.1f, getAngleToTarget(place + swing, faces))}),
         wait(0.05f), call(drawCardStreak)});

    runAfter(turn + 0.4f, drawSmudge(gold, turn + 0.1f, turn + 0.4f),
             {together({doFadeRepeat(180, 255, 0.05f), doScaleRepeat(0.8f, 1.2f, 0.1f), doRotationRepeat(2)})});
    runAfter(turn + turnsGold, drawLight(gold, whiteCard, {.additive = true}),
             {setOpacity(255), fadeOut(0.15f), removeSelf()});
}

void drawGoldBurst(Node* screen, Vec2 place, float delay) {
    Light light{.at = place, .z = flashZ, .additive = true};
    runAfter(delay, drawLight(screen, whiteCard, light),
             {setOpacity(255), together({scaleTo(0.15f, 2), fadeOut(0.15f)}), removeSelf()});
    std::vector<RefPtr<SpriteFrame>> pictures;
    for (int number : {0, 1, 2}) pictures.emplace_back(Pictures::frame(formatted("levelUp_pang%d.png", number)));
    runAfter(delay, drawLight(screen, "levelUp_pang0.png", light),
             {setOpacity(255), frames(0.05f, pictures), removeSelf()});
}

}  // namespace

void LevelUpShow::play() {
    backKey().locked = true;
    sheets_.load({"levelUp_imgs.plist"});
    drawBackground(this);
    // This sprite gets no parent; it is made only to measure the slot.
    Size slot = drawSprite(nullptr, slotPicture)->contentSize();
    for (int i = 0; i < queued(); ++i) {
        Vec2 place = placeInRows(i, queued(), slot);
        drawCard(i, {std::trunc(place.x), place.y});
    }
    // Counts from the first card's turn: 0.8 + 1.15 + 2 = 3.95 seconds. The streak of a tenth card
    // lands at 2.15 + 1.15 + 0.25 = 3.55.
    callAfter(turnOf(0) + streaksOff + 2, this, &LevelUpShow::endArmyLevelUpEffect);
}

void LevelUpShow::drawCard(int index, Vec2 place) {
    // The pictures hang on the parent of the effect layer, so `leave` doesn't take them along.
    // Each top one has to end with `removeSelf`.
    Node* screen = scene().parent();
    float turn = turnOf(index);
    Sprite* slot = drawSprite(screen, slotPicture, {.name = "MaterialCard", .x = place.x, .y = place.y});
    drawArmySlotIcon(slot, armyAt(index));
    runAfter(turn + turnsGold, slot, {removeSelf()});
    runAfter(turn, drawLight(screen, ringPicture, {.at = place}),
             {sndPlayEffect(ShowSound::CardTurnsGold), together({rotateBy(0.8f, 360), fadeIn(0.8f)}), removeSelf()});
    drawGoldenCard(screen, place, turn);
    drawGoldBurst(screen, place, turn + turnsGold);
}

void LevelUpShow::endArmyLevelUpEffect() {
    leave();
    Office::setArmyCardLvUp();
}

// ---- Breaking down

namespace {

/// Of a card's turn.
constexpr float bursts = 0.5f, starLeaves = 1.1f, starLands = 1.3f;

void drawGlowAndCrack(Node* screen, Vec2 place, float turn) {
    Sprite* glow = drawLight(screen, goldCard, {.at = place});
    runAfter(turn, glow, {sndPlayEffect(ShowSound::CardGlows), fadeIn(0.5f), wait(0.05f), removeSelf()});
    // The crack is a child of the glow and ends at 0.5 seconds of the turn, just before the glow
    // goes at 0.55.
    runAfter(turn + 0.35f, drawLight(glow, "crack.png"),
             {sndPlayEffect(ShowSound::CardCracks), fadeIn(0.1f), wait(0.05f), removeSelf()});
}

void drawBreak(Node* screen, Vec2 place, float delay) {
    Sprite* ring = drawLight(screen, ringPicture, {.at = place});
    runAfter(delay, ring, {setOpacity(255), rotateBy(0.6f, 360), removeSelf()});
    // The smudge and the explosion belong to the ring and disappear with it after 0.6 seconds.
    drawSmudge(ring, delay, delay);
    drawExplosion(ring, ring->contentSize().middle() + Vec2{-10, 7}, 0, delay);

    for (float i = 0; i < 10; ++i) {
        std::string picture = formatted("piece_0%d.png", 1 + Random::below(4));
        Vec2 start = place + Vec2{fgRangeRand(-30, 30), fgRangeRand(-30, 30)};
        float distance = fgRangeRand(100, 180);
        // The random angle of 36 to 72 degrees is multiplied by the piece's number: piece 0 flies
        // at 0 degrees, piece 5 somewhere between 180 and 360.
        float direction = i * fgRangeRand(36, 72) * std::numbers::pi_v<float> / 180;
        float flight = fgRangeRand(0.32f, 0.42f);
        runAfter(
            delay + fgRangeRand(0, 0.1f), drawLight(screen, picture, {.at = start}),
            {setOpacity(255), wait(0.05f),
             together({moveBy(flight, GetDistanceWithAngle(direction, distance)), fadeOut(flight)}), removeSelf()});
    }
}

void drawShootingStar(Node* screen, Vec2 from, Vec2 to, float delay) {
    auto star = FrontRotateSprite::create("shooting.png", 180);
    if (!star) return;
    star->setName("ShootingStar");
    star->setPosition(from);
    star->setTargetPosition(to);
    star->setOpacity(0);
    screen->addChild(star, INT_MAX);
    // The flight of 0.2 seconds is the difference between `starLeaves` and `starLands`; a change
    // here must be made there too, or the slot flares up at the wrong moment.
    runAfter(delay, star, {together({ease(Ease::SineIn, fadeIn(0.06f)), moveTo(0.2f, to)}), removeSelf()});
}

/// The panel shows five slots; one that lies beyond them is aimed at as if it had been scrolled to.
Vec2 landingPlace(Vec2 slot, EffectScene::CrackKind kind) {
    constexpr float lastInSight = 771, page = 696;
    // The shift comes before the comparison. An army slot at 750 becomes 783 and is taken back to
    // 87, while an equipment slot at 750 stays.
    if (kind == EffectScene::CrackKind::Armies) slot.x += 33;
    if (slot.x > lastInSight) slot.x -= page;
    return slot;
}

}  // namespace

void CrackShow::play(Size slot, const std::vector<EffectScene::Cracked>& cards, const std::map<int, Vec2>& targets,
                     EffectScene::CrackKind kind) {
    // Returns before any picture is loaded and before the back key is locked.
    if (cards.empty()) return end();
    sheets_.load({"levelUp_imgs.plist", "Effect_ArmyBack.plist"});
    drawBackground(this);

    constexpr float itemHeight = 136;
    const Node& first = *cards.front().picture;
    // The first picture sets the spacing for all cards. For equipment only its width counts, as
    // the height is fixed.
    Size cardSize{first.width() * first.scale().x,
                  kind == EffectScene::CrackKind::Armies ? first.height() : itemHeight};
    Node* screen = scene().parent();
    auto jolt = [] { shakeScene(Director::runningScene(), 10, 0.1f); };
    int count = static_cast<int>(cards.size());
    for (int i = 0; i < count; ++i) {
        const auto& [picture, targetId] = cards[i];
        Vec2 place = placeInRows(i, count, cardSize);
        float turn = turnOf(i);
        picture->setPosition(place);
        screen->addChild(picture);
        runAfter(turn + 0.3f, picture, {removeSelf()});
        drawGlowAndCrack(screen, place, turn);
        drawBreak(screen, place, turn + bursts);
        callAfter(turn + bursts, this, jolt);

        auto target = targets.find(targetId);
        // A card without a known target still bursts, but sends no star.
        if (target == targets.end()) continue;
        Vec2 landing = landingPlace(target->second, kind);
        drawShootingStar(screen, place, landing, turn + starLeaves);
        drawImpact(screen, landing, slot, turn + starLands, 0);
        callAfter(turn + starLands, this, jolt);
    }
    // Three cards end at 1.1 + 1.3 + 1 = 3.4 seconds, which gives the last slot's glow the full
    // second it needs to fade.
    callAfter(turnOf(count - 1) + starLands + 1, this, &CrackShow::end);

    backKey().locked = true;
    backKey().deleteSubSeq(BackCode::ArmyReturn);
}

void CrackShow::end() {
    leave();
    // `scene()` still answers after `leave`, because the show keeps its place under the effect
    // layer.
    scene().endCallback();
}
