#pragma once

#include "Classes/common/drawing/BorrowedSheets.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "Classes/office/crafting/InputBlock.h"
#include "Classes/office/crafting/workshop/CResourceItemTableView.h"
#include "Classes/office/crafting/workshop/ChoiceResourceItemPopupLayer.h"

class Skeleton;
class Slider;

/// The magic circle beside the workshop's grid: a target in the middle, the materials of its recipe around it, how many
/// times, and the button that pays. Composing makes the target of the materials; exchanging goes the other way.
class RecipePanel : public Node {
public:
    bool initWithResourceItemTableView(CResourceItemTableView* table);

    /// The player has tapped an item of the grid. Where it has several recipes, he is asked for one.
    virtual void selectTargetResourceItem(int id);
    /// He lacks gold, and leaves to get it.
    Callback<void()> leaveCallback;

    void cleanup() override;

protected:
    struct Kind {
        std::string_view recipesKey, priceKey, captionKey, buttonName;
        ChoiceResourceItemPopupLayer::Mode mode;
        CResourceItemTableView::ViewType viewType;
    };
    explicit RecipePanel(const Kind& kind);
    ~RecipePanel() override;

    /// How often the player's items allow the recipe.
    virtual int possibleCount() const = 0;
    virtual bool isLacking(const ResourceAmount&) const { return false; }
    /// He has the items and the gold. The effect begins with `beginEffect`, and ends with `flyToList`.
    virtual void playEffect() = 0;
    virtual void sendRequest() = 0;

    const Value& recipes() const;
    /// Draws the recipe anew, for as many times as are still possible.
    void showRecipe();
    /// The grid anew, and an empty circle.
    void refresh();

    // ---- The parts of an effect (RecipePanel.Effect.cpp)

    void beginEffect();
    static void shrinkAway(Node* node, float delay);
    /// With its outline.
    static void dissolve(ResourceItemSlotSprite* card, float delay);
    void flyLight(const Node* from, const Node* to, float delay, Callback<void()> arrived);
    enum class ThenSend { No, Yes };
    /// The card flashes, and a light carries it from the middle to its place in the grid.
    void flyToList(ResourceItemSlotSprite* card, ThenSend send);

    int targetId_ = 0;
    int recipe_ = 0;
    int count_ = 1;
    std::vector<ResourceAmount> materials_;  // for one time
    RefPtr<ResourceItemSlotSprite> targetSlot_;
    std::vector<RefPtr<ResourceItemSlotSprite>> materialSlots_;

private:
    void chooseRecipe(int id, int recipe);
    RefPtr<ResourceItemSlotSprite> drawCard(int id, int count, Vec2 place, int z);
    void showComposeListAction();
    void popIn(ResourceItemSlotSprite* card, float fromScale, float toScale);
    void coverInList(const ResourceItemSlotSprite& card);

    int maxCount() const;
    void drawCountControls();
    void stepCount(int step);
    void changeComposeCount(int count);
    void enableCountControls(bool enabled);

    int64_t price() const;
    void drawComposeButton();
    void ButtonCB();
    void endEffect();

    const Kind& kind_;
    WeakPtr<CResourceItemTableView> table_;
    BorrowedSheets sheets_;
    RefPtr<Skeleton> magicCircle_;
    /// All that belongs to the shown recipe lies on this.
    RefPtr<Node> stage_;
    WeakPtr<Slider> slider_;
    WeakPtr<Node> button_;
    bool isSelectable_ = true;
    std::optional<InputBlock> block_;
};
