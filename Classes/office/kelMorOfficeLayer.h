#pragma once

#include "engine/scene/Layer.h"

class ScrollView;

/// Views of the war office.
enum class OfficeView : int {
    None = -1,
    Hunting = 10,
    GuildWar = 19,
    TimeCrevice = 36,
};

/// The war office: heroes, armies, equipment, stages and battles.
class kelMorOfficeLayer : public Layer {
public:
    OfficeView viewId = OfficeView::None;
    int heroId = 0;  // the hero that it shows
    WeakPtr<Node> closeButton;

    /// Acts on any of its buttons, by their tags.
    void ButtonCB(Node* button);
    void stopSchedule();

    /// The army collection's list, and whose armies it shows.
    WeakPtr<ScrollView> collectionTable;
    int collectionCivil = 0;
    void drawCollection_armyList(Node* container, int civil);
};
