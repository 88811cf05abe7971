/*
 * Builds the full-screen view of one army card: background, card, worn items and five tab layers
 * that exist from the start and are only shown or hidden. The constructor draws everything; after
 * that the screen is opened either by showLayer, as the office's pop-up, or by show, over another
 * screen with its actions grey, and isBack_ remembers which, so that closeLayer can undo the right
 * one. Changes to the equipment arrive as messages in didHearEquipMessage, which passes them to
 * the equipment tab. Other code switches the screen off and on through setInteractionEnable and
 * refreshes it through redrawItems.
 */
#include "Classes/office/detail/CArmyDetailLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/Touching.h"
#include "Classes/common/effects/RareCardLights.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyRules.h"
#include "Classes/office/detail/CAttributeLayer.h"
#include "Classes/office/detail/CEquipLayer.h"
#include "Classes/office/detail/CInfoLayer.h"
#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/detail/NobleTabs.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "engine/scene/Events.h"
#include "engine/skeleton/Skeleton.h"

using namespace Office;

namespace DetailLayer {

namespace {

// The tabs lie at 1 to 5, and a card's lights at 4.
constexpr int cardZ = 5, buttonsZ = 7, blockerZ = 8, stripZ = 9;
constexpr int screenTag = 427, shownSlots = 3;
constexpr int tabSound = 7, firstNobleVoice = 200;
constexpr Color3 dimmed{150, 150, 150};

// The order must match DetailTab and tabLayers_, since one index is used for all three.
constexpr std::string_view tabNames[] = {"InfoTap", "AttributeTap", "SkillTap", "StoryTap", "EquipTap"};

struct TabLook {
    std::string_view picture;
    float fontSize;
    Color3 color;
    Vec2 caption;
};
constexpr TabLook openTab{"01_c_unit_infopop_tap02.png", 32, {240, 219, 195}, {55, 40}};
constexpr TabLook closedTab{"01_c_unit_infopop_tap01.png", 28, {51, 39, 23}, {50, 40}};

void setLook(Button* tab, const TabLook& look) {
    constexpr float widest = 70;
    tab->setPictures(detailPicture(look.picture), detailPicture(look.picture));
    auto* caption = Layouts::part<TextWidget>(tab, "Content");
    caption->label()->setFontSize(look.fontSize);
    caption->setColor(look.color);
    caption->setPosition(look.caption);
    // The font size has to be set before this, as it changes the width that is measured. A caption
    // 100 wide is scaled to 0.7; one of 70 or less keeps its size.
    caption->setScale(caption->width() > widest ? widest / caption->width() : 1);
}

// The lights hang on the screen and not on the card's holder, so they outlive drawCard, which
// empties the holder.
void drawCardEffect(Node* screen, Vec2 middle, int grade) {
    if (grade < RareCardLights::firstGrade) return;
    addPlistCache("gacha_imgs.plist");
    RareCardLights lights{grade, middle - Vec2{2, 1}, RareCardLights::largeCard};
    lights.drawAura(screen, {1, 1, 2, 3, 4, 2});
    lights.drawRareLight(screen, 1.2f);
    lights.drawCardLight(screen);
}

}  // namespace

RefPtr<CArmyDetailLayer> CArmyDetailLayer::create(CArmyData* army) { return make<CArmyDetailLayer>(army); }

// The order counts: drawCard needs cardHolder_, drawEquipStrip measures the card that drawCard
// made, and didTouchTap needs the layers from addTabs.
CArmyDetailLayer::CArmyDetailLayer(CArmyData* army) : LayoutLayer("ArmyDetailLayer", buttonsZ), army_(army) {
    bool isNoble = army->grade >= firstNobleGrade;
    stretchTo(drawSprite(this, isNoble ? "ui_noblesse_sub_bg.png" : "il_warbg.png"), Width, Height);
    Vec2 middle = part("CardNode")->position();
    cardHolder_ = drawSprite(this, "ui_shadow.png", {.x = middle.x, .y = middle.y, .z = cardZ});
    addTabs();
    drawCard();
    drawCardEffect(this, middle, army->grade);
    drawEquipStrip();

    bottomBlocker_ = CNoneInteractionLayer::create();
    bottomBlocker_->setContentSize({Width, 150});
    bottomBlocker_->setIgnoreContentSize(false);
    // The same setting that setInteractionEnable(true) gives, so the screen starts out enabled.
    bottomBlocker_->setIgnoreInteraction(false);
    addChild(bottomBlocker_, blockerZ);

    part<Button>("CloseButton")->setClickHandler({this, &CArmyDetailLayer::closeLayer});
    part<Button>("LockButton")->setClickHandler({this, &CArmyDetailLayer::didTouchArmyLockButton});
    setTouchEnabled(true);
    didTouchTap(DetailTab::Info);
    if (isNoble) game().PlayVocTalk(firstNobleVoice + army->armyId);
}

CArmyDetailLayer::~CArmyDetailLayer() = default;

// ---- Opening and closing

void CArmyDetailLayer::setCollectionUI() {
    // Must be set before setInteractionEnable(false) below, which would otherwise grey the tabs
    // and stop their touches too.
    isCollection_ = true;
    for (std::string_view name :
         {"AttributeTap", "EquipTap", "LevelUpButton", "TitleAwardButton", "SellButton", "EquipButton", "LockButton"})
        part(name)->setVisible(false);
    // The two remaining tabs move into the places of the hidden ones. Whether they show at all was
    // settled by grade in addTabs.
    part("SkillTap")->setPosition(part("AttributeTap")->position());
    part("StoryTap")->setPosition(part("EquipTap")->position());
    setInteractionEnable(false);
}

void CArmyDetailLayer::showLayer() {
    // Only the pop-up's dark layer is wanted.
    office().getPopupBG(PopupStyle::Office, {802, 685})->removeFromParent();
    office().setScale(1);
    office().items().itemSelectState = ItemSelectState::None;
    updateState();
    setTag(screenTag);
    office().popup()->addChild(this, 0, "ArmyDetailLayer");
    backKey().pushUnlessOnTop(BackCode::ArmyDetail);
    // Only this way of opening listens for equipment messages; a screen opened by show doesn't
    // react to them.
    Events::listen(messageEvent, this, &CArmyDetailLayer::didHearEquipMessage);
}

void CArmyDetailLayer::show(Node* parent, int z, Callback<void()> closed) {
    // Set before updateState, which greys all four action buttons when it finds this true.
    isBack_ = true;
    closeCallback_ = std::move(closed);
    updateState();
    setInteractionEnable(false);
    parent->addChild(this, z, std::string(nameOverScreens));
    backKey().pushSubSeq(BackCode::MailArmy);
}

void CArmyDetailLayer::closeLayer() {
    // As a pop-up the screen belongs to the office, so it closes the equipment tab's business
    // first and leaves its own removal to the office's close action.
    if (!isBack_) {
        equipLayer_->closeItemEquip();
        return office().press(OfficeButton::ClosePopup);
    }
    game().PlayEffect(Effect::Close);
    removeFromParent();
    // Whoever opened it may have put a code of his own on top, which he takes away now.
    bool wasOnTop = backKey().deleteSubSeq(BackCode::MailArmy);
    closeCallback_();
    // The second try, once closed has run and cleared what lay on top. When the first one
    // succeeded it is skipped, so that no further code is taken away.
    if (!wasOnTop) backKey().deleteSubSeq(BackCode::MailArmy);
}

// ---- Tabs

void CArmyDetailLayer::addTabs() {
    infoLayer_ = make<CInfoLayer>();
    attributeLayer_ = make<CAttributeLayer>();
    auto skills = make<CSkillLayer>();
    auto story = make<CStoryLayer>();
    equipLayer_ = make<CEquipLayer>(this);
    infoLayer_->resetState(army_);
    attributeLayer_->resetState(army_);
    skills->resetState(army_);
    story->resetState(army_);
    equipLayer_->resetState(army_);

    tabLayers_ = {infoLayer_, attributeLayer_, skills, story, equipLayer_};
    for (int tab = 0; tab < std::ssize(tabNames); ++tab) {
        // Tab 0 gets z 1 and tab 4 gets z 5, which keeps all of them under the buttons at 7.
        addChild(tabLayers_[tab], tab + 1);
        part<Button>(tabNames[tab])->setClickHandler({this, [this, tab] { didTouchTap(DetailTab{tab}); }});
    }
    // The two rules are independent: a special unit below firstNobleGrade is left with the info
    // tab alone.
    for (std::string_view name : {"AttributeTap", "EquipTap"}) part(name)->setVisible(!isSpecialUnit(army_->armyId));
    for (std::string_view name : {"SkillTap", "StoryTap"}) part(name)->setVisible(army_->grade >= firstNobleGrade);
}

// Also called by the constructor and for a level-up message, so the tab sound is heard then as
// well. All five tabs are set each time, which keeps exactly one open whatever was open before.
void CArmyDetailLayer::didTouchTap(DetailTab chosen) {
    game().PlayEffect(tabSound);
    for (int tab = 0; tab < std::ssize(tabNames); ++tab) {
        bool isOpen = DetailTab{tab} == chosen;
        tabLayers_[tab]->setVisible(isOpen);
        setLook(part<Button>(tabNames[tab]), isOpen ? openTab : closedTab);
    }
}

void CArmyDetailLayer::setInteractionEnable(bool enabled) {
    // A collection's tabs are all that there is to do.
    bool tabsWork = enabled || isCollection_;
    for (std::string_view name : tabNames) {
        part(name)->setColor(tabsWork ? Color3{} : dimmed);
        part<Button>(name)->setTouchable(tabsWork);
    }
    // Comes before the dimming because it resets the strip's colours; done afterwards, it would
    // make the dimmed items bright again. Switching back on needs no other step for the colours.
    drawEquipSlots();
    for (int slot = 0; slot < shownSlots; ++slot)
        if (!enabled && army_->wornItems[slot])
            SetAllChildrenColor(dimmed, equipStrip_->childByTag(firstBoxTag + slot));
    _enableButtons(equipStrip_, enabled);
    equipLayer_->setInteractionEnable(enabled);
    bottomBlocker_->setIgnoreInteraction(!enabled);
}

// ---- The card

void CArmyDetailLayer::drawCard() {
    // The old skeleton goes with the old card. nobleSkeleton_ is a weak pointer, so it doesn't
    // keep that figure alive.
    cardHolder_->removeAllChildren();
    Node* card = getCardIMG(cardHolder_, army_);
    card->setName("Card");
    drawSourceBadge(card);
    if (army_->grade < firstNobleGrade) return;
    for (Node* child : card->children())
        if (dynamic_cast<Skeleton*>(child)) nobleSkeleton_ = child;
}

/// Says how a card is got that no draw gives.
void CArmyDetailLayer::drawSourceBadge(Node* card) {
    constexpr float gap = 5;
    int source = game().GetArmyInfo(army_->armyId, army_->grade, army_->level).getType;
    if (source == 0) return;
    Place place{.y = card->height() + 5, .z = 1000, .anchor = Anchor::left};
    Node* icon = drawSprite(card, detailPicture(source == 1 ? "star_level_up_icon.png" : "card_icon.png"), place);
    Node* words = drawSprite(icon, source == 1 ? "star_level_up_text.png" : "card_text.png",
                             {.x = icon->width() + gap, .anchor = Anchor::left});
    // Centres icon and words as one group; the words are the icon's child and move along. With a
    // card 200 wide, an icon of 30 and words of 65, x is (200 - 30 - 5 - 65) / 2 = 50, which
    // leaves 50 free on the right too.
    icon->setPosition((card->width() - icon->width() - gap - words->width()) / 2, icon->position().y);
}

bool CArmyDetailLayer::onTouchBegan(Touch& touch) {
    Node* noble = nobleSkeleton_;
    // The point is converted to the space of the figure's parent, in which the figure's own
    // position is given.
    if (noble && isTouchPoint(noble, noble->parent()->fromWorld(touch.position()))) {
        game().StopAllEffect();
        game().PlayVocTalk(firstNobleVoice + army_->armyId);
    }
    // The touch is accepted whether or not it hit the figure.
    return true;
}

// ---- What it wears

void CArmyDetailLayer::drawEquipStrip() {
    // Looks the card up by the name that drawCard gives it, so the name must stay the same in both
    // places.
    Vec2 place = cardHolder_->position() + Vec2{0, cardHolder_->childByName("Card")->height() - 85};
    equipStrip_ = drawWornStrip(this, place, shownSlots);
    equipStrip_->setZOrder(stripZ);
    equipStrip_->setName("EquipSlotBG");
    drawEquipSlots();
}

void CArmyDetailLayer::drawEquipSlots() {
    auto open = [this](CEquipItem* item) {
        game().PlayEffect(Effect::Button);
        openViewItemInfo(item, ItemDetail::WithActions, army_);
    };
    SetAllChildrenColor({}, equipStrip_);
    showWornItems(equipStrip_, wornItemsOf(*army_), "WornItem", {this, open});
}

void CArmyDetailLayer::closeItemPanel() { equipLayer_->removeBottomPopup(); }

// For use after the worn items have changed: besides the strip, it renews the card, the info tab
// and the equipment list. The strip itself stays, being a child of the screen and not of the card.
void CArmyDetailLayer::redrawItems() {
    drawEquipSlots();
    drawCard();
    infoLayer_->resetState(army_);
    equipLayer_->sortAndDrawList();
}

void CArmyDetailLayer::didHearEquipMessage(const Value& kind) {
    const CEquipItem* item = office().items().selectedItem;
    // A message is dropped while the screen isn't running, when no item is selected, or when it
    // carries no kind. The item's location is read below, so this check has to come first.
    if (!isRunning() || !item || kind.isNone()) return;
    switch (Message{kind.toInt()}) {
        case Message::LevelUp:
            didTouchTap(DetailTab::Equipment);
            // Locations above Accessory share the Accessory tab, so the index never goes past it.
            equipLayer_->setTabState(std::min<int>(item->location, ItemKind::Accessory));
            return equipLayer_->handleEnchantMessage();
        case Message::RankUp:
            return equipLayer_->handleComposeMessage();
        case Message::Sale:
            return equipLayer_->handleSellMessage();
        case Message::Equip:
            return equipLayer_->handleEquipMessage();
        case Message::Unequip:
            return equipLayer_->handleDisableMessage();
    }
}

}  // namespace DetailLayer
