/*
 * Deals up to eleven cards face down, lets the player turn them singly or all at once, and ends
 * the round when the last is open. `dealCards` rebuilds `cards_` and schedules
 * `gachaArmyButtonActive`, which frees the backs and adds the lights of rare cards. Both ways of
 * opening lead to `gachaArmyOpen`, whose `isOpen` flags are what `checkGachaAmyAllOpen` looks at.
 * A card's `index` counts through the whole queue, but the `number` that is handed around counts
 * within the round.
 */
#include "Classes/shop/effects/DrawShow.h"

#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/RareCardLights.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/shop/effects/ShowParts.h"
#include "engine/data/Format.h"

#include <algorithm>

using namespace act;

namespace {

constexpr std::string_view cardLight = "gacha_card_light_yellow.png";
constexpr int backZ = 5003;

/// The centre, the left wing, the right wing.
constexpr Vec2 places[DrawShow::cardsAtOnce] = {{640, 409},  {113, 379}, {270, 268},  {270, 490},
                                                {428, 217},  {428, 541}, {1167, 379}, {1010, 268},
                                                {1010, 490}, {852, 217}, {852, 541}};

/// Fewer than eleven take their places in pairs from the inside, and only an odd one the centre.
int placeOf(int card, int count) {
    // An even count skips the first entry, the centre: two cards get places 5 and 10, which mirror
    // each other, and three get 0, 5 and 10.
    constexpr int inPairs[] = {0, 5, 10, 4, 9, 3, 8, 2, 7, 1, 6};
    return count == DrawShow::cardsAtOnce ? card : inPairs[card + (count % 2 == 0)];
}

/// Half a turn, narrowest in the middle of it, where `edgeOn` happens.
void turnOver(Node* node, float scale, ActionPtr edgeOn) {
    node->run(turnBy(0.3f, {0, 180}));
    node->run(sequence({scaleTo(0.15f, scale / 2, scale), std::move(edgeOn), scaleTo(0.15f, scale)}));
}

}  // namespace

void DrawShow::dealCards() {
    // Of 25 cards the rounds take 11, 11 and 3.
    int count = std::min(cardsAtOnce, cardCount_ - firstOfRound_);
    cards_.clear();
    for (int i = 0; i < count; ++i) {
        int place = placeOf(i, count);
        cards_.push_back({.index = firstOfRound_ + i, .place = places[place], .isCentre = place == 0});
    }
    runAfter(1.9f, drawArrivingLight(places[0], 0.81f, backZ + 1), {fadeOut(0.5f), removeSelf()});
    int turn = 0;
    for (Card& card : cards_) drawBack(card, card.isCentre ? 0 : turn++);
    // The tenth card at the sides sets off after 1.4 seconds and arrives at 1.5, so no back can be
    // touched before all of them lie in place.
    callAfter(1.91f, this, &DrawShow::gachaArmyButtonActive);
}

void DrawShow::drawBack(Card& card, int turn) {
    // Takes the position by value, because this runs long after `card` has gone out of scope. Card
    // 13 of the queue is number 2 of the second round.
    auto open = [this, number = static_cast<size_t>(card.index - firstOfRound_)] {
        playSound(Effect::Close);
        gachaArmyOpen(number);
    };
    MenuItem* back =
        SetButton(this, armyAt(card.index) ? "gacha_card_back.png" : "gacha_item_card_back.png", {this, open},
                  {.name = formatted("CardButton%d", card.index), .x = places[0].x, .y = places[0].y, .z = backZ});
    card.back = back;
    back->setEnabled(false);
    back->setVisible(false);
    if (card.isCentre) {
        back->setScale(card.scale());
        runAfter(1.4f, back, {show()});
        return;
    }
    float leaves = 0.5f + 0.1f * static_cast<float>(turn);
    back->setScale(0);
    runAfter(leaves, back, {show(), scaleTo(0.1f, card.scale())});
    runAfter(leaves, back->parent(), {moveTo(0.1f, card.place)});
    runAfter(leaves + 0.3f, drawLight(back, cardLight, {.z = 1, .opacity = 255}), {fadeOut(0.5f), removeSelf()});
}

