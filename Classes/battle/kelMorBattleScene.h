#pragma once

#include "Classes/battle/BattleState.h"
#include "engine/scene/Layer.h"

/// A battle, from its preparation to its result. `CGlobalData::goAttack` says which one.
///
/// The scene opens it, runs its frames and closes it. The rules and the screens are in its parts: see `BattleState`.
class kelMorBattleScene : public Layer, public BattleState {
public:
    /// To be pushed; it pops itself.
    static RefPtr<Scene> createScene();
    static RefPtr<kelMorBattleScene> create();
    kelMorBattleScene();
    ~kelMorBattleScene() override;

    /// The black or dark layer of the opening, the show time and the result.
    static constexpr int curtainTag = 3001;

    // ---- Opening and closing (kelMorBattleScene.cpp)

    /// Builds the battle of the battle record behind a loading screen; again on an emptied scene for a retry.
    void initBattle();
    /// Clears field and HUD. Decks and statistics stay for the result screens.
    void releaseUnit();
    /// The same, and takes away all else that is on the scene or waits to happen there.
    void clearScene();
    /// `releaseUnit`, and unloads the battle's pictures and sounds.
    void releaseBattle();
    /// Goes back to the scene below.
    void closeBattle();
    bool gachaImagesLoaded = false;  // by the result screens, to be unloaded with the rest

    // ---- Frames (kelMorBattleScene.Frame.cpp)

    /// Whether `updateframe` is called.
    void runFrames(bool run);
    void updateframe(float seconds);
    BattleStatus getBattleStatus() const { return battleStatus; }
    void setBattleStatus(BattleStatus status) { battleStatus = status; }
    float getBattleTime() const { return elapsedTime; }

    /// Play begins again after so many seconds, in which the units walk in; then the back key works again too.
    enum class Camera { Free, AtEnemyEnd };
    void countDownToPlay(float seconds, Camera camera);

    /// Every unit's tick.
    void AI();
    /// Applies pending damage, moves those who walk, and finds the front lines.
    void doPlayMove();
    /// Takes the army units and blocks off the field whose death is over.
    void removeFinishedUnits();
    /// Takes away every effect that waits for its end.
    void removeEffects();

    /// Stops everything, buttons and touches too.
    void setPause(bool pause);
    /// Freezes the field and darkens it, for a hero's moment. After a flash `unitsPaused` stays as it is.
    enum class Freeze { WithFlash, Quietly };
    void setPauseUnits(bool pause, Freeze how);

    // ---- The pause pop-up (kelMorBattleScene.Pause.cpp)

    /// Pauses the battle and asks how to go on.
    void PauseButtonCB(Node* sender);
    /// Pauses it for any question; false, and nothing happens, unless it is being played.
    bool pauseForQuestion();
    /// Of the alert that asks it, which the back key closes.
    static constexpr int questionTag = 9'000'000;
    void continueBattle();
    void giveUp();
    void doBackKey();

    void cleanup() override;

private:
    enum class ReadyStep { SlideIn, StartEffect, Starting, Countdown };

    bool init();
    void initBattleData();
    void initBattleImage();
    void ActOpen();
    void ActLoading();
    void WarStart();
    void doReady();
    void doPlay();
    void runTutorial();

    ReadyStep readyStep_ = ReadyStep::SlideIn;
    Camera readyCamera_ = Camera::Free;
    float readyTimer_ = 0;
};
