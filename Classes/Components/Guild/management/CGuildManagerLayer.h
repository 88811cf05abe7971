#pragma once

#include "Classes/Components/Guild/members/CGuildMemberLayer.h"
#include "Classes/app/BackKeyTarget.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/ui/EditBox.h"

enum class ApplicantAnswer : int;

namespace GuildLayer {

class GuildCardNode;

/// Running a guild: its settings beside its members, or beside those who want to join. Sub-masters may answer
/// requests, expel members and raise the level; all else is the master's.
class CGuildManagerLayer : public CGuildMemberLayer, public BackKeyTarget {
public:
    static RefPtr<CGuildManagerLayer> create();
    CGuildManagerLayer();
    ~CGuildManagerLayer() override;
    bool init();

    /// From the requests back to the members.
    void didPressBackKey() override;

private:
    enum class View { Members, Requests };

    void updateViewState() override;
    void didTouchRequestManagerButton();
    void didLoadRequests(int result);
    /// Tells anybody else that it is the master's business.
    static bool checkMaster();

    // ---- Settings
    void bindSetting(std::string_view button, void (CGuildManagerLayer::*change)(CGuildData& guild));
    void didTouchFreeJoinButton(CGuildData& guild);
    void didTouchBreakupButton(CGuildData& guild);
    void didTouchGuildEmblemButton(CGuildData& guild);
    void didTouchGuildNameButton(CGuildData& guild);
    void didTouchGuildContentButton(CGuildData& guild);
    void didTouchLevelUpButton();

    // ---- The notice
    void addNoticeBox();
    void editBoxReturn(EditBox* box, EditBox::End end);

    // ---- Rows (CGuildManagerLayer.Members.cpp)
    CGuildMemberNode::EViewState rowState() const override;
    RefPtr<CGuildMemberNode> createGuildMemberNode() override;
    bool isActive(const CGuildMemberData& member) const override;
    void didReceiveEntrustCallback(CGuildMemberNode* row);
    void didReceiveEntrustCancelCallback(CGuildMemberNode* row);
    void didReceiveThrowOutCallback(CGuildMemberNode* row);
    void changeMemberType(RefPtr<CGuildMemberData> member, CGuildMemberData::EType type);
    void throwOut(RefPtr<CGuildMemberData> member);
    void sendRequestResultToServer(RefPtr<CGuildMemberData> applicant, ApplicantAnswer answer);

    View view_ = View::Members;
    bool knowsRequests_ = false;
    RefPtr<GuildCardNode> card_;
    RefPtr<EditBox> noticeBox_;
};

}  // namespace GuildLayer
