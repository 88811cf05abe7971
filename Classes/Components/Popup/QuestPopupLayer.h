#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

/// The list of quests with their rewards.
class QuestPopupLayer : public AlertPopupLayer {
public:
    static RefPtr<QuestPopupLayer> create();
};
