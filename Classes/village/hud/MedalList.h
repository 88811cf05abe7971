#pragma once

#include "engine/scene/Node.h"

class CGlobalData;
class Sprite;

/// The four kinds of medals with their counts, in the place of the overlay's medal counter. It takes every touch.
class MedalList : public Node {
public:
    /// `chosen` gets the kind to count from now on: the same as before after a touch beside the list.
    static RefPtr<MedalList> create(const CGlobalData& game, int shownKind, Callback<void(int kind)> chosen);

    /// The counter looks like a row, and stands where the first one does.
    static Sprite* drawMedal(Node* panel, int kind);
    static constexpr int x = 1109;
    static constexpr float countMargin = 12;

private:
    bool initWithKind(const CGlobalData& game, int shownKind, Callback<void(int kind)> chosen);
    Callback<void(Node*)> choosing(int kind);

    Callback<void(int kind)> chosen_;
};
