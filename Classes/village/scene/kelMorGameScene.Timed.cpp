/*
 * Runs the village's clock-driven checks and its fire effect. The fire pair lays a pulsing dark
 * picture over the scene and takes it away again, finding it by its tag rather than by a stored
 * pointer. The other functions compare game state with the present time on each call and touch
 * quests, guild skills or the overlay where something is due, so they can be called in every
 * frame.
 */
#include "Classes/village/scene/kelMorGameScene.h"
#include "Classes/Components/Guild/hall/CGuildObjectInfoNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/scene/VillageBackdrop.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Events.h"

static constexpr int gloomTag = 201;

void kelMorGameScene::SetFireScreen() {
    game_->uiLayer->setVisible(false);
    // A second call while the picture is still there, even while it fades out, replaces it instead
    // of stacking another.
    removeChildByTag(gloomTag);
    Sprite* gloom = drawSprite(this, "map_dark.png", {.z = frontZ, .scale = 4, .tag = gloomTag});
    gloom->run(act::forever(act::sequence({act::fadeTo(1, 255), act::fadeTo(0.5f, 64)})));
    if (backdrop_) backdrop_->darken();
}

void kelMorGameScene::SetFireFinsish() {
    if (Node* gloom = childByTag(gloomTag)) {
        // The endless pulse would otherwise go on changing the opacity against the fade-out.
        gloom->stopAllActions();
        gloom->run(act::sequence({act::fadeOut(0.5f), act::removeSelf()}));
    }
    if (backdrop_) backdrop_->brighten();
}

void kelMorGameScene::checkTimingQuest() {
    int hour = game().GetGameTime().hour;
    // Whoever hears of a completed quest may change the list.
    for (size_t i = 0; i < game().missions.size(); ++i) {
        CMissionData* mission = game().missions[i];
        bool goesByHour =
            mission->questType == QUEST_TYPE::VillageAtHour1 || mission->questType == QUEST_TYPE::VillageAtHour2;
        if (!goesByHour || mission->rewardStep != RewardStep::Running) continue;
        const Value& goal = tables().getQuestData(mission->questId, mission->step);
        // The first hour counts and the last does not: with 12 and 14, the quest is met at 12 and
        // 13 but no longer at 14.
        if (hour < goal["SecondValue"].toInt() || hour >= goal["ThirdValue"].toInt()) continue;
        QuestDataManager::getInstance()->setProgressValueWithMissionData(mission, 1, QuestDataManager::Progress::Set);
        Events::send("InitQuest");
    }
}

void kelMorGameScene::updateGuildStoreSkillState() {
    auto hasExpired = [this](const CGuildStoreSkillData* skill) {
        return game_->GetCurrentGTime(skill->expireTime) >= 0;
    };
    if (std::erase_if(game_->guildStoreSkills, hasExpired) > 0) Events::send("UpdateGuildStoreSkillState");
}

void kelMorGameScene::drawGuildInfo() {
    constexpr int infoTag = 10'000'000;
    CObjectManager* hall = game_->guildHall;
    if (!hall) return;
    auto* info = hall->child<CGuildObjectInfoNode>(infoTag);
    if (!info) {
        // This only keeps the node from being created. Once it exists it is updated even after
        // guild and skills are gone.
        bool hasNothingToShow = !game_->GetPlayerGuildData() && game_->guildStoreSkills.empty();
        if (hasNothingToShow) return;
        info = CGuildObjectInfoNode::create();
        drawSprite(hall, info, {.y = hall->height() / 2 + 100, .z = infoTag, .tag = infoTag});
    }
    info->updateState();
}

void kelMorGameScene::updateBurningTimeEventState() {
    if (Node* button = game_->uiLayer->burningTimeButton) button->setVisible(game_->isBurningTime());
}
