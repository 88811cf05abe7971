#pragma once

#include "Classes/shop/effects/EffectShow.h"
#include "Classes/shop/effects/ShowParts.h"

/// An item and its material slide into each other; then a word tells whether the enchantment has held.
class UpgradeShow : public EffectShow {
public:
    UpgradeShow();
    ~UpgradeShow() override;

    void play(bool success, CEquipItem* item, const CEquipItem* material);
    /// Only at the result.
    void doBackKey() override;

private:
    void drawCarrier(Side side, const CEquipItem* item);
    void drawBurst();
    void showItemUpgradeResult();
    void drawFailure();
    void drawSuccess();
    void endItemUpgradeEffect();

    RefPtr<CEquipItem> item_;
    bool success_ = false;
    bool upgradeResultShown_ = false;
};
