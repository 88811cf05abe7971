/*
 * Derives the chat's WebSocket address by cutting the game server's address into scheme, host,
 * port and path. A port from the table is swapped for its partner and the path is kept. Otherwise
 * a balancer entry may rename the host, the usual port is added and the path is dropped.
 */
#include "Classes/social/chat/ChatAddress.h"

#include "Classes/common/texts/GameText.h"
#include "engine/services/Settings.h"

namespace {

constexpr std::string_view usualPort = ":21000";
constexpr std::pair<std::string_view, std::string_view> chatPorts[] = {
    {":30000", ":15500"}, {":62000", ":10000"}, {":80", ":21000"}, {":81", ":21001"}, {":82", ":21002"},
};

/// Behind a load balancer, the chat has a host of its own. These are keys of the deployment.
struct Balancer {
    std::string_view marker;
    std::string_view gameLabel;
    std::string_view chatLabel;
};
constexpr Balancer balancers[] = {
    {"liveMarker", "liveGameLabel", "liveChatLabel"},
    {"reviewMarker", "reviewGameLabel", "reviewChatLabel"},
};

std::string chatHostOf(std::string_view host) {
    for (const Balancer& balancer : balancers) {
        const std::string marker = Deployment::text(balancer.marker);
        // An empty marker would be found in every host, so such an entry is skipped.
        if (!marker.empty() && host.find(marker) != host.npos)
            return StringReplace(host, Deployment::text(balancer.gameLabel), Deployment::text(balancer.chatLabel));
    }
    return std::string(host);
}

}  // namespace

std::string chatAddressOf(std::string_view gameServer) {
    const std::string scheme = gameServer.starts_with("https://") ? "wss://" : "ws://";
    if (const size_t end = gameServer.find("://"); end != gameServer.npos) gameServer.remove_prefix(end + 3);
    const std::string_view server = gameServer.substr(0, gameServer.find('/'));
    // A bracketed IPv6 host without a port ends in ']', and its last colon is part of the address.
    // Without any colon, rfind gives npos and the host is the whole server.
    const std::string_view host = server.ends_with(']') ? server : server.substr(0, server.rfind(':'));

    for (auto [gamePort, chatPort] : chatPorts)
        if (server.substr(host.size()) == gamePort)
            return (scheme + std::string(host)).append(chatPort).append(gameServer.substr(server.size()));
    return (scheme + chatHostOf(host)).append(usualPort);
}
