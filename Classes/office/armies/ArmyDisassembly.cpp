/*
 * Breaks army cards down into resources. The panel redraws the yield of the selected cards;
 * confirming it passes the check for high-grade cards and the question about equipment before the
 * server is asked. A success uses the cards up, plays the cracking effect towards the yield's
 * slots, then opens a new panel and shows what was gained, while a failure only opens the new
 * panel. The request keeps its own copy of the selection, since the shared one may change before
 * the answer.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/draw/Shapes.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace Office {

namespace {

constexpr Size slotSize{135, 171};

void checkArmyMultiBackMaterial(Node* sender) {
    if (checkHighGradeMaterial(Material::ArmyMultiSale)) return showHighGradeMaterialAlert("CGlobalData_041", sender);
    setArmyMultiBack();
}

class DisassemblyPanel : public ArmyPanel {
public:
    // Null when no army panel or another kind is open, which tells a late answer that the player
    // has moved on.
    static DisassemblyPanel* current() { return dynamic_cast<DisassemblyPanel*>(ArmyPanel::current()); }

    // Called before the request, so that the places measured for the effect are those of the
    // unscrolled strip.
    void scrollToStart() { strip_->setOffset({}); }

    /// Where each kind of the yield is seen on the screen.
    std::map<int, Vec2> multiBackSlotPositions() const {
        std::map<int, Vec2> places;
        // Blank places are plain sprites and fail the cast, so only real kinds get into the map.
        for (Node* child : strip_->container()->children())
            if (auto* slot = dynamic_cast<ResourceItemSlotSprite*>(child))
                places[slot->resourceId()] = slot->toWorld(slot->contentSize().middle());
        return places;
    }

private:
    void drawFixedParts() override {
        strip_ = ScrollView::create({831, 180}, ScrollDirection::Horizontal);
        // Wide enough for ten slots 139 apart: the tenth has its middle at 81.5 + 9 * 139 =
        // 1332.5.
        strip_->setInnerSize({1403, 180});
        strip_->setPosition(30, 0);
        addChild(strip_, 0, "scrollView");
    }

    void drawState(Node* parent) override {
        auto yield = yieldOf(armies().selectedArmies);
        // Higher ids come first, whatever order the cards were picked in.
        std::ranges::sort(yield, std::greater(), &CResourceItem::resourceId);
        strip_->removeAllChildren();
        // The number of places is fixed. A yield of three kinds fills the first three and leaves
        // blanks in the others; a slot that can't be created leaves its place bare.
        for (int i = 0; i < mostMaterials; ++i) {
            Place place{.x = 81.5f + 139 * static_cast<float>(i), .y = 91};
            if (i >= std::ssize(yield))
                drawSprite(strip_, "08_item_blank_bg.png", place);
            else if (auto slot =
                         ResourceItemSlotSprite::createWithResourceID(yield[i]->resourceId, yield[i]->resourceCount))
                drawSprite(strip_, slot, place);
        }

        MenuItemSprite* button =
            SetButton(parent, {"ui_buy_btn02.png", "popup-txt-yes.png"}, checkArmyMultiBackMaterial,
                      {.name = "DisassembleButton", .x = width() - 170, .y = 91, .z = OfficeZ::Button});
        // The button can be pressed only when the selected cards yield something.
        if (!yield.empty()) return;
        disable(button);
    }

    RefPtr<ScrollView> strip_;
};

/// Only the list and the title stay bright.
void dimManager() {
    constexpr int shadeTag = 416;
    constexpr float barY = 650;
    constexpr Color4 shade{0, 0, 0, 170};
    // The panel is opened anew after each answer it is still there for, and a second shade would
    // darken the manager further.
    if (office().getBGLayer()->childByTag(shadeTag)) return;
    office().getBGLayer()->addChild(ColorLayer::create(shade, {Width, barY}), -1, shadeTag);
    dimResourceBar();
}

void beginAnew() {
    openViewArmyMultiBack();
    ButtonArmySort();
}

void showYield(const Armies& cards) {
    beginAnew();
    RefPtr<GetCrestPopupLayer> popup =
        GetCrestPopupLayer::createWithResourceItems(yieldOf(cards), GetCrestPopupLayer::Title::RandomReward);
    // Without a pop-up the new panel simply stays open.
    if (!popup) return;
    popup->show(&office(), OfficeZ::Popup, BackCode::RewardConfirmation);
}

// Touches and buttons are off while the effect runs, and showYield opens a fresh panel when it is
// over. Each picture carries the id of its card's yield, the same kind of id that the slot
// positions are listed by.
void crack(const Armies& cards, DisassemblyPanel& panel) {
    office().setTouch(false);
    _enableButtons(&office(), false);
    std::vector<EffectScene::Cracked> pictures;
    for (const CArmyData* card : cards) {
        Sprite* slot = drawSprite(nullptr, "ui_army_slot_bg.png");
        drawArmySlotIcon(slot, card);
        pictures.push_back({slot, yieldIdOf(*card)});
    }
    auto effect = EffectScene::create();
    office().popup()->addChild(effect);
    // The cards are captured by value, because the yield is worked out from them again after this
    // function has returned.
    effect->showCrackEffect(slotSize, pictures, panel.multiBackSlotPositions(),
                            {office().screen(), [cards] { showYield(cards); }}, EffectScene::CrackKind::Armies);
}

/// The server client adds the crests.
void requestDisassembly() {
    DisassemblyPanel* panel = DisassemblyPanel::current();
    if (!panel || armies().selectedArmies.empty()) return;
    panel->scrollToStart();
    // On success the cards are used up even if the panel is gone. The effect, or the new start
    // after an error, happens only if a disassembly panel is open then.
    CWebClient::ask(&game(), [cards = armies().selectedArmies](int result) {
        if (result == 0) useUp(cards);
        if (DisassemblyPanel* open = DisassemblyPanel::current()) result == 0 ? crack(cards, *open) : beginAnew();
    })->Disassemble(Disassembly::Armies, keysOf(armies().selectedArmies));
}

}  // namespace

void openViewArmyMultiBack() {
    make<DisassemblyPanel>()->open({ArmySelectMode::Disassembly, BackCode::ArmyReturn, "ui_title_armyBack.png",
                                    "kelMorOfficeLayer_123", 239, OfficeButton::CloseWorkshopPanel});
    dimManager();
    // The way back from the effect also leads through here, so the back key is freed at this
    // point.
    backKey().locked = false;
}

void setArmyMultiBack() {
    game().PlayEffect(Effect::Button);
    askAboutEquipment(armies().selectedArmies, requestDisassembly, beginAnew);
}

}  // namespace Office
