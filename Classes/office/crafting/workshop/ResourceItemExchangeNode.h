#pragma once

#include "Classes/office/crafting/workshop/RecipePanel.h"

/// Turns a crest or an essence into others: here the recipe's materials are what the player receives.
class ResourceItemExchangeNode : public RecipePanel {
public:
    static RefPtr<ResourceItemExchangeNode> createWithResourceItemTableView(CResourceItemTableView* table);
    ResourceItemExchangeNode();
    void selectTargetResourceItem(int id) override;

private:
    static const Kind kind;

    int possibleCount() const override;

    void playEffect() override;
    void sendRequest() override;
};
