#pragma once

/// Makes the gallery's pictures in code and keeps them as frames, as if a sheet with them had been loaded:
/// "button.png", "panel.png", "shield.png", "tile.png", "coin.png" and others.
void paintPictures();
