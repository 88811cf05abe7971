/*
 * Lets a new player choose a civilisation and one of its two heroes, and sends the choice to the
 * server. A touch turns the wheel of cards or opens the front one; there a hero's profile leads to
 * chooseHero, and the choice button to a confirmation and sendChoice. front_ and chosen_ carry the
 * choice through all of this and are still needed when the answer arrives, after the pictures are
 * gone. Pop-ups lie at two levels, one on the scene and one on civilInfo_, both under popupTag.
 * While the outer one is open the wheel takes no touches.
 */
#include "Classes/onboarding/civil/kelMorCivilScene.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/Touching.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/PopupFrame.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroProfile.h"
#include "Classes/office/heroes/HeroStats.h"
#include "Classes/onboarding/civil/CivilCards.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "engine/skeleton/Skeleton.h"

namespace {

// Heard when the front card is opened and when the choice button is pressed.
constexpr int openingEffect = 14;
namespace Z {
// The frame lies over the heroes, so that its edge covers them, and the buttons lie over the
// frame.
enum : int { Hero = 2, Frame = 3, Button = 4 };
}

constexpr Color3 lit{255, 255, 255};
constexpr Color3 shaded{95, 95, 95};
constexpr Vec2 heroSlots[] = {{516, 138}, {764, 138}};
constexpr std::string_view promptName = "selText";
constexpr TextStyle promptStyle{
    .size = 40, .color = {241, 234, 211}, .outline = {88, 79, 60}, .outlineWidth = 1, .kerning = 3};
constexpr TextStyle statStyle{.size = 16, .color = {232, 222, 195}, .kerning = 4, .align = Align::Left};

/// What this device remembers of an earlier player.
void resetDeviceSettings() {
    for (int slot = 0; slot < 3; ++slot) Settings::set(formatted("KM_MREC_SLOT_%d", slot), 0);
    CTutorialInfo::setAllDue(true);
}

void doRandomAni(Skeleton* figure) {
    static constexpr std::array moves{"stand", "attk01", "victory"};
    // Not looped, so that the end listener set in drawHero can pick the next move.
    figure->play(0, Random::pick(moves), false);
}

}  // namespace

RefPtr<Scene> kelMorCivilScene::createScene() {
    auto scene = Scene::create();
    scene->addChild(makeWith<kelMorCivilScene>(&kelMorCivilScene::init));
    Utility::CTopmostLayer::addTo(scene);
    return scene;
}

bool kelMorCivilScene::init() {
    // Runs each time the scene starts, before any choice is made.
    resetDeviceSettings();
    sheets_.load({"civil_imgs.plist", "Merc2UI.plist", "MercTitleUI.plist"});
    drawCivilBG();
    setKeyListener({this, [this](Key key) {
                        if (key == Key::Back) doBackKey();
                    }});
    CPlatform::getInstance()->hideIndicate();
    game().PlayBGM(Music::CivilChoice);
    return true;
}

/// The village keeps the key locked for itself meanwhile, so the lock says nothing here.
void kelMorCivilScene::doBackKey() {
    // The order goes from the top down: a general pop-up keeps the key to itself, then the hero's
    // or confirmation pop-up closes, then the civilisation's, then any other uncovered one. With
    // nothing open, the key asks about leaving the game.
    if (CPopupManager::getInstance()->isShowPopup()) return;
    if (civilInfo_) return civilInfo_->childByTag(popupTag) ? closeInnerPopup() : closeCivilInfoPopup();
    if (Popup* popup = backKey().uncoveredPopup()) return popup->close();
    backKey().showExitPop();
}

void kelMorCivilScene::releaseData() {
    // The nodes go first, as they show pictures from the sheets unloaded below. The pointer is
    // cleared with them, because doBackKey takes it for an open pop-up.
    removeAllChildren();
    civilInfo_ = nullptr;
    sheets_.unload();
    // Once nothing shows them any more.
    Director::runLater([] {
        for (const CivilCard& card : civilCards) {
            removeSpriteCache(card.picture);
            removeSpriteCache(formatted("civil_bg_%s.png", card.suffix));
            removeSpriteCache(formatted("civil_bg_%s_f.png", card.suffix));
            for (const StartingHero& hero : card.heroes) removeSpriteCache(hero.confirmationPicture);
        }
    });
}

// ---- The wheel

