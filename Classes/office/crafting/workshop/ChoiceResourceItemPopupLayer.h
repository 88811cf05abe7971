#pragma once

#include "Classes/common/popups/SPopupLayer.h"

/// Asks in which of several ways a resource item is to be composed or exchanged: a card for each recipe.
class ChoiceResourceItemPopupLayer : public SPopupLayer {
public:
    enum class Mode { Compose = 1, Exchange = 2 };

    static RefPtr<ChoiceResourceItemPopupLayer> create(const Value& recipes, Mode mode);
    bool initWithData(const Value& recipes, Mode mode);

    /// It closes with the choice.
    Callback<void(int recipe)> selectCallback;

private:
    void drawCard(const Value& recipe, int index, int x);
};
