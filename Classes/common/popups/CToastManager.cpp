/*
 * Shows short messages one at a time and queues the rest. A subclass draws the toast in show; play
 * gives it a sequence of steps that ends by calling showNext, which starts the next message from
 * the queue. The state shared between them is toast_, the toast on screen, and way_, the sequence
 * that leads to its exit. The two kinds at the top start that sequence at once, the bar at the
 * bottom when it is told to hide.
 */
#include "Classes/common/popups/CToastManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <climits>

namespace {

/// As wide as two pictures side by side.
RefPtr<Node> drawBanner(std::string_view picture) {
    auto banner = Node::create();
    Sprite* left = drawSprite(banner, picture, {.x = 0, .y = 0, .anchor = Anchor::bottomLeft});
    banner->setContentSize({left->width() * 2, left->height()});
    drawSprite(banner, picture, {.x = whole(left->width()), .y = 0, .anchor = Anchor::bottomLeft});
    return banner;
}

void write(Node* toast, std::string_view title, std::string_view message) {
    _putStr(toast, center, 59, title, {.size = 20, .color = {247, 249, 52}});
    _putStr(toast, center, 35, message, Style::plain);
}

}  // namespace

// ---- One at a time

CToastManager::CToastManager() = default;
CToastManager::~CToastManager() = default;

void CToastManager::showMessage(std::string_view title, std::string_view message) {
    if (isShowing()) {
        waiting_.push_back({std::string(title), std::string(message)});
        // Queued before hurrying, so that the message is already there when the current toast
        // ends.
        return hurry();
    }
    game().PlayEffect(Effect::Toast);
    // Cleared before show, which may set it again through play. For the bottom bar it stays null,
    // and hideMessage reads from that that the bar isn't leaving yet.
    way_ = nullptr;
    toast_ = show(title, message);
}

void CToastManager::play(Node* toast, std::vector<RefPtr<Action>> steps) {
    // The next toast is started while this one is still attached, just before it removes itself.
    // From then on toast_ and way_ belong to the next one.
    steps.push_back(act::call(this, &CToastManager::showNext));
    steps.push_back(act::removeSelf());
    way_ = act::sequence(std::move(steps));
    toast->run(way_);
}

void CToastManager::showNext() {
    toast_ = nullptr;
    if (waiting_.empty()) return;
    // Moved out of the queue before the pop, because showMessage gets views into these strings.
    Message next = std::move(waiting_.front());
    waiting_.pop_front();
    showMessage(next.title, next.text);
}

// ---- Completed

CCompleteToastManager* CCompleteToastManager::getInstance() { return Singleton<CCompleteToastManager>::get(); }

RefPtr<Node> CCompleteToastManager::show(std::string_view title, std::string_view message) {
    RefPtr<Node> toast = drawBanner("ui_common_top_notice.png");
    // Both halves show the same picture, so mirroring the left one makes the banner symmetrical.
    if (!toast->children().empty()) static_cast<Sprite*>(toast->children().front().get())->setFlipX(true);
    write(toast, title, message);

    float height = toast->height();
    toast->setAnchor({0.5f, 0.5f});
    // It starts just above the screen: with a height of 80 its centre is 40 above the top edge,
    // and the first step brings it to 40 below.
    toast->setPosition(Director::width / 2, Director::height + height / 2);
    Director::topNode()->addChild(toast);
    play(toast, {act::moveBy(0.1f, {0, -height}), act::wait(5), act::moveBy(0.2f, {0, height})});
    return toast;
}

// Each waiting message takes two seconds off, but at least 0.2 seconds remain from now. One second
// into the usual 5.3, the first makes it 3.3, the second 1.3, and a third 1.2.
void CCompleteToastManager::hurry() { way_->setDuration(std::max(way_->duration() - 2, way_->elapsed() + 0.2f)); }

// ---- From the operators

CGMNoticeToastManager* CGMNoticeToastManager::getInstance() { return Singleton<CGMNoticeToastManager>::get(); }

RefPtr<Node> CGMNoticeToastManager::show(std::string_view title, std::string_view message) {
    RefPtr<Node> toast = drawBanner("00_main_noticebg.png");
    Vec2 place{0, Director::height - toast->height()};
    toast->setPosition(place);

    Label* text = _putStr(toast, whole(toast->width()), center, formatted("[%s] %s", title, message),
                          {.size = 20, .align = Align::Left});
    text->setAnchor({1, 0.5f});
    text->setColor({255, 0, 0});
    // With its anchor at the right end, the text now begins where the banner ends. For a banner of
    // 1000 and a text of 300, x runs from 1300 to 0, where the text has passed out on the left.
    // Longer texts run faster, as the time is fixed.
    text->setPosition(text->position() + Vec2{text->width(), 0});
    text->run(act::sequence({act::wait(0.2f), act::moveTo(15, {0, text->position().y})}));

    Director::topNode()->addChild(toast, INT_MAX);
    // The wait covers the text's own 0.2 and 15 seconds, so the banner leaves when the text is
    // through.
    play(toast, {act::wait(15.2f), act::moveTo(0.2f, {0, Director::height})});
    return toast;
}

// ---- At the bottom

CAlertToastManager* CAlertToastManager::getInstance() { return Singleton<CAlertToastManager>::get(); }

RefPtr<Node> CAlertToastManager::show(std::string_view title, std::string_view message) {
    constexpr Size size{Director::width, 100};
    auto bar = ColorLayer::create({0, 0, 0, 150}, size);
    write(bar, title, message);
    bar->setPosition(0, -size.height);
    Director::topNode()->addChild(bar);
    // Run directly and not through play, so the bar stays until hideMessage gives it a way out.
    bar->run(act::moveTo(0.1f, {0, 0}));
    return bar;
}

void CAlertToastManager::hideMessage() {
    // Every further message that queues calls this again, and a bar on its way out must not be
    // sent off twice.
    bool leaves = way_ != nullptr;
    if (!toast_ || leaves) return;
    play(toast_, {act::moveTo(0.2f, {0, -toast_->height()})});
}
