#pragma once

/// Guides that explain something new, one step after the other.
enum class ETutorial : int {
    Level8 = 602,
    Level9 = 603,
    Level10 = 604,
    Level15 = 605,
    Level20 = 683,
};

class CTutorialManager {
public:
    static CTutorialManager* getInstance();
    /// Unless it waits already.
    void addTutorial(ETutorial guide);
};
