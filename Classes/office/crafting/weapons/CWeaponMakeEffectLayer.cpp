/*
 * Plays the making of a weapon in two scenes on one stage. In the first the forge layout shows the
 * base item and two materials, a wave runs over them, and the card cracks. Then the stage is
 * emptied and the burst leaves the card of the finished weapon. Each step starts the next by a
 * timed call: startWeaponMakeEffect, drawWave, didFinishDrainAction,
 * startWeaponCardExplosionEffect. The layer must be made before the materials are paid for, since
 * it reads the player's amounts then. OK works in both scenes and ends in the finish callback.
 */
#include "Classes/office/crafting/weapons/CWeaponMakeEffectLayer.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/weapons/WeaponPopup.h"
#include "Classes/shop/effects/CardBurst.h"
#include "Classes/shop/effects/ShowParts.h"
#include "engine/scene/Director.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace act;
using Layouts::part;

namespace EffectLayer {

// What the rank changes in the effect: the colours and the pictures for the ground and the card's
// frame. Only the lowest rank has cracks in another shade than its light.
struct CWeaponMakeEffectLayer::Rank {
    Color3 color;
    Color3 crackColor;
    const char* groundPicture;
    const char* framePicture;
};

// The places belong to the card as it stands in the forge's layout; if the card moves there, they
// must follow.
static constexpr CardBurst::Cracks cracks{
    .picturePrefix = "Images/WeaponLayer/",
    .beams = {{{469, 640}, {943, 654}, {287, 276}, {697, 126}, {999, 169}}},
    .cracks = {{{593, 487}, {726, 510}, {601, 274}, {706, 231}, {731, 315}}},
    .furtherBeam = {1040, 422},
};

const CWeaponMakeEffectLayer::Rank& CWeaponMakeEffectLayer::rank() const {
    constexpr Color3 purple{120, 0, 255}, red{255, 0, 0}, yellow{255, 255, 0};
    static constexpr Rank ranks[] = {
        {purple, {135, 90, 205}, "Images/WeaponLayer/aa_pur.png", "Images/WeaponLayer/cardring01.png"},
        {red, red, "Images/WeaponLayer/aa_red.png", "Images/WeaponLayer/cardring02.png"},
        {yellow, yellow, "Images/WeaponLayer/aa_yell.png", "Images/WeaponLayer/cardring03.png"},
    };
    // Ranks outside the table take the nearest entry: 3 gives the last one, -1 the first.
    return ranks[std::clamp(weaponInfo_["Rank"].toInt(), 0, 2)];
}

RefPtr<CWeaponMakeEffectLayer> CWeaponMakeEffectLayer::create(const Value& weaponInfo, CEquipItem* baseItem) {
    return makeWith<CWeaponMakeEffectLayer>(&CWeaponMakeEffectLayer::initWithWeapon, weaponInfo, baseItem);
}

CWeaponMakeEffectLayer::CWeaponMakeEffectLayer() = default;
CWeaponMakeEffectLayer::~CWeaponMakeEffectLayer() = default;

// ---- The forge

bool CWeaponMakeEffectLayer::initWithWeapon(const Value& weaponInfo, CEquipItem* baseItem) {
    // Without a base item nothing is set up. The back key is locked only at the very end, so a
    // failure on the way doesn't leave it locked.
    if (!baseItem || !initWithDim(usualDim)) return false;
    weaponInfo_ = weaponInfo;
    baseItem_ = baseItem;
    // Both items are held by the layer, because the base item leaves the player's list while the
    // effect still runs. With an empty list madeItem_ stays null, and the finish callback gets
    // that null.
    if (const auto& items = game().equipItems; !items.empty()) madeItem_ = items.back();
    loadSheets({"compound_imgs.plist", "WeaponLayer_Texture_01.plist"});

    // The stage shakes, so the black must not be its own.
    addChild(ColorLayer::create(black));
    auto stage = Layer::create();
    addChild(stage, 0, 1);
    // The tree owns the stage and the forge. The members are weak, because the forge goes away in
    // the middle of the effect.
    stage_ = stage.get();
    RefPtr<Node> forge = Layouts::load("WeaponMakeEffectLayer");
    if (!forge) return false;
    stage->addChild(forge);
    forge_ = forge.get();

    Node* card = part<Node>(forge, "WeaponNode");
    fillWeaponCard(card, baseItem->itemName, formatted("item_icon_%04d.png", baseItem->itemId));
    part<Sprite>(card, "WeaponSprite")->setScale(1.7f);
    for (const char* name : {"ColorEffectSprite", "GroundSprite"}) part<Sprite>(forge, name)->setColor(rank().color);
    const Value& resources = weaponInfo_["Resources"];
    fillResource(part<Node>(forge, "ResourceNode_01"), resources[0]);
    // First and last entry, the same choice as in CWeaponMakeLayer::updateState; a weapon with a
    // single resource shows it twice.
    fillResource(part<Node>(forge, "ResourceNode_02"), resources[resources.size() - 1]);
    part<Button>(forge, "OKButton")->setClickHandler({this, &CWeaponMakeEffectLayer::didTouchOKButton});
    backKey().locked = true;
    return true;
}

void CWeaponMakeEffectLayer::fillWeaponCard(Node* card, std::string_view nameKey, std::string_view picture) {
    // Serves both the base item and the finished weapon. The rank's text, colours and frame come
    // from the weapon in both cases, so the base item's card already wears the rank it will have.
    const WeaponLayer::RankLook& look = WeaponLayer::lookOfWeapon(weaponInfo_);
    showText(card, "RankText", localizable(look.textKey));
    showText(card, "NameText", localizable(nameKey));
    part<Sprite>(card, "WeaponSprite")->setFrame(GetPicture(picture));
    part<ImageView>(card, "FrameImageView")->setPicture(rank().framePicture);
    for (const char* name : {"RankText", "NameText"}) part<Node>(card, name)->setColor(look.color.rgb());
    for (const char* name : {"LightSprite", "LightImageView"}) part<Node>(card, name)->setColor(rank().color);
}

void CWeaponMakeEffectLayer::fillResource(Node* node, const Value& resource) {
    int id = resource["IntegerID"].toInt(), needed = resource["Count"].toInt();
    // The amount from before the payment, as long as the caller pays after making this layer.
    int owned = game().GetResource(id);
    const Value& row = tables().getResourceData(id);
    showText(node, "NameText", localizable(row["name"].text()));
    showText(node, "PageText", formatted("/%d", owned));
    TextWidget* count = showText(node, "CountText", formatted("%d", needed));
    if (owned < needed) count->setColor({255, 0, 0});
    part<Sprite>(node, "RankSprite")->showFrame(formatted("ui_resourceItem_grade%02d.png", row["grade"].toInt()));
    part<Button>(node, "IconButton")->setPictures(row["img"].text());
    for (const char* name : {"OutlineImageView", "HighlightImageView"}) part<Node>(node, name)->setColor(rank().color);
    // Lets the later fadeOut of the node reach its pictures and texts.
    SetAllPassOpacity(node);
    resourceNodes_.emplace_back(node);
}

void CWeaponMakeEffectLayer::startWeaponMakeEffect() {
    // The light starts half a second after the opening animation has ended. Without a timeline
    // there is no highlight, but the wave still carries the effect on to the burst.
    auto shown = [this] { callAfter(0.5f, forge_, {this, &CWeaponMakeEffectLayer::highlight}); };
    if (Timeline* timeline = Timeline::of(forge_)) timeline->play("Show", {forge_.get(), shown});
    for (Node* node : resourceNodes_) {
        // One round takes 0.25 + 0.5 + 0.25 = 1 second and moves +10 - 20 + 10 = 0, so after two
        // rounds the node is back in its place. It rests for a second, then fades.
        node->run(repeat(2, sequence({moveBy(0.25f, {0, 10}), moveBy(0.5f, {0, -20}), moveBy(0.25f, {0, 10})})));
        runAfter(3, node, {fadeOut(0.25f)});
    }
    drawWave();
}

void CWeaponMakeEffectLayer::highlight() {
    for (const char* name : {"EffectSprite", "ColorEffectSprite"}) {
        Sprite* light = part<Sprite>(forge_, name);
        light->setOpacity(255);
        light->run(forever(rotateBy(2, 360)));
    }
    // The timeline exists here, because this method is reached only from the end of its \"Show\"
    // animation.
    Timeline::of(forge_)->play("Highlight");
}

void CWeaponMakeEffectLayer::drawWave() {
    constexpr std::string_view animation = "a_01";
    auto wave = Skeleton::create("wave02");
    wave->setPosition(MidX, 0);
    wave->setColor(rank().color);
    wave->setOpacity(0);
    wave->play(0, animation, false);
    stage_->addChild(wave, 1);
    // The wave plays from the start but stays invisible for the first 1.5 seconds.
    runAfter(1.5f, wave, {act::setOpacity(255)});
    // The length of the animation sets the time of the burst, so a longer wave delays all that
    // follows. The wave removes itself only after the call.
    runAfter(wave->length(animation), wave, {call(this, &CWeaponMakeEffectLayer::didFinishDrainAction), removeSelf()});
}

// ---- The burst

void CWeaponMakeEffectLayer::didFinishDrainAction() {
    for (Node* node : resourceNodes_) node->setVisible(false);
    // drawCracks returns how long it takes, and the burst waits for just that time.
    callAfter(CardBurst::drawCracks(stage_, cracks, rank().crackColor, 0.35f), stage_,
              {this, &CWeaponMakeEffectLayer::startWeaponCardExplosionEffect});
}

void CWeaponMakeEffectLayer::startWeaponCardExplosionEffect() {
    using namespace CardBurst;
    Color3 color = rank().color;
    // The forge goes with its OK button and the resource nodes, so forge_ and resourceNodes_ must
    // not be used from here on. That is why a new OK button is drawn below.
    stage_->removeAllChildren();
    Sprite* background = drawSprite(stage_, "Images/WeaponLayer/BG.png", {.y = 0, .anchor = Anchor::bottom});
    // A picture that wasn't found has no width to divide by.
    if (background->frame()) background->setScale(Width / background->width());
    background->setColor(color);

    drawSpotlights(stage_, "Images/WeaponLayer/bb.png", middle.x, 1.5f);
    shakeScene(stage_, 30, 0.6f);
    drawGrowingLight(stage_, "Images/WeaponLayer/biglight_02_center.png", middle, 2, color);
    drawGrowingLight(stage_, "Images/WeaponLayer/biglight_01.png", middle, 2.5f, color);
    drawGrowingLight(stage_, "compound_new_bingle.png", middle, 1.8f)->run(doRotationRepeat(5));
    auto drawGroundEffect = [this] {
        drawPongPong(stage_, {.picture = rank().groundPicture, .x = middle.x, .extraScale = 1, .otherZ = 10});
    };
    drawFlash(stage_, {this, drawGroundEffect});
    drawPieces(stage_, cracks.picturePrefix, color);
    drawMadeWeapon();
    drawYesButton(stage_, "OKButton", {this, &CWeaponMakeEffectLayer::didTouchOKButton}, 1168, 1)
        ->parent()
        ->setPosition(1168, 50);
}

void CWeaponMakeEffectLayer::drawMadeWeapon() {
    RefPtr<Node> card = Layouts::load("WeaponResourceNode");
    // The weapon's card is then missing, but the OK button is drawn by the caller, so the effect
    // can still be ended.
    if (!card) return;
    int id = weaponInfo_["ID"].toInt();
    fillWeaponCard(card, tables().getItemData(id)["Name"].text(), formatted("Mitem_%05d.png", id));
    card->setName("MadeWeapon");
    card->setPosition(517.83f, 542.47f);
    card->setVisible(false);
    stage_->addChild(card, 5, 100);
    // The card floats from the start but appears a quarter of a second into the burst.
    runAfter(0.25f, card, {act::show()});
    card->run(CardBurst::floating());
}

// ---- The end

void CWeaponMakeEffectLayer::didTouchOKButton() {
    // The button stays on the screen until the next frame, so a second touch may come; the flag
    // lets only the first one through.
    if (std::exchange(isFinishing_, true)) return;
    backKey().locked = false;
    // Put off by a frame, because this runs inside the handler of a button that belongs to the
    // layer about to be removed.
    Director::runLater({this, &CWeaponMakeEffectLayer::finishWeaponMakeEffect});
}

void CWeaponMakeEffectLayer::finishWeaponMakeEffect() {
    removeFromParent();
    finishCallback_(madeItem_, baseItem_);
}

}  // namespace EffectLayer
