#pragma once

#include "engine/scene/Layer.h"

#include <deque>
#include <map>

class CExploreStagePopupLayer;
class ExploreChapterNode;
class Menu;
class MenuItemSprite;
class RScrollViewController;

/// The map of one chapter with a point for each stage, and below it the ways to the other kinds of battle. The chapter
/// is that of the stage record.
class kelMorMapLayer : public Layer {
public:
    /// With its buttons, and a curtain in place of the map.
    static RefPtr<kelMorMapLayer> create();
    kelMorMapLayer();
    ~kelMorMapLayer() override;

    /// Its back button leads to the attack, not to the village.
    bool openedFromAttackReady = false;
    ExploreChapterNode* chapterNode() const { return chapterNode_; }

    // ---- The map

    void drawMap();
    void moveFocusMapOffset(int stage);
    void setMapTouch(bool enabled);

    // ---- The pop-up of a stage

    /// Nothing happens when the player may not enter it.
    void openStageInfoPopup(int chapter, int stage);
    void showNextStagePop();
    void closePop();

    // ---- Buttons (kelMorMapLayer.Buttons.cpp)

    enum class Tag : int { Back = 0, EditTeam = 10'000 };
    void ButtonCB(Node* button);
    void showButtons() { moveButtons(0); }
    void hideButtons() { moveButtons(-200); }
    /// From this level on the player may hunt.
    static constexpr int huntingLevel = 15;
    /// Nothing happens while its button is locked.
    void openHunting();

    /// It takes touches only so that a double tap on a button here presses none of the view that this opens.
    bool onTouchBegan(Touch&) override { return false; }
    void onEntranceFinished() override;
    void cleanup() override;

private:
    bool init();
    void drawChapterSelector();
    void changeChapter(int chapter);
    void closeMap();
    void drawPictures(Node* background) const;
    void drawStagePoint(Node* background);
    void setMapOffset(float x);

    void drawFrameButtons();
    void drawBattleButtons();
    MenuItemSprite* drawBattleButton(int placeFromRight, std::string_view name, Callback<void(Node*)> function);
    void moveButtons(float y);
    void requestMatch();
    void makeWayForTeam();

    RefPtr<ExploreChapterNode> chapterNode_;
    RefPtr<RScrollViewController> scrollController_;  // none while no map is drawn
    WeakPtr<Menu> stagePoints_;
    std::map<int, float> stagePositions_;
    std::vector<RefPtr<MenuItemSprite>> battleButtons_;
    WeakPtr<MenuItemSprite> huntingButton_;
    WeakPtr<CExploreStagePopupLayer> popup_;
    std::deque<std::pair<int, int>> pendingPopups_;  // asked for while it was not on the scene
    int loadedChapter_ = 0;
    float focusX_ = 0;
};
