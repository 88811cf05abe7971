#pragma once

#include <string_view>

// Pictures that a screen has loaded for itself, and unloads when it goes.

/// Stays when something still shows it.
void removeSpriteCache(std::string_view file);
/// All pictures of a skeleton.
void removeSkeletonCache(std::string_view name);

/// A sheet; it is loaded once.
void addPlistCache(std::string_view sheet);
void removePlistCache(std::string_view sheet);
