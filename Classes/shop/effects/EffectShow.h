#pragma once

#include "Classes/common/drawing/BorrowedSheets.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/draw/Shapes.h"

/// One effect of an `EffectScene`, and the stage that it plays on.
class EffectShow : public ColorLayer {
public:
    EffectShow();
    ~EffectShow() override;

    virtual void doBackKey() {}
    /// The card or item whose face lies at a point of the screen, or none.
    Record* openCardAt(Vec2 point) const;
    void cleanup() override;

protected:
    /// Its parent, with the terms that the caller has set.
    EffectScene& scene() const;
    int queued() const;
    /// None beyond the queue, or when something of another kind stands there.
    Record* recordAt(int index) const;
    CArmyData* armyAt(int index) const;
    CEquipItem* itemAt(int index) const;

    /// From now on a touch on it shows the details of what is queued there.
    void addOpenCard(Node* face, int index);
    /// Empties the stage, and ends whatever was going on.
    void clear();
    /// Unloads the pictures and takes the effect off the screen. What is queued stays until the frame ends.
    void leave();

    BorrowedSheets sheets_;

private:
    struct OpenCard {
        WeakPtr<Node> face;
        int index;
    };
    std::vector<OpenCard> openCards_;
};
