/*
 * Raises an army card's level with other cards, either by experience or by transcendence.
 * openViewArmyLevelUp picks the mode and stores it with the selection, and the later steps read it
 * there. Confirming checks the cost, asks about worn equipment and starts the effect;
 * setArmyCardLvUp then settles the outcome, through the server or, in the guide, here. Target and
 * materials must therefore stay selected from the panel to the settlement.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/armies/LevelUpGauge.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr TextStyle levelWordStyle{
    .size = 28, .color = {249, 237, 213}, .outline = {32, 4, 4}, .kerning = 4, .align = Align::Left};

// Needs a selected army; openViewArmyLevelUp and setArmyCardLvUp test for one before they use it.
CArmyData& target() { return *armies().selectedArmy; }
const Armies& materials() { return armies().selectedArmies; }
int materialCount() { return static_cast<int>(materials().size()); }
bool transcends() { return armies().armySelectMode == ArmySelectMode::Transcendence; }

// Transcendence is priced by the number of materials, levelling by the target and the cards
// themselves. In the guide levelling is free.
int64_t goldPrice() {
    if (transcends()) return Transcendence(target()).costOf(materialCount()).gold;
    return isGuideAt(levelUpGuide) ? 0 : levelUpPrice(target(), materials());
}

// The upper gauge shows the card as it is and is drawn once. The lower one is kept in preview_ and
// set again for each new selection.
class LevelUpPanel : public ArmyPanel {
    static constexpr int gaugeX = targetX + 212, presentY = 124, previewY = 60;

    void drawFixedParts() override {
        drawCard(this, targetX, &target());
        for (int y : {presentY, previewY})
            _putTextScale(this, targetX + 107, y, localizable("kelMorOfficeLayer_037"), levelWordStyle, 100);
        drawSprite(this, "ui_army_pop_arrow.png", {.x = targetX + 347, .y = rowY, .z = 1, .scale = 1.5f});

        // The whole comes first and the part second: 50 of 200 gives 25.0%.
        float percent = _percentf(enchantInfoOf(target()).exp, target().exp);
        Node* present =
            drawSprite(this, "ui_army_pop_gage_bg.png", {.x = gaugeX, .y = presentY, .anchor = Anchor::left});
        _drawGage(present, "ui_army_pop_gage_bar2.png", percent);
        _putStr(present, 12, center, formatted("%d", target().level), {.size = 22, .align = Align::Left}, 1);
        _putStr(present, present->width() - 12, center, formatted("%.1f%%", percent),
                {.size = 24, .align = Align::Right}, 1);

        // Starts from the present level and percentage, so the preview has the card's real state
        // to move on from.
        preview_ = make<LevelUpGauge>(target().level, percent);
        preview_->setPosition(gaugeX, previewY);
        addChild(preview_);
    }

    void drawState(Node* parent) override { transcends() ? drawTranscendence(parent) : drawArmyLevelUp(parent); }

    void drawArmyLevelUp(Node* parent) {
        constexpr int materialsOfGuide = 3;
        LevelPreview next = getArmyListExpPoint(target(), materials());
        // With its three cards the guide promises the highest level, which is what setArmyCardLvUp
        // then gives. With another number the ordinary preview is shown.
        if (isGuideAt(levelUpGuide) && materialCount() == materialsOfGuide)
            preview_->drawArmyLevelUpGage(target().maxLevel, 100);
        else
            preview_->drawArmyLevelUpGage(next.level, _percentf(next.need, next.exp));
        drawPayButton(parent, rowY, "kelMorInfoLayer_035", OfficeButton::ConfirmArmyLevelUp, goldPrice());
    }

    void drawTranscendence(Node* parent) {
        Transcendence steps(target());
        // Whole levels and an empty bar, because transcendence sets the experience back to 0.
        preview_->drawArmyLevelUpGage(target().level + steps.levelsOf(materialCount()), 0);
        Node* pay = drawPayButton(parent, 64, "kelMorPopViewLayer_227", OfficeButton::ConfirmArmyLevelUp, goldPrice());
        drawCrests(parent,
                   {.box = "Images/Temp/N_01_a_heropop_markcount_box.png",
                    .rightEnd = {width() - 51, 144},
                    .owned = {.size = 18, .color = {209, 158, 98}},
                    .needed = {.size = 25, .outline = {46, 35, 26}, .kerning = 4},
                    .margin = 14},
                   steps.crestId(), steps.costOf(materialCount()).crests, pay);
    }

    RefPtr<LevelUpGauge> preview_;
};

void startEffect() {
    // Levelling takes its gold before the server is asked, and requestLevelUp returns it after an
    // error. Transcendence pays only once it has succeeded.
    if (!transcends()) game().UseGold(goldPrice());
    backKey().deleteSubSeq(BackCode::ArmyLevelUp);
    office().setTouch(false);
    _enableButtons(&office(), false);
    // The ways out are removed, so the panel can't be closed under the running effect.
    for (OfficeButton button : {OfficeButton::CloseArmyPanel, OfficeButton::Close})
        office().popup()->removeChildByTag(static_cast<int>(button));

    // Below the panel, which shows the card that the materials fly into.
    auto effect = EffectScene::create();
    office().popup()->addChild(effect);
    for (CArmyData* material : materials()) effect->setArmyData(material);
    effect->drawArmyLevelUpEffect();
}

void onArmyLevelUpEffect() {
    // Tested here too, because this function is also handed to canPay and so can be entered
    // without drawArmyLevelUpEffect.
    if (materials().empty()) return notice("kelMorOfficeLayer_125");
    askAboutEquipment(materials(), startEffect);
}

/// The effect has locked the back key.
void showOutcome(CArmyData* card, int result) {
    backKey().locked = false;
    returnToArmyManager();
    if (armies().selectedArmy) openViewArmyInfo(card);
    if (result != 0) GuildLayer::showServerErrorCodeMessage(result);
}

// Level and experience are stored first, since setArmyNeedExp gets no arguments and has to work
// from the card.
void setLevel(CArmyData& card, int level, int64_t exp) {
    card.level = level;
    card.exp = exp;
    card.setArmyNeedExp();
}

void requestLevelUp() {
    // Card, materials and price are fixed at the time of the request. The price depends on the
    // selection, so working it out again later could return a different sum than was taken.
    auto answered = [card = armies().selectedArmy, used = materials(), gold = goldPrice()](
                        int result, const ArmyLevelUpReply& reply) {
        if (result == 0) {
            // The level comes from the server's reply, not from the preview.
            setLevel(*card, reply.level, reply.exp);
            useUp(used);
        } else {
            game().AddGold(gold);
        }
        showOutcome(card, result);
    };
    CWebClient::ask(&game(), answered)->ArmyLevelUp(&target(), keysOf(materials()));
}

// Cost and crests are worked out before the level changes, as they depend on the card. Two
// materials cost costOf(2), raise the level by levelsOf(2) and add 2 to both quests.
void takeTranscendence(CArmyData& card, const Armies& used) {
    Transcendence steps(card);
    int count = static_cast<int>(used.size());
    TranscendenceCost cost = steps.costOf(count);
    game().UseGold(cost.gold);
    game().UseResource(steps.crestId(), cost.crests);
    setLevel(card, card.level + steps.levelsOf(count), 0);
    for (QUEST_TYPE type : {QUEST_TYPE::ArmyLevelledUp, QUEST_TYPE::ArmyTranscended})
        QuestDataManager::getInstance()->addProgressValue(type, count);
    useUp(used);
}

// An error needs no refund here, since nothing has been paid by then.
void requestTranscendence() {
    auto answered = [card = armies().selectedArmy, used = materials()](int result) {
        if (result == 0) takeTranscendence(*card, used);
        showOutcome(card, result);
    };
    CWebClient::ask(&game(), answered)->ArmyTranscendence(target().armyKey, keysOf(materials()));
}

}  // namespace

void openViewArmyLevelUp() {
    if (!armies().selectedArmy) return;
    // A card that is not due for transcendence gets the ordinary panel. One that is due but has no
    // steps left gets a notice and no panel.
    if (!Transcendence::isDue(target()))
        return make<LevelUpPanel>()->open(
            {ArmySelectMode::LevelUp, BackCode::ArmyLevelUp, "ui_title_army_lvup.png", "kelMorOfficeLayer_036"});
    if (Transcendence(target()).stepsLeft() == 0) {
        returnToArmyManager();
        return notice("kelMorOfficeLayer_101");
    }
    make<LevelUpPanel>()->open(
        {ArmySelectMode::Transcendence, BackCode::ArmyLevelUp, "transcendence_tit.png", "kelMorOfficeLayer_234"});
}

// Only checks, and takes nothing: first that there are materials, then the crests if the card
// transcends, then the gold.
void drawArmyLevelUpEffect() {
    if (materials().empty()) return notice("kelMorOfficeLayer_125");
    if (transcends()) {
        Transcendence steps(target());
        if (!office().hasCrests(steps.crestId(), steps.costOf(materialCount()).crests)) return;
    }
    if (office().canPay(Lack::Gold, goldPrice(), onArmyLevelUpEffect)) onArmyLevelUpEffect();
}

// The guide's way asks no server: the card goes straight to its highest level. Its price was 0, so
// no gold has to be settled either.
void setArmyCardLvUp() {
    if (!armies().selectedArmy) return;
    if (transcends()) return requestTranscendence();
    if (!isGuideAt(levelUpGuide)) return requestLevelUp();
    setLevel(target(), target().maxLevel, 0);
    useUp(materials());
    showOutcome(&target(), 0);
}

}  // namespace Office
