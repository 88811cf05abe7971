/*
 * Remembers whom the player has asked to be a friend, in a map from a key made of the account id
 * to the time of asking. Each new request rewrites the whole file. The file's name comes from the
 * account logged in at that moment, so loading has to wait until the web client knows the account.
 */
#include "Classes/data/records/FriendInfo.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"

/// Players are known by 32 bits here, as in the files that are on the devices.
int FriendInfo::requestKey(int64_t accountId) { return static_cast<int>(static_cast<uint32_t>(accountId) * 8); }

std::string FriendInfo::requestFile() {
    int account = requestKey(CWebClient::getInstance()->accountId);
    return formatted("%sRequestFriendList_%d.bin", Files::writableFolder(), account);
}

// Recommended and found players and the sent requests stay.
void FriendInfo::init() { friends.clear(); }

void FriendInfo::loadRequestFriends() {
    requests_.clear();
    std::string content = Files::read(requestFile());
    ByteReader reader(content);
    // Each record is a key and a line of text.
    for (int left = reader.read<int32_t>(); left > 0; --left) {
        int key = reader.read<int32_t>();
        size_t start = reader.position();
        size_t end = content.find('\n', start);
        // A record cut short ends the loading, and those read before it are kept.
        if (!reader.ok() || end == std::string::npos) break;
        requests_.try_emplace(key, stringToGAME_TIME(reader.text(end - start)));
        // The text was read without its line break, which has to be passed to reach the next key.
        reader.skip(1);
    }
}

// Has to mirror loadRequestFriends: the count, then for each request its key and the time as text,
// closed by the line break that the loader searches for.
void FriendInfo::saveRequestFriends() const {
    ByteWriter writer;
    writer.write(static_cast<int32_t>(requests_.size()));
    for (const auto& [key, time] : requests_) {
        writer.write<int32_t>(key);
        std::string line = GAME_TIMEToString(time) + '\n';
        writer.bytes({reinterpret_cast<const uint8_t*>(line.data()), line.size()});
    }
    Files::write(requestFile(), {reinterpret_cast<const char*>(writer.data().data()), writer.size()});
}

void FriendInfo::addRequestFriend(int64_t accountId) {
    // Asking again neither renews the time nor pushes out another request.
    if (hasRequested(accountId)) return;
    while (requests_.size() >= maxRequests) requests_.erase(requests_.begin());
    requests_.emplace(requestKey(accountId), game().GetGameTime());
    saveRequestFriends();
}

bool FriendInfo::hasRequested(int64_t accountId) const { return requests_.contains(requestKey(accountId)); }
