#pragma once

/// The sprite sheets that every screen relies on.
namespace SpriteSheets {

/// Loads the main sheets anew, so that a resource pack that has just arrived shows.
void loadMain();
/// Adds those of the village.
void loadVillage();

}  // namespace SpriteSheets
