#pragma once

#include "Classes/app/BackKeyTarget.h"
#include "Classes/office/detail/LayoutLayer.h"
#include "Classes/office/equipment/EquipmentOperations.h"

class CNoneInteractionLayer;

namespace DetailLayer {

class CAttributeLayer;
class CEquipLayer;
class CInfoLayer;

enum class DetailTab : int { Info = 0, Attribute = 1, Skill = 2, Story = 3, Equipment = 4 };

/// One army card on the whole screen, with what it wears and five tabs. Its action buttons only check what speaks
/// against them, and then press the war office's. It is opened through DetailOperations.h, and removes itself.
class CArmyDetailLayer : public LayoutLayer, public ArmyEquipView, public BackKeyTarget {
public:
    /// By which the back key finds it after `show`.
    static constexpr std::string_view nameOverScreens = "CArmyDetailLayer";

    static RefPtr<CArmyDetailLayer> create(CArmyData* army);
    explicit CArmyDetailLayer(CArmyData* army);
    ~CArmyDetailLayer() override;

    /// Before it is shown: no actions, no lock, and only the tabs that change nothing.
    void setCollectionUI();
    /// As the office's pop-up.
    void showLayer();
    /// Over another screen, with its actions grey.
    void show(Node* parent, int z, Callback<void()> closed);
    /// What its close button does.
    void closeLayer();

    void didTouchTap(DetailTab tab);
    /// Off while a panel has the player's attention: tabs, worn items and actions.
    void setInteractionEnable(bool enabled);

    CAttributeLayer* getAttributeLayer() const { return attributeLayer_; }
    CEquipLayer* getEquipLayer() const { return equipLayer_; }

    CArmyData* shownArmy() const override { return army_; }
    void closeItemPanel() override;
    void redrawItems() override;
    void didPressBackKey() override { closeLayer(); }

private:
    void addTabs();
    void drawCard();
    void drawSourceBadge(Node* card);
    void drawEquipStrip();
    void drawEquipSlots();
    void didHearEquipMessage(const Value& kind);
    bool onTouchBegan(Touch& touch) override;

    // CArmyDetailLayer.Buttons.cpp
    void updateState();
    void updateImprovements();
    void updateLock();
    void didTouchButton(Widget* button);
    void didTouchArmyLockButton();

    RefPtr<CArmyData> army_;
    bool isBack_ = false;
    bool isCollection_ = false;
    Callback<void()> closeCallback_;

    std::array<RefPtr<Layer>, 5> tabLayers_;
    RefPtr<CInfoLayer> infoLayer_;
    RefPtr<CAttributeLayer> attributeLayer_;
    RefPtr<CEquipLayer> equipLayer_;

    RefPtr<Node> cardHolder_;
    RefPtr<Node> equipStrip_;
    RefPtr<CNoneInteractionLayer> bottomBlocker_;
    WeakPtr<Node> nobleSkeleton_;
};

}  // namespace DetailLayer
