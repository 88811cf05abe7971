/*
 * Builds a pop-up that sets out received resource items on a band across the screen, over a button
 * that closes it. initWithResourceItems() picks the band for one row or two by the number of
 * items, draws it with its title and then fills the rows. Rows and button are placed from the
 * band's edges, so they move with it.
 */
#include "Classes/office/crafting/GetCrestPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "engine/skeleton/Skeleton.h"

#include <span>

namespace {

constexpr size_t fullRow = 5;

/// The band across the screen, with the title on its upper edge.
struct Band {
    // The height is written out, not computed, so it has to be changed along with the edges: 576 -
    // 152 = 424.
    int top, bottom;
    float height;
};
constexpr Band oneRow{470, 259, 212}, twoRows{576, 152, 424};

void drawBand(Node* screen, const Band& band, std::string_view title) {
    if (Skeleton* light = drawSkeletonFile(screen, "skLevelUp", MidX, band.top - 15, 0, 0)) {
        light->play(0, "bg", true);
        light->setScale(0.65f);
    }
    // Both halves hang by their right edge on the middle of the screen. The scale of -1 mirrors
    // the second one, so that they meet there.
    for (float side : {1.0f, -1.0f}) {
        Node* half = drawPanel(screen, "00_main_top_random_title_bg.png", {}, {0, band.height}, {MidX, 364});
        half->setAnchor(Anchor::right);
        half->setScale(side, 1);
    }
    drawSprite(screen, title, {.y = band.top});
}

void drawRow(Node* screen, std::span<const RefPtr<CResourceItem>> items, int y) {
    constexpr int pitch = 151;
    // Centres the row: cards are 134 wide with gaps of 17, and the last gap doesn't count. One
    // item stands at MidX; three start at MidX - 218 + 67, which is MidX - 151.
    int x = MidX - (pitch * static_cast<int>(items.size()) - 17) / 2 + 67;
    for (const CResourceItem* item : items) {
        if (auto slot = ResourceItemSlotSprite::createWithResourceID(item->resourceId, item->resourceCount))
            drawSprite(screen, slot, {.name = "ReceivedItem", .x = x, .y = slot->isCurrency() ? y - 2 : y});
        x += pitch;
    }
}

}  // namespace

RefPtr<GetCrestPopupLayer> GetCrestPopupLayer::createWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items,
                                                                       Title title) {
    return makeWith<GetCrestPopupLayer>(&GetCrestPopupLayer::initWithResourceItems, items, title);
}

bool GetCrestPopupLayer::initWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items, Title title) {
    if (!SPopupLayer::init()) return false;
    loadSheets({"UI_ResourceItem.plist", "UI_Common_RewardListView.plist"});
    addPlistCache("MainText.plist");

    const Band& band = items.size() <= fullRow ? oneRow : twoRows;
    drawBand(contentNode(), band,
             title == Title::RandomReward ? "00_main_top_random_title.png" : "ui_mystery_reward_title.png");
    // Seven items make rows of five and two. With five or fewer, the second span is empty and
    // draws nothing.
    size_t inFirstRow = std::min(items.size(), fullRow);
    drawRow(contentNode(), std::span(items).first(inFirstRow), band.top - 115);
    drawRow(contentNode(), std::span(items).subspan(inFirstRow), band.bottom + 115);

    SetButton(contentNode(), {"ui_buy_btn02.png", "popup-txt-yes.png"}, {this, &GetCrestPopupLayer::close},
              {.name = "OKButton", .y = band.bottom - 52, .z = frontZ});
    return true;
}
