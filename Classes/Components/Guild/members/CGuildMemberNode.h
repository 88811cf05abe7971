#pragma once

#include "engine/scene/Node.h"

class CGuildMemberData;
class CGuildMemberRaidData;

namespace GuildLayer {

/// One player in a list of members or in a ranking. Its buttons only tell the list's owner.
class CGuildMemberNode : public Node {
public:
    /// The list that it is a row of.
    enum class EViewState : int {
        GuildInfo = 0,
        Members = 1,
        Management = 2,
        WarRanking = 3,
        RaidRanking = 4,
        PvpRanking = 5,
        JoinRequests = 6,
        CreviceRanking = 7,
    };
    static RefPtr<CGuildMemberNode> create(CGuildMemberData* member, EViewState viewState);
    CGuildMemberNode();
    ~CGuildMemberNode() override;
    bool initWithMember(CGuildMemberData* member, EViewState viewState);

    // These show when it enters the scene, or from the next `resetState` on.
    void setRanking(int ranking) { ranking_ = ranking; }
    /// The buttons of an inactive row are grey.
    void setActive(bool isActive) { isActive_ = isActive; }
    /// For the raid's ranking; without it the row has neither score nor time.
    void setGuildMemberRaidData(CGuildMemberRaidData* raid);

    /// For a list that is wider than the row: its buttons keep to the right end.
    void widenTo(float rowWidth);

    /// For a cell that is used again.
    void resetState(CGuildMemberData* member);
    CGuildMemberData* getGuildMemberData() const { return member_; }

    using RowCallback = Callback<void(CGuildMemberNode* row)>;
    RowCallback armyInfoCallback;
    RowCallback entrustCallback;
    RowCallback entrustCancelCallback;
    RowCallback throwOutCallback;
    RowCallback agreeCallback;
    RowCallback rejectCallback;

    void onEnter() override;

private:
    struct Parts;

    bool isRanking() const;
    bool isOfGuild() const;
    bool showsTime() const { return isOfGuild() && viewState_ != EViewState::GuildInfo; }

    void bindButtons();
    void updateViewState();
    void layOutRanking();
    void layOutJoinRequest();

    void updateState();
    void updateButtons();
    void updatePlayer();
    void updateScoreAndTime();

    EViewState viewState_ = EViewState::Members;
    int ranking_ = 0;
    bool isActive_ = true;
    RefPtr<CGuildMemberData> member_;
    RefPtr<CGuildMemberRaidData> raid_;
    std::unique_ptr<Parts> parts_;
};

}  // namespace GuildLayer
