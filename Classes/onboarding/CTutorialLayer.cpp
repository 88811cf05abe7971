/*
 * Shows the talk of one tutorial entry in a TalkBox, whose end leads to closeLayer.
 */
#include "Classes/onboarding/CTutorialLayer.h"

#include "Classes/data/tables/GameDataManager.h"
#include "Classes/onboarding/TalkBox.h"

void CTutorialLayer::setPreView(int step, int entry, Callback<void()> done) {
    done_ = std::move(done);
    const Value& talk = GameDataManager::getInstance()->getTutorialVectorData(step)[entry];
    addChild(TalkBox::create(talk["communications"], {this, &CTutorialLayer::closeLayer}));
}

void CTutorialLayer::closeLayer() {
    // The callback is taken out before it runs, so closing again cannot repeat it.
    if (auto done = std::exchange(done_, {})) done();
    removeFromParent();
}
