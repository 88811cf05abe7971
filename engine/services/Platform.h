#pragma once

#include <functional>
#include <string>
#include <string_view>

/// Small things that the system around the game does for it. The window installs them; without one they answer false.
namespace Platform {

/// A web or mail address outside the game. False when impossible: then the caller tries another.
bool openAddress(std::string_view address);
/// "" when it holds no text.
std::string clipboard();

struct Functions {
    std::function<bool(std::string_view)> openAddress;
    std::function<std::string()> clipboard;
};
void install(Functions functions);

}  // namespace Platform
