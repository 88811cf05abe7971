/*
 * Draws one lending slot either as empty, with a button to lend a card, or as taken, with the
 * card, the time since it was lent, its coins and its hires. The layout holds the parts of both
 * states, and resetState switches between them and then fills in the second. It may be called
 * again at will, as the hire log is cleared before it is drawn. The buttons only pass touches on
 * to the owner's callbacks.
 */
#include "Classes/Components/Guild/mercenaries/CMercRegisterNode.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/mercenaries/Lending.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <ranges>

namespace GuildLayer {

constexpr TextStyle hireStyle{.size = 20, .color = {226, 175, 117}};
constexpr TextStyle incomeStyle{.size = 20, .color = {186, 152, 104}, .align = Align::Right};

CMercRegisterNode::CMercRegisterNode(Callback<void()> registerCallback, Callback<void()> unregisterCallback)
    : root_(addLayout(this, "MercRegisterNode")) {
    // The node takes the background's size because its owner stacks the slots by their height.
    setContentSize(Layouts::part<Node>(root_, "BackgroundImageView")->contentSize());
    bindButton(root_, "RegisterButton", std::move(registerCallback));
    bindButton(root_, "UnregisterButton", std::move(unregisterCallback));
}

void CMercRegisterNode::resetState(const CArmyRegisterData* lent) {
    for (const char* name : {"GuideText", "RegisterButton"}) Layouts::part<Node>(root_, name)->setVisible(!lent);
    for (const char* name :
         {"TimeText", "TimeTitleText", "UnregisterButton", "ScrollView", "BoxImageView", "SaveCoinBoxImageView"})
        Layouts::part<Node>(root_, name)->setVisible(lent);
    // This text belongs to a lent card that nobody has hired yet, not to an empty slot.
    Layouts::part<Node>(root_, "EmptyText")->setVisible(lent && lent->hireLog.empty());
    showCard(Layouts::part<Node>(root_, "ArmySlotSprite"), lent ? lent->army.get() : nullptr);
    if (!lent || !lent->army) return;

    int coins = CGuildDataManager::getInstance()->getGuildArmySaveCoin(lent);
    showNumber(root_, "SaveCoinText", coins);
    showTime(*lent);
    drawHireLog(*lent);
}

void CMercRegisterNode::showTime(const CArmyRegisterData& lent) {
    // The signs are dropped below, so the text reads the same whichever way the difference is
    // counted.
    TimeSpan since = game().GetDeltaGameTime(lent.registerTime);
    const Node* time = showText(root_, "TimeText",
                                formatted(localizable("CMercRegisterNode_000"), std::abs(since.hours),
                                          std::abs(since.minutes), std::abs(since.seconds)));
    auto* title = Layouts::part<Node>(root_, "TimeTitleText");
    // The title ends up 10 to the left of the time, whose width changes with its digits: a time at
    // x 500 that is 120 wide puts it at 370.
    title->setPosition(time->position().x - time->width() - 10, title->position().y);
}

void CMercRegisterNode::drawHireLog(const CArmyRegisterData& lent) {
    constexpr float rowHeight = 27.5f, rowStep = 30;
    auto* log = Layouts::part<ScrollView>(root_, "ScrollView");
    log->removeAllChildren();
    // The last row needs no gap below it: 10 hires take 10 * 30 - 2.5 = 297.5. A shorter log gets
    // the height of the view, so that its rows begin at the top.
    float top = std::max(static_cast<float>(lent.hireLog.size()) * rowStep - (rowStep - rowHeight), log->height());
    log->setInnerSize({log->width(), top});
    log->jumpToStart();

    // The rate is worked out once from the lent card, so all rows show the same income.
    std::string income = formatted("+%d", CGuildDataManager::getInstance()->getGuildArmyRankCoin(&lent).perHire);
    // Rows are placed by their middle. With 10 hires the first lies at 297.5 - 13.75 = 283.75 and
    // the last at 13.75, its lower edge exactly on 0.
    float y = top - rowHeight / 2;
    // Read from the back, so the entry added last to the log stands on top.
    for (const STRegisterInfo& hire : lent.hireLog | std::views::reverse) {
        _putStrRich(log, 5, y, hireText(hire), hireStyle, {})->setAnchor(Anchor::left);
        _putStr(log, log->width() - 10, y, income, incomeStyle);
        y -= rowStep;
    }
}

}  // namespace GuildLayer
