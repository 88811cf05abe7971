/*
 * Shows the guild's skills as rows of levels, tells the bonus of a bought level and offers the one
 * for sale. The constructor builds the rows and one hidden tooltip, and updateState brings them up
 * to date on each entry and after a purchase. A touch on a level comes to
 * didReceiveSkillWidgetEvent, which opens the tooltip or the purchase alert, whose callbacks send
 * the request.
 */
#include "Classes/Components/Guild/skills/CGuildSkillLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/skills/CGuildSkillWidget.h"
#include "Classes/Components/Guild/skills/CSkillBuyAlertLayer.h"
#include "Classes/Components/Guild/skills/GuildSkills.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

constexpr TextStyle labelStyle{.size = 20, .color = {209, 158, 98}};

RefPtr<CGuildSkillLayer> CGuildSkillLayer::create() { return make<CGuildSkillLayer>(); }

CGuildSkillLayer::CGuildSkillLayer() {
    addPlistCache("UI_Hunt_Common.plist");
    root_ = addLayout(this, "GuildSkillLayer");
    drawRows();
    drawTooltip();
}

CGuildSkillLayer::~CGuildSkillLayer() = default;

// Skill types count from 1, so index 0 is type 1. The loop also gathers the widest row and the
// highest number of levels, which the labels and the inner size need: rows of 5 and 8 levels get
// labels from Lv1 to Lv8.
void CGuildSkillLayer::drawRows() {
    auto* list = Layouts::part<ScrollView>(root_, "SkillScrollView");
    float width = list->width();
    int levels = 0;
    for (int index = 0; index < tables().getGuildSkillData().size(); ++index) {
        auto row = make<CGuildSkillWidget>(tables().getGuildSkillInfo(index + 1));
        row->eventCallback = {this, &CGuildSkillLayer::didReceiveSkillWidgetEvent};
        row->setPosition(placeInRow(list, "SkillNode", index));
        list->addChild(row, 2);
        rows_.push_back(row);
        width = std::max(width, row->width());
        levels = std::max(levels, row->getMaxSkillLevel());
    }
    for (int index = 0; index < levels; ++index) {
        Vec2 place = placeInRow(list, "LevelText", index);
        _putStr(list, place.x, place.y, formatted("Lv%d", index + 1), labelStyle, 1);
    }
    // The width began as that of the list itself, so the inner area is never narrower than the
    // view.
    list->setInnerSize({width, list->height()});
}

void CGuildSkillLayer::drawTooltip() {
    tooltip_ = drawPanel(this, "06_c-1_stage_iteminfobox.png", {10, 10, 1, 1}, {180, 0}, {}, 4);
    tooltip_->setName("SkillTooltip");
    tooltip_->setAnchor(Anchor::bottom);
    // One tooltip serves all rows, and stays hidden until showTooltip fills and places it.
    tooltip_->setVisible(false);
    tooltipLabel_ = _putStr(tooltip_, center, center, "", labelStyle, 3);
}

void CGuildSkillLayer::onEnter() {
    Layer::onEnter();
    updateState();
    unlockGuildMenu();
}

void CGuildSkillLayer::updateState() {
    int number = 0;
    for (CGuildSkillWidget* row : rows_) {
        row->updateState();
        int level = CGuildDataManager::getInstance()->getGuildSkillLevel(row->skillType());
        // The names count from SkillInfoText_01, so the rows must stand in the same order as these
        // texts in the layout.
        showText(root_, formatted("SkillInfoText_%02d", ++number), skillBonusText(row->skillType(), level));
    }
}

void CGuildSkillLayer::didReceiveSkillWidgetEvent(int skillType, int level, Vec2 place) {
    // The sequence of an earlier tooltip may still be waiting to hide it, and would cut the new
    // one short.
    tooltip_->stopAllActions();
    tooltip_->setVisible(false);
    SkillLevelState state = stateOfSkillLevel(skillType, level);
    if (state == SkillLevelState::Bought) showTooltip(skillBonusText(skillType, level), fromWorld(place));
    // A level that is neither bought nor for sale gets no answer but the hiding of the old
    // tooltip.
    if (state != SkillLevelState::ForSale) return;

    CSkillBuyAlertLayer* alert = CSkillBuyAlertLayer::show(skillType, level);
    // The callbacks carry the skill but not the level, as a purchase is for the level after the
    // current one.
    alert->cashCallback = {this, [this, skillType] { didTouchCashButton(skillType); }};
    alert->scoreCallback = {this, [this, skillType] { didTouchScoreButton(skillType); }};
}

void CGuildSkillLayer::showTooltip(std::string_view text, Vec2 place) {
    tooltipLabel_->setText(text);
    // Leaves 20 on each side of the text, so a label of 160 makes a panel of 200. The label is
    // centered after this, because the middle depends on the new size.
    tooltip_->setContentSize({tooltipLabel_->width() + 40, tooltip_->height()});
    tooltipLabel_->setPosition(tooltip_->contentSize().middle());
    // Keeps the right edge on the screen: with a Width of 960 and a panel of 200, its middle goes
    // no further than 860.
    tooltip_->setPosition(std::min(place.x, Width - tooltip_->width() / 2), place.y + 25);
    tooltip_->run(act::sequence({act::show(), act::wait(2), act::hide()}));
}

void CGuildSkillLayer::didTouchCashButton(int skillType) {
    // The price is read when the button is touched, not when the alert opened, so it fits the
    // skill's level at that moment.
    if (office().canPay(Lack::Cash, CGuildDataManager::getInstance()->getGuildSkillNeedPrice(skillType).cash))
        requestBuySkillToServer(skillType, ECostType::Cash, {this, &CGuildSkillLayer::updateState});
}

void CGuildSkillLayer::didTouchScoreButton(int skillType) {
    requestBuySkillToServer(skillType, ECostType::GuildScore, {this, &CGuildSkillLayer::updateState});
}

}  // namespace GuildLayer
