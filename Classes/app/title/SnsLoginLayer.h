#pragma once

#include "engine/scene/Layer.h"

#include <string>

class kelMorMenuScene;

/// The ways to sign in. The login platform type of the server client is one of these numbers.
namespace Channel {
enum : int {
    None = 0,
    Facebook = 1,
    GooglePlay = 2,
    GooglePlayOverSelector = 3,
    Guest = 4,
    LoginButton = 5,
    Kakao = 6,
    Cc = 7,
    DasQuin = 8,
    SecondCc = 9,
    Uc = 10,
    Sdk360 = 11,
};
}

/// The platform's half of the login: which channel has a signed-in account, the choice of one, and its sign-in. The
/// title holds one meanwhile, and goes on with the game server afterwards. Channels answer through `GameReports`.
class SnsLoginLayer : public Layer {
public:
    static constexpr std::string_view nodeName = "SnsLoginLayer";
    static RefPtr<SnsLoginLayer> create();

    /// Goes on with the account that is signed in, or has one signed in.
    void checkLogin();
    void login(int channel);
    void showLoginSelector();
    bool isSelectorShown() const;
    /// Whether the title offers the selector again.
    enum class Redraw { No, Yes };
    void closeLoginSelector(Redraw redraw);
    /// The channel has answered. Unless somebody is signed in a second later, the title asks once more.
    void endSignIn();

    /// Whether any channel has a signed-in account.
    static bool getLoginState();
    static void logout();
    /// Makes the guest's village that of the account which has just signed in.
    static void guest2Member();
    /// Back to the intro, with the next frame.
    static void restartGame();
    /// Which of the publisher's servers the account belongs to.
    static std::string getServerCode();

    /// A publisher's store has been paid: the server is asked until it knows of it.
    static void afterDasquinIapBuy();

private:
    kelMorMenuScene* title() const;
    void drawLoginButton();
    void removeSelf();
    void returnToTitle();
    void connectServerWithSetID();
    void connectServer();
};
