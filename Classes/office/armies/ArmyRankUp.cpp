/*
 * Takes a rank-up from the panel to the new card. The panel keeps the target in selectedArmy, the
 * material in selectedArmies and an optional choice of civilisation and soldier type in the shared
 * list state, and its confirm button leads to drawArmyCompound, which checks the costs and sends
 * the request. The results then play in an effect scene, started by setArmyCompound, or by
 * goArmyCompoundScene when they are picked up again. setArmyCardRankUp comes last: it removes the
 * used cards and shows the new one.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CRankSelectPopupLayer.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

namespace {

// Choices count from 0 here, so -1 is free to mean none. The server counts from 1 and takes 0 for
// none, hence the shifts by one when a choice is sent or comes back.
constexpr int noChoice = -1;
constexpr TextStyle hintStyle{.size = 24, .color = black, .outline = white, .outlineWidth = 1, .kerning = 3};

// Dereferences without a check, so a card must be selected before anything here calls it.
CArmyData& target() { return *armies().selectedArmy; }
// Only the first pick counts. Null until there is one, which callers use as the test for a missing
// material.
CArmyData* material() { return armies().selectedArmies.empty() ? nullptr : armies().selectedArmies.front().get(); }
// One of the two is enough: a civilisation without a soldier type is a valid choice, and so is the
// reverse.
bool hasChosen() { return armies().rankSelectCivil != noChoice || armies().rankSelectType != noChoice; }
// Priced for the grade that the result will have: a target of grade 3 pays the price of grade 4.
int choicePrice() { return rankSelectPrice(target().grade + 1, armies().rankSelectCivil, armies().rankSelectType); }

class RankUpPanel : public ArmyPanel {
    static constexpr int resultX = targetX + 480;

    void drawFixedParts() override {
        for (const char* sheet :
             {"ResourceUI.plist", "DetailLayer_Texture_01.plist", "RankSelectLayer_Texture_01.plist"})
            addPlistCache(sheet);
        scaleToFont(parent()->child<Label>("Description"), 480);
        drawCard(this, targetX, &target());
        drawSprite(this, "ui_pop_plus_icon.png", {.x = targetX + 120, .y = rowY});
        drawSprite(this, "ui_hero_pop_arrow.png", {.x = targetX + 360, .y = rowY});
        drawSprite(this, "Images/RankSelectLayer/ruby.png",
                   {.x = resultX - 1, .y = rowY + 90, .anchor = Anchor::right});
        // The button belongs to the fixed parts, while the hint or the choice at the same spot is
        // drawn anew with the state, so both must keep to resultX and rowY.
        SetButton(this, "Images/RankSelectLayer/button.png", {this, &RankUpPanel::didTouchRankSelectButton},
                  {.name = "RankSelectButton", .x = resultX, .y = rowY});
    }

    void drawState(Node* parent) override {
        drawCard(parent, targetX + 240, material());
        _putStr(parent, resultX + 69, rowY + 89, CommaNumber(choicePrice()), {.size = 22, .align = Align::Right});
        hasChosen() ? drawChoice(parent) : drawHint(parent);

        // The guide's rank-up costs nothing, so it shows an empty row instead of the target's real
        // costs.
        _ARMY_ENCHANT_INFO row = isGuideAt(levelUpGuide) ? _ARMY_ENCHANT_INFO{} : enchantInfoOf(target());
        // The gold price stays at 0 until a material is picked. The button is kept because
        // drawCrests greys it when crests are short.
        Node* pay = drawPayButton(parent, 70, "kelMorOfficeLayer_042", OfficeButton::ConfirmArmyRankUp,
                                  material() ? row.advenCost : 0);
        drawCrests(parent,
                   {.box = "ui_hero_markcount_box.png",
                    .rightEnd = {width() - 50, 143},
                    .owned = {.size = 16, .color = {254, 195, 96}},
                    .needed = {.size = 20, .outline = {46, 35, 26}, .kerning = 4},
                    .margin = 24},
                   GetNeedResourceIDForArmyRankUp(target()), row.advenCrest, pay);
    }

    static void drawHint(Node* parent) {
        // The light is optional: without its skeleton the hint is still written.
        if (Skeleton* light = drawSkeleton(parent, "termsup_01", resultX, rowY, 0, 0)) light->play(0, "normal", true);
        _putStrRect(parent, resultX, rowY - 23, localizable("TERMSUP_001"), hintStyle,
                    {.width = 110, .height = 60, .alignV = AlignV::Bottom}, 1);
    }

    static void drawChoice(Node* parent) {
        // Indexed by the choice itself, so the order must match the numbers that the popup hands
        // back: 1 is europe.
        constexpr const char* civils[] = {"asia", "europe", "america"};
        int civil = armies().rankSelectCivil, type = armies().rankSelectType;
        drawSprite(
            parent,
            civil == noChoice ? "Images/RankSelectLayer/question.png" : formatted("ResourceItem_%s.png", civils[civil]),
            {.x = resultX, .y = rowY});
        // The pictures count from 1, so type 0 shows icon01. Without a type nothing is drawn here,
        // whereas a missing civilisation shows a question mark.
        if (type != noChoice)
            drawSprite(parent, formatted("Images/DetailLayer/01_c_unit_infopop_icon%02d.png", type + 1),
                       {.x = resultX + 42, .y = rowY - 42});
    }

    void didTouchRankSelectButton() {
        game().PlayEffect(Effect::Button);
        // The popup starts from the present choice, so opening it again does not lose what was
        // picked before.
        auto popup = RankSelectLayer::CRankSelectPopupLayer::create(target().grade + 1, armies().rankSelectCivil,
                                                                    armies().rankSelectType);
        popup->okCallback = {this, &RankUpPanel::didReceiveRankSelectOKCallback};
        popup->show(&office(), OfficeZ::Alert, BackCode::RankSelect);
    }

    // Redraws at once, because the cash price and the picture of the result both depend on the
    // choice.
    void didReceiveRankSelectOKCallback(int civil, int soldierType) {
        armies().rankSelectCivil = civil;
        armies().rankSelectType = soldierType;
        updateState();
    }
};

// The card exists only on this side, so it carries the placeholder key instead of one from the
// server.
void addCardOfGuide(int armyId) {
    auto card = make<CArmyData>();
    card->initData(armyId, 1);
    card->armyKey = CArmyData::placeholderKey;
    game().AddArmyCard(card);
}

/// The guide knows its result. The server only hears that its first card is gone.
void rankUpInGuide() {
    // The order below matters: setArmyCompound takes the last card of the army list as the guide's
    // result, so the gift may only be added after it.
    constexpr int firstCard = 75, result = 76, gift = 78;
    if (target().armyId == firstCard && target().armyKey > 0)
        CWebClient::getInstance()->SellArmy({{target().armyKey, 0}});
    addCardOfGuide(result);
    setArmyCompound(Compound::First);
    addCardOfGuide(gift);
}

// Shifts both choices for the server: none goes out as 0, and asia, which is 0 here, as 1.
void requestRankUp() {
    CWebClient::ask()->ArmyGradeUp(target().armyKey, material()->armyKey, armies().rankSelectCivil + 1,
                                   armies().rankSelectType + 1);
}

// The request goes out only after the player agrees to the cash price.
void askAboutChoicePrice() {
    Utility::CAlertPopupLayer* alert = askOnOffice("", {ArmyPanel::current(), requestRankUp});
    alert->setTitle(localizable("TERMSUP_001"));
    alert->setRichMessage(formatted(localizable("TERMSUP_006"), choicePrice()));
}

/// With both results queued.
EffectScene* pushCompoundScene(CArmyData* first, CArmyData* second) {
    // Input stays off from here on, so that nothing in the office can be pressed under the scene.
    office().setTouch(false);
    _enableButtons(&office(), false);
    EffectScene* effect = EffectScene::push();
    effect->setArmyData(first);
    effect->setArmyData(second);
    // The first result already has the raised grade, so it is passed as it is, without the +1 of
    // choicePrice.
    effect->retryPrice = rankUpRetryPrice(first->grade, armies().rankSelectCivil, armies().rankSelectType);
    return effect;
}

}  // namespace

// Each opening starts without a choice. The check for a selected card comes first because the
// panel reads target() while it draws.
void openViewArmyRankUp() {
    if (!armies().selectedArmy) return;
    armies().rankSelectCivil = armies().rankSelectType = noChoice;
    make<RankUpPanel>()->open(
        {ArmySelectMode::RankUp, BackCode::ArmyLevelUp, "ui_title_army_rankup.png", "kelMorOfficeLayer_040"});
}

// Runs on confirmation. The guide branches off before any cost is checked; otherwise crests, gold
// and cash are checked in turn, and the first that falls short ends the attempt before anything is
// sent.
void drawArmyCompound() {
    if (!material()) return notice("kelMorOfficeLayer_126");
    if (isGuideAt(levelUpGuide)) return rankUpInGuide();
    _ARMY_ENCHANT_INFO row = enchantInfoOf(target());
    if (!office().hasCrests(GetNeedResourceIDForArmyRankUp(target()), row.advenCrest) ||
        !office().canPay(Lack::Gold, row.advenCost, drawArmyCompound) ||
        !office().canPay(Lack::Cash, choicePrice(), drawArmyCompound))
        return;
    hasChosen() ? askAboutChoicePrice() : requestRankUp();
}

void setArmyCompound(Compound compound) {
    // In the tutorial the list has a single card, so front and back below are the same one and
    // both results look alike.
    const Armies& results = game().tutorialInfo->isRunning ? Armies{game().armyList.back()} : game().gradeUpResults;
    // The first showing also needs the material, which is queued below; a retry only needs the
    // results.
    if (results.empty() || (compound == Compound::First && !material())) return;
    backKey().deleteSubSeq(BackCode::ArmyLevelUp);
    EffectScene* effect = pushCompoundScene(results.front(), results.back());
    effect->retryChoiceMode = compound == Compound::Retry;
    // The scene gets its cards by order: the two results first, then the target and the material.
    if (compound == Compound::First) {
        effect->setArmyData(&target());
        effect->setArmyData(material());
    }
    setUnEquipArmySlot(armies().selectedArmy, TeamKind::Attack);
    effect->drawArmyCompound();
}

void goArmyCompoundScene(int mode) {
    constexpr int choiceOfResult = 3;
    const Armies& results = game().gradeUpResults;
    if (results.empty()) return;
    // The server has them as they were sent, with 0 for none.
    for (int* choice : {&armies().rankSelectCivil, &armies().rankSelectType}) *choice = std::max(*choice - 1, noChoice);
    // The loop above must run before this call, which works out the retry price from the choices.
    // A stored 2 has become 1, and a stored 0 has become -1.
    EffectScene* effect = pushCompoundScene(results.front(), results.back());
    effect->retryChoiceMode = mode == choiceOfResult;
    effect->explosionArmyCompound(effect->retryChoiceMode ? EffectScene::Results::Both : EffectScene::Results::One);
}

void setArmyCardRankUp(CArmyData* newCard) {
    // One from an earlier login has neither target nor material.
    useUp({armies().selectedArmy, material()});
    // Sorts after the used cards are gone and before the manager shows the list again. The detail
    // screen opens last, since returning to the manager closes whatever lies over it.
    doSortArmy();
    returnToArmyManager();
    openViewArmyInfo(newCard, game().tutorialInfo->isRunning ? DetailMode::Actions : DetailMode::Collection);
}

}  // namespace Office
