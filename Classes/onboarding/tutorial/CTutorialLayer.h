#pragma once

#include "engine/scene/Layer.h"

#include <functional>
#include <vector>

class CObjectManager;
class MenuItem;
enum class OfficeButton : int;
enum class VillageStatus : int;

/// Shows one entry of a tutorial over the screen: a talk, a mark to press, a picture. It removes itself when that is
/// done, and `CTutorialManager` brings the next.
///
/// The player never touches the control below a mark. The mark's handler does what the control would.
class CTutorialLayer : public Layer {
public:
    static RefPtr<CTutorialLayer> create() { return makeWith<CTutorialLayer>(&CTutorialLayer::init); }

    // ---- Its entry

    /// By its place in the step's list, where 0 is the title. Before `setData`.
    void setStep(int entry) { entry_ = entry; }
    int entry() const { return entry_; }
    /// Shows the entry. `done` runs once, as the overlay closes.
    void setData(int step, Callback<void()> done = {});
    /// The entry's talk, whatever its kind.
    void setPreView(int step, int entry, Callback<void()> done);

    /// False lets touches reach the screen below as well.
    bool getSwallowTouch() const { return swallows_; }
    /// The village hides and disables what lies on it when it opens a screen; this undoes that.
    void stayInReach();
    void hideView();
    void showView();

    // ---- Its end

    void closeLayer();
    static constexpr float usualDelay = 0.5f;
    /// On to the next entry, or to one of another step.
    void translateTutorialStep(float delay = usualDelay);
    void translateTutorialState(float delay, int step, int entry = 1);
    /// One of these two is under way.
    bool isLeaving() const { return isLeaving_; }

    // ---- Marks (CTutorialLayer.Marks.cpp)

    using Handler = std::function<void(CTutorialLayer&)>;
    /// An open mark darkens nothing and keeps no touch from the screen.
    enum class Mark { Masked, Open };
    void drawForceMoveMark(Vec2 place, Handler handler, Mark mark);
    /// None while the entry has no mark.
    MenuItem* ring() const { return ring_; }

    static constexpr int stagePopupZ = 5002;

private:
    bool init();
    const Value& shownEntry() const;
    void drawViewNPC();
    void drawTalkBoxGuide();
    void didTalk();
    void drawEnd();
    void closeSoon();
    bool onTouchBegan(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;

    // CTutorialLayer.Marks.cpp
    void drawMask(Vec2 place);
    void drawArrow(Vec2 place, Mark mark);
    void drawRing(Vec2 place);
    void didTouchRing();
    void revisionArrowPosition();
    /// The top of the last building of a kind; (0, 0) without one.
    Vec2 getObjectScreenPosition(int objectId) const;
    /// Brings the first building of a kind to the middle, and answers its position in the village's list or -1.
    static int findTargetBuildIndex(int objectId);
    void drawUnlockEffect(Vec2 place);
    void drawGuideOn(std::string_view picture);

    // ---- What each mark stands for (CTutorialLayer.Steps.cpp)

    void drawTouchMark(Vec2 place);
    /// Empty for a mark that stands for nothing.
    Handler handlerOfEntry() const;

    // ---- The village's controls (CTutorialLayer.Village.cpp)

    /// Selects it, and asks the village for one of its panels.
    static void openBuilding(const CObjectManager* building, VillageStatus panel);
    /// The entries 2 to 6 of a step that upgrades a building.
    void leadThroughUpgrade(CObjectManager* building);
    void didTouchGoStoreButton();
    void didTouchGoStoreRootArmyButton();
    void didTouchStoreExitButton();
    void didTouchRootItemButton();
    void didTouchHuntingButton();
    void didTouchStageMapButton();
    void didTouchGoHuntingButton();
    void didTouchArmyOfficeUpgrade();
    void didTouchUpgradeCivilButton();
    void didTouchHeroOfficeUpgrade();

    // ---- The war office's controls (CTutorialLayer.Office.cpp)

    /// What a button of the selected building's bar does.
    static void openOffice(VillageStatus view);
    static void leaveOffice();
    void didTouchArmyOfficeButton();
    void didTouchGoSoldierManagerButton();
    void didTouchArmySelectButton();
    void didTouchArmySetSlotButton();
    void didTouchArmySlotChoiceButton(int slot);
    void didTouchBackButton();
    void didTouchArmyUpgradeButton();
    void didTouchArmyUpgradeMeterialButton(int listIndex);
    void didTouchArmyGoUpgradeButton();
    void didTouchArmyRankUpButton();
    void didTouchArmyGoRankUpButton();
    void didTouchEquipItemButton();
    void didTouchMakResouceItemButton();
    void didTouchHeroUpgradeButton();

    // ---- The guides after the first tutorial (CTutorialLayer.Guides.cpp)

    /// Ends a guide whose next marks would point at nothing. What stands in its way is the player's to settle.
    void leaveItToThePlayer();
    void didTouchGoldUpgrade();
    void didTouchGoldStorageUpgrade();
    void leadThroughGoldUpgrade(int objectId);
    void awaitUpgrade();
    void didTouchInfoView();
    void didTouchGuildBuild();
    void didTouchMisteryBuild();
    void didTouchStealButton();
    void didTouchGoStealButton();
    void awaitBattle();
    void didTouchEnchantArmyOptionButton();
    static void raiseArmyOfficeForNobles();
    void didTouchArmyManagerButton();
    void didTouchSSSRankArmy();
    void didTouchMaterialArmy();
    void didTouchOfficeButton(OfficeButton button, float delay);
    void didTouchNoblessOKButton();
    void didTouchEquipNoblessSlot();
    void didTouchLeaveArmyManagerButton();

    int step_ = 0;
    int entry_ = 0;
    Value entries_;
    Callback<void()> done_;
    bool swallows_ = true;
    bool isLeaving_ = false;

    Handler handler_;
    WeakPtr<Node> mask_, arrow_;
    WeakPtr<MenuItem> ring_;
    std::vector<WeakPtr<Node>> atMark_;  // the ring and the mask's hole
    int targetBuilding_ = -1;            // that the mark follows, by position in the village's list
};
