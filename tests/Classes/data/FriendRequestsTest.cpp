/*
 * Checks the list of friend requests that is saved to a file for the account logged in. Adding a
 * request writes the file, and logging in reads the list again, so a test can tell what was really
 * stored.
 */
#include "Classes/data/records/FriendInfo.h"
#include "Classes/net/CWebClient.h"
#include "engine/services/Files.h"
#include "tests/support/game/GameStateTest.h"

class FriendRequestsTest : public GameStateTest {
protected:
    FriendRequestsTest() { logIn(3); }

    void logIn(int64_t account) {
        CWebClient::getInstance()->accountId = account;
        game->friendInfo->loadRequestFriends();
    }
    std::string file() { return Files::read(files.folder / "RequestFriendList_24.bin"); }

    FriendInfo& friends = *game->friendInfo;
};

TEST_F(FriendRequestsTest, AreKeptForEachAccount) {
    friends.addRequestFriend(2);
    // A count of four bytes, then 24 bytes for a request: its number and the time with a line
    // break. Friend 2 is stored as 16 (octal 20), eight times the account, just as account 3 has
    // 24 in the file's name.
    std::string record(
        "\1\0\0\0\20\0\0\0"
        "2024-05-04 12:00:00\n",
        28);
    EXPECT_EQ(file(), record);
    now += 60;
    friends.addRequestFriend(2);
    friends.addRequestFriend((int64_t{1} << 32) + 2);
    EXPECT_EQ(file(), record) << "the first time stays";

    logIn(4);
    EXPECT_FALSE(friends.hasRequested(2));
    friends.addRequestFriend(5);
    logIn(3);
    EXPECT_TRUE(friends.hasRequested(2));
    EXPECT_FALSE(friends.hasRequested(5));
}

TEST_F(FriendRequestsTest, AreFiftyAtMost) {
    // These are 51 requests, one too many, and the oldest gives way.
    for (int account = 10; account <= 60; ++account) friends.addRequestFriend(account);
    logIn(3);
    EXPECT_FALSE(friends.hasRequested(10));
    EXPECT_TRUE(friends.hasRequested(11));
    EXPECT_TRUE(friends.hasRequested(60));
}

TEST_F(FriendRequestsTest, ABrokenFileGivesWhatItHolds) {
    for (int account : {10, 11, 12}) friends.addRequestFriend(account);
    std::string whole = file();
    for (size_t length = 0; length <= whole.size(); ++length) {
        // The count claims 2147483647 entries, so loading must stop where the data ends. With 47
        // bytes behind the count, request 10 is whole and 11 is not.
        Files::write(files.folder / "RequestFriendList_24.bin", "\377\377\377\177" + whole.substr(4, length));
        friends.loadRequestFriends();
        for (int i = 0; i < 3; ++i) EXPECT_EQ(friends.hasRequested(10 + i), length >= 24u * (i + 1)) << length;
    }
}
