#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class CArmyData;

// The pop-ups of the attribute tab. Slots count from 0.

namespace DetailLayer {

/// The step of the guide in which nothing is sent and nothing is paid.
inline constexpr int attributeGuide = 524;

/// Asks whether the player pays for a roll.
class CAttributeUseLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CAttributeUseLayer> create(const CArmyData* army, int slot, Callback<void()> confirmed);
    bool initWithSlot(const CArmyData* army, int slot);

private:
    void didTouchOKButton();

    Callback<void()> confirmed_;
};

/// Tells from which grade on a slot is open.
class CAttributeAlertLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CAttributeAlertLayer> create(int slot);
    bool initWithSlot(int slot);
};

/// Every attribute that a roll can give.
class CAttributeListLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CAttributeListLayer> create();
    bool initWithAttributes();
};

}  // namespace DetailLayer