void kelMorCivilScene::drawCivilBG() {
    drawSprite(this, "il_warbg.png", {.scale = 2})->setColor({192, 192, 192});
    for (int i = 0; const CivilCard& card : civilCards) {
        // The cards start at scale 0 and grow on their flight. Their z of 3, 2 and 1 keeps the
        // first one in front until RotationCivil takes over.
        cards_[i] = drawSprite(this, card.picture, {.z = 3 - i, .scale = 0, .tag = i});
        cards_[i++]->run(act::together({act::moveTo(card.flightSeconds, {MidX + card.x, MidY}),
                                        act::ease(Ease::In, act::scaleTo(card.flightSeconds, 0.9f), 0.2f)}));
    }
    // The first card flies longest, 0.35 seconds against 0.3, so all have arrived when the wheel
    // begins to take touches.
    scheduleOnce("doNextStep", civilCards[0].flightSeconds, [this] {
        RotationCivil(0);
        setTouchEnabled(true);
    });
}

// Positions count on from the front card and wrap round. With card 1 in front, card 2 gets
// position 1 and z 0, and card 0 gets position 2 and z 1.
void kelMorCivilScene::RotationCivil(int front) {
    constexpr int zByPosition[] = {2, 0, 1};
    front_ = front;
    for (int position = 0; position < std::ssize(cards_); ++position) {
        Node* card = cards_[(front + position) % cards_.size()];
        // A scaling still under way from the last turn would work against the new one.
        card->stopAllActions();
        card->setColor(position == 0 ? lit : Color3{128, 128, 128});
        card->run(act::scaleTo(0.2f, position == 0 ? 1 : 0.9f));
        card->setZOrder(zByPosition[position]);
    }
}

bool kelMorCivilScene::onTouchBegan(Touch& touch) {
    for (int i = std::ssize(cards_) - 1; i >= 0; --i) {
        if (!isTouchPoint(cards_[i], touch.position())) continue;
        game().PlayEffect(i == front_ ? openingEffect : int{Effect::Button});
        i == front_ ? onCivilInfoPopup() : RotationCivil(i);
        // One touch acts on one card, even where cards overlap.
        break;
    }
    return true;
}

// ---- A civilisation and its heroes

void kelMorCivilScene::onCivilInfoPopup() {
    // Switched off at once, so that a second touch during the wait cannot open the pop-up again.
    // closeCivilInfoPopup switches it back on.
    setTouchEnabled(false);
    CPlatform::getInstance()->viewIndicate();
    // The short wait gives the indicator time to appear before the whole pop-up is built in one
    // go.
    scheduleOnce("showCivilInfoPopup", 0.1f, {this, &kelMorCivilScene::showCivilInfoPopup});
}

void kelMorCivilScene::showCivilInfoPopup() {
    std::string_view suffix = civilCards[front_].suffix;
    // A hero chosen earlier may belong to another civilisation and must not be sent with this one.
    chosen_ = nullptr;
    civilInfo_ =
        drawSprite(this, formatted("civil_bg_%s.png", suffix), {.name = "CivilInfo", .z = popupZ, .tag = popupTag});
    drawSprite(civilInfo_, formatted("civil_bg_%s_f.png", suffix),
               {.x = 0, .y = 0, .z = Z::Frame, .anchor = Anchor::bottomLeft});
    drawSprite(civilInfo_, formatted("civil_title_%s.png", suffix),
               {.x = 98, .y = 675, .z = Z::Frame, .anchor = Anchor::left});

    // Blinks in a cycle of 1.6 seconds until chooseHero finds it by its name and removes it.
    Label* prompt = _putStr(civilInfo_, MidX, MidY + 100, localizable("kelMorCivilScene_000"), promptStyle);
    prompt->setName(promptName);
    prompt->run(
        act::forever(act::sequence({act::fadeTo(0.3f, 0), act::wait(0.5f), act::fadeTo(0.3f, 255), act::wait(0.5f)})));

    drawHero(0);
    drawHero(1);
    drawChoiceButton();
    auto leave = [this] {
        game().PlayEffect(Effect::Close);
        closeCivilInfoPopup();
    };
    SetButton(civilInfo_, "civil_btn_back.png", {this, leave},
              {.name = "BackButton", .x = 87, .y = 677, .z = Z::Button});
    // Ends the indicator that onCivilInfoPopup has shown.
    CPlatform::getInstance()->hideIndicate();
}

const StartingHero& kelMorCivilScene::heroAt(int side) const { return civilCards[front_].heroes[side]; }

