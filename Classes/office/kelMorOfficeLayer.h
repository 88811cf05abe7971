#pragma once

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/ClippingLayer.h"
#include "Classes/office/OfficeIds.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/PopupFrame.h"

class BackManager;
class CGlobalData;
class OfficeResourceBar;
class OfficeTouches;
struct ArmyListState;
struct ItemListState;
enum class Lack : int;

/// The war office: one layer over the village that shows one view at a time, and is empty while it is closed.
///
/// It is only the frame. Each view is an `OfficeScreen`; OfficeTables.h leads from view ids and button tags to them.
class kelMorOfficeLayer : public Layer {
public:
    static RefPtr<kelMorOfficeLayer> create();
    kelMorOfficeLayer();
    ~kelMorOfficeLayer() override;

    // ---- Opening and closing

    /// The view is drawn a moment later. An office that is open already begins anew.
    void initBG(OfficeView view);
    /// The same within an open office, whose background and buttons stay.
    void openAgain(OfficeView view);
    /// Set before it opens; runs once when it has.
    Callback<void()> onOpenedCallback;
    bool isOpen() const { return openState_ == State::Opening || openState_ == State::Open; }

    enum class GuildArmy { Leaves, Stays };
    void closeAction(GuildArmy mercenary = GuildArmy::Leaves);
    /// Empties it at once: the end of the closing.
    void ReleaseBG();
    /// The village starts the battle when the office has been released.
    bool battlePending = false;

    // ---- Views

    OfficeView viewId = OfficeView::None;
    OfficeContent contentId = OfficeContent::Front;
    /// Draws `viewId` anew.
    void drawBG();
    void showView(OfficeView view);
    void showView(OfficeView view, OfficeContent content);
    /// The same on a new background with a new bar. Everything else goes, the back and close buttons too.
    void initOfficeBG(OfficeView view, OfficeContent content);
    /// The present view, if it is of this class.
    template <class Screen = OfficeScreen>
    Screen* screen() const {
        return dynamic_cast<Screen*>(screen_.get());
    }

    /// What views draw on, and above it their lists. Both are new with each opening.
    Node* getBGLayer() const { return bgLayer_; }
    ClippingLayer* getListLayer() const { return listLayer_; }
    /// Empties both, and puts them back: in place, shown and unclipped.
    void clearLayers();
    /// Shows both.
    void showLayers();
    Node* background() const { return background_; }
    void drawBackground(std::string_view picture);
    /// Without a picture, the view's own.
    void drawTitle(std::string_view picture = {});

    /// The busy indicator for a step of the office's own. It ends with the view at the latest.
    void showBusy(std::string_view text = {});
    void hideBusy();

    // ---- What views share

    int heroId = 0;  // the hero that it shows
    ArmyListState& armies() const { return *armies_; }
    ItemListState& items() const { return *items_; }
    AttackManagerTab attackManagerTab = AttackManagerTab::None;
    /// The defence shows its hero's settings, not the list to choose him from.
    bool defenseHeroPicked = false;

    /// False, with the offer to get more, when the player has less gold or cash than that. The office closes when he
    /// goes for it, and `again` runs when he has bought the gold.
    bool canPay(Lack lack, int64_t price, Callback<void()> again = {});
    /// The same for crests, which can't be bought.
    bool hasCrests(int id, int count);

    // ---- Buttons (kelMorOfficeLayer.Buttons.cpp)

    /// Acts on any of its buttons, by its tag. A menu item is disabled; what keeps it on the screen enables it again.
    void ButtonCB(Node* button);
    void press(OfficeButton button);
    void pressBack();
    void pressClose();
    /// One that calls `ButtonCB`.
    MenuItemSprite* drawButton(Node* parent, const ButtonPicture& picture, OfficeButton button, ButtonPlace place);
    /// A "BackButton" where all views have it, with a tag of its own.
    MenuItemSprite* drawBackButton(Node* parent, OfficeButton button);

    /// The frame's own. They are never none, but not on the screen in every view.
    RefPtr<MenuItem> backButton;
    RefPtr<MenuItem> closeButton;
    void drawBackButton();
    void drawCloseButton();

    // ---- Touches

    /// Also those of the army and item tables. A closed office takes none.
    void setTouch(bool enabled);

    // ---- The pop-up (kelMorOfficeLayer.Popup.cpp)

    /// In place of the one that is open. Touches and buttons are off until it closes. Answers the frame.
    Node* getPopupBG(PopupStyle style, Size size, MenuItem::Function close = {}, int closeTag = 0);
    void closeViewPopup();
    /// The dark layer; none while no pop-up is open.
    Node* popup() const { return childByTag(OfficeTag::Popup); }
    void drawPopUpBackRotationLight();

    // ---- The resource bar, which follows the game state by itself

    /// A new one, with the points of the present view.
    void initResButton();
    void stopSchedule();

private:
    enum class State { Closed, Opening, Open, Closing };

    void makeLayers();
    void drawFrame();
    void beginOpening();
    void finishOpening();
    void endScreen();
    void onExit() override;
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;

    State openState_ = State::Closed;
    bool isBusy_ = false;
    RefPtr<Layer> bgLayer_;
    RefPtr<ClippingLayer> listLayer_;
    RefPtr<Node> background_;
    WeakPtr<Node> title_;
    WeakPtr<OfficeResourceBar> bar_;
    RefPtr<OfficeScreen> screen_;
    std::unique_ptr<OfficeTouches> touches_;
    std::unique_ptr<ArmyListState> armies_;
    std::unique_ptr<ItemListState> items_;
};

/// The operations of the office's views stand in here, by subject.
namespace Office {

/// The village's. There is one as long as there is a village.
kelMorOfficeLayer& office();

}  // namespace Office
