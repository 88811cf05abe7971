/*
 * Supplies RecipePanel with what is particular to composing: how often the materials suffice, the
 * effect in which they fly into the target, and the request. After the effect the server is asked,
 * and only a successful answer changes the player's items. Then the circle is emptied and the same
 * target is selected again.
 */
#include "Classes/office/crafting/workshop/ResourceItemComposeNode.h"

#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <climits>

using namespace Office;

const RecipePanel::Kind ResourceItemComposeNode::kind{
    .recipesKey = "composes",
    .priceKey = "composePrice",
    .captionKey = "ChatManager_011",
    .buttonName = "ComposeButton",
    .mode = ChoiceResourceItemPopupLayer::Mode::Compose,
    .viewType = CResourceItemTableView::ViewType::Composable,
};

RefPtr<ResourceItemComposeNode> ResourceItemComposeNode::createWithResourceItemTableView(
    CResourceItemTableView* table) {
    return makeWith<ResourceItemComposeNode>(&RecipePanel::initWithResourceItemTableView, table);
}

ResourceItemComposeNode::ResourceItemComposeNode() : RecipePanel(kind) {}

// The scarcest material decides: with 7 and 4 owned and 2 and 1 needed, 7 / 2 = 3 and 4 / 1 = 4
// give 3. Each needed count must be above zero, and without materials the result is INT_MAX.
int ResourceItemComposeNode::possibleCount() const {
    int times = INT_MAX;
    for (const ResourceAmount& material : materials_)
        times = std::min(times, game().GetResource(material.id) / material.count);
    return times;
}

void ResourceItemComposeNode::playEffect() {
    beginEffect();
    Callback<void()> finish{this, [this] { flyToList(targetSlot_, ThenSend::Yes); }};
    float delay = 0;
    for (ResourceItemSlotSprite* card : materialSlots_) {
        dissolve(card, delay);
        shrinkAway(card->circleSprite, delay);
        // Only the last light carries `finish`, as it starts latest. With three materials it
        // leaves at 0.2 and lands at 0.91 seconds, when the other two have arrived.
        flyLight(card, targetSlot_, delay, card == materialSlots_.back().get() ? finish : nullptr);
        delay += 0.1f;
    }
}

// The answer comes later, so id, count and materials are copied now, and the booking doesn't
// depend on what the panel shows by then. Items are booked before `show` runs, so the grid is
// redrawn with the new amounts.
void ResourceItemComposeNode::sendRequest() {
    // The server client takes the gold.
    auto book = [id = targetId_, count = count_, materials = materials_,
                 show = Callback<void(int)>(this, &ResourceItemComposeNode::didCompose)](int result) {
        if (result == 0) {
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ResourceItemsComposed, count);
            for (const ResourceAmount& material : materials) game().UseResource(material.id, material.count * count);
            game().AddResource(id, count);
        }
        show(result);
    };
    CWebClient::ask(&game(), book)->ComposeCrest(targetId_, count_, recipeNumberOf(recipes(), recipe_));
}

void ResourceItemComposeNode::didCompose(int result) {
    // Clearing the target first matters: otherwise an item with a single recipe would count as
    // already shown, and selecting it again would do nothing.
    refresh();
    // With one recipe it is shown again for a count of 1; with several the player is asked again.
    // After an error the circle stays empty.
    if (result == 0) return selectTargetResourceItem(targetId_);
    game().NoticeMessage(getErrorCodeMsg(result));
}