void kelMorCivilScene::drawHero(int side) {
    const StartingHero& hero = heroAt(side);
    const Vec2 slot = heroSlots[side];
    HeroLook& look = looks_[side];
    // The portrait and the figure open the same profile, so both buttons are made here. Their
    // names count from 1, as in "HeroButton1" for side 0.
    auto addHeroButton = [&](std::string_view picture, std::string_view name, Vec2 place, int z) {
        return SetButton(
            civilInfo_, picture, {this, [this, side] { showHeroInfoPopup(side); }},
            {.name = formatted("%s%d", name, side + 1), .x = place.x, .y = place.y, .z = z, .press = Press::Nothing});
    };

    std::string portrait = formatted("civil_character_select_hero%d", hero.id);
    look.portrait = addHeroButton(portrait + ".png", "HeroButton", hero.portraitPlace, Z::Hero);
    look.portrait->setColor(shaded);
    // Beside the button, whose shade would make the name hard to read.
    drawSprite(civilInfo_, portrait + "_text.png",
               {.x = hero.portraitPlace.x + static_cast<float>(hero.captionShift),
                .y = hero.portraitPlace.y - look.portrait->height() / 2 + 195,
                .z = Z::Hero});

    // The figure itself takes no touches. This stretched and fully transparent button lies over it
    // and does so in its place.
    Node* unseen = addHeroButton("civil_btn_back.png", "FigureButton", slot + Vec2{0, 138}, Z::Button);
    unseen->setScale(2.5f, 4.5f);
    unseen->setOpacity(0);

    drawSprite(civilInfo_, "civil_hero_light_01.png", {.x = slot.x, .y = slot.y, .z = Z::Hero});
    look.aura = drawSprite(civilInfo_, "civil_hero_light_02.png",
                           {.name = formatted("aura%d", side), .x = slot.x, .y = slot.y + 35, .z = Z::Hero});
    // Shown once chooseHero picks this side.
    look.aura->setOpacity(0);

    RefPtr<Skeleton> figure = getSkeleton(formatted("HeroUnit%02d", hero.id));
    // Set before the test for null, so that a missing skeleton does not leave the figure of an
    // earlier pop-up in looks_.
    look.figure = figure;
    if (!figure) return;
    setHeroSkin(figure, 1);
    setEquipBaseItem(figure, hero.id);
    figure->setName(formatted("hero%d", side));
    figure->setPosition(slot);
    // The left figure is turned half round about its upright axis, so the two are mirrored.
    if (side == 0) figure->setTurn({0, 180});
    figure->setColor(shaded);
    // Each move that ends starts another. The listener belongs to the figure and holds it by a
    // plain pointer, since a counted one would keep the figure alive for good.
    figure->setEndListener({figure.get(), [self = figure.get()] { doRandomAni(self); }});
    civilInfo_->addChild(figure, Z::Hero);
    // Needs the listener above, and sets the chain going with a first move.
    doRandomAni(figure);
}

void kelMorCivilScene::drawChoiceButton() {
    choiceButton_ = SetButton(civilInfo_, {"civil_btn_choice.png", "civil_btn_choose.png"},
                              {this, &kelMorCivilScene::showConfirmPopup},
                              {.name = "ChoiceButton", .x = 659, .y = 51, .z = Z::Button});
    drawPanel(civilInfo_, "ui_army_list_box.png", {14, 11, 18, 18},
              {choiceButton_->width() + 5, choiceButton_->height() + 5}, choiceButton_->parent()->position(), Z::Frame);
    // Disabled and dark until a hero is chosen. chooseHero lights it up and enables it through
    // closeInnerPopup.
    choiceButton_->setEnabled(false);
    SetAllChildrenColor({96, 96, 96}, choiceButton_);
}

void kelMorCivilScene::closeCivilInfoPopup() {
    closePopup(this);
    // doBackKey would otherwise go on treating the civilisation as open.
    civilInfo_ = nullptr;
    setTouchEnabled(true);
}

void kelMorCivilScene::chooseHero(int side) {
    // Points into the constant table of cards, so it stays valid when the pop-up and all pictures
    // are gone.
    chosen_ = &heroAt(side);
    logLine("heroID ==>  %d", chosen_->id);
    // Already gone when the player changes to the other hero.
    if (Node* prompt = civilInfo_->childByName(promptName)) prompt->removeFromParent();
    SetAllChildrenColor(lit, choiceButton_);
    game().PlayEffect(Effect::Button);
    // Both sides are set each time, so changing the choice also darkens the hero chosen before.
    for (const HeroLook& look : looks_) {
        bool isChosen = &look == &looks_[side];
        look.portrait->setColor(isChosen ? lit : shaded);
        if (look.figure) look.figure->setColor(isChosen ? lit : shaded);
        look.aura->setOpacity(isChosen ? 255 : 0);
    }
    // Comes last, as it closes the profile whose button has led here.
    cancelInnerPopup();
}

