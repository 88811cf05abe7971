/*
 * The hero's corner of the screen has two states: the button that calls him, or his panel with
 * skills and fever. Everything is built hidden. `offerHero` shows the call button, `doAppearSKUI`
 * replaces it with the panel, and `slideOut` takes both away. In between, `refresh` reads the
 * skills' cool-downs and the fever's points and makes the buttons agree with them. A press goes to
 * `BattleHeroes` or `Fever`, which decide whether it counts.
 */
#include "Classes/battle/hud/HeroControls.h"

#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/HudButtons.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Format.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Input.h"

namespace {

constexpr Vec2 panelPlace{Width - 226, 92};
constexpr int countMarkTag = 1003;
/// A hero with two stances has a second skill for each; their buttons share a place.
constexpr int firstStanceSkill = 1;
// These are positions in `skillButtons_`, where the special skill is left out, so they need not
// match the index in `heroSkills`.
constexpr int secondStanceSkill = 2;

std::string skillIcon(int skillId) {
    std::string icon = formatted("ui_skill_icon_%02d.png", skillId);
    // A skill without a picture of its own borrows the first one.
    return Pictures::frame(icon) ? icon : "ui_skill_icon_01.png";
}

void greyOut(Node* picture) {
    setGray(picture);
    picture->setOpacity(192);
}

RefPtr<ProgressPicture> drawPie(Node* parent, std::string_view picture, const Place& place) {
    auto pie = ProgressPicture::create(GetSprite(picture));
    drawSprite(parent, pie, place);
    return pie;
}

void showCountMark(Node* button, int count) {
    // The mark of the previous second may still be there, and two numbers would overlap. The
    // number is a child of its mark and goes with it after a second.
    button->removeChildByTag(countMarkTag);
    Sprite* mark = drawSprite(button, "w_ui_tick_bg.png", {.z = 2, .tag = countMarkTag});
    mark->setOpacity(215);
    mark->run(act::sequence({act::wait(1), act::removeSelf()}));
    Sprite* number = drawSprite(mark, formatted("_base_num%d.png", count), {.scale = 1.5f});
    flashBright(number, 0.2f, 1, 0.3f);
    number->run(act::sequence({act::wait(0.5f), act::fadeOut(0.5f)}));
}

void flashReady(Node* button, int skillId) {
    // The last count may still be showing when the skill becomes ready, so it is cleared before
    // the flash.
    button->removeChildByTag(countMarkTag);
    Sprite* copy = drawSprite(button, skillIcon(skillId), {.z = 2});
    flashBright(copy, 0.1f, 0.9f, 0.2f);
    copy->run(act::sequence({act::together({act::scaleTo(0.3f, 1.2f), act::fadeOut(0.3f)}), act::removeSelf()}));
}

/// Back from wherever it has slid to.
void bringHome(Node* button) {
    // A slide that is still running would carry the button off again, so it is stopped first. The
    // position at rest is zero, even though the button was made with a place.
    button->stopAllActions();
    button->setPosition({});
}

}  // namespace

// ---- Drawing them

HeroControls::HeroControls(kelMorBattleScene* scene, int heroId) : scene_(scene) {
    panel_ = drawSprite(this, "warUI_skill_bg.png", {.x = panelPlace.x, .y = panelPlace.y});
    panel_->setVisible(false);
    initHeroButton();
    initFeverButton(heroId);
    initSkillButtons();
}

HeroControls::~HeroControls() = default;

void HeroControls::initHeroButton() {
    heroButton_ = SetButton(this, "ui_sp_sk_frame_01.png", {scene_->heroes, &BattleHeroes::SetHeroButtonCB},
                            {.name = "HeroButton", .x = Width - 110, .y = 104, .press = Press::Grow});
    drawSprite(heroButton_, "ui_battle_hero_btn.png", {.x = 115, .y = 92});
    drawSprite(heroButton_, "ui_battle_hero_frame_ring.png", {.x = 108, .y = 93})
        ->run(act::forever(act::sequence({act::fadeIn(0.7f), act::fadeOut(0.8f)})));
    // It stays hidden until `offerHero`.
    ViewHeroButton(false);
}

