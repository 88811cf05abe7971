#pragma once

#include "Classes/shop/effects/EffectShow.h"

struct SkeletonEvent;

/// The birth of a noble. The events of its main animation lead the camera, and in the end reveal the card.
class NobleShow : public EffectShow {
public:
    void play(const CArmyData* noble);
    void didHear(const SkeletonEvent& event);

private:
    void drawBackground();
    void drawFigure(const CArmyData& noble);

    void removeFigure();
    void jolt();
    void startTrembling();
    void stopTrembling();
    void lookUp();
    void lookDown();
    void reveal();
    void drawRisingLights();
    void didTouchOKButton();

    WeakPtr<Node> background_;
    WeakPtr<Node> standLight_;
    WeakPtr<Node> particles_;
    WeakPtr<Node> card_;
};
