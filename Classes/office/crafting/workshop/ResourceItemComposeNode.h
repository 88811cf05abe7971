#pragma once

#include "Classes/office/crafting/workshop/RecipePanel.h"

/// Makes a crest or an essence of the materials of its recipe.
class ResourceItemComposeNode : public RecipePanel {
public:
    static RefPtr<ResourceItemComposeNode> createWithResourceItemTableView(CResourceItemTableView* table);
    ResourceItemComposeNode();

private:
    static const Kind kind;

    int possibleCount() const override;
    bool isLacking(const ResourceAmount& material) const override { return !material.isOwned(); }
    void playEffect() override;
    void sendRequest() override;
    void didCompose(int result);
};
