/*
 * Shows a reward as an icon with its amount before a turning beam, between two texts that begin
 * with the same title. The frame and texts are made first, then drawReward() measures icon and
 * amount to size their box. The OK button plays its sound and closes the pop-up.
 */
#include "Classes/Components/Popup/lord/LordQuestRewardPopupLayer.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

RefPtr<LordQuestRewardPopupLayer> LordQuestRewardPopupLayer::createWithRewardInfo(std::string_view title, int reward,
                                                                                  int subType, int itemId, int itemRank,
                                                                                  int count) {
    return makeWith<LordQuestRewardPopupLayer>(&LordQuestRewardPopupLayer::initWithRewardInfo, title, reward, subType,
                                               itemId, itemRank, count);
}

bool LordQuestRewardPopupLayer::initWithRewardInfo(std::string_view title, int reward, int subType, int itemId,
                                                   int itemRank, int count) {
    // Joins the title and a localized ending into a new string, so both texts can be built from
    // one title.
    auto afterTitle = [title](const char* key) { return std::string(title) + localizable(key); };
    // There is no close button, so the OK button below has to offer the way out.
    if (!initWithSize({772, 524}, "", afterTitle("LordQuestRewardPopupLayer_000"), CloseButton::No)) return false;
    loadSheets({"ShopUI.plist", "UI_LordQuest.plist"});

    // Each round is a full 360 degrees, so the endless repetition shows no jump.
    drawSprite(frameNode(), "cir_beam_yell.png", {.y = 153, .scale = 1.3f})->run(act::forever(act::rotateBy(5, 360)));
    drawReward(reward, subType, itemId, itemRank, count);
    _putTextScale(frameNode(), center, 52, afterTitle("LordQuestRewardPopupLayer_001"),
                  {.size = 24, .color = {163, 0, 0}}, 708);
    SetButton(panel(), {"ui_buy_btn02.png", "ui_confirmation_text.png"},
              {this, &LordQuestRewardPopupLayer::didTouchOKButton},
              {.name = "OKButton", .y = 58, .z = frontZ, .press = Press::Grow});
    return true;
}

// Icon and amount are created before the box gets its final width, because that width depends on
// both. The 313 given at first is only provisional.
void LordQuestRewardPopupLayer::drawReward(int reward, int subType, int itemId, int itemRank, int count) {
    constexpr float height = 157;
    auto kind = static_cast<MAIL_GIFT_TYPE>(reward);
    Node* box = drawPanel(frameNode(), "ShopUI_item_infobox3.png", {}, {313, height}, {frameNode()->width() / 2, 153});
    auto icon = CRewardIconNode::createWithRewardInfo(kind, subType, itemId, itemRank, CRewardIconNode::Badge::Hidden);
    box->addChild(icon);
    Label* amount = _putStrShadow(box, 0, 0, formatted("x%d", count),
                                  {.size = 40, .color = {248, 245, 75}, .outline = {42, 21, 8}, .kerning = 5});

    // Only cards have a size; the other pictures stand around their position.
    float reach = icon->width() > 0 ? icon->width() / 2 : 45;
    // The 205 is 100 of margin on each side and a gap of 5. With an icon of 100 and an amount of
    // 60 the box is 365 wide, the icon's middle stands at 150 and the amount runs from 205 to 265,
    // which leaves 100 on the left and on the right.
    box->setContentSize({icon->width() + 205 + amount->width(), height});
    icon->setPosition((box->width() - amount->width() - 5) / 2, height / 2);
    amount->setAnchor(Anchor::bottomLeft);
    amount->setPosition(icon->position().x + reach + 5, 46);
}

void LordQuestRewardPopupLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    close();
}
