#pragma once

#include "Classes/Components/Guild/GuildPopup.h"
#include "Classes/Components/Guild/mercenaries/Lending.h"

#include <unordered_map>

class ScrollView;

namespace GuildLayer {

/// Lets the player pick the card that he lends. Scripts press a card by its key: "Card312".
class CMercListPopupLayer : public GuildPopup {
public:
    /// On the war office.
    static CMercListPopupLayer* show(Callback<void(CArmyData*)> registerCallback);
    CMercListPopupLayer();
    ~CMercListPopupLayer() override;
    bool initWithArmies();

private:
    void drawCells();
    Vec2 placeOfCell(int index) const;
    void updateScrollViewState();
    void didReceiveSortCallback(int filter, int sort);
    void didTouchSlotButton(CArmyData* army);

    Callback<void(CArmyData*)> registerCallback_;
    LendingOrder order_;
    std::vector<RefPtr<CArmyData>> armies_;
    std::unordered_map<const CArmyData*, RefPtr<Node>> buttons_;
    RefPtr<ScrollView> list_;
};

}  // namespace GuildLayer
