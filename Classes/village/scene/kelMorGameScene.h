#pragma once

#include "engine/scene/Layer.h"

class CGlobalData;
class VillageBackdrop;
enum class InfoKind : int;
enum class VillageStatus : int;

/// The village: its map, its overlay and every screen over them. Battles and shows cover it and come back to it.
///
/// Nobody opens one of its screens himself: see `CGlobalData::PushStatus`.
class kelMorGameScene : public Layer {
public:
    /// With the player's village, which loads behind the loading screen once the phase says so.
    static RefPtr<Scene> createScene();
    /// Another player's village, with its map and overlay only. It loads once the phase says so.
    static RefPtr<kelMorGameScene> createWithGlobalData(CGlobalData* visited);

    /// What others put on it.
    static constexpr int loadingTag = 200;
    static constexpr int tutorialTag = 7'000'000;
    static constexpr int tutorialBlockerTag = 5'000'000;

    // ---- Loading and leaving (kelMorGameScene.Loading.cpp)

    void drawLoadingTip();
    /// The village is ready.
    void FadeLoading();
    /// What the device has asked to show meanwhile may come now.
    void allowNotices();
    /// For a player who has logged in: as soon as he is in his village and nothing covers it, the day's calendar, and
    /// after it a rank-up that he has left open.
    void greetOnArrival() { greetingDue_ = true; }
    /// Of another player's village: back to the own one.
    void leaveVisit();
    /// Unloads the ground and the walls, and takes everything off the map.
    void removeImageList();
    void doCivilScene();
    /// That of its age.
    void playMusic();

    // ---- Its screens (kelMorGameScene.Statuses.cpp, kelMorGameScene.BackKey.cpp)

    /// How map and overlay give way to a screen.
    enum class OpenType : int { Popup = 0, BuildingPanel = 1, FullScreen = 2, HideOverlay = 9 };
    void openType(OpenType type);
    void openPopup(VillageStatus status);
    /// While one is open, further requests wait.
    bool isScreenOpen() const { return screenOpen_; }

    void doBackKey();
    /// A pop-up that has heard the back key itself sets this, so that the village lets that press pass.
    bool backKeyConsumed = false;

    // ---- What goes by the clock, and the fire (kelMorGameScene.Timed.cpp)

    /// Completes the quests that only ask for the player to be there at some hour.
    static void checkTimingQuest();
    void SetFireScreen();
    void SetFireFinsish();

private:
    enum class LoadingStage { Start, Pictures, Background, Layers, Village, Fade, Done };

    bool init();
    bool initWithGlobalData(CGlobalData* visited);
    void updateFrame(float seconds);
    void updateVillage(float seconds);
    void updateVisit(float seconds);
    void updateMap(float seconds);
    bool isCovered() const;
    void updateNews(float seconds);
    void updateTutorial();
    void letTouchesPassTutorial();
    void startBattle();
    void returnFromBattle();

    void initLoading();
    void planNotifications();
    void LoadImageList();
    void initBackGround();
    void removeBackGround();
    void createLayers();
    template <class T>
    T* addLayer(const RefPtr<T>& layer, int z);
    void fillMap();
    void beginAgeUp();
    void endAgeUp();
    void buildNewAge();

    void popQueue();
    void backToVillage();
    void openBuilding(InfoKind kind);
    void openOther(VillageStatus status);
    void placeBoughtBuilding();
    void openActionPointShop();
    void openGuide();
    void openMail();
    void openQuests(VillageStatus list);

    void updateGuildStoreSkillState();
    void drawGuildInfo();
    void updateBurningTimeEventState();

    static constexpr std::string_view frameTimer = "updateFrame";

    WeakPtr<CGlobalData> game_;
    WeakPtr<VillageBackdrop> backdrop_;
    LoadingStage loadingStage_ = LoadingStage::Start;
    bool screenOpen_ = false;
    bool greetingDue_ = false;
    float inSight_ = 0;         // seconds without a cover, until the news
    float sinceEventList_ = 0;  // seconds
};
