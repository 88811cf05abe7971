#pragma once

#include "Classes/common/popups/Popup.h"

class CEquipItem;
class Skeleton;

namespace EffectLayer {

/// A weapon has been made: the materials drain into the base item, whose card bursts and leaves the weapon. OK ends it
/// at any time; until then the back key is locked.
class CWeaponMakeEffectLayer : public Popup {
public:
    /// With the weapon's row of the forge's table. Make it when the reply has come: the newest item is the weapon.
    static RefPtr<CWeaponMakeEffectLayer> create(const Value& weaponInfo, CEquipItem* baseItem);
    CWeaponMakeEffectLayer();
    ~CWeaponMakeEffectLayer() override;
    bool initWithWeapon(const Value& weaponInfo, CEquipItem* baseItem);

    using Finish = Callback<void(CEquipItem* madeItem, CEquipItem* baseItem)>;
    /// Runs once, in the frame after OK.
    void setFinishCallback(Finish finish) { finishCallback_ = std::move(finish); }
    void startWeaponMakeEffect();
    void didTouchOKButton();

private:
    struct Rank;
    const Rank& rank() const;
    void fillWeaponCard(Node* card, std::string_view nameKey, std::string_view picture);
    void fillResource(Node* node, const Value& resource);
    void drawWave();
    void highlight();
    void didFinishDrainAction();
    void startWeaponCardExplosionEffect();
    void drawMadeWeapon();
    void finishWeaponMakeEffect();

    Value weaponInfo_;
    RefPtr<CEquipItem> baseItem_;
    RefPtr<CEquipItem> madeItem_;
    Finish finishCallback_;
    WeakPtr<Node> stage_;
    WeakPtr<Node> forge_;
    std::vector<WeakPtr<Node>> resourceNodes_;
    bool isFinishing_ = false;
};

}  // namespace EffectLayer
