/*
 * Fills an alert frame with the message that an inventory is full and with a Cancel and an OK
 * button. The type selects the inventory's name, which goes into the sentences. Both buttons, like
 * didTouchCancelButton(), end in finish(), which closes the pop-up and passes the decision to the
 * callback given at creation.
 */
#include "Classes/office/crafting/InventoryVolumeWarningPopupLayer.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace {

constexpr TextStyle headlineStyle{.size = 45, .color = {240, 219, 195}};
constexpr TextStyle bodyStyle{.size = 35, .color = {209, 158, 98}};

// The setting alone isn't enough: a battle scene must exist and be running. The pointer is tested
// before it is used.
bool stopsAutoHunting() { return game().getAutoHunting() && game().battleScene && game().battleScene->isRunning(); }

}  // namespace

RefPtr<InventoryVolumeWarningPopupLayer> InventoryVolumeWarningPopupLayer::createWithType(
    Type type, Callback<void(bool goes)> answer) {
    return makeWith<InventoryVolumeWarningPopupLayer>(&InventoryVolumeWarningPopupLayer::initWithType, type,
                                                      std::move(answer));
}

bool InventoryVolumeWarningPopupLayer::initWithType(Type type, Callback<void(bool goes)> answer) {
    if (!initWithSize({772, 504}, CloseButton::No, Corners::None)) return false;
    answer_ = std::move(answer);
    addPlistCache("MercUI.plist");

    Node* box = drawPanel(frameNode(), "ui_hero_markcount_box.png", {}, {700, 264},
                          frameNode()->contentSize().middle() + Vec2{0, 15});
    box->setColor({190, 180, 168});
    std::string inventory{localizable(type == Type::Armies ? "InventoryVolumeWarningPopupLayer_000"
                                                           : "InventoryVolumeWarningPopupLayer_001")};
    // Captures by reference, which is enough because it is called only while this method runs.
    auto sentence = [&](std::string_view key) { return formatted(localizable(key), inventory); };
    _putText(box, center, box->height() + 40, sentence("InventoryVolumeWarningPopupLayer_002"), headlineStyle,
             {.width = 650});
    // During auto hunting in a battle, a sentence of its own replaces the usual question.
    _putText(box, center, center,
             sentence(stopsAutoHunting() ? "Auto_mode_007" : "InventoryVolumeWarningPopupLayer_003"), bodyStyle,
             {.width = 640});

    // The negative y puts the buttons below the box. At its width of 700 they stand at 210 and
    // 490.
    SetButton(box, {"ui_buy_btn03.png", "popup-txt-cancel.png"}, {this, [this] { finish(false); }},
              {.name = "CancelButton", .x = box->width() * 0.3f, .y = -60, .z = frontZ});
    SetButton(box, {"ui_buy_btn02.png", "popup-txt-yes.png"}, {this, [this] { finish(true); }},
              {.name = "OKButton", .x = box->width() * 0.7f, .y = -60, .z = frontZ});
    return true;
}

void InventoryVolumeWarningPopupLayer::finish(bool goes) {
    close();
    // The pop-up is told to close before the answer runs, as the answer may open another screen.
    // The exchange empties the member first, so this object no longer holds the callback or its
    // captures during the call.
    std::exchange(answer_, nullptr)(goes);
}
