/*
 * Celebrates a new level and collects what it has unlocked. riseFrom() notes the level before the
 * rise, and initLevelUp() opens the pop-up when the village is free for it, handing that level
 * over and clearing the note. When the pop-up has closed, it adds the unlocked objects to
 * newlyActiveIds and pushes the status that announces them.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/news/Announcement.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/skeleton/Skeleton.h"

#include <optional>
#include <utility>

using namespace PopupParts;

namespace {

/// The player has risen. What the new levels unlock is announced after it.
class LevelUpPopup : public Announcement {
public:
    explicit LevelUpPopup(int levelBefore)
        : Announcement({.code = BackCode::LevelUp, .closeEffect = silence}), levelBefore_(levelBefore) {}

private:
    void drawNews() override;
    void drawCrest(int level);
    void drawLevels(int level);
    void closed() override;

    const int levelBefore_;
};

/// A building of the village, or else one of the shop.
std::optional<int> unlockedObject(int level) {
    constexpr int buildingPage = 1, anyCivil = 0;
    // The village's own buildings are asked first, and the first hit ends the search, so a level
    // yields one object at most.
    for (const CObjectManager* building : game().buildings)
        if (building->isActiveNow(level)) return building->objectId();

    for (int i = 0; i < tables().GameDataMaxList(buildingPage); ++i) {
        const Value& row = tables().GameDataByIndex(i, buildingPage);
        int civil = row["ActiveCivil"].toInt();
        // A shop row counts if it is open to every civil (0) or to the player's own, and if its
        // level is exactly this one.
        if ((civil == anyCivil || civil == game().civil) && row["ActiveLevel"].toInt() == level)
            return row["ID"].toInt();
    }
    return std::nullopt;
}

void LevelUpPopup::drawNews() {
    constexpr int fanfare = 15;
    drawCrest(game().GetLevel());
    drawLevels(game().GetLevel());
    // The button goes through the host's ButtonCB(), which plays the closing sound; the pop-up
    // itself is set to close in silence.
    Node* confirm = SetButton(this, "ui_btn_common_pop_bg04.png", {game().popViewLayer.get(), &CPopViewLayer::ButtonCB},
                              {.name = "LevelUpOKButton", .y = MidY - 245, .tag = 1});
    _putStrShadow(confirm, center, center, localizable("CGlobalData_026"), Style::outlined.sized(34));
    game().PlayEffect(fanfare);
}

void LevelUpPopup::drawCrest(int level) {
    constexpr int y = MidY + 50;
    for (std::string_view animation : {"bg", "step02"})
        if (Skeleton* light = drawSkeletonFile(this, "skLevelUp", MidX, y, 0, 0)) light->play(0, animation, true);
    Skeleton* crest = drawSkeletonFile(this, "skLevelUp", MidX, y, frontZ, 0);
    // The level number hangs on the crest, so without the skeleton it is left out too.
    if (!crest) return;
    crest->setSkew({});
    // The entrance plays once, and the queued loop takes over when it ends.
    crest->play(0, "step01", false);
    crest->queue(0, "step01_loop", true);
    _putStrShadow(crest, center, 42, std::to_string(level), {.size = 64, .outline = {52, 21, 11}, .kerning = 4});
}

void LevelUpPopup::drawLevels(int level) {
    constexpr int rankingLevel = 15, y = 72;
    constexpr TextStyle words{.size = 24, .color = {255, 254, 216}, .align = Align::Left};
    Node* bar = drawBar(MidY - 58);
    drawSprite(bar, "ui_main_icon_star.png", {.x = 100, .y = y, .scale = 0.6f});
    _putTextScale(bar, 128, y, localizable("kelMorPopViewLayer_085"), words, 200);
    // Ends at 400 while the new level starts at 420, so the gap between them stays the same for
    // any number of digits.
    _putStr(bar, 400, y, formatted("%d   >", levelBefore_), words.colored({254, 210, 0}).aligned(Align::Right));
    _putStr(bar, 420, y, std::to_string(level), words.colored({255, 120, 0}));
    if (level == rankingLevel)
        _putStr(bar, center, -34, localizable("kelMorPopViewLayer_145"), {.size = 22, .color = {176, 252, 30}});
}

void LevelUpPopup::closed() {
    std::vector<int>& unlocked = game().popViewLayer->newlyActiveIds;
    // Covers each level gained: a rise from 4 to 6 asks for 5 and then 6.
    for (int level = levelBefore_ + 1; level <= game().GetLevel(); ++level)
        if (std::optional<int> objectId = unlockedObject(level)) unlocked.push_back(*objectId);
    if (!unlocked.empty()) game().PushStatus(VillageStatus::NewBuildings, CGlobalData::InQueue::First);
}

}  // namespace

void CPopViewLayer::riseFrom(int level) {
    // Zero means that nothing is noted. The first call holds until the pop-up opens, so rises from
    // 4 to 5 and from 5 to 6 are shown together as 4 > 6.
    if (levelBefore_ == 0) levelBefore_ = level;
}

void CPopViewLayer::initLevelUp() {
    int level = game().GetLevel();
    // Returns before anything is changed, so a rise that can't be shown now keeps its note for a
    // later call.
    if (Office::isOnStageMap() || isShown() || celebratedLevel_ == level) return;
    celebratedLevel_ = level;
    int before = std::exchange(levelBefore_, 0);
    // Without a usable note, one level is assumed: at level 7 with nothing noted, the pop-up shows
    // 6 > 7.
    open<LevelUpPopup>(before > 0 && before < level ? before : level - 1);
}

void CPopViewLayer::ButtonCB() {
    game().PlayEffect(Effect::Close);
    releaseLevelUp();
}

void CPopViewLayer::releaseLevelUp() { close<LevelUpPopup>(); }
