/*
 * Shows the workshop's hub: six buttons on the left and the player's crests and essences on the
 * right. Four buttons lead to other office views, while composing and exchanging open a
 * RecipePanel over the darkened hub through openPanel(). While such a panel is open, didTap()
 * passes the tapped item to it as the target. The table belongs to the view, and the panel belongs
 * to the list layer, so the view knows it by a weak pointer that ends with it.
 */
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/workshop/ResourceItemComposeNode.h"
#include "Classes/office/crafting/workshop/ResourceItemExchangeNode.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

// Each button's tag is the first one plus its index in `ways`.
constexpr int tableTag = 413, firstButtonTag = 418;
constexpr TextStyle hintStyle{.size = 18, .color = {249, 197, 116}, .outline = {44, 26, 5}, .kerning = 3};

// ---- The six ways

void openArmyDisassembly() {
    office().showView(OfficeView::ArmyManager, OfficeContent::Manager);
    openViewArmyMultiBack();
}

void openWeaponMaking() {
    // Registers the way back to the workshop before the view changes to the heroes.
    backKey().pushSubSeq(BackCode::ResourceItemManager);
    office().items().itemSelectState = ItemSelectState::None;
    office().items().backToItemManager = true;
    office().showView(OfficeView::HeroManager, OfficeContent::Front);
    drawWeaponListLayer(game().getHeroDataWithHeroId(office().heroId));
}

void openItemDisassembly() {
    office().showView(OfficeView::HeroManager, OfficeContent::Manager);
    openViewItemMultiDisassemble();
}

struct Way {
    std::string_view name, hintKey;
    void (*open)();
};
// The order matters: the index gives a button its tag, its place and the number of its pictures,
// which counts from 1.
constexpr Way ways[] = {
    {"ProductionButton", "kelMorOfficeLayer_117", [] { office().showView(OfficeView::ResourceItemProduction); }},
    {"ArmyDisassemblyButton", "kelMorOfficeLayer_118", openArmyDisassembly},
    {"WeaponMakingButton", "kelMorOfficeLayer_119", openWeaponMaking},
    {"ItemDisassemblyButton", "kelMorOfficeLayer_120", openItemDisassembly},
    {"ExchangeViewButton", "kelMorOfficeLayer_220", openViewResourceItemExchange},
    {"ComposeViewButton", "kelMorOfficeLayer_122", openViewResourceItemCompose},
};

void ButtonResourceItemManger(Node* sender) {
    // Disabled before the view changes, so that a second tap can't open it twice.
    _enableButtons(sender, false);
    game().PlayEffect(Effect::Button);
    ways[sender->tag() - firstButtonTag].open();
}

/// Darker while it is held.
class DimButton : public MenuItemSprite {
    void selected() override {
        MenuItemSprite::selected();
        setColor({130, 130, 130});
    }
    void unselected() override {
        MenuItemSprite::unselected();
        setColor({});
    }
};

// Two columns and three rows, filled from the left: index 0 lies at 184, 511, index 3 at 475, 313
// and index 5 at 475, 115.
void drawWay(int index) {
    auto button = make<DimButton>();
    button->initWithFaces(drawSprite(nullptr, "ui_resourceItem_hub_btn_bg.png"), nullptr, nullptr,
                          ButtonResourceItemManger);
    addButton(office().getBGLayer(), button,
              {.name = ways[index].name,
               .x = index % 2 ? 475 : 184,
               .y = 511 - 198 * (index / 2),
               .tag = firstButtonTag + index});
    drawSprite(button, formatted("ui_resourceItem_hub_btn0%d_icon.png", index + 1),
               {.x = 12, .y = 98, .anchor = Anchor::bottomLeft});
    drawSprite(button, formatted("ui_resourceItem_hub_btn0%d.png", index + 1), {.x = 173, .y = 139});
    _putStrRect(button, center, 56, localizable(ways[index].hintKey), hintStyle, {235, 80});
}

// ---- The view

