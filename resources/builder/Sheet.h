#pragma once

#include "resources/builder/Builder.h"

#include "engine/data/Value.h"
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

/// Pictures packed into a few textures, with the property list by which the game finds them again.
class Sheet {
public:
    void add(std::string name, Image picture);
    /// Writes NAME.plist, NAME.png, NAME.2.png and so on. Throws when a picture is too large for a texture.
    void write(Output& output, Place place, const std::string& name) const;

private:
    /// A picture without its transparent border.
    struct Entry {
        std::string name;
        Image picture;
        int left, top, width, height;  // the kept part

        Value frameAt(const PackedPlace& place) const;
    };
    using Page = std::vector<const Entry*>;

    std::vector<Page> pages() const;

    std::vector<Entry> entries_;
};
