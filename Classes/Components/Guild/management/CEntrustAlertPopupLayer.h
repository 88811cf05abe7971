#pragma once

#include "Classes/Components/Guild/GuildPopup.h"
#include "Classes/data/records/GuildRecords.h"

namespace GuildLayer {

/// Which rank the master gives a member: his own, or that of a sub-master.
class CEntrustAlertPopupLayer : public GuildPopup {
public:
    using Chosen = Callback<void(CGuildMemberData::EType type)>;
    /// On the war office. It closes when a choice has been confirmed.
    static CEntrustAlertPopupLayer* show(CGuildMemberData* member, Chosen chosen);
    bool initWithMember(CGuildMemberData* member);

private:
    void showAlertPopupLayer(CGuildMemberData::EType type, std::string_view messageKey);

    RefPtr<CGuildMemberData> member_;
    Chosen eventCallback_;
};

}  // namespace GuildLayer
