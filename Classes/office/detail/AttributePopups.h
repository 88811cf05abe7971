#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class CArmyData;
enum class BackCode : int;

// The pop-ups of the attribute tab. Slots count from 0.

namespace DetailLayer {

/// The step of the guide in which nothing is sent and nothing is paid.
inline constexpr int attributeGuide = 524;

/// Each of them has a button that only closes it, as the back key does.
class AttributePopup : public Utility::CPopupLayer {
public:
    void didTouchCancelButton() override;

protected:
    bool initWithLayout(std::string_view layout, BackCode code, std::string_view closeButton);
    RefPtr<Node> createRootNode() const override;

private:
    std::string_view layout_;
};

/// Asks whether the player pays for a roll.
class CAttributeUseLayer : public AttributePopup {
public:
    static RefPtr<CAttributeUseLayer> create(const CArmyData* army, int slot, Callback<void()> confirmed);
    bool initWithSlot(const CArmyData* army, int slot);

private:
    void didTouchOKButton();

    Callback<void()> confirmed_;
};

/// Tells from which grade on a slot is open.
class CAttributeAlertLayer : public AttributePopup {
public:
    static RefPtr<CAttributeAlertLayer> create(int slot);
    bool initWithSlot(int slot);
};

/// Every attribute that a roll can give.
class CAttributeListLayer : public AttributePopup {
public:
    static RefPtr<CAttributeListLayer> create();
    bool initWithAttributes();
};

}  // namespace DetailLayer
