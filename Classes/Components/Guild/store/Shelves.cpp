/*
 * Holds what both shelves of the guild store share: a good with a price and a buy button, and a
 * list that scrolls sideways. A press passes the good's table entry to the callback given to
 * addGood(), and the shelf's owner does the buying. Prices are compared with and taken from the
 * same coin counter in the player's data.
 */
#include "Classes/Components/Guild/store/Shelves.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

// Returned by reference, so that spending changes the player's own count.
static int& guildCoins() { return game().userPoint->guildCoins; }

StoreGood::StoreGood(std::string_view layout, const Value& entry, std::string_view buttonName)
    : root_(addLayout(this, layout)), buyButton_(Layouts::part<Button>(root_, "BuyButton")), entry_(entry) {
    showPrice(Layouts::part<TextWidget>(root_, "PriceText"), entry["Price"].toInt());
    bindButton(root_, "BuyButton", {this, [this] { eventCallback(entry_); }});
    // Renamed last: the lookups above find the button by its layout name.
    buyButton_->setName(buttonName);
}

StoreGood::~StoreGood() = default;

// Exactly enough coins will do: 50 buy a good at 50.
void StoreGood::updateState() { setForSale(guildCoins() >= entry_["Price"].toInt()); }

void StoreGood::setForSale(bool isForSale) { setButtonActive(buyButton_, isForSale); }

StoreShelf::StoreShelf(std::string_view layout, std::string_view list)
    : list_(Layouts::part<ScrollView>(addLayout(this, layout), list)) {}

StoreShelf::~StoreShelf() = default;

void StoreShelf::addGood(StoreGood* good, Callback<void(const Value&)> buy) {
    constexpr float gap = 10;
    // Goods 200 wide start at 10, 220 and 430. The sum takes this good's width for those before
    // it, so one shelf needs goods of equal width, set before they are added.
    float left = gap + static_cast<float>(goods_.size()) * (good->width() + gap);
    good->eventCallback = std::move(buy);
    good->setPosition(left, list_->height());
    list_->addChild(good, 1);
    // The inner width is at least the list's own, even with few goods.
    list_->setInnerSize({std::max(list_->width(), left + good->width() + gap), list_->height()});
    goods_.push_back(good);
}

void StoreShelf::updateState() {
    for (StoreGood* good : goods_) good->updateState();
}

std::string storePicture(std::string_view name) { return formatted("Images/GuildLayer/GuildStoreLayer/%s", name); }

std::string storeText(const Value& text, std::string_view lineBreak) {
    // Underscores in the translated text mark the breaks: with a space, "A_B" becomes "A B".
    return StringReplace(localizable(text.text()), "_", lineBreak);
}

// The balance isn't compared here; updateState() does that when it sets the button.
void spendGuildCoins(const Value& entry) { guildCoins() -= entry["Price"].toInt(); }

}  // namespace GuildLayer
