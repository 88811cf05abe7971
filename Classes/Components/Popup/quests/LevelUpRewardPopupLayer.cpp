/*
 * Fills the quest popup with a single list and a picture in place of the tabs, so openTab_ stays 0
 * and there are no badges to update.
 */
#include "Classes/Components/Popup/quests/LevelUpRewardPopupLayer.h"

#include "Classes/Components/Popup/quests/CQuestTableView.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"

RefPtr<LevelUpRewardPopupLayer> LevelUpRewardPopupLayer::create() {
    return makeWith<LevelUpRewardPopupLayer>(&LevelUpRewardPopupLayer::init);
}

void LevelUpRewardPopupLayer::createTabButton() {
    auto* title = titleBar()->child<Label>(PopupPart::Title);
    title->setText(localizable("LEVEL_UP_REWARD_POPUP_LAYER_001"));
    title->setOutline({61, 55, 32}, 2);
    // Fitted last, since the translated text decides how wide the title is.
    scaleToFont(title, titleBar()->width() - 40);
    addList(CQuestTableView::createWithPeriodType<CLevelUpRewardTableView>(PERIOD_TYPE::LevelUpReward));
    drawSprite(drawBanner(), "level_up_reward_popup_banner.png");
}
