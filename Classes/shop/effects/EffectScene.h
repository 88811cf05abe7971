#pragma once

#include "engine/scene/Layer.h"

class CArmyData;
class CEquipItem;

/// Presents what the player has drawn, improved or made. It is pushed over the village in a scene of its own, or added
/// to the war office as a layer. Each of the office's effects ends with its call of `Office`.
class EffectScene : public Layer {
public:
    /// The layer is its child with tag 0.
    static RefPtr<Scene> createScene();
    static RefPtr<EffectScene> create();

    // ---- What it shows, queued before an effect starts

    enum class Origin { Other, Compound };
    void setArmyData(CArmyData* army, Origin origin = Origin::Other);
    void setEquipData(CEquipItem* item);
    /// Runs after a draw's presentation, in place of the shop.
    Callback<void()> endCallback;

    // ---- Effects

    void drawGachaArmyEffect(int count);
    void drawArmyLevelUpEffect();
    void drawItemUpgradeEffect(bool success, CEquipItem* item, CEquipItem* material);
    void drawArmyCompound();
    void drawMakeNoblesEffect(CArmyData* noble);
};