void HeroControls::initFeverButton(int heroId) {
    std::string icon = formatted("ui_sp_skill_icon_%02d.png", heroId);
    feverFrame_ = drawSprite(this, "ui_sp_sk_frame_01.png", {.x = Width - 112, .y = 104});
    feverFrame_->setVisible(false);
    // It reaches up into the field, where a touch would make the hero walk.
    TouchListener* touch = feverFrame_->addTouchListener();
    touch->swallows = true;
    touch->began = {this, [this](Touch& finger) { return feverFrame_->worldBox().contains(finger.position()); }};
    Place onFrame{.x = feverFrame_->width() / 2 + 8};
    // The same icon lies here three times: grey at the bottom, the pie that covers it as the
    // points grow, and a copy on top that only shows while flashing. The order of drawing matters.
    greyOut(drawSprite(feverFrame_, icon, onFrame));
    feverProgress_ = drawPie(feverFrame_, icon, onFrame);
    feverFlash_ = drawSprite(feverFrame_, icon, onFrame);
    feverFlash_->setVisible(false);

    // The button that can be pressed is separate from the frame and lies over it. It is shown only
    // when the fever is full.
    feverButton_ = SetButton(this, icon, {scene_->fever, &Fever::feverButtonCB},
                             {.name = "FeverButton", .x = Width - 104, .y = 104, .press = Press::Grow});
    drawSprite(feverButton_, "ui_sp_sk_frame_02.png", {.x = feverButton_->width() / 2 - 8});
    spin(drawSprite(feverButton_, "w_ui_fever_light.png"), 2);
    hideFeverButton();
}

void HeroControls::initSkillButtons() {
    const auto& skills = scene_->heroes->heroSkills.player;
    for (int index = 0; index < std::ssize(skills); ++index) {
        CSkillDat* skill = skills[index];
        // The special skill is cast through the fever button and gets none here.
        if (skill->slot == CSkillDat::specialSlot) continue;
        // The name counts from 1, so index 0 becomes SkillButton1. The callback keeps the index
        // into `heroSkills`, which must therefore keep its order once the buttons exist.
        std::string icon = skillIcon(skill->id), name = formatted("SkillButton%d", index + 1);
        // Slot 0 has the left place. The others share the right one, and `showStance` picks which
        // of them is seen.
        Vec2 place = skill->slot == 0 ? Vec2{Width - 385, 61} : Vec2{Width - 254, 83};
        MenuItemSprite* button = SetButton(this, icon, {this, [this, index] { skillButtonCB(index); }},
                                           {.name = name, .x = place.x, .y = place.y, .press = Press::Grow});
        RefPtr<EffSprite> disabled = GetSprite(icon);
        greyOut(disabled);
        button->setDisabledImage(disabled);
        button->setVisible(false);
        // The coloured pie lies over the grey picture of the disabled button, so during the
        // cool-down the colour returns bit by bit.
        skillButtons_.push_back({skill, index, button, drawPie(button, icon, {.z = 1})});
    }
}

// ---- Coming and going

void HeroControls::offerHero() {
    if (scene_->heroes->controlled.player) return;
    ViewHeroButton(true);
    heroButton_->setOpacity(0);
    heroButton_->run(act::fadeIn(0.3f));
}

// Once the hero is on the field the button stays hidden, even when it is asked for.
void HeroControls::ViewHeroButton(bool show) { heroButton_->setVisible(show && !scene_->heroes->controlled.player); }

void HeroControls::appearWithLight() {
    ViewHeroButton(false);
    hideFeverButton();
    Sprite* light = drawSprite(this, "ui_sk_panel_light.png", {.x = panelPlace.x, .y = panelPlace.y, .z = 1});
    light->setOpacity(0);
    // The skills appear after 0.8 seconds, when the light is at its brightest, and come into view
    // as it fades over the next two.
    light->run(act::sequence({act::wait(0.7f), act::fadeIn(0.1f), act::call(this, &HeroControls::doAppearSKUI),
                              act::fadeOut(2), act::removeSelf()}));
    if (RefPtr<Particles> sparks = Particles::fromFile("eff_skill_frame.plist")) {
        drawSprite(this, sparks, {.x = panelPlace.x, .y = panelPlace.y, .z = 1, .scale = 1.5f});
        sparks->run(act::sequence({act::wait(2), act::removeSelf()}));
    }
}

