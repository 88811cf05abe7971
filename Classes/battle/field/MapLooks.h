#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <vector>

/// What sets one battlefield apart from the others, besides the pictures in its sheets.
struct MapLook {
    int mapNo = 0;
    Color3 skyTop;
    Color3 skyBottom;
    /// Side by side behind the fighters.
    std::vector<std::string> near{};
    std::vector<std::string> clouds{};
    std::string light{};                   // the sun or the moon
    std::vector<std::string> landmarks{};  // on the middle layer
    std::string skyPicture{};
};

/// The map of the battle record.
int battleMapNumber();
/// A plain one for a number that has none.
const MapLook& mapLookOf(int mapNo);
