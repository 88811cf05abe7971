#pragma once

#include "resources/builder/Builder.h"

#include "engine/draw/Texture.h"

/// Pictures packed into one, with the property list by which the game finds them again.
class Sheet {
public:
    static constexpr int largestSide = 2048;

    void add(std::string name, Image picture);
    /// Writes NAME.plist and NAME.png. Throws when the pictures don't fit.
    void write(Output& output, Place place, const std::string& name) const;

private:
    /// A picture without its transparent border.
    struct Entry {
        std::string name;
        Image picture;
        int left, top, width, height;  // the kept part
    };
    std::vector<Entry> entries_;
};
