#pragma once

#include <string>
#include <string_view>

/// Where the chat that belongs to a game server is: "ws://game.example:15500/" for "http://game.example:30000/".
std::string chatAddressOf(std::string_view gameServer);
