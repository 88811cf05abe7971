/*
 * Gives the friend list's methods bodies that call notBuiltYet. Requests are neither loaded nor
 * saved here, and the queries return what notBuiltYet yields.
 */
#include "Classes/data/FriendInfo.h"

#include "Classes/common/Later.h"

void FriendInfo::init() { notBuiltYet(); }
void FriendInfo::loadRequestFriends() { notBuiltYet(); }
void FriendInfo::saveRequestFriends() const { notBuiltYet(); }
void FriendInfo::addRequestFriend(int64_t) { notBuiltYet(); }
bool FriendInfo::hasRequested(int64_t) const { return notBuiltYet<bool>(); }
int FriendInfo::requestKey(int64_t) { return notBuiltYet<int>(); }
std::string FriendInfo::requestFile() { return notBuiltYet<std::string>(); }
