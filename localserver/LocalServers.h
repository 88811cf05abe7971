#pragma once

#include "localserver/ChatServer.h"
#include "localserver/ContentServer.h"
#include "localserver/GameServer.h"

/// All servers that the game needs, on the loopback address, for whoever has none.
class LocalServers {
public:
    struct Options {
        /// What the resource builder has made for the content server.
        std::string content;
        /// Where the player's account is kept; only in memory when empty.
        std::string account = {};
        /// The game server's; the chat and the content server take the next two. 0 is any free ones.
        uint16_t port = 0;
    };
    explicit LocalServers(const Options& options);

    /// Makes something go wrong, as told in a line like "resource_*.zip cut" or "VersionCheck result=10 x1". False when
    /// the line makes no sense.
    ///
    /// The first word is an address, the last part of one, or a command. The second says what happens: `refuse`,
    /// `close`, `silence`, `delay=SECONDS`, `status=CODE` of HTTP, `cut`, `garble`, or `result=CODE` of a command. The
    /// third limits how often.
    ///
    /// Any other `KEY=VALUE` changes what a list of the content server says: "PLQ_CDN_CHECK.json checkOn=true".
    bool disturb(std::string_view line);
    /// Those of the answers; the content server's lists stay as they are.
    void endTroubles();
    /// The lines of `disturb` about something that nobody has asked for since.
    std::vector<std::string> idleTroubles() const;
    /// Of all three servers: see `WebServer`.
    int timesAsked(std::string_view where) const;
    int heldBack() const;

    GameServer game;
    ChatServer chat;
    ContentServer content;

private:
    struct Told {
        std::string line;
        std::string where;
        int timesAsked;  // before
    };

    std::vector<Told> troubles_;
};
