/*
 * Edits a hero's defence record in place through step buttons, draggable gauges and two mode
 * buttons. The settings table ties each number to its field, its text and its bounds, and the
 * names of its widgets are built from its name, so one set of code serves both numbers. Steps and
 * drags all go through change, which keeps the value within bounds and redraws. Redrawing also
 * tells the attack manager, if there is one, to update its save button.
 */
#include "Classes/office/defence/CHeroFormationLayer.h"

#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using FormationLayer::CHeroFormationLayer;
using namespace Office;

namespace {

// The numbers are stored in the record's defenseMode, so they have to stay as they are.
enum DefenseMode { Wall = 0, HeadArmy = 1 };

}  // namespace

// The name is used twice: as the key of the bounds in the hero defence table and as the start of
// the widget names. WallHP with the kind PlusButton finds the widget WallHPPlusButton.
struct CHeroFormationLayer::Setting {
    std::string_view name;
    int CHeroFormationInfo::*value;
    std::string (*text)(int value);

    // The bounds are read from the table at each call, so no copy of them is kept here.
    int lowest() const { return bounds()["Min"].toInt(); }
    int highest() const { return bounds()["Max"].toInt(); }
    const Value& bounds() const { return tables().getHeroDefenseInfoData()[name]; }

    template <class Part>
    Part* part(Node* root, std::string_view kind) const {
        return Layouts::part<Part>(root, formatted("%s%s", name, kind));
    }
};

// Texts are made from the stored unit: a plunder time of 200 seconds gives 200 / 60 = 3 and 200 %
// 60 = 20, and a wall value of 80 gives 80%.
const CHeroFormationLayer::Setting CHeroFormationLayer::settings[] = {
    {"PlunderTime", &CHeroFormationInfo::plunderTime,
     [](int seconds) { return formatted(localizable("CGameUtil_019"), seconds / 60, seconds % 60); }},
    {"WallHP", &CHeroFormationInfo::wallHP, [](int percent) { return formatted("%d%%", percent); }},
};

RefPtr<CHeroFormationLayer> CHeroFormationLayer::create(CHeroFormationInfo* formation) {
    return makeWith<CHeroFormationLayer>(&CHeroFormationLayer::init, formation);
}

CHeroFormationLayer::CHeroFormationLayer() = default;
CHeroFormationLayer::~CHeroFormationLayer() = default;

bool CHeroFormationLayer::init(CHeroFormationInfo* formation) {
    formationInfo_ = formation;
    rootNode_ = Layouts::load("HeroFormationLayer");
    if (!rootNode_) return false;
    addChild(rootNode_);
    for (const Setting& setting : settings) {
        bindStepButton(setting, "PlusButton", 1);
        bindStepButton(setting, "MinusButton", -1);
    }
    bindModeButton("WallButton", Wall);
    bindModeButton("HeadArmyButton", HeadArmy);
    return true;
}

void CHeroFormationLayer::bindStepButton(const Setting& setting, std::string_view sign, int step) {
    // The setting can be captured by reference because it lies in the static table, which outlives
    // the layer. The value is read at the press, so each press steps on from the latest value.
    auto takeStep = [this, &setting, step] {
        game().PlayEffect(Effect::Button);
        change(setting, formationInfo_.get()->*setting.value + step);
    };
    setting.part<Button>(rootNode_, sign)->setClickHandler({this, takeStep});
}

void CHeroFormationLayer::bindModeButton(std::string_view name, int mode) {
    auto choose = [this, mode] {
        formationInfo_->defenseMode = mode;
        game().PlayEffect(Effect::Button);
        updateViewState();
    };
    Layouts::part<Button>(rootNode_, name)->setClickHandler({this, choose});
}

void CHeroFormationLayer::onEnter() {
    Layer::onEnter();
    setTouchEnabled(true);
    // Sending each value through change brings one that lies outside the table's bounds back into
    // them, and draws the widgets for the first time. The record may thus change without a touch.
    for (const Setting& setting : settings) change(setting, formationInfo_.get()->*setting.value);
}

void CHeroFormationLayer::change(const Setting& setting, int value) {
    // Steps and drags may ask for any number; this is where it is cut to the bounds. Should the
    // lowest lie above the highest, the highest wins.
    formationInfo_.get()->*setting.value = std::min(std::max(value, setting.lowest()), setting.highest());
    updateViewState();
}

// ---- Dragging on a gauge

Rect CHeroFormationLayer::gaugeOf(const Setting& setting) const {
    return setting.part<LoadingBar>(rootNode_, "LoadingBar")->worldBox();
}

/// Where the finger came down: two fingers may hold both gauges.
const CHeroFormationLayer::Setting* CHeroFormationLayer::settingUnder(const Touch& touch) const {
    // The start of the touch decides, not its present position, so a finger that slides off the
    // gauge goes on moving the same one.
    auto isHit = [&](const Setting& setting) { return gaugeOf(setting).contains(touch.start()); };
    const Setting* hit = std::ranges::find_if(settings, isHit);
    return hit == std::end(settings) ? nullptr : hit;
}

// A tap without a drag already sets the value. The touch is claimed only if it came down on a
// gauge.
bool CHeroFormationLayer::onTouchBegan(Touch& touch) {
    onTouchMoved(touch);
    return settingUnder(touch);
}

void CHeroFormationLayer::onTouchMoved(Touch& touch) {
    const Setting* setting = settingUnder(touch);
    if (!setting) return;
    Rect gauge = gaugeOf(*setting);
    // The share is below 0 or above 100 once the finger has left the gauge at either side; change
    // then cuts the value to a bound.
    float percent = (touch.position().x - gauge.x) / gauge.width * 100;
    auto range = static_cast<float>(setting->highest() - setting->lowest());
    // With bounds 60 and 180 a finger a quarter of the way along gives 60 + 120 * 25 / 100 = 90.
    change(*setting, setting->lowest() + whole(range * percent / 100));
}

// ---- Drawing

void CHeroFormationLayer::updateViewState() {
    for (const Setting& setting : settings) {
        int value = formationInfo_.get()->*setting.value;
        auto range = static_cast<float>(setting.highest() - setting.lowest());
        setting.part<TextWidget>(rootNode_, "Text")->setText(setting.text(value));
        // The reverse of the drag: 90 between 60 and 180 fills 30 / 120 = 25 percent. Equal bounds
        // would mean a division by zero, so the gauge is shown full instead.
        setting.part<LoadingBar>(rootNode_, "LoadingBar")
            ->setPercent(range > 0 ? static_cast<float>(value - setting.lowest()) / range * 100 : 100);
    }
    updateButtonState("WallButton", formationInfo_->defenseMode == Wall);
    updateButtonState("HeadArmyButton", formationInfo_->defenseMode == HeadArmy);
    if (CAttackManagerNode* manager = attackManager()) manager->updateSaveButton();
}

void CHeroFormationLayer::updateButtonState(std::string_view name, bool isChosen) {
    // A button without a CheckSprite child is left as it is.
    if (Node* tick = Layouts::part<Button>(rootNode_, name)->childByName("CheckSprite")) tick->setVisible(isChosen);
}
