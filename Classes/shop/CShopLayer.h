#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

class CArmyData;
class CEquipItem;

/// The shop. The village keeps it from one opening to the next.
class CShopLayer : public ClippingLayer {
public:
    static RefPtr<CShopLayer> create() { return make<CShopLayer>(); }

    void SetTabIndex(int tab, int cashSubTab);
    /// Scrolls the tab's list by so many goods.
    void SetMovePosition(int steps);
    void InitShop(bool keepTab);
    /// Draws the open tab anew.
    void updateViewState();
    bool isOpen = false;
    /// The goods of the open tab.
    void drawStore();
    int getIconBoxCount() const;
    /// Thanks for a purchase for real money, and takes touches again.
    void drawBuySuccess(bool isPackage);
    /// After the purchase of a building: the object that the village is to place.
    int selectedBox = 0;

    /// A message with one button. The code is what that button does.
    void drawPopupMsg(int code, std::string_view text);
    /// Present the newest cards or items of the game state.
    void drawGachaArmyEffect(int result, int count);
    void drawGachaEquipEffect(int result, int count);
    /// One of these follows when the presentation has ended.
    void endGachaEffect(bool again);
    void openViewArmyInfo(CArmyData* army, bool collection);
    void openViewItemInfo(CEquipItem* item);

    void ButtonCallback(Node* button);
    WeakPtr<Node> closeButton;
    void BuyPopupNO();
    void closeArmyInfo();
    void closeView();
};
