#pragma once

/// What the platform tells the game, always on the engine thread.
class Application {
public:
    virtual ~Application() = default;

    /// Called once, when files, settings and the window are ready. False ends the program.
    virtual bool launched() = 0;
    virtual void enteredBackground() {}
    virtual void returnedToForeground() {}
};
