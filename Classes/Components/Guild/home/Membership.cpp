/*
 * Changes the player's membership in the game state, and sends the requests that lead to such
 * changes. A change runs when the server answers 0; `partWithGuild` is one, and clears everything
 * through `forgetGuild` before it closes the office.
 */
#include "Classes/Components/Guild/home/Membership.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/scene/Director.h"
#include "engine/text/Label.h"

using namespace Office;

namespace GuildLayer {

CGuildMemberData::EType playerMemberType() { return static_cast<CGuildMemberData::EType>(game().guildGrade); }
void setPlayerMemberType(CGuildMemberData::EType type) { game().guildGrade = static_cast<int>(type); }

Asking askForChange(Callback<void()> book, Callback<void()> show, Callback<void(int)> refused) {
    // The answer belongs to the game, so it is handled even when the screen that asked has gone.
    // `book` comes before `show`, which can thus read the new state.
    return CWebClient::ask(&game(), [=](int result) {
        if (result != 0) return refused ? refused(result) : showServerErrorCodeMessage(result);
        book();
        show();
    });
}

void forgetGuild() {
    CGuildDataManager::getInstance()->resetArmyRegisterInfo();
    CGuildDataManager::getInstance()->unequipGuildArmyFromArmySlot();
    game().m_hGuildID = 0;
    game().guildName.clear();
    setPlayerMemberType(CGuildMemberData::EType::None);
    game().guilds.clear();
    game().guildRaids.clear();
    game().guildMembers.clear();
    game().guildArmyList.clear();
    // Last, when the id and the lists are cleared already.
    showGuildLevelOnHall();
}

void partWithGuild() {
    forgetGuild();
    // Closing waits for a later turn, and by then the office may be closed.
    Director::runLater(&office(), [] {
        if (office().isOpen()) office().pressClose();
    });
}

void showGuildLevelOnHall() {
    // Without a guild the number is 1. Without a hall, its disc or its label, nothing is written.
    const CGuildData* guild = game().GetPlayerGuildData();
    Node* disc = game().guildHall ? game().guildHall->childByName("object_lvpan") : nullptr;
    if (Label* label = disc ? disc->child<Label>("object_label") : nullptr)
        label->setText(std::to_string(guild ? guild->level : 1));
}

}  // namespace GuildLayer
