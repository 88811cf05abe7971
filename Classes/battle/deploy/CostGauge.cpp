#include "Classes/battle/deploy/CostGauge.h"

#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/deploy/BattleSide.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace {

constexpr TextStyle populationStyle{.size = 18};
constexpr Place barPlace{.x = 8, .y = 25, .anchor = {0, 0.5f}};

}  // namespace

RefPtr<CostGauge> CostGauge::create(int populationLimit) {
    return makeWith<CostGauge>(&CostGauge::init, populationLimit);
}

CostGauge::CostGauge() = default;
CostGauge::~CostGauge() = default;

bool CostGauge::init(int populationLimit) {
    frame_ = drawSprite(this, "warUI_costbox.png", {.name = "CostGauge", .x = 595, .y = 5, .anchor = {0, 0}});
    bar_ = drawSprite(frame_, "warUI_cost_gagebar.png", barPlace);
    bar_->setColor({150, 150, 150});
    glow_ = drawSprite(frame_, "warUI_cost_gagebar.png", barPlace);
    glow_->setBlend(Blend::additive());
    glow_->run(doFadeRepeat(110, 0, 0.2f));
    Sprite* slash = drawSprite(frame_, "_cost_nS.png", {.y = frame_->height() - 25, .z = 1});
    digits_ = Node::create();
    digits_->setPosition(slash->position());
    frame_->addChild(digits_, 1);

    Sprite* icon = drawSprite(this, "ui_leadership_icon.png", {.x = 178, .y = 688});
    _putStr(icon, 77, 18, formatted("/%d", populationLimit), populationStyle.aligned(Align::Left));
    populationLabel_ = _putStr(icon, 77, 18, "", populationStyle.aligned(Align::Right));
    return true;
}

void CostGauge::setCostButtons(const BattleSide& side) {
    auto cost = static_cast<int>(side.cost), maxCost = static_cast<int>(side.maxCost);
    if (cost != cost_ || maxCost != maxCost_) showCost(cost, maxCost);
    if (side.population != population_) showPopulation(side.population, side.populationLimit);
}

void CostGauge::hideCost() { frame_->setVisible(false); }

void CostGauge::showCost(int cost, int maxCost) {
    constexpr int digitWidth = 14;
    cost_ = cost;
    maxCost_ = maxCost;
    digits_->removeAllChildren();
    _putImgNumSize(digits_, -13, 0, Align::Right, cost, "_cost_n", digitWidth, 100);
    _putImgNumSize(digits_, 0, 0, Align::Left, maxCost, "_cost_n", digitWidth, 200);
    int percent = _percent(maxCost, cost);
    cutGauge(bar_, static_cast<float>(percent));
    glow_->setVisible(percent == 100);
}

void CostGauge::showPopulation(int population, int limit) {
    population_ = population;
    populationLabel_->setText(std::to_string(population));
    int percent = _percent(limit, population);
    if (percent < 50) return;
    populationLabel_->setColor(percent >= 100  ? Color3{246, 49, 10}
                               : percent >= 70 ? Color3{246, 179, 10}
                                               : Color3{240, 246, 10});
}
