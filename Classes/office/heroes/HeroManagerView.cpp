/*
 * Draws the hero office: the current hero on the left, the list of equipment on the right and the
 * buttons below. drawView() clears the layers and rebuilds everything, with the item parts coming
 * from the equipment operations. Taps go to the item list first and open the hero's info only if
 * the list has no use for them. Buttons sit in named groups of their own, apart from the hero's
 * stand.
 */
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

// Where a tap counts as one on the hero: x from 120 to 372, y from 130 to 430.
constexpr Rect heroArea{120, 130, 252, 300};

/// These two lessons lead the player here, and needn't point the way any longer.
void skipWayHereInTutorial() {
    constexpr int equipLesson = 515, upgradeLesson = 519, firstPhaseHere = 4;
    const CTutorialInfo& tutorial = *game().tutorialInfo;
    bool leadsHere = tutorial.isRunning && (tutorial.step == equipLesson || tutorial.step == upgradeLesson);
    // Jumps only forward: in phase 2 of lesson 515 the player goes on at phase 4, while in phase 5
    // he stays where he is.
    if (leadsHere && tutorial.stepPhase < firstPhaseHere) CTutorialManager::jumpToEntry(firstPhaseHere);
}

void drawListFrame(Node* content) {
    Node* corner = drawSprite(content, "ui_army_deco01.png",
                              {.x = MidX - 125, .y = MidY + 251, .z = OfficeZ::Button, .anchor = Anchor::topLeft});
    // Hangs a panel by its top left corner, `down` below the corner picture's upper edge, and
    // behind that picture. Offset and height belong together: 11 + 448, 62 + 397 and 76 + 383 all
    // end at 459, so change them as a pair.
    auto hang = [&](std::string_view picture, Size size, float x, float down, int z) {
        drawPanel(corner, picture, {}, size, {x, corner->height() - down}, z)->setAnchor(Anchor::topLeft);
    };
    hang("ui_armyList_bg.png", {750, 448}, 10, 11, -1);
    hang("ui_armyList_bg2.png", {750, 397}, 10, 62, -1);
    hang("ui_hero_list_tapline.png", {1, 397}, 140, 62, -1);
    hang("ui_army_deco03.png", {14, 383}, 2, 76, -1);
    hang("ui_army_deco02.png", {680, 15}, 80, 3, -1);
}

/// The tags of buttons are also those of the hero's stand and its light, so buttons keep off the content layer itself.
Node* addButtonGroup(Node* content, std::string_view name) {
    auto group = Node::create();
    group->setName(name);
    content->addChild(group, OfficeZ::Button);
    return group;
}

MenuItemSprite* drawWideButton(Node* group, std::string_view name, std::string_view caption, int x, OfficeButton tag) {
    return office().drawButton(group, {"ui_wr_btn01_bg.png", caption}, tag, {.name = name, .x = x, .y = 70});
}

void drawButtons(Node* content) {
    using enum OfficeButton;
    Node* heroes = addButtonGroup(content, "HeroButtons");
    Node* upgrade = drawWideButton(heroes, "HeroUpgradeButton", "ui_txt_btn_hero_lvup.png", 138, HeroUpgrade);
    // At the highest level the button is only darkened; nothing here turns it off, so a press
    // still reaches its action.
    if (levelOfHero(office().heroId) >= game().GetHeroEnchantInfo(0).maxLevel)
        SetAllChildrenColor({64, 64, 64}, upgrade);
    drawWideButton(heroes, "HeroChoiceButton", "ui_txt_btn_hero_choice.png", 378, HeroPurchase);

    // The group carries a shared name instead of a literal, so other code can find it by the same
    // constant.
    Node* items = addButtonGroup(content, itemButtonsName);
    drawWideButton(items, "WeaponListButton", "N_01_a_hero_heroitems_btn2.png", Width - 599, WeaponList);
    drawWideButton(items, "CollectionButton", "N_01_a_hero_collect_btn_2.png", Width - 359, EquipmentCollection);
    drawWideButton(items, "DrawShopButton", "ui_txt_btn_item.png", Width - 124, DrawShop);
    office().drawButton(items, {"00_common_list_btn_3bg.png", "ui_txt_btn_selectSell.png"}, ItemMultiSale,
                        {.name = "MultiSellButton", .x = Width - 385, .y = 572});
}

/// The current hero with what he wears, beside the list of the player's equipment.
class HeroManagerView : public OfficeScreen {
public:
    void drawView() override {
        game().ga_send_view("HERO_OFFICE");
        // Comes before the drawing, so the tutorial is already in its later phase when the view is
        // built.
        skipWayHereInTutorial();
        addPlistCache("UI_ResourceItem.plist");
        office().clearLayers();
        office().background()->setColor({});

        Node* content = office().getBGLayer();
        drawHeroChar(content, office().heroId, MidX - 380, MidY - 150, HeroStand::WithInfoMark);
        drawListFrame(content);
        drawItemSlotBox();
        drawButtons(content);
        initHeroTab();
        // Sorting comes before drawItemList(), so that the list is drawn in the chosen order.
        doItemSort();
        drawItemList();
    }

    void didTap(Vec2 point) override {
        // The order matters: tapItemList() is called for every tap, even while a popup is open,
        // and the popup only bars the hero's info.
        if (!tapItemList(point) && !office().popup() && heroArea.contains(point)) openViewHeroInfo(office().heroId);
    }
};

}  // namespace

RefPtr<OfficeScreen> makeHeroManagerView() { return make<HeroManagerView>(); }

}  // namespace Office
