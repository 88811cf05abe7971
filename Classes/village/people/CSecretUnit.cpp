/*
 * Lets the merchant stroll from a random place and speak now and then. SetUNIT() starts the walk
 * and a timer that calls updateframe(), which moves an open bubble along with him and calls
 * SetTalk() when he has been silent long enough. The bubble belongs to his parent node and removes
 * itself, so he holds it only weakly.
 */
#include "Classes/village/people/CSecretUnit.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

// Counted from the start of a line, not its end: after 5 seconds of speech about 8 seconds of
// silence follow.
static constexpr float secondsBetweenLines = 13;
static constexpr float secondsOfLine = 5;
// The texts are numbered from 1, so keys run from TREASURE_SHOP_DAT_001 to _005. A higher count
// needs further texts.
static constexpr int lineCount = 5;
// The part of the window where the bars and buttons leave room for them.
static constexpr Rect roomForWords{350, 145, 645, 435};
static constexpr TextStyle speech{.size = 24, .color = black};

void CSecretUnit::SetUNIT() {
    setUpFigure("merchant");
    standOn(CWorldMap::getInstance()->GetRandomMapPos());
    StartMove();
    schedule("talk", 0, {this, &CSecretUnit::updateframe});
}

void CSecretUnit::updateframe(float seconds) {
    // While he is hidden, his silence isn't counted either.
    if (!isVisible()) return;
    if (bubble_) placeBubble();
    silence_ += seconds;
    if (silence_ <= secondsBetweenLines) return;
    silence_ = 0;
    SetTalk();
}

void CSecretUnit::placeBubble() {
    // The bubble is his sibling, not his child, so the spot over his head is converted to the
    // parent's coordinates. The test below needs window coordinates, hence the second conversion.
    bubble_->setPosition(localTransform().apply(overHead_));
    bubble_->setVisible(roomForWords.contains(parent()->toWorld(bubble_->position())));
}

void CSecretUnit::SetTalk() {
    if (bubble_) bubble_->removeFromParent();
    // The bubble hangs 12 above the pose, but at 45 at least: a pose top of 40.7 gives 52, and one
    // of 20 gives 45. It is measured once per line, so it doesn't bob with his steps.
    overHead_ = {0, std::max(45.0f, std::floor(figure()->poseBox().maxY()) + 12)};
    NineSlice* bubble = drawPanel(parent(), "ui_npc_speech bubble_01.png", {27, 22, 1, 1}, {}, {}, MapZ::InHand);
    bubble_ = bubble;
    placeBubble();
    bubble->setAnchor(Anchor::bottom);
    bubble->setName("MerchantTalk");
    std::string line = localizable(formatted("TREASURE_SHOP_DAT_%03d", Random::below(lineCount) + 1));
    Label* text = _putStrRect(bubble, center, center, line, speech, {.width = 300});
    // The panel grows to fit the text, but gets no lower than it was drawn. The text was centred
    // in the old size and has to be centred again.
    bubble->setContentSize({text->width() + 20, std::floor(std::max(text->height() + 16, bubble->height()))});
    text->setPosition(bubble->contentSize().middle());
    drawSprite(bubble, "ui_npc_speech bubble_02.png",
               {.x = whole(bubble->width() / 2 + 24), .y = 6, .anchor = Anchor::top});
    bubble->run(act::sequence({act::wait(secondsOfLine), act::removeSelf()}));
}
