#pragma once

#include "Classes/common/popups/SPopupLayer.h"

/// The book of the lord's quests, chapter by chapter.
class LordQuestPopupLayer : public SPopupLayer {
public:
    static RefPtr<LordQuestPopupLayer> create();
};
