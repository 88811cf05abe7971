#pragma once

#include "Classes/common/drawing/ClippingLayer.h"
#include "engine/ui/Menu.h"

class CGlobalData;

/// The attack team beside the hero's face, five slots at a time. It can slide away behind him.
class ArmyFrame : public ClippingLayer {
public:
    /// The buttons do nothing by themselves: `pressed` gets them, and tells them apart by these tags.
    static RefPtr<ArmyFrame> create(CGlobalData* game, MenuItem::Function pressed);
    static constexpr int slotTag = 517, arrowTag = 518, switchTag = 521;

    void drawSlots();
    /// The same, with each slot turning over.
    void flipSlots();
    /// To the nobles' slots and back, once one of them is open.
    void turnPage();
    /// Slots count from 0.
    void doSlotOpenAction(int slot);

    /// Slides in or out.
    void doActFrame();
    bool isOpen() const { return isOpen_; }

private:
    bool initWithGame(CGlobalData* game, MenuItem::Function pressed);
    void inspectNoblesSlot();
    void drawSlot(int column);
    void flipCardAction();

    WeakPtr<CGlobalData> game_;
    MenuItem::Function pressed_;
    WeakPtr<Node> frame_, slots_, arrow_;
    WeakPtr<MenuItemSprite> switch_;
    bool isOpen_ = true;
    bool hasNoblePage_ = false;
    int firstSlot_ = 0;  // of the page that is shown
};
