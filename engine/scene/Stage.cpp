/*
 * Keeps a stack of scenes and brings the screen in line with its top. Removed scenes are collected
 * until changeScenes compares the top with the shown scene, calls the enter and exit hooks and
 * starts or ends a transition. While one runs, the old scene is held beside the new one and draw
 * mixes them by the time passed.
 */
#include "engine/scene/Stage.h"

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

#include <algorithm>

// The calls of the game only change the stack. What that means for the scenes is worked out once a frame, so a scene
// that is covered and uncovered in one call notices nothing.

void Stage::replace(Node* scene, Transition transition) {
    if (!expect(scene, "No scene was given to run.")) return;
    RefPtr<Node> held = scene;
    if (!scenes_.empty()) {
        discard(std::move(scenes_.back()));
        scenes_.pop_back();
    }
    scenes_.push_back(held);
    next_ = transition;
}

void Stage::push(Node* scene) {
    if (!expect(scene, "No scene was given to push.")) return;
    scenes_.push_back(scene);
    // Drops the transition of a replace made earlier in the same frame.
    next_ = {};
}

void Stage::pop() {
    if (scenes_.empty()) return;
    discard(std::move(scenes_.back()));
    scenes_.pop_back();
    next_ = {};
}

void Stage::popToRoot() {
    while (scenes_.size() > 1) pop();
}

// Takes over the stack's reference, so a scene that pops itself in its own callback lives on until
// changeScenes.
void Stage::discard(RefPtr<Node> scene) { discarded_.push_back(std::move(scene)); }

// It is never on the stack, so changeScenes won't call its hooks; it enters here.
Node* Stage::topNode() {
    if (!topNode_) {
        topNode_ = Node::create();
        topNode_->onEnter();
        topNode_->onEntranceFinished();
    }
    return topNode_;
}

void Stage::finishTransition() {
    // Emptied before the hooks run, so they meet no half-ended transition.
    RefPtr<Node> old = std::exchange(leaving_, nullptr);
    transition_ = {};
    if (old) {
        old->onExit();
        cleanUp({old});
    }
    if (shown_) shown_->onEntranceFinished();
}

void Stage::cleanUp(const std::vector<RefPtr<Node>>& discarded) {
    // A scene popped and pushed again within a frame is still in use.
    for (Node* scene : discarded)
        if (!holds(scenes_, scene)) scene->cleanup();
}

void Stage::changeScenes(float seconds) {
    if (leaving_) {
        transitionTime_ += seconds;
        // A new top ends the transition early, so no more than two scenes are ever mixed.
        if (transitionTime_ >= transition_.seconds || shown_.get() != top()) finishTransition();
    }

    // Hooks may change scenes again; then the next frame goes on from there.
    RefPtr<Node> next = top();
    // A scene pushed and popped between two frames was never shown, but still needs its cleanup.
    if (next == shown_) return cleanUp(std::exchange(discarded_, {}));
    RefPtr<Node> old = std::exchange(shown_, next);
    auto discarded = std::exchange(discarded_, {});
    Transition transition = std::exchange(next_, {});
    if (old && transition.kind != Transition::Kind::None && transition.seconds > 0) {
        // Still drawn for a while, so finishTransition cleans it up instead.
        std::erase(discarded, old);
        leaving_ = old;
        transition_ = transition;
        transitionTime_ = 0;
        old->forEach([](Node& node) { node.setRest(Node::Leaving, true); });
        next->onEnter();
    } else {
        if (old) old->onExit();
        if (next) next->onEnter();
        if (next) next->onEntranceFinished();
    }
    cleanUp(discarded);
}

void Stage::draw(Renderer& renderer) {
    const Transform toScreen;
    if (!leaving_) {
        if (shown_) shown_->visit(renderer, toScreen, false);
    } else {
        float part = std::clamp(transitionTime_ / transition_.seconds, 0.0f, 1.0f);
        if (transition_.kind == Transition::Kind::CrossFade) {
            leaving_->visit(renderer, toScreen, false);
            renderer.beginGroup(static_cast<uint8_t>(part * 255));
            shown_->visit(renderer, toScreen, false);
            renderer.endGroup();
        } else {
            // The old scene goes in the first half, the new one comes in the second.
            (part < 0.5f ? leaving_ : shown_)->visit(renderer, toScreen, false);
            // Rises to 1 at the middle, where the scenes swap unseen, then falls: a part of 0.25
            // gives 0.5, and so does 0.75.
            float cover = part < 0.5f ? part * 2 : 2 - part * 2;
            Color4 color = multipliedWithAlpha(Color4(transition_.color, static_cast<uint8_t>(cover * 255)));
            Vertex* corner = renderer.quads({}, 1);
            for (float y : {0, Director::height})
                for (float x : {0, Director::width}) *corner++ = {x, y, 0, 0, color, renderer.textureSlot()};
        }
    }
    topNode()->visit(renderer, toScreen, false);
}

void Stage::clear() {
    for (Node* scene : {topNode_.get(), leaving_.get(), shown_.get()})
        if (scene) scene->onExit();
    // The list is emptied first, so a hook that changes the stack doesn't disturb this loop.
    for (Node* scene : std::exchange(scenes_, {})) scene->cleanup();
    for (Node* scene : std::exchange(discarded_, {})) scene->cleanup();
    // changeScenes took it off the discarded ones.
    if (leaving_) leaving_->cleanup();
    topNode_ = leaving_ = shown_ = nullptr;
    next_ = transition_ = {};
}
