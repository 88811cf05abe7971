#pragma once

#include "Classes/office/OfficeTables.h"
#include "engine/scene/Node.h"

class Sprite;

/// Along the top of the war office: medals, points or guild coins, gold and cash. It looks at the game state in every
/// frame, and draws only what has changed.
class OfficeResourceBar : public Node {
public:
    /// With the kind of points that the office's present view uses up.
    static RefPtr<OfficeResourceBar> create();
    bool init();

    void setResButton(Office::Bar look);
    void update(float seconds) override;

private:
    struct Counter {
        RefPtr<Node> gauge;
        int64_t shown = -1;

        /// Answers whether it has changed.
        bool show(int64_t amount, int fromRight);
    };

    void drawActingButton();
    void drawGoldGauge();
    void updateGold();
    void updateMaxGold(int maxGold);
    void updateFullMessage(bool isFull);
    void updateMedals();

    Counter medals_, guildCoins_, gold_, cash_;
    RefPtr<Node> actingButton_;
    RefPtr<Sprite> goldBar_;
    WeakPtr<Node> fullMessage_;
    int medalKind_ = -1;
    int maxGold_ = -1;
};
