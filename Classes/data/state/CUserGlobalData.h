#pragma once

#include "Classes/data/state/CGlobalData.h"

/// The village of another player, while ours looks at it. The server's replies go here as long as it exists.
class CUserGlobalData : public CGlobalData {
public:
    static CUserGlobalData* getInstance();
    /// Ends the visit; nothing happens when there is none.
    static void destroyInstance();

    void getVisitFriendDatas(int64_t friendId);

    enum class Account { Mine, Friend };
    /// Whose account the next requests are about.
    void setWebClientAccountIDWithMy(Account account);

private:
    template <class>
    friend class Singleton;
    CUserGlobalData();
    ~CUserGlobalData() override;

    int64_t myAccountId_ = 0;
    int myLoginKey_ = 0;
    int64_t friendId_ = 0;
};