void DrawShow::gachaArmyButtonActive() {
    auto openAll = [this] {
        playSound(Effect::Close);
        gachaArmyAllOpen();
    };
    openAllButton_ = SetButton(this, {"ui_buy_btn.png", "ui_once.png"}, {this, openAll},
                               {.name = "OpenAllButton", .y = 44, .z = backZ});
    SetAllFadeIn(openAllButton_, 0.2f, 0, FadeFrom::Nothing);
    openAllButton_->parent()->run(moveBy(0.2f, {0, 20}));

    for (Card& card : cards_) card.back->setEnabled(true);
    drawRareLights();
}

int DrawShow::getGachaRank(int index) const {
    if (CArmyData* army = armyAt(index)) return army->grade;
    CEquipItem* item = itemAt(index);
    return item ? item->grade : 0;
}

void DrawShow::drawRareLights() {
    constexpr int legendaryGrade = 5;
    auto auraHolder = Node::create();
    addChild(auraHolder, RareCardLights::z, "Auras");
    int first = 0;
    for (Card& card : cards_) {
        // 1.5283 is 0.81 / 0.53, the size of the centre card against that of the others.
        RareCardLights lights{getGachaRank(card.index), card.place, card.isCentre ? 1.5283f : 1};
        if (lights.grade < RareCardLights::firstGrade) continue;
        lights.drawRareLight(this, 1.2f * lights.scale);
        std::vector<int> pictures = auraPictures(++first);
        if (lights.grade < legendaryGrade) pictures.resize(1);
        card.lights = {lights.drawAura(auraHolder, pictures), lights.drawCardLight(this)};
    }
}

void DrawShow::gachaArmyOpen(size_t number) {
    Card& card = cards_[number];
    // Opening all leaves the backs enabled, so the player may touch a card whose delayed opening
    // is still to come. The flag makes the second call do nothing.
    if (std::exchange(card.isOpen, true)) return;
    playSound(ShowSound::CardOpens);
    card.back->setEnabled(false);
    turnOver(card.back, card.scale(), hide());
    for (Node* light : card.lights) turnOver(light, light->scale().y, wait(0));
    if (!card.lights.empty()) shakeScene(this, 20, 0.4f);

    Node* face = drawFace(this, card.index);
    face->setName(formatted("OpenCard%d", card.index));
    face->setPosition(card.place);
    face->setZOrder(RareCardLights::z);
    // The face starts hidden and half turned, so the half turn it makes together with the back
    // leaves it facing the player. Both swap visibility after 0.15 seconds, when they are
    // narrowest.
    face->setTurn({0, 180});
    face->setVisible(false);
    turnOver(face, card.scale(), show());
    addOpenCard(face, card.index);

    drawLight(this, cardLight, {.at = card.place, .z = backZ + 1, .scale = card.scale(), .opacity = 255})
        ->run(sequence({together({scaleTo(0.2f, 5), fadeOut(0.2f)}), removeSelf()}));
    checkGachaAmyAllOpen();
}

void DrawShow::gachaArmyAllOpen() {
    openAllButton_->setEnabled(false);
    openAllButton_->setVisible(false);
    float delay = 0;
    // With three cards still closed they open after 0.2, 0.4 and 0.6 seconds.
    for (size_t number = 0; number < cards_.size(); ++number)
        if (!cards_[number].isOpen) callAfter(delay += 0.2f, this, [this, number] { gachaArmyOpen(number); });
}

void DrawShow::checkGachaAmyAllOpen() {
    // `isOpen` is set when a card begins to turn, so the end button comes while the last one is
    // still turning.
    if (!std::ranges::all_of(cards_, &Card::isOpen)) return;
    openAllButton_->parent()->removeFromParent();
    // `doBackKey` looks at this pointer first, and goes on to the OK button once it is null.
    openAllButton_ = nullptr;
    drawGachaEndButton();
}
