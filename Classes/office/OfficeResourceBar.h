#pragma once

#include "Classes/office/OfficeTables.h"
#include "engine/scene/Node.h"

class GoldGauge;
class PictureCounter;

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
    void drawActingButton();
    void updateMedals();

    WeakPtr<PictureCounter> medals_, guildCoins_, cash_;
    WeakPtr<GoldGauge> gold_;
    RefPtr<Node> actingButton_;
    int medalKind_ = -1;
};
