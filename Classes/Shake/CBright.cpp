/*
 * Takes one number in a node's shader program in a straight line from its value at the start to
 * the given end.
 */
#include "Classes/Shake/CBright.h"

#include "Classes/common/effects/NodeLooks.h"
#include "engine/draw/ShaderProgram.h"

#include <cmath>

constexpr std::string_view brightnessUniform = "u_brightness";

RefPtr<CBright> CBright::create(float seconds, float brightness) { return make<CBright>(seconds, brightness); }

void CBright::start(Node* target) {
    TimedAction::start(target);
    const ShaderProgram* program = programOf(target);
    // Read at the start and not at creation, so a copy run later sets out from the brightness of
    // that moment.
    start_ = program ? program->get(brightnessUniform) : 0;
}

void CBright::progress(float part) {
    if (ShaderProgram* program = programOf(target())) program->set(brightnessUniform, std::lerp(start_, end_, part));
}

RefPtr<Action> CBright::copy() const { return create(duration_, end_); }
