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

class CTutorialLayer;

/// Decides which tutorial runs, and keeps its overlay on the village. Where it stands is in the game state's
/// `tutorialInfo`.
class CTutorialManager {
public:
    static CTutorialManager* getInstance();

    // ---- The guides that wait. One that runs stays among them until it ends.

    /// Unless it waits already.
    void addTutorial(ETutorial guide);
    /// The same for one that is shown once on each device, if it is still due.
    void addTutorialOnce(ETutorial guide);
    void removeTutorial(ETutorial guide);
    int getTutorialCount() const { return static_cast<int>(waiting_.size()); }
    /// The one that has waited longest, or none. While a screen covers the village's buttons, those that point at them
    /// let the others pass.
    enum class Buttons { InSight, Covered };
    ETutorial getTutorial(Buttons ofVillage = Buttons::InSight) const;

    // ---- The one that runs

    /// Shows the present entry; in every frame while a tutorial runs.
    void setTutorial();
    /// The one on the village, or none.
    static CTutorialLayer* overlay();
    /// Makes way for the village's news. The entry that was shown comes again after them.
    void interruptTutorial();
    /// To an entry of the present step, at once. For a screen that has opened, so that the way to it is done.
    static void jumpToEntry(int entry);
    /// To an entry of another step, at which a new launch goes on too.
    void moveTutorial(int step, int entry);
    /// The village is the player's again.
    void endTutorial();

    // ---- Skipping the first tutorial (CTutorialManager.Skip.cpp)

    /// `nextEntry` is the one after that on the screen.
    static bool offersSkip(int step, int nextEntry);
    void checkSkipAlert();
    /// Its first half ends at the choice of a civilisation, its second at the last battle.
    void skipTutorial();

private:
    void drawSkipButton(CTutorialLayer& overlay);
    void closeTutorialPopup(int nextStep);

    std::vector<ETutorial> waiting_;
};
