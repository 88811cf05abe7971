#pragma once

#include "Classes/common/drawing/BorrowedSheets.h"
#include "engine/scene/Layer.h"

#include <array>

class MenuItem;
struct StartingHero;

/// The choice of a civilisation and a first hero, at the end of the first age. Three cards form a wheel; the one in
/// front opens its two heroes. It covers the village, and hands back to it when the server has taken the choice.
class kelMorCivilScene : public Layer {
public:
    static RefPtr<Scene> createScene();

    bool onTouchBegan(Touch& touch) override;

private:
    /// What shows one of the two heroes of the open civilisation.
    struct HeroLook {
        WeakPtr<Node> portrait, figure, aura;
    };

    bool init();
    void doBackKey();
    void releaseData();

    // ---- The wheel
    void drawCivilBG();
    void RotationCivil(int front);

    // ---- A civilisation and its heroes
    void onCivilInfoPopup();
    void showCivilInfoPopup();
    void drawHero(int side);
    void drawChoiceButton();
    void closeCivilInfoPopup();
    const StartingHero& heroAt(int side) const;
    void chooseHero(int side);

    // ---- What lies over it
    /// A dark layer, below which no button answers.
    Node* getPopupBG();
    void closeInnerPopup();
    /// The same by a button, with its sound.
    void cancelInnerPopup();
    void showHeroInfoPopup(int side);
    void showConfirmPopup();

    // ---- The server
    void sendChoice();
    void didSelectCivil(int result);

    std::array<WeakPtr<Node>, 3> cards_;
    int front_ = 0;
    const StartingHero* chosen_ = nullptr;
    WeakPtr<Node> civilInfo_;
    std::array<HeroLook, 2> looks_;
    WeakPtr<MenuItem> choiceButton_;
    BorrowedSheets sheets_;
};
