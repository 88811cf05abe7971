/*
 * Loads and unloads pictures by name; a skeleton's textures each go through removeSpriteCache.
 */
#include "Classes/common/drawing/PictureCaches.h"

#include "engine/data/Format.h"
#include "engine/draw/Pictures.h"
#include "engine/skeleton/Skeleton.h"

void removeSpriteCache(std::string_view file) { Pictures::removeTextureIfUnused(file); }

void removeSkeletonCache(std::string_view name) {
    SkeletonData::forget(name);
    removeSpriteCache(formatted("%s.png", name));
    // Both ways of numbering pages are tried: for "hero", "hero_1.png" and "hero1.png", up to 4.
    for (int page = 1; page <= 4; ++page) {
        removeSpriteCache(formatted("%s_%d.png", name, page));
        removeSpriteCache(formatted("%s%d.png", name, page));
    }
}

void addPlistCache(std::string_view sheet) {
    if (!Pictures::hasSheet(sheet)) Pictures::addSheet(sheet);
}

void removePlistCache(std::string_view sheet) { Pictures::removeSheet(sheet, true); }
