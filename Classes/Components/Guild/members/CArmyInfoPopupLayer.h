/*
 * Declares the popup that shows a player's cards; the view state given to `show` settles which
 * request is sent and which of the two reply handlers fills the team.
 */
#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

class CArmyData;
class CGuildMemberData;
struct CreviceArmiesReply;

namespace GuildLayer {

/// Another player's ten cards, which it asks the server for.
class CArmyInfoPopupLayer : public GuildPopup {
public:
    enum class EViewState : int { Player = 0, CreviceRun = 1 };
    /// On the war office.
    static CArmyInfoPopupLayer* show(CGuildMemberData* member, EViewState viewState);
    CArmyInfoPopupLayer();
    ~CArmyInfoPopupLayer() override;
    bool initWithMember(CGuildMemberData* member, EViewState viewState);

    void onEnter() override;
    void didTouchCancelButton() override;

private:
    void loadArmyTeamInfoFromServer();
    void didLoadTeam(int result, const Value& document);
    void didLoadCreviceTeam(int result, const CreviceArmiesReply& reply);
    void updateViewState();
    void updateArmyInfoState();

    EViewState viewState_ = EViewState::Player;
    // Set once by `initWithMember`, and held so that the record outlives the list it came from.
    RefPtr<CGuildMemberData> member_;
    // Comes from a crevice record or from the guild reply.
    int warPoint_ = 0;
    // In the order of the reply, without gaps.
    std::vector<RefPtr<CArmyData>> team_;
};

}  // namespace GuildLayer
