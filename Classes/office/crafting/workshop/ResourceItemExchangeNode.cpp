/*
 * Gives up units of an owned item for the materials of the chosen recipe. RecipePanel holds the
 * target, the recipe and the slots, and possibleCount() bounds the amount. playEffect() sends
 * light from the target to the material cards, which then fly to the list, the first of them
 * marked ThenSend::Yes. sendRequest() turns the recipe into one of four server calls.
 */
#include "Classes/office/crafting/workshop/ResourceItemExchangeNode.h"

#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/kelMorOfficeLayer.h"

using namespace Office;

const RecipePanel::Kind ResourceItemExchangeNode::kind{
    .recipesKey = "exchange",
    .priceKey = "exchangeprice",
    .captionKey = "ChatManager_021",
    .buttonName = "ExchangeButton",
    .mode = ChoiceResourceItemPopupLayer::Mode::Exchange,
    .viewType = CResourceItemTableView::ViewType::Owned,
};

RefPtr<ResourceItemExchangeNode> ResourceItemExchangeNode::createWithResourceItemTableView(
    CResourceItemTableView* table) {
    return makeWith<ResourceItemExchangeNode>(&RecipePanel::initWithResourceItemTableView, table);
}

ResourceItemExchangeNode::ResourceItemExchangeNode() : RecipePanel(kind) {}

void ResourceItemExchangeNode::selectTargetResourceItem(int id) {
    // Refused before the base class hears of it, so the former target stays.
    if (game().GetResource(id) == 0) return notice("kelMorOfficeLayer_232");
    RecipePanel::selectTargetResourceItem(id);
}

// A recipe without an exchange type must count as impossible here, because sendRequest()
// dereferences that type.
int ResourceItemExchangeNode::possibleCount() const {
    bool isKnown = exchangeTypeOf(targetId_, static_cast<int>(recipes().size()), recipe_).has_value();
    return isKnown ? game().GetResource(targetId_) : 0;
}

void ResourceItemExchangeNode::playEffect() {
    constexpr int64_t mostOwned = 999'999'999;
    // All cards are tested before anything moves. The sum is made in 64 bits, as two ints could
    // overflow: with 999,999,990 owned, a card of 9 passes and one of 10 stops the exchange.
    for (const ResourceItemSlotSprite* card : materialSlots_)
        if (int64_t{game().GetResource(card->resourceId())} + card->count() > mostOwned)
            return notice("kelMorOfficeLayer_221");

    beginEffect();
    dissolve(targetSlot_, 0);
    Callback<void()> finish{this, [this] {
                                for (ResourceItemSlotSprite* card : materialSlots_)
                                    flyToList(card, card == materialSlots_[0].get() ? ThenSend::Yes : ThenSend::No);
                            }};
    float delay = 0;
    for (ResourceItemSlotSprite* card : materialSlots_) {
        shrinkAway(card->circleSprite, delay);
        // Lights leave 0.1 s apart, for three cards at 0, 0.1 and 0.2. The last alone carries
        // `finish`, so the cards fly off once.
        flyLight(targetSlot_, card, delay, card == materialSlots_.back().get() ? finish : nullptr);
        delay += 0.1f;
    }
}

/// The server client takes the new counts and the gold.
void ResourceItemExchangeNode::sendRequest() {
    Asking asking = CWebClient::ask(this, [this](int result) {
        if (result != 0) game().NoticeMessage(getErrorCodeMsg(result));
        showRecipe();
    });
    switch (*exchangeTypeOf(targetId_, static_cast<int>(recipes().size()), recipe_)) {
        case ExchangeType::Crest:
            return asking->requestExchangeCrest(targetId_, count_, getResourceCivilType(materials_.front().id));
        case ExchangeType::CrestDisassembly:
            return asking->requestDisassembleCrest(targetId_, count_);
        case ExchangeType::EssenceFirst:
            return asking->requestDisassembleEssence(targetId_, count_, EssenceRecipe::First);
        case ExchangeType::EssenceSecond:
            return asking->requestDisassembleEssence(targetId_, count_, EssenceRecipe::Second);
    }
}
