/*
 * The two collection screens of the office, for armies and for equipment. The shared base draws
 * the frame once in drawView() and then fills list_ through drawList(), which asks the derived
 * class for its controls and its table. Tabs and type buttons only change tab_ or filter_ and have
 * everything in list_ made again, so those two fields carry the state from one drawing to the
 * next. Taps on the table are passed on to it for the details.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/collections/CCollectionTableView.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr float boxHeight = 560, listHeight = 493, listBottom = 5;
constexpr int typeCount = 3;
constexpr TextStyle countStyle{.size = 30, .color = {232, 148, 14}, .align = Align::Right};

/// Tabs, three type buttons and a list below them, all of which is made anew with each change.
class CollectionView : public OfficeScreen {
public:
    void drawView() override {
        office().contentId = content_;
        office().clearLayers();
        addPlistCache("DetailLayer_Texture_01.plist");
        Node* layer = office().getBGLayer();
        float left = MidX - width_ / 2;
        drawDecoBox(layer, {left - 5, listBottom + boxHeight + 7}, {width_, boxHeight});
        // Must exist before drawList(), which puts the buttons and the table into it.
        list_ = drawPanel(layer, "ui_armyList_bg2.png", {}, {width_, listHeight}, {left, listBottom}, OfficeZ::Button);
        list_->setAnchor(Anchor::bottomLeft);
        drawList();
        drawPanel(layer, "ui_scroll_gradation.png", {}, {width_, 0}, {MidX, -10}, OfficeZ::Title,
                  OfficeTag::ScrollShade)
            ->setAnchor(Anchor::bottom);
        // Redrawing the view must not stack the same back code twice, hence the check of the top.
        backKey().pushUnlessOnTop(BackCode::Collections);
    }

    // Relies on table_, which is there only after drawView() has run.
    void didTap(Vec2 point) override { table_->openDetailAt(point); }

    void redrawInPlace() {
        // The offset has to be read first, since drawList() replaces the table; it is then set on
        // the new one.
        Vec2 offset = table_->tableView()->offset();
        drawList();
        table_->tableView()->setOffset(offset);
    }

protected:
    CollectionView(OfficeContent content, float width) : content_(content), width_(width) {}

    // Called with list_ just emptied, before makeTable(). Whatever is drawn must go into list_, or
    // it would pile up with each change.
    virtual void drawControls() = 0;
    virtual RefPtr<CCollectionTableView> makeTable() = 0;

    /// Tabs count from 1. Answers its words.
    Node* drawTab(int tab, std::string_view words) {
        bool isOpen = tab == tab_;
        // didChange() stays last, as it removes the very button that holds this lambda; the
        // captured tab has to be used before that.
        auto choose = [this, tab] {
            tab_ = tab;
            // The filter starts anew, so a choice made on one tab cannot linger on another that
            // has no type buttons to undo it.
            filter_ = {};
            didChange();
        };
        MenuItemSprite* button =
            SetButton(list_, isOpen ? "00_common_tap01.png" : "00_common_tap02.png", {this, choose},
                      {.name = formatted("CollectionTab%d", tab), .x = 132 + 194 * (tab - 1), .y = boxHeight});
        button->setAnchor(Anchor::bottom);
        // The open tab cannot be pressed, which would otherwise reset its filter.
        button->setEnabled(!isOpen);
        return drawSprite(button, words, {.y = isOpen ? center : 24});
    }

    MenuItemSprite* drawTypeButton(int type, std::string_view picture, int step) {
        auto toggle = [this, type] {
            filter_.toggle(type);
            didChange();
        };
        MenuItemSprite* button =
            SetButton(list_, picture, {this, toggle},
                      {.name = formatted("TypeButton%d", type + 1), .x = 55 + step * type, .y = listHeight});
        button->setAnchor(Anchor::bottom);
        return button;
    }

    int tab_ = 1;
    CollectionTypeFilter filter_;
    RefPtr<Node> list_;

private:
    void didChange() {
        game().PlayEffect(Effect::Button);
        drawList();
    }

    void drawList() {
        // Also discards the old table, so table_ is replaced below before anyone uses it again.
        list_->removeAllChildren();
        drawControls();
        table_ = makeTable();
        table_->tableView()->setTapReach(tapReach);
        list_->addChild(table_, 0, OfficeTag::ArmyTable);
    }

    OfficeContent content_;
    float width_;
    RefPtr<CCollectionTableView> table_;
};

class ArmyCollectionView : public CollectionView {
public:
    ArmyCollectionView() : CollectionView(OfficeContent::ArmyCollection, 1232) {}

private:
    void drawControls() override {
        constexpr std::string_view tabNames[] = {"asia", "Europe", "america", "nobless", "etc"};
        for (int tab = 1; tab <= std::ssize(tabNames); ++tab) {
            Node* words =
                drawTab(tab, formatted(tab == tab_ ? "01_a-1_tap_%s.png" : "01_a-1_tap_%s2.png", tabNames[tab - 1]));
            // The badge hangs on the words that drawTab() returns, and is judged for each tab,
            // open or not.
            if (game().checkArmyCollectionReward(tab))
                drawSprite(words, "ui_main_icon_new.png", {.name = "RewardBadge", .x = -10, .y = words->height()})
                    ->setFlipX(true);
        }
        // The tabs from the nobles onwards have no type buttons.
        if (tab_ >= nobleCollection) return;
        for (int type = 0; type < typeCount; ++type) {
            Node* button = drawTypeButton(type, formatted("01_a-1_type_icon_%02d.png", type + 1), 60);
            if (!filter_.shown[type]) button->setColor({95, 95, 95});
        }
    }

    RefPtr<CCollectionTableView> makeTable() override {
        std::vector<ArmySet> sets = armyCollection(tab_, filter_);
        int owned = 0;
        size_t all = 0;
        // Cards are counted, not sets, and only those that pass the filter. This has to happen
        // before the sets are moved into the table.
        for (const ArmySet& set : sets) {
            owned += set.ownedCount();
            all += set.cards.size();
        }
        _putStr(list_, 1210, listHeight + 24, formatted(localizable("kelMorOfficeLayer_137"), owned, all), countStyle);
        return CCollectionTableView::create(list_->contentSize(), std::move(sets));
    }
};

/// Its tabs are the kinds of items.
class EquipmentCollectionView : public CollectionView {
public:
    EquipmentCollectionView() : CollectionView(OfficeContent::EquipmentCollection, 1094) {}

private:
    void drawControls() override {
        for (int tab = 1; tab <= 3; ++tab)
            drawTab(tab, formatted(tab == tab_ ? "a-1_tab_text%02d.png" : "a-1_tab_textb%02d.png", tab));
        for (int type = 0; type < typeCount; ++type) {
            MenuItemSprite* button = drawTypeButton(type, "01_a-1_icon_box.png", 65);
            // Only the box picture vanishes for a hidden type. The icon is a child of the button
            // and not of that picture, so it stays to be pressed.
            if (!filter_.shown[type]) button->normalImage()->setOpacity(0);
            drawSprite(button, formatted("a-1_icon%d_%d.png", tab_, type + 1), {.z = 1});
        }
    }

    RefPtr<CCollectionTableView> makeTable() override {
        // Tabs count from 1 and the kinds of items from 0.
        return CCollectionTableView::create(list_->contentSize(), equipmentCollection(tab_ - 1, filter_));
    }
};

}  // namespace

RefPtr<OfficeScreen> Office::makeArmyCollectionView() { return make<ArmyCollectionView>(); }
RefPtr<OfficeScreen> Office::makeEquipmentCollectionView() { return make<EquipmentCollectionView>(); }

void Office::redrawArmyCollection() {
    // Does nothing while another screen is open.
    if (auto* view = office().screen<ArmyCollectionView>()) view->redrawInPlace();
}
