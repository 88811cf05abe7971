#pragma once

#include "Classes/data/state/CGlobalData.h"

/// The village of another player, while ours looks at it. Only the replies to the visit's own requests go here;
/// all requests carry the player's own id meanwhile.
class CUserGlobalData : public CGlobalData {
public:
    static CUserGlobalData* getInstance();
    /// Ends the visit; nothing happens when there is none.
    static void destroyInstance();

    void getVisitFriendDatas(int64_t friendId);

private:
    template <class>
    friend class Singleton;
    CUserGlobalData();
    ~CUserGlobalData() override;
};
