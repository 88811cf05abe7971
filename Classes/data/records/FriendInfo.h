#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Another player, as a friend or a member of a guild.
class FriendData : public Record {
public:
    int64_t accountId = 0;
    std::string nickName;
    int friendType = 0;  // 1 has asked to be a friend, 2 is one
    _GAME_TIME lastConnectionTime;
    int userLevel = 0;
    int civil = 0;
    int profileId = 0;  // the card in his picture
    int cardLevel = 0;
    int attackPower = 0;
    int defencePower = 0;
    int dbIndex = 0;
    int giveFlag = 0;
    int takeFlag = 0;
};

/// The player's friends, and whom he has asked to become one.
class FriendInfo : public Record {
public:
    std::vector<RefPtr<FriendData>> friends;
    std::vector<RefPtr<FriendData>> recommended;
    std::vector<RefPtr<FriendData>> found;
    void init();

    /// Requests sent from this device, in a file for each account. The lowest keys make room for new ones.
    static constexpr size_t maxRequests = 50;
    void loadRequestFriends();
    void saveRequestFriends() const;
    /// Does nothing when he has been asked before.
    void addRequestFriend(int64_t accountId);
    bool hasRequested(int64_t accountId) const;

private:
    static int requestKey(int64_t accountId);
    static std::string requestFile();

    std::map<int, _GAME_TIME> requests_;
};
