#pragma once

#include "engine/scene/Layer.h"

/// The title: its picture and music, and from there the way into the game.
class kelMorMenuScene : public Layer {
public:
    static RefPtr<Scene> createScene();
    static RefPtr<kelMorMenuScene> create();

    void drawLoginSelectorButton();
    void drawLoginButton();
    void drawGuestLoginPopup();
    void connectServer();

private:
    bool init();
    void updateFrame();
    void onKeyReleased(Key key);
    void doBackKey();

    // ---- The title, step by step
    void drawIntro();
    void drawSkeletonIntro();
    void drawIntroScreen();

    /// Chooses how the player logs in.
    void checkLoginMode();

    WeakPtr<Node> background_;
    bool onceDone_ = false;  // what a phase builds is built once
};
