#pragma once

#include "engine/scene/Layer.h"

class EffSprite;
class MenuItem;

/// The story that a new player is told before he chooses his name: moving pictures and narrated lines, with a talk and
/// a show battle between its two parts. It covers the title, and leaves it to ask for the nickname.
class CPrologoScene : public Layer {
public:
    static RefPtr<Scene> createScene();

private:
    struct Step;
    /// The whole story, in its order.
    static const Step steps[];

    bool init();
    void initPrologo();
    void drawPrologo();
    void nextPrologo();
    void SkipPrologoCB();
    void closePrologo();
    void updateSkipButton();
    void clearStage();

    // ---- Words
    void loadTalks(int tale, int entry);
    void drawPrologoContents();
    void nextPrologoTalk();
    void setTutorialText();

    // ---- Pictures
    /// In place of the present one, which stays until somebody takes it away.
    EffSprite* showPicture(std::string_view picture, float fadeSeconds, float scale = 1, Vec2 place = middle);
    void dismissPicture(float seconds);
    void movePicture(float seconds, Vec2 place, float scale);
    void panPicture(Vec2 place);
    void panAndQuake(Vec2 place);
    void shatterPicture();
    void drawRealms();
    void lightRealm(int realm);
    void lightAllRealms();

    // ---- The show battle
    void checkPreview();
    void goPreview();
    void checkNextTick();

    static const Vec2 middle;

    Value talks_;
    int step_ = 0;
    size_t talkEntry_ = 0;
    size_t line_ = 0;
    WeakPtr<EffSprite> picture_;
    WeakPtr<MenuItem> skipButton_;
};
