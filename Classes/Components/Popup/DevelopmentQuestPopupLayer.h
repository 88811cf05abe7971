#pragma once

#include "Classes/Components/Popup/QuestPopupLayer.h"

/// The rewards of the level-up packages.
class DevelopmentQuestPopupLayer : public QuestPopupLayer {
public:
    static RefPtr<DevelopmentQuestPopupLayer> create();
    void onPurchaseFinished(bool succeeded);
};
