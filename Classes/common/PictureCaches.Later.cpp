/*
 * Reports each request to add or remove cached pictures and leaves the caches alone.
 */
#include "Classes/common/PictureCaches.h"

#include "Classes/common/Later.h"

void removeSpriteCache(std::string_view) { notBuiltYet(); }
void removeSkeletonCache(std::string_view) { notBuiltYet(); }
void addPlistCache(std::string_view) { notBuiltYet(); }
void removePlistCache(std::string_view) { notBuiltYet(); }
