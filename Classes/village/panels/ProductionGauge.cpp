/*
 * Shows a producer's store and its running minute as two bars, which start out empty. The update
 * first lets the producer reckon its product, then reads the start time and item count from its
 * record. The values shown last are remembered, so a bar is cut anew only when its number has
 * changed.
 */
#include "Classes/village/panels/ProductionGauge.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"

static Sprite* drawEmptyBar(Node* groove, std::string_view picture, int x) {
    Sprite* bar = drawSprite(groove, picture, {.x = x, .z = 1, .anchor = Anchor::left});
    cutGauge(bar, 0);
    return bar;
}

// The capacity is read once, here; a gauge keeps it for as long as it lives.
ProductionGauge::ProductionGauge(CObjectManager& producer) : producer_(&producer), capacity_(producer.storeCapacity()) {
    setPassesOpacity(true);
    Sprite* store = drawSprite(this, "ui_sub_gage-bg.png", {.x = 0, .y = 0});
    Sprite* minute = drawSprite(this, "title_bar_background.png", {.x = 0, .y = 30, .scale = 0.38f});
    storeBar_ = drawEmptyBar(store, "ui_sub_gage.png", 5);
    minuteBar_ = drawEmptyBar(minute, "title_bar_background_color.png", 20);
    amount_ = _putStr(store, center, center, "", Style::outlined.sized(22), frontZ);
    amount_->setName("StoredAmount");

    // Without both lists nothing is scheduled, and the bars stay empty.
    if (producer.staticData["MakeProduceSpeed"].empty() || producer.staticData["MaxProduceSave"].empty()) return;
    schedule("updateframe", 0, [this] { updateframe(); });
}

ProductionGauge::~ProductionGauge() = default;

void ProductionGauge::updateframe() {
    // The gauge holds its producer weakly, so it checks that the building still exists before
    // asking it anything.
    if (game().getEnterBackground() || !producer_ || producer_->isRising()) return;
    producer_->CompProductItem();

    int seconds = game().GetCurrentGTime(producer_->record.startTime);
    // The exchange stores the new value and answers the old one. As that starts at -1, even 0 is
    // drawn the first time.
    if (std::exchange(shownSeconds_, seconds) != seconds) cutGauge(minuteBar_, _percentf(60, seconds));

    int amount = producer_->record.itemCount;
    if (std::exchange(shownAmount_, amount) == amount) return;
    cutGauge(storeBar_, static_cast<float>(_percent(capacity_, amount)));
    amount_->setText(formatted("%d/%d", amount, capacity_));
    // Reached only when the amount has changed, so a store that stays full doesn't stop its
    // producer again every time.
    if (amount >= capacity_) producer_->StopProduct();
}
