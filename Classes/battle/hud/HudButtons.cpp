/*
 * Helpers for the buttons over a battle; the first two accept a null button, while `spin` needs a
 * light that exists.
 */
#include "Classes/battle/hud/HudButtons.h"

#include "engine/scene/Actions.h"
#include "engine/ui/Menu.h"

void enableUnlessHeld(MenuItem* button, bool enabled) {
    if (button && button->isEnabled() != enabled && !button->isSelected()) button->setEnabled(enabled);
}

void slideAway(Node* button, Vec2 place) {
    if (button) button->run(act::moveTo(0.3f, place));
}

void spin(Node* light, float secondsARound) { light->run(act::forever(act::rotateBy(secondsARound, 360))); }
