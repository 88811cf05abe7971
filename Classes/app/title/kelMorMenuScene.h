#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Menu.h"

class EditBox;
class SnsLoginLayer;

/// The title: its picture and music, the login, and a new player's nickname. It follows the phases that the server's
/// replies set, and ends in the village.
class kelMorMenuScene : public Layer {
public:
    /// Of the scene and of this layer in it.
    static constexpr const char* nodeName = "kelMorMenuScene";
    static RefPtr<Scene> createScene();
    static RefPtr<kelMorMenuScene> create();

    // ---- The login (kelMorMenuScene.Login.cpp), which the channels' layer has its part in

    /// "Touch to Start", which opens the choice of a channel.
    void drawLoginSelectorButton();
    /// "Touch to Start", which logs in; or first the sign-in that this needs.
    void drawLoginButton();
    void drawGuestLoginPopup();
    /// Logs in with the account that is signed in. When that has expired, the player signs in again.
    void connectServer();
    /// The login has led nowhere: the player may begin another one, or leave.
    void offerLoginAgain();

private:
    bool init();
    void updateFrame();
    void onKeyReleased(Key key);
    void doBackKey();
    void doGameScene();

    // ---- The title, step by step
    void drawIntro();
    void drawSkeletonIntro();
    void drawIntroScreen();

    void checkLoginMode();
    SnsLoginLayer* channels();
    void startPlatformLogin();
    void drawTouchToStart(const char* textName, const char* buttonName, MenuItem::Function touched);
    void drawKakaoButton();
    void doLoginSeq();
    void checkVersion();

    // ---- A new player (kelMorMenuScene.Nickname.cpp)
    void startNewPlayer();
    void drawCreateNick();
    void drawNicknameField(Node* popup);
    void checkNickname();
    void dropNicknamePopup();
    void drawMakeNickMessage();
    void showNicknameRefused();
    void showNicknameAccepted();
    void drawMessage(std::string_view text);

    WeakPtr<Node> background_;
    WeakPtr<EditBox> nicknameField_;
    bool onceDone_ = false;  // what a phase builds is built once
    bool isLoginStarted_ = false;
    bool touchLogin_ = false;  // a touch logs in a guest, whatever the channels say
};
