#pragma once

#include "engine/scene/Layer.h"

/// The road from the start to the title, at every launch and every restart: it waits until the game may use the
/// device's storage, shows the logo, has the terms accepted, brings the resource packs up to date and loads the tables.
/// The program's phase leads it from step to step.
class IntroScene : public Layer {
public:
    static RefPtr<Scene> createScene();
    static RefPtr<IntroScene> create();
    /// The one that is running now, or none.
    static IntroScene* running();

    /// Begins again on the same scene.
    void initRestart();

    // ---- Steps that the patcher comes back to

    /// Has the terms accepted where they must be, then looks for new packs.
    void checkVersion();
    /// All packs are there: loads the tables, and goes on to the title.
    void doSetData();

    // ---- The film during a download, with the progress bar

    void playDownloadAni(int fromSecond);
    void removeDownloadAni();
    bool isDownloadAniShown() const;
    /// Remembers where the film is when the game goes to the background, and goes on from there after the return.
    void saveCurrentPositon();
    void checkGoogleSplashPlaying();

private:
    bool init();
    void startIntro();
    void UpdateFrame();
    void drawChinaLogo();
    void LogoEnd();
    void drawNoInternet();
    void doGameScene();
    void onKeyReleased(Key key);
    void doBackKey();

    bool stepDone_ = false;  // of a phase that waits for something
    float filmPosition_ = 0;
};
