#pragma once

#include "Classes/Components/Menu/CLeadTimer.h"

class Label;
class Sprite;

/// The gauge of a machine that produces: a bar with the percentage, and the time that is left above it.
class ResourceItemProductionTimer : public CLeadTimer {
public:
    static RefPtr<ResourceItemProductionTimer> create(int leadSeconds, Color4 captionColor, int age);
    bool initWithLook(int leadSeconds, Color4 captionColor, int age);

    /// Also again, after it has finished.
    void start(const _GAME_TIME& startTime);
    void update(float seconds) override;

private:
    void drawCaption(Color4 color);
    void drawTimerInfo();

    WeakPtr<Sprite> bar_;
    Rect fullBar_;
    WeakPtr<Label> timeLabel_;
    WeakPtr<Label> percentLabel_;
};
