#pragma once

#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/detail/LayoutLayer.h"

#include <array>

namespace DetailLayer {

/// The tab with a card's six attributes, each of which the player can pay to have rolled anew.
class CAttributeLayer : public LayoutLayer {
public:
    CAttributeLayer();
    ~CAttributeLayer() override;
    void resetState(CArmyData* army);

    /// Asks whether to roll a slot, from 0, or tells from which grade on it is open.
    void didTouchAttributeButton(int slot);
    /// Rolls for nothing. Here slots count from 1.
    void didRandomAttribute(int slotNumber);

private:
    void updateTextState();
    void updateButtonState();
    void didTouchListButton();

    void payForRoll(int slot);
    enum class Roll { Paid, Free };
    void askForRoll(int slot, Roll roll);
    void showRolled(int slot, int attribute);
    void setSlotsTouchable(bool touchable);

    RefPtr<CArmyData> army_;
    /// The attribute that each slot shows, or 0. The guide shows one that the card hasn't got.
    std::array<int, attributeSlots> slotOptions_{};
    std::array<RefPtr<Button>, attributeSlots> slotButtons_;
};

}  // namespace DetailLayer
