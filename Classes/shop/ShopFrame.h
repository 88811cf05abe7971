#pragma once

#include "Classes/common/drawing/ClippingLayer.h"
#include "Classes/common/popups/SPopupLayer.h"

#include <map>
#include <vector>

class AlertPopupLayer;
class CGlobalData;
class MenuItemSprite;
enum class BackCode : int;
enum class VillageStatus : int;

/// What the market and the medal shop have in common: they slide in over the village, and show tabs above a row of
/// goods that the player flings sideways. The village keeps both from one opening to the next, and each page is found
/// where it was left.
class ShopFrame : public ClippingLayer {
public:
    ~ShopFrame() override;

    bool isOpen = false;
    /// Slides out, and gives the screen back to the village.
    void closeAction();
    int GetTabIndex() const { return tabIndex_; }
    /// Lists the goods of the present page anew.
    void drawStore();

    /// The back button returns to the war office if the player came from there; the close button never does.
    void ButtonCallback(Node* button);
    WeakPtr<Node> backButton;
    WeakPtr<Node> closeButton;

    /// Closes the shop's pop-up, whichever it is.
    void BuyPopupNO();
    /// A message with one button.
    void drawPopupMsg(std::string_view text);
    /// Its list and all its buttons.
    void setActive(bool active);

    void cleanup() override;

protected:
    struct Tab {
        const char* label;  // none for a page that only the village opens
        const char* heading;
    };
    static constexpr int headingZ = 5002, buttonZ = 5003;

    // ---- What makes the two differ

    /// The store table that the present tab shows.
    virtual int page() const = 0;
    virtual Tab tab(int index) const = 0;
    /// Draws the goods of the page, and answers how many there are.
    virtual int listGoods(Node* list) = 0;
    /// From one good to the next.
    virtual int step() const = 0;
    /// Where the list begins to be seen.
    virtual int listLeft() const { return 24; }
    virtual void SetTabButton();
    virtual void removeUnUseIMG() {}
    virtual void didOpen() {}

    // ---- For them

    /// By these the back key knows the open shop and its pop-ups.
    ShopFrame(VillageStatus level, BackCode popupCode);
    void open(std::string_view title, int tabCount);
    /// At once, and without a word to the village.
    void ReleaseShop();
    /// Call it with the page that is left still set, and `showPage` with the new one.
    void leavePage();
    void showPage();
    void rememberPosition(int x) { positions_[page()] = x; }
    MenuItemSprite* tabButton(int index) const { return tabButtons_[index]; }
    Node* panel() const { return panel_; }

    /// In place of the one that is open. The shop rests until `BuyPopupNO`. The title stands on the frame.
    AlertPopupLayer* showPopup(std::string_view heading, CloseButton close = CloseButton::No,
                               std::string_view title = "");
    void drawOKButton(Node* box);
    /// The same with a question, "YesButton" and "CancelButton".
    void askToBuy(std::string_view heading, std::string_view question, Callback<void()> yes);
    void closeBuyPopup();
    bool hasPopup() const;

    CGlobalData& game_;
    int tabIndex_ = 0;
    int iconCount_ = 0;

private:
    void InitStoreButton(int tabCount);
    void drawStoreBG(std::string_view title);
    void finishOpening();
    void selectTab(int index);
    void drawLoading();
    void endLoading();
    void TabAction();

    // ShopFrame.Scrolling.cpp
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;
    void onTouchCancelled(Touch& touch) override { onTouchEnded(touch); }
    /// Of several fingers on the list, only the one that came last.
    bool follows(const Touch& touch) const;
    void RevisionViewLayer();
    void glideTo(int x, float seconds);
    /// Its place when the last goods are seen.
    int endOfList() const;

    const VillageStatus level_;
    const BackCode popupCode_;
    WeakPtr<ClippingLayer> contentLayer_;
    WeakPtr<Node> panel_, heading_;
    WeakPtr<AlertPopupLayer> popup_;
    std::vector<WeakPtr<MenuItemSprite>> tabButtons_;
    std::map<int, int> positions_;  // where each page rests
    bool isLoading_ = false;
    bool isClosing_ = false;

    int finger_ = 0;
    Vec2 lastTouch_;
    bool touchMoved_ = false;  // since the list was at rest
    std::vector<int> scrollSteps_;
};
