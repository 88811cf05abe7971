#pragma once

#include "Classes/shop/ShopFrame.h"

class CArmyData;
class CEquipItem;
class DrawButton;
class GoldGauge;
class PictureCounter;
namespace Shop {
struct Price;
struct Supply;
}  // namespace Shop

/// The market: objects for the village, draws, supplies for cash, and cash and packages for real money.
class CShopLayer : public ShopFrame {
public:
    static RefPtr<CShopLayer> create() { return make<CShopLayer>(); }
    CShopLayer();

    // ---- Pages

    enum TabIndex : int { BuildingTab, MysteryTab, DecorationTab, DrawTab, CashTab, EventTab, TabCount };
    /// Before it opens; otherwise it shows the page that was open last.
    void SetTabIndex(int tab, int cashSubTab);
    /// Likewise: it begins with this good, counted from 2.
    void SetMovePosition(int steps);
    void InitShop();
    /// Draws the tabs and the goods anew.
    void updateViewState();
    /// The goods that are shown; draws don't count.
    int getIconBoxCount() const { return tabIndex_ == DrawTab ? 0 : iconCount_; }
    void update(float seconds) override;

    // ---- Buying (CShopLayer.Buying.cpp)

    /// The good that was pressed, by its place in the row. After the purchase of an object, the id that the village is
    /// to place.
    int selectedBox = 0;
    /// Buys the selected object. It is paid for when it is built.
    void SetSelectItem();
    /// Thanks for a purchase, and takes touches again.
    enum class Delivery { AtOnce, ByMail };
    void drawBuySuccess(Delivery delivery);

    // ---- Draws (CShopLayer.Draws.cpp)

    int drawKind = 0;  // a `Shop::Draw`
    /// Makes that draw, if the player has the room and the cash.
    void BuyItemRoot();
    /// Present the newest cards or items of the game state.
    void drawGachaArmyEffect(int count);
    void drawGachaEquipEffect(int count);
    /// The presentation ends with one of these three.
    void endGachaEffect(bool again);
    void openViewArmyInfo(CArmyData* army);
    void openViewItemInfo(CEquipItem* item);
    /// Close these two details.
    void closeArmyInfo();
    void closeView();

private:
    int page() const override;
    Tab tab(int index) const override;
    int step() const override;
    int listLeft() const override;
    int listGoods(Node* list) override;
    void SetTabButton() override;
    void removeUnUseIMG() override;
    void didOpen() override;

    bool hasSubTabs() const { return tabIndex_ == DecorationTab || tabIndex_ == CashTab; }
    int& subTab() { return tabIndex_ == CashTab ? cashSubTab_ : objectSubTab_; }
    void drawBadges();
    void drawSubTabs();
    void selectSubTab(int index);
    void continueTutorial();
    void drawOpenEventPopup();

    // CShopLayer.Buying.cpp
    /// 0 for none.
    int GetSelectID() const;
    const Value& selectedRow() const;
    void BuyButtonsCB(Node* button);
    bool BuyCheck(int objectId);
    bool chooseVillager();
    /// Otherwise the player is told what he lacks, and `again` runs when he has bought it.
    bool canPay(const Shop::Price& price, Callback<void()> again);
    void closeDelayAct();
    void MoveCashShop();

    Node* askWhetherToBuy(std::string_view good, std::string_view kind);
    void BuyCashButtonCB(Node* button);
    void drawBuyItemPopup();
    void BuyCachItem(const Shop::Supply& asked);
    void buyGold(const Shop::Supply& gold);
    void buyShield(const Shop::Supply& shield);
    void buyActionPoints(const Shop::Supply& points);

    void BuyEventButtonCB(Node* button);
    void drawEventItemPopup();
    void buyForRealMoney();

    // CShopLayer.Draws.cpp
    void BuyItemButtonCB(Node* button);
    void drawBuyRootItemPopup();
    void updateDraws();
    bool hasRoomForDraw();
    bool drawForTutorial();
    void requestDraw();
    template <class Drawn>
    void present(const Drawn& owned, int count);

    int objectSubTab_ = 0;
    int cashSubTab_ = 0;
    std::vector<int> goods_;  // the ids of what the row shows
    std::vector<WeakPtr<DrawButton>> drawButtons_;
    WeakPtr<Node> subTabs_, freeDrawBadge_;
    WeakPtr<GoldGauge> gold_;
    WeakPtr<PictureCounter> cash_;
    int quotedDrawPrice_ = 0;  // in the question that is open
};
