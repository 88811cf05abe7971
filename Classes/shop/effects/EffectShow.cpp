/*
 * Gives an effect its view of the scene's queue, its list of touchable faces and its way off the
 * stage. The record methods answer null for an index out of range or a record of another kind, so
 * callers tell armies from items by asking. `cleanup` unloads the borrowed pictures.
 */
#include "Classes/shop/effects/EffectShow.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "engine/scene/Director.h"

EffectShow::EffectShow() = default;
EffectShow::~EffectShow() = default;

EffectScene& EffectShow::scene() const { return static_cast<EffectScene&>(*parent()); }
int EffectShow::queued() const { return static_cast<int>(scene().effectData_.size()); }

Record* EffectShow::recordAt(int index) const {
    return index >= 0 && index < queued() ? scene().effectData_[index].get() : nullptr;
}

CArmyData* EffectShow::armyAt(int index) const { return dynamic_cast<CArmyData*>(recordAt(index)); }
CEquipItem* EffectShow::itemAt(int index) const { return dynamic_cast<CEquipItem*>(recordAt(index)); }

void EffectShow::addOpenCard(Node* face, int index) { openCards_.push_back({face, index}); }

Record* EffectShow::openCardAt(Vec2 point) const {
    // A face that is gone is skipped, and where faces overlap the one added first answers.
    for (const OpenCard& card : openCards_)
        if (card.face && card.face->worldBox().contains(point)) return recordAt(card.index);
    return nullptr;
}

void EffectShow::clear() {
    openCards_.clear();
    removeAllChildren();
    stopAllActions();
    unscheduleAll();
}

void EffectShow::leave() {
    scene().removeFromParent();
    if (scene().isPushed_) Director::popScene();
}

void EffectShow::cleanup() {
    sheets_.unload();
    ColorLayer::cleanup();
}
