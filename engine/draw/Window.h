#pragma once

class Application;

/// The loop between the system and the game: it steps the director at a steady rate, and hands over touches, keys and
/// texts. The picture comes from `GraphicsDevice::open`, in a window or off screen.
namespace Window {

/// Starts the game and runs it until it ends. Time that the game has spent in the background, or held up, is not made
/// up for. False when the game couldn't be launched.
bool run(Application& game);

void setFramesPerSecond(int frames);

}  // namespace Window
