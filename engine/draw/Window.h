#pragma once

#include <memory>
#include <string_view>

class Application;

/// The loop between the system and the game: it steps the director at a steady rate, and hands over touches, keys and
/// texts. The picture comes from `GraphicsDevice::open`, in a window or off screen.
namespace Window {

/// Starts the game and runs it until it ends. Time that the game has spent in the background, or held up, is not made
/// up for. False when the game couldn't be launched.
bool run(Application& game);

/// One of the `Events`. Its value is the number of notches by which the mouse wheel was turned away from the player.
inline constexpr std::string_view wheelTurned = "engine.wheelTurned";

}  // namespace Window

/// The same loop in single turns, for a program that does something of its own between them.
class GameLoop {
public:
    explicit GameLoop(Application& game);
    ~GameLoop();

    /// False when the game couldn't be launched.
    bool start();
    /// Runs one frame when it is due, and answers its seconds. In the background it waits for the return instead.
    float turn();
    /// The game has ended itself, or the window was closed.
    bool hasEnded() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};
