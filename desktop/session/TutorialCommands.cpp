/*
 * Adds the script commands that start the tutorial's lessons, wait for its steps and obey it as a
 * player would. "guide", "listen" and "follow" let frames pass until the game is ready, and throw
 * a `Failure` when it doesn't get there. "due" and "lesson" change the tutorial's state at once.
 * Touches go through Input at a place on the screen, so whatever lies on top receives them.
 */
#include "desktop/session/TutorialCommands.h"

#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "desktop/script/Screen.h"
#include "desktop/session/GameSession.h"
#include "engine/data/Format.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace {

using Arguments = ScriptPlayer::Arguments;
using Failure = ScriptPlayer::Failure;

void guide(ScriptPlayer& script, const Arguments& arguments) {
    const int wanted = static_cast<int>(arguments.numbers[0]);
    // A tutorial that isn't running counts as step 0, so "guide 0" waits for its end.
    auto step = [] { return game().tutorialInfo->isRunning ? game().tutorialInfo->step : 0; };
    if (!script.waitUntil([&] { return step() == wanted; }))
        throw Failure(formatted("the tutorial's step is %d, not %d", step(), wanted));
}

void makeDue(const Arguments& arguments) { CTutorialInfo::setDue(static_cast<int>(arguments.numbers[0]), true); }

void startLesson(const Arguments& arguments) { game().tutorialInfo->start(static_cast<int>(arguments.numbers[0])); }

// A frame follows each half, so that the game sees the finger down before it is lifted.
void touch(ScriptPlayer& script, Vec2 place) {
    for (auto finger : {Input::touchBegan, Input::touchEnded}) {
        finger(0, place);
        script.frame();
    }
}

void listen(ScriptPlayer& script, const Arguments&) {
    std::vector<Screen::Item> box;
    // Each call also refreshes `box`, which the touches below rely on: when `talks` is true, it
    // has a first item.
    auto talks = [&] { return !(box = Screen::find("TalkButton", Screen::Look::Touchable)).empty(); };
    if (!script.waitUntil(talks)) throw Failure("nobody talks");
    // One touch for each try, until the button is gone. The pause gives the next line of the talk
    // time to appear.
    const bool hasEnded = script.waitUntil([&] {
        touch(script, box.front().box.middle());
        script.frames(0.1);
        return !talks();
    });
    if (!hasEnded) throw Failure("the talk goes on");
}

// ---- Marks

/// None until it can be pressed.
const MenuItem* ring() {
    // The menu above the ring has to be enabled as well, for a ring that is visible may not answer
    // yet.
    const CTutorialLayer* overlay = CTutorialManager::overlay();
    const MenuItem* ring = overlay && overlay->isRunning() ? overlay->ring() : nullptr;
    const auto* menu = ring ? dynamic_cast<const Menu*>(ring->parent()) : nullptr;
    return menu && menu->isEnabled() && ring->isVisibleWithParents() ? ring : nullptr;
}

/// A button, a list, or a part of one.
bool isMadeToBePressed(const Node* node) {
    // Goes up through the parents, since the name may belong to a label or picture inside the
    // button.
    for (; node; node = node->parent()) {
        const auto* widget = dynamic_cast<const Widget*>(node);
        if (dynamic_cast<const MenuItem*>(node) || dynamic_cast<const ScrollView*>(node) ||
            (widget && widget->isTouchable()))
            return true;
    }
    return false;
}

bool liesAt(std::string_view what, Vec2 place) {
    if (what.starts_with("building ")) {
        // The map is asked what a touch there would hit, and that id has to be the one named. An
        // open office or a hidden map rules it out.
        const CObjectManager* building = game().worldLayer->isTouchBuilding(place);
        return building && what == formatted("building %d", building->objectId()) && game().worldLayer->isVisible() &&
               !Office::office().isOpen();
    }
    Screen::arrange();
    // The tutorial's own nodes don't count, or the ring could pass for the control below it.
    return std::ranges::any_of(Screen::find(what), [&](const Screen::Item& item) {
        return item.box.contains(place) && isMadeToBePressed(item.node) &&
               !Screen::liesIn(item.node, CTutorialManager::overlay());
    });
}

void follow(ScriptPlayer& script, const Arguments& arguments) {
    if (!script.waitUntil(ring)) throw Failure("the tutorial points at nothing");
    // Held by a RefPtr because the touch may take the overlay off the screen, and it is still
    // asked afterwards.
    const RefPtr<CTutorialLayer> overlay = CTutorialManager::overlay();
    // No frame has passed since the wait, so the ring is still there. The place is kept, as the
    // ring may be gone later.
    const Vec2 mark = ring()->worldBox().middle();
    // The control may still be on its way there.
    if (!script.waitUntil([&] { return !CPlatform::getInstance()->isShowing() && liesAt(arguments.text, mark); }))
        throw Failure(
            formatted("no '%s' can be pressed below the mark at (%.0f, %.0f)", arguments.text, mark.x, mark.y));
    touch(script, mark);
    if (!overlay->isLeaving()) throw Failure("the tutorial doesn't go on");
}

}  // namespace

// `std::ref` is needed because `bind_front` would copy the player. The second value is what a
// command takes: "guide" reads its one number without checking for it.
void addTutorialCommands(GameSession& session) {
    ScriptPlayer& script = session.script();
    script.add({"guide", 1, std::bind_front(guide, std::ref(script))});
    script.add({"due", 1, makeDue});
    script.add({"lesson", 1, startLesson});
    script.add({"listen", 0, std::bind_front(listen, std::ref(script))});
    script.add({"follow", ScriptPlayer::Command::text, std::bind_front(follow, std::ref(script))});
}
