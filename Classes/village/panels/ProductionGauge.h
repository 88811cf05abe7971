#pragma once

#include "engine/scene/Node.h"

class CObjectManager;
class Label;
class Sprite;

/// How full a producer's store is, and above it how far the present minute has come.
class ProductionGauge : public Node {
public:
    explicit ProductionGauge(CObjectManager& producer);
    ~ProductionGauge() override;

private:
    void updateframe();

    WeakPtr<CObjectManager> producer_;
    RefPtr<Sprite> minuteBar_;
    RefPtr<Sprite> storeBar_;
    RefPtr<Label> amount_;
    int capacity_;
    int shownSeconds_ = -1;
    int shownAmount_ = -1;
};
