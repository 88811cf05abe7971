#pragma once

#include "engine/scene/Node.h"

class CArmyData;

/// What glows behind a large army card of grade 3 or more: a pulsing light, a flickering aura and rising sparks, in the
/// grade's colour. Add it to the card.
class ArmyCardBackendEffectNode : public Node {
public:
    static RefPtr<ArmyCardBackendEffectNode> create(const Node* card, const CArmyData* army);
    virtual bool initWithCard(const Node* card, const CArmyData* army);

private:
    void drawCardEffect(const Node& card, int grade);
};
