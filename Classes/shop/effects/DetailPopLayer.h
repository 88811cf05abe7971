#pragma once

#include "Classes/common/popups/Popup.h"

class CArmyData;

/// All about an army card, in a frame over a darkened screen.
class DetailPopLayer : public Popup {
public:
    static RefPtr<DetailPopLayer> createWithArmy(CArmyData* army);

private:
    bool initWithArmy(CArmyData* army);
};
