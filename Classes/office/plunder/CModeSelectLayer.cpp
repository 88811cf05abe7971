/*
 * Draws the choice of battle kinds as portals laid out from one table. ModeSelectView clears the
 * office, puts a CModeSelectLayer on its background layer and registers the back key. The layer
 * loads its layout, darkens what is behind it and hands each table row to drawPortal, which finds
 * the parts by name. The row's isOpen flag decides both where a click leads and whether the parts
 * are greyed.
 */
#include "Classes/office/plunder/CModeSelectLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;
using PVPLayer::CModeSelectLayer;

namespace {

constexpr int creviceLevel = 18;
constexpr Color3 closedGrey{100, 100, 100};
constexpr TextStyle lockStyle{.size = 22, .color = {255, 210, 155}, .outline = black};

struct Portal {
    std::string_view name;  // its parts in the layout begin with it
    std::string_view figure;
    std::string_view animation;
    float figureY = 0;
    // Left out of a table row, it stays false, and the portal answers a click with a notice.
    bool isOpen = false;
};
constexpr Portal portals[] = {
    {"Plunder", "pvp01", "animation", -60, true},
    {"PVP", "pvp02", "animation", -25},
    {"Training", "portal", "portal"},
    {"Crevice", "portal", "portal"},
};

void onTouchPlunderButton() {
    game().PlayEffect(Effect::Button);
    office().openAgain(OfficeView::FindOpponent);
}

void onTouchClosedButton() {
    game().PlayEffect(Effect::Button);
    notice("MODE_SELECT_LAYER_01");
}

// The portal's name leads to its parts: "PVP" finds "PVPButton", "PVPTitleSprite" and
// "PVPBlindSprite" in the layout.
void drawPortal(Node* root, const Portal& portal) {
    auto* button = Layouts::part<Button>(root, formatted("%sButton", portal.name));
    button->setClickHandler(portal.isOpen ? onTouchPlunderButton : onTouchClosedButton);

    Node* window = drawWindow(root, "Images/PVPLayer/time_but_background.png",
                              {.x = button->position().x, .y = button->position().y, .z = 2}, 0.25f);
    RefPtr<Skeleton> figure = getSkeleton(portal.figure);
    if (figure) {
        figure->setPosition(0, portal.figureY);
        figure->play(0, portal.animation, true);
        window->addChild(figure, 3);
    }

    if (portal.isOpen) return;
    // The figure may not have loaded and a layout may lack a title or blind sprite, so null
    // entries are skipped.
    for (Node* part :
         std::initializer_list<Node*>{button, figure, root->findBelow(formatted("%sTitleSprite", portal.name)),
                                      root->findBelow(formatted("%sBlindSprite", portal.name))})
        if (part) part->setColor(closedGrey);
}

// Only adds the lock and the level text at the button's place. The button's handler stays the one
// drawPortal gave it.
void drawCreviceLock(Node* root) {
    Vec2 place = Layouts::part<Button>(root, "CreviceButton")->position();
    drawSprite(root, "ui_object_lock.png", {.x = place.x, .y = place.y + 15, .z = 6});
    _putStr(root, place.x, place.y - 45, formatted(localizable("CObjectManager_000"), creviceLevel), lockStyle, 7);
}

class ModeSelectView : public OfficeScreen {
    void drawView() override {
        office().clearLayers();
        office().contentId = OfficeContent::Front;
        if (auto layer = CModeSelectLayer::create()) office().getBGLayer()->addChild(layer, 0, "ModeSelectLayer");
        backKey().pushUnlessOnTop(BackCode::WarOffice);
    }
};

}  // namespace

RefPtr<OfficeScreen> Office::makeModeSelectView() { return make<ModeSelectView>(); }

RefPtr<CModeSelectLayer> CModeSelectLayer::create() { return makeWith<CModeSelectLayer>(&CModeSelectLayer::init); }

bool CModeSelectLayer::init() {
    RefPtr<Node> root = Layouts::load("ModeSelectLayer");
    // Without the layout there is nothing to attach portals to, and drawView checks for a missing
    // layer.
    if (!root) return false;
    addChild(ColorLayer::create({0, 0, 0, 100}));
    addChild(root, 1);
    for (const Portal& portal : portals) drawPortal(root, portal);
    // A player at level 17 sees the lock; at 18 it is gone, though the portal's row still keeps it
    // closed.
    if (game().GetLevel() < creviceLevel) drawCreviceLock(root);
    return true;
}
