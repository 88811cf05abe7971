#pragma once

#include "engine/scene/Application.h"

/// The game as the platform sees it: it is launched once, goes to the background and comes back.
class GameApplication : public Application {
public:
    bool launched() override;
    void enteredBackground() override;
    /// After a long absence the player starts anew: his village has gone on without him.
    void returnedToForeground() override;

    /// The event that screens hear at a return.
    static constexpr const char* willEnterForeground = "gameWillEnterForeground";
};
