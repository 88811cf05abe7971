#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

class PlayedGame;

/// Plays the game by a script, one command a line:
///
///     press WHAT            touches what `Screen::find` finds, and fails if something else takes the touch
///     expect WHAT           fails if it can't be seen
///     wait SECONDS
///     tap X Y
///     drag X Y X Y SECONDS  from the first place to the second
///     type TEXT             into the edit box that was pressed last
///     enter                 ends the typing with the return key
///     back                  presses the back key
///     away SECONDS          goes to the background and comes back later
///     shot NAME.png         saves a picture of the screen
///     tree NAME.txt         saves a list of what is on it
///     quit                  ends the game
///
/// `press` and `expect` wait for up to 10 seconds of the game's time. Empty lines and those that begin with # are left
/// out. Places are points from the lower left corner.
class ScriptPlayer {
public:
    /// Pictures and lists go to the folder.
    ScriptPlayer(PlayedGame& game, std::string_view folder);

    /// Stops at the first command that fails, and logs its line, the reason and what can be seen instead; the picture
    /// "failed.png" shows it. A script with a mistake isn't begun.
    bool play(std::string_view script, std::string_view name);

private:
    struct Arguments;
    struct Command;
    struct Line;
    using Failure = std::runtime_error;

    static Line readLine(std::string_view text);

    void press(const Arguments& arguments);
    void expect(const Arguments& arguments);
    void wait(const Arguments& arguments);
    void tap(const Arguments& arguments);
    void drag(const Arguments& arguments);
    void type(const Arguments& arguments);
    void enter(const Arguments& arguments);
    void back(const Arguments& arguments);
    void away(const Arguments& arguments);
    void shot(const Arguments& arguments);
    void tree(const Arguments& arguments);
    void quit(const Arguments& arguments);

    /// One frame, after which the game must still be there.
    void frame();
    void frames(double seconds);
    void save(const std::string& file, std::string_view content);

    PlayedGame& game_;
    const std::string folder_;
    double time_ = 0;
};
