#pragma once

#include "Classes/common/drawing/CMyTableView.h"

class CArmyData;

/// The office's `ownedArmies` in rows of cards. Places beyond them are empty boxes.
class CArmyTableView : public CMyTableView {
public:
    static RefPtr<CArmyTableView> create() { return make<CArmyTableView>(); }

    /// Smaller cards, and no plus sign behind the last.
    void setAttackManagerView(bool isSmall) { attackManagerView_ = isSmall; }
    /// Draws the rows anew, and stays where it is.
    void refresh();
    /// Only the row of this card.
    void refresh(const CArmyData* card);

    RefPtr<TableCell> cellAt(TableView* table, int row) override;

protected:
    virtual void drawItem(Node* cell, const CArmyData* card, int index, Vec2 place);
    float itemScale() const { return attackManagerView_ ? 0.8f : 1; }

private:
    bool attackManagerView_ = false;
};

/// Mercenaries of the guild, each with the name of its owner.
class CGuildArmyTableView : public CArmyTableView {
public:
    static RefPtr<CGuildArmyTableView> create() { return make<CGuildArmyTableView>(); }

protected:
    void drawItem(Node* cell, const CArmyData* card, int index, Vec2 place) override;
};

namespace Office {

/// The ticked frame around something that is picked.
void drawSelectBox(Node* picked);
/// Fades the lower end of a list out, in place of the shade that is there.
Node* drawScrollShade(Vec2 place, float width);

}  // namespace Office
