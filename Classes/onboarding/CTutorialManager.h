#pragma once

#include <vector>

/// Guides that explain something new, one step after the other.
enum class ETutorial : int {
    Level8 = 602,
    Level9 = 603,
    Level10 = 604,
    Level15 = 605,
    GoldProduction = 615,
    GoldStorage = 616,
    Shop = 617,
    Level20 = 683,
    Merchant = 900,
    None = 909,
};

class CTutorialManager {
public:
    static CTutorialManager* getInstance();
    /// Unless it waits already.
    void addTutorial(ETutorial guide);
    /// The same for one that is shown once on each device, if it is still due.
    void addTutorialOnce(ETutorial guide);
    int getTutorialCount() const { return static_cast<int>(waiting_.size()); }
    /// The one that has waited longest.
    ETutorial getTutorial() const { return waiting_.empty() ? ETutorial::None : waiting_.front(); }
    /// Shows the present step; in every frame while a tutorial runs.
    void setTutorial();

private:
    std::vector<ETutorial> waiting_;
};
