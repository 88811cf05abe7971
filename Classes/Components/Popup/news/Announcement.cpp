/*
 * Lays a notice over the village: build() freezes the scene's buttons and fades in a dim layer,
 * then lets the derived class draw, and cleanup() hands the same buttons back.
 */
#include "Classes/Components/Popup/news/Announcement.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"

using namespace PopupParts;

Announcement::Announcement(const Habits& habits) : VillagePopup(habits) { setTag(CPopViewLayer::newsTag); }
Announcement::~Announcement() = default;

void Announcement::build() {
    // Done before drawNews(), so the notice's own buttons can't be among those collected.
    _getEnableButtons(game().gameScene, frozenButtons_);
    auto dim = ColorLayer::create({0, 0, 0, 0});
    addChild(dim, -1);
    dim->run(act::fadeTo(0.5f, 180));
    drawNews();
}

void Announcement::cleanup() {
    _EnableButtonsArray(frozenButtons_);
    VillagePopup::cleanup();
}

Node* Announcement::drawBar(int y) {
    return drawBox(this, "ui_lv_up_dim.png", {580, 108}, {MidX, static_cast<float>(y)});
}