// ---- What lies over it

Node* kelMorCivilScene::getPopupBG() {
    // Comes before the new layer is drawn, so that only the buttons beneath are disabled and those
    // added to the layer afterwards work.
    _enableButtons(this, false);
    Node* layer = drawPopupLayer(civilInfo_, popupTag, 192);
    layer->setName("ConfirmPopup");
    return layer;
}

void kelMorCivilScene::closeInnerPopup() {
    closePopup(civilInfo_);
    // Covers the whole scene again, just as getPopupBG did when it disabled the buttons.
    _enableButtons(this, true);
}

void kelMorCivilScene::cancelInnerPopup() {
    game().PlayEffect(Effect::Close);
    closeInnerPopup();
}

void kelMorCivilScene::showHeroInfoPopup(int side) {
    const int heroId = heroAt(side).id;
    // The profile, the gauges and the numbers beside them all read this one record.
    const _CARD_DATA_INFO hero = game().GetHeroInfo(heroId, Office::levelOfHero(heroId));
    Node* frame =
        drawPopupFrame(getPopupBG(), PopupStyle::Ornamented, {956, 668}, {this, &kelMorCivilScene::cancelInnerPopup});
    Office::drawHeroProfile(frame, heroId, hero);
    // Each entry of heroStats points to a field of the record, so a new entry there gets its own
    // row here without further code.
    for (int row = 0; const Office::HeroStat& stat : Office::heroStats) {
        Node* gauge = Office::drawStatGauge(frame, row++, hero.*stat.value);
        _putStrShadow(gauge, gauge->width() - 295, center, std::to_string(hero.*stat.value), statStyle, 1);
    }
    Node* choose = SetButton(frame, "ui_btn_common_pop_bg04.png", {this, [this, side] { chooseHero(side); }},
                             {.name = "ChooseButton", .x = frame->width() - 225, .y = 80});
    _putStr(choose, center, center, localizable("CExploreChoiceHeroPopupLayer_002"), Style::caption, 1);
}

void kelMorCivilScene::showConfirmPopup() {
    game().PlayEffect(openingEffect);
    // Closing a profile without choosing also enables the buttons of the scene, so this one can be
    // pressed while there is no hero yet. It then goes back to being disabled.
    if (!chosen_) return choiceButton_->setEnabled(false);
    Node* popup = getPopupBG();
    drawSprite(popup, chosen_->confirmationPicture, {.x = MidX, .y = MidY + 90});
    SetButton(popup, {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, {this, &kelMorCivilScene::sendChoice},
              {.name = "OKButton", .x = MidX + 125, .y = MidY - 204});
    SetButton(popup, {"ui_btn_common_pop_bg03.png", "popup-txt-cancel.png"},
              {this, &kelMorCivilScene::cancelInnerPopup}, {.name = "CancelButton", .x = MidX - 125, .y = MidY - 204});
}

// ---- The server

void kelMorCivilScene::sendChoice() {
    game().PlayEffect(Effect::Button);
    // Takes the confirmation away too, so its button cannot send the choice twice. What is sent
    // comes from front_ and chosen_, which do not depend on the nodes.
    releaseData();
    game().civil = civilCards[front_].civil;
    CWebClient::ask(this, &kelMorCivilScene::didSelectCivil)->SelectCivil(game().civil, chosen_->id);
}

void kelMorCivilScene::didSelectCivil(int result) {
    constexpr int firstLesson = 501, lastStepOfChoice = 514;
    // After a failure nothing is stored and the scene stays, with the restart pop-up over it.
    if (result != 0) return void(CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result)));
    // The next login believes these, so only a choice that the server has taken is kept.
    const std::string account = std::to_string(CWebClient::getInstance()->accountId);
    // The account is part of the key, so several accounts on one device keep their choices apart.
    Settings::set("tutorial_civil" + account, game().civil);
    Settings::set("tutorial_hero" + account, chosen_->id);
    Settings::flush();

    game().SetSlotToHero();
    GameStatus = G_STATUS_AGE_UP;
    Director::popScene();
    // Outside the lessons nothing would end it, and the server would hear of no upgrade any more.
    CTutorialInfo& tutorial = *game().tutorialInfo;
    // Both ends count: steps 501 and 514 set the tutorial running, while 500 and 515 leave it as
    // it is.
    if (tutorial.step >= firstLesson && tutorial.step <= lastStepOfChoice) tutorial.isRunning = true;
}
