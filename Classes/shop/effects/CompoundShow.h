#pragma once

#include "Classes/net/requests/Choices.h"
#include "Classes/shop/effects/EffectShow.h"
#include "Classes/shop/effects/ShowParts.h"

class Popup;
struct GradeUpChoiceReply;

/// Two cards or items become one of a higher grade. For an army the server has rolled a second result, which the
/// player may pay to see; then he keeps one of the two.
class CompoundShow : public EffectShow {
public:
    CompoundShow();
    ~CompoundShow() override;

    void play();
    void explosionArmyCompound(EffectScene::Results shown);
    /// Only closes a question.
    void doBackKey() override;

private:
    bool showsArmies() const { return armyAt(0) != nullptr; }
    Node* drawCard(Node* frame, int index);
    void drawMaterial(Side side);
    void drawLightning();
    void drawResult(int index, float x, float scale);

    // ---- The player's decision (CompoundShow.Choice.cpp)
    void drawButtonsOfOneResult();
    void drawChoiceButton(KeptResult kept, float x);
    void showReCompoundBtn();
    void showReCompoundConfirmPopup();
    void askPlayer(std::string_view question, Callback<void()> yes);
    void retryArmyCompound();
    void didRetry(int result);
    void selectArmyCompound();
    void reqSelectArmyCompound(KeptResult kept);
    void didChoose(int result, const GradeUpChoiceReply& reply);
    /// While a request is under way. Answers what gives them back.
    Callback<void()> restButtons();

    WeakPtr<Popup> question_;
};
