#pragma once

#include "engine/scene/Layer.h"

class CArmyData;
class CMercTableView;

/// The screen over the attack-ready view in which the player takes up to three mercenaries along. It only checks his
/// crests: the attack takes them.
class MercenaryHire : public Layer {
public:
    /// Opens it.
    static void drawAttackMercEmployment();
    MercenaryHire();
    ~MercenaryHire() override;

    /// Hires the one at this place of the list, or lets him go again.
    void setMercEmploy(int index);

private:
    friend class CMercTableView;

    void drawCrests();
    void drawList();
    void drawButtons();
    void drawMercSlot();
    void toggle(CArmyData* unit);
    static void openViewMercInfo(const CArmyData& unit);

    std::vector<RefPtr<CArmyData>> units_;
    RefPtr<Node> slotBox_;
    WeakPtr<CMercTableView> list_;
};
