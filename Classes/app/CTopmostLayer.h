#pragma once

#include "engine/scene/Events.h"
#include "engine/scene/Layer.h"

namespace Utility {

/// Lies unseen above everything on every scene that is played. It keeps the login alive, and ends it when the player
/// hasn't touched the screen for half an hour.
class CTopmostLayer : public Layer {
public:
    static constexpr int zAndTag = 1'000'000'000;
    static void addTo(Node* scene) { scene->addChild(create(), zAndTag, zAndTag); }
    static RefPtr<CTopmostLayer> create();

    void onEnter() override;
    void onExit() override;

private:
    void stopWatching();
    void KeepAliveTime(float seconds);
    void startIdleTime();
    void idleTimeIsUp();
    void didReturnToForeground();
    void logoutFromServer();
    void drawWaitingAlert();

    int64_t idleStart_ = 0;  // in microseconds of the device's clock
    Events::Handle foregroundListener_ = 0;
    WeakPtr<TouchListener> activityListener_;
    bool loggedOut_ = false;
};

}  // namespace Utility
