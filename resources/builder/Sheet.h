#pragma once

#include "resources/builder/Builder.h"

#include "engine/draw/Texture.h"

/// Where a picture lies among others, with a gap to its neighbours.
struct PackedPlace {
    int width, height;
    int x = 0, y = 0;
};
/// Finds a place for all of them in the smallest picture that holds them, and answers its width and height. Throws when
/// they don't fit.
std::pair<int, int> packPlaces(std::vector<PackedPlace>& places);
/// Copies a part of a picture into another one.
void copyPicture(const Image& from, int left, int top, const PackedPlace& place, Image& to);

/// Pictures packed into one, with the property list by which the game finds them again.
class Sheet {
public:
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
