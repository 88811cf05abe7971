#pragma once

#include "engine/scene/Node.h"

class ScrollView;
class Widget;

// What the two halves of the guild's store have in common.
namespace GuildLayer {

/// An entry of one of the store's tables, on a layout with a "PriceText" and a "BuyButton". It hangs from its upper
/// left corner.
class StoreGood : public Node {
public:
    /// Its button has been pressed.
    Callback<void(const Value& entry)> eventCallback;
    /// Follows the player's coins.
    virtual void updateState();

protected:
    /// Scripts press its button by the name.
    StoreGood(std::string_view layout, const Value& entry, std::string_view buttonName);
    ~StoreGood() override;
    Node* root() const { return root_; }
    const Value& entry() const { return entry_; }
    void setForSale(bool isForSale);

private:
    RefPtr<Node> root_;
    RefPtr<Widget> buyButton_;
    Value entry_;
};

/// Goods side by side, in the list of a layout.
class StoreShelf : public Node {
public:
    void updateState();

protected:
    StoreShelf(std::string_view layout, std::string_view list);
    ~StoreShelf() override;
    void addGood(StoreGood* good, Callback<void(const Value& entry)> buy);

private:
    RefPtr<ScrollView> list_;
    std::vector<RefPtr<StoreGood>> goods_;
};

/// The path of one of the store's own pictures.
std::string storePicture(std::string_view name);
/// A text of its tables, in which "_" stands where a line may break.
std::string storeText(const Value& text, std::string_view lineBreak);
void spendGuildCoins(const Value& entry);

}  // namespace GuildLayer