void HeroControls::doAppearSKUI() {
    ViewHeroButton(false);
    panel_->setVisible(true);
    feverFrame_->setVisible(true);
    bringHome(feverButton_);
    for (SkillButton& each : skillButtons_) {
        // Bringing the button home stops all its actions, so it has to come before the fade
        // starts.
        bringHome(each.button);
        each.button->setVisible(true);
        each.button->setOpacity(0);
        each.button->run(act::fadeIn(0.3f));
    }
    // The loop has made both stance buttons visible, so one of them is hidden again at the end.
    // The fever button is left to the next `refresh`, which knows whether the fever is full.
    showStance(false);
}

void HeroControls::slideOut() {
    panel_->setVisible(false);
    feverFrame_->setVisible(false);
    for (SkillButton& each : skillButtons_) slideAway(each.button, {2 * Width, 0});
    slideAway(feverButton_, {0, -Height});
    slideAway(heroButton_, {0, -Height});
}

void HeroControls::showStance(bool second) {
    // With fewer than three buttons there is no second stance, and nothing is swapped.
    if (std::ssize(skillButtons_) <= secondStanceSkill) return;
    skillButtons_[firstStanceSkill].button->setVisible(!second);
    skillButtons_[secondStanceSkill].button->setVisible(second);
}

// ---- Keeping them true

void HeroControls::refresh() {
    setFeverButton();
    for (SkillButton& each : skillButtons_) setSkillButton(each);
}

// The next `refresh` works out the state of each button anew, so nothing is stored here.
void HeroControls::disable() {
    feverButton_->setEnabled(false);
    for (SkillButton& each : skillButtons_) each.button->setEnabled(false);
}

void HeroControls::setFeverButton() {
    // Without a steered hero the button is left as it is, so it cannot come back after he has
    // fallen.
    if (!scene_->heroes->steeredHero()) return;
    const Fever& fever = *scene_->fever;
    feverButton_->setVisible(fever.isFull());
    enableUnlessHeld(feverButton_, fever.isFull());
    feverProgress_->setPercent(static_cast<float>(_percent(fever.maximum, fever.points)));
}

void HeroControls::setSkillButton(SkillButton& each) {
    const CSkillDat& skill = *each.skill;
    bool ready = skill.sinceUse >= skill.coolTime;
    enableUnlessHeld(each.button, ready && scene_->heroes->steeredHero());
    each.coolDown->setVisible(!ready);
    // The old state is replaced in the same step, so the flash comes once, on the change from
    // cooling to ready, and not in every frame.
    if (!std::exchange(each.ready, ready) && ready) flashReady(each.button, skill.id);
    if (ready) return;

    // The times are turned into whole hundredths of a second, so that fractions still count: 7.5
    // and 2.25 seconds become 750 and 225.
    int percent = _percent(static_cast<int>(skill.coolTime * 100), static_cast<int>(skill.sinceUse * 100));
    each.coolDown->setPercent(static_cast<float>(percent));
    auto secondsLeft = static_cast<int>(skill.coolTime - skill.sinceUse);
    // The count shows once for each of the last three seconds. With 2.9 seconds left the whole
    // part is 2 and the mark says 3; below 2 it says 2, and below 1 it says 1.
    if (std::exchange(each.secondsLeft, secondsLeft) != secondsLeft && secondsLeft < 3)
        showCountMark(each.button, secondsLeft + 1);
}

void HeroControls::flashFever() {
    // Points that arrive during a flash do not start it again.
    if (feverFlash_->isActing()) return;
    feverFlash_->setVisible(true);
    flashBright(feverFlash_, 0.1f, 1, 0.1f);
    feverFlash_->run(act::sequence({act::wait(0.2f), act::hide()}));
}

void HeroControls::hideFeverButton() { feverButton_->setVisible(false); }

void HeroControls::skillButtonCB(int index) {
    BattleHeroes& heroes = *scene_->heroes;
    if (!heroes.takesOrders()) return;
    // The stance is read before the cast, which may change it at once or later. The new picture is
    // then simply the opposite of the old one, and a cast that is refused changes nothing.
    bool wasSecond = scene_->myHero->secondAction;
    if (heroes.retHeroSkill(index, Side::Player) && heroes.heroSkills.player[index]->bObject == SkillForm::StanceSwitch)
        showStance(!wasSecond);
}