struct PanelLook {
    OfficeView view;
    OfficeContent content;
    BackCode code;
    std::string_view title;
};

/// The ways of using crests and essences, beside those that the player has. Composing and exchanging lie over it.
class WorkshopView : public OfficeScreen {
public:
    void drawView() override {
        game().ga_send_view("CREST_OFFICE");
        office().clearLayers();
        // Gains are counted only for items that have a record.
        for (int id : workshopItemIds()) game().SetResource(id, game().GetResource(id));
        for (int index = 0; index < std::ssize(ways); ++index) drawWay(index);

        constexpr Size frameSize{625, 605};
        Node* frame = drawDecoBox(office().getListLayer(), {651, 609}, frameSize);
        // Behind the table, which is added to the same layer at 0.
        frame->setZOrder(-1);
        drawPanel(frame, "ui_armyList_bg2.png", {}, frameSize, {5, frame->height() - 7}, -2)
            ->setAnchor(Anchor::topLeft);
        table_ = CResourceItemTableView::create();
        office().getListLayer()->addChild(table_, 0, tableTag);
    }

    void didTap(Vec2 point) override {
        // Without a panel a tap on the table does nothing, nor does one that hits no item.
        int id = panel_ ? table_->itemIdAt(point) : 0;
        if (id == 0) return;
        game().PlayEffect(Effect::Button);
        panel_->selectTargetResourceItem(id);
    }

    template <class Panel>
    static void openPanel(const PanelLook& look) {
        auto* view = office().screen<WorkshopView>();
        // A fresh hub is needed when another view is shown or when a panel already lies over this
        // one; otherwise the present hub is kept. showView() may replace the screen, so the
        // pointer is fetched again afterwards and may still be null.
        if (!view || view->panel_) office().showView(OfficeView::ResourceItemManager);
        if ((view = office().screen<WorkshopView>()))
            view->showPanel(Panel::createWithResourceItemTableView(view->table_), look);
    }

private:
    // Lays the panel over the hub. The ids are set directly, without showView(), so that the hub
    // stays drawn behind. Its buttons are disabled, as the dark layer merely covers them.
    void showPanel(RecipePanel* panel, const PanelLook& look) {
        office().viewId = look.view;
        office().contentId = look.content;
        office().drawTitle(look.title);
        _enableButtons(office().getBGLayer(), false);
        office().getBGLayer()->addChild(ColorLayer::create({0, 0, 0, 229}), OfficeZ::Popup);
        backKey().pushSubSeq(look.code);

        // A weak pointer doesn't keep the panel alive. Until addChild() takes it over, the
        // temporary reference in openPanel() does.
        panel_ = panel;
        panel->setPosition(310, 380);
        // Leaving puts the hub's title back before the office closes the panel's view. It captures
        // nothing, so it doesn't depend on this view's life.
        panel->leaveCallback = [] {
            office().drawTitle(rowOf(OfficeView::ResourceItemManager).title);
            office().closeAction();
        };
        office().getListLayer()->addChild(panel);
    }

    RefPtr<CResourceItemTableView> table_;
    WeakPtr<RecipePanel> panel_;
};

}  // namespace

// The class is local to this place, so others get the view through here as a plain OfficeScreen.
RefPtr<OfficeScreen> makeWorkshopView() { return make<WorkshopView>(); }

// Also works from another office view, since openPanel() shows the hub first if need be.
void openViewResourceItemCompose() {
    WorkshopView::openPanel<ResourceItemComposeNode>({OfficeView::ResourceItemCompose, OfficeContent::Compose,
                                                      BackCode::ResourceItemComposition,
                                                      "ui_title_material_compose.png"});
}

// Like composing, with its own panel, ids, back code and title.
void openViewResourceItemExchange() {
    WorkshopView::openPanel<ResourceItemExchangeNode>({OfficeView::ResourceItemExchange, OfficeContent::Exchange,
                                                       BackCode::ResourceItemExchange,
                                                       "ui_title_material_exchange.png"});
}

}  // namespace Office
