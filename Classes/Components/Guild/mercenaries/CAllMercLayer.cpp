/*
 * Shows the guild's cards for hire in a scrolling grid, four to a row. It starts with an empty
 * grid; after a request, the reply's handler gathers the other members' cards and then the
 * player's own lent ones into a list of offers. `resetState` builds all cells anew from that list,
 * so nothing carries over from an earlier one.
 */
#include "Classes/Components/Guild/mercenaries/CAllMercLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

struct CAllMercLayer::Offer {
    RefPtr<CArmyData> army;
    std::string ownerName;
};

namespace {

/// A card above its owner's name, or an empty cell. It hangs from its upper left corner.
class CGuildArmyNode : public Node {
public:
    // The root is loaded in the initialiser because the body already measures the background in
    // it. The grid takes its steps from this size.
    CGuildArmyNode() : root_(addLayout(this, "GuildArmyNode")) {
        setContentSize(Layouts::part<Node>(root_, "BackgroundImageView")->contentSize());
    }

    void resetState(const CArmyData* army, std::string_view ownerName) {
        auto* name = Layouts::part<TextWidget>(root_, "NameText");
        applySystemFont(name);
        name->setText(ownerName);
        name->label()->setShrinksToFit(true);
        showCard(Layouts::part<Node>(root_, "ArmySlotSprite"), army);
    }

private:
    RefPtr<Node> root_;
};

}  // namespace

CAllMercLayer::CAllMercLayer() {
    addPlistCache("UnitCardUI.plist");
    root_ = addLayout(this, "AllMercLayer");
    // Shows the empty grid at once; the request is left to whoever calls
    // `loadGuildArmyDataFromServer`.
    resetState({});
}

void CAllMercLayer::loadGuildArmyDataFromServer() {
    CWebClient::ask(this, &CAllMercLayer::didLoadGuildArmies)
        .whenAnswered(unlockGuildMenu)
        ->requestGetGuildMemberArmyList();
}

// The player's own cards stay out of the game's list: in there, they would pass for mercenaries once they are his
// again.
void CAllMercLayer::didLoadGuildArmies(int result) {
    // A failed request also clears the offers shown before.
    if (result != 0) return resetState({});
    std::vector<Offer> offers;
    for (const CGuildArmyData* mercenary : game().guildArmyList)
        offers.push_back({mercenary->army, mercenary->ownerName});
    // These records carry no owner's name here, so the player's nickname is used.
    for (const CArmyRegisterData* lent : game().registeredArmies) offers.push_back({lent->army, game().nickname});
    resetState(offers);
}

void CAllMercLayer::resetState(const std::vector<Offer>& offers) {
    constexpr int columns = 4, fewestRows = 2;
    constexpr float gap = 5;
    Layouts::part<Node>(root_, "GuideSprite")->setVisible(offers.empty());
    int count = static_cast<int>(offers.size());
    // Rounds up to whole rows, but never below two: 0 offers give 2 rows, 9 give 3. So there are
    // at least 8 cells, and `cells.front()` below always exists.
    int rows = std::max((count + columns - 1) / columns, fewestRows);
    std::vector<RefPtr<CGuildArmyNode>> cells(rows * columns);
    std::ranges::generate(cells, [] { return make<CGuildArmyNode>(); });
    // The cells after the last offer stay as they were built, and fill up the grid.
    for (int i = 0; i < count; ++i) cells[i]->resetState(offers[i].army, offers[i].ownerName);

    auto* list = Layouts::part<ScrollView>(root_, "MercScrollView");
    Size cell = cells.front()->contentSize();
    // Spreads the columns so that the last one ends at the list's right edge: with a list 700 wide
    // and cells of 160 the step is 180, and the columns begin at 0, 180, 360 and 540.
    Vec2 step{(list->width() - cell.width) / (columns - 1), cell.height + gap};
    // The height of all rows without the gap after the last. It is at least the list's own height,
    // so that a short grid hangs from the top: 3 rows with a step of 205 need 610.
    float top = std::max(static_cast<float>(rows) * step.y - gap, list->height());
    list->removeAllChildren();
    for (int i = 0; i < std::ssize(cells); ++i) {
        cells[i]->setPosition(static_cast<float>(i % columns) * step.x, top - static_cast<float>(i / columns) * step.y);
        list->addChild(cells[i], 1);
    }
    list->setInnerSize({list->width(), top});
    // Comes after the inner size is set, so that the jump goes by the new height.
    list->jumpToStart();
}

}  // namespace GuildLayer
