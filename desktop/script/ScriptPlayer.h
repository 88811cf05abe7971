#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

class PlayedGame;

/// Plays any game of the engine by a script, one command a line. The commands are described in desktop/help.txt.
class ScriptPlayer {
public:
    /// What a command throws when it fails.
    using Failure = std::runtime_error;

    struct Arguments {
        std::string text;  // the rest of the line
        std::vector<float> numbers;
    };

    struct Command {
        static constexpr int text = -1;
        enum class Needs { RunningGame, Nothing };

        std::string_view name;
        int numbers;  // that follow it, or `text`
        std::function<void(const Arguments&)> play;
        Needs needs = Needs::RunningGame;
    };

    /// Pictures and lists go to the folder.
    ScriptPlayer(PlayedGame& game, std::string_view folder);
    ~ScriptPlayer();
    ScriptPlayer(const ScriptPlayer&) = delete;
    ScriptPlayer& operator=(const ScriptPlayer&) = delete;

    /// In the place of one with the same name.
    void add(Command command);
    const std::vector<Command>& commands() const { return commands_; }

    /// Stops at the first command that fails; the picture "failed.png" shows it. A script with a mistake isn't begun.
    /// `file` names the script in messages, and says where to look for what it includes.
    bool play(std::string_view script, const std::string& file);
    /// The line that is being played: "Upgrade.play:12".
    const std::string& place() const { return place_; }
    /// The line at which `play` has stopped, the reason, and what can be seen instead.
    const std::string& failure() const { return failure_; }
    /// The faults of the run that no script has allowed.
    std::vector<std::string> forbiddenFaults() const;
    /// Whether an `expect` has found this node or a part of it.
    bool hasExpected(const Node* node) const;

    // ---- For commands

    /// One frame, after which the game must still be there.
    void frame();
    void frames(double seconds);
    /// Runs frames until something holds. False when the script's patience has ended first.
    bool waitUntil(const std::function<bool()>& condition);
    /// `Screen::arrange`, once for each frame.
    void arrange();

    /// For a command that is made of others. Throws what they throw.
    void playLine(std::string_view text);
    /// A script of all that has been played, with its options and allowances: up to the present line, or with it.
    const std::string& earlierLines() const { return played_; }
    std::string linesSoFar() const { return played_ + present_; }

    /// Who has taken the touch of the last `brush`, and whether it has come to this node.
    const std::vector<WeakPtr<Node>>& brushed() const { return brushed_; }
    bool hasBrushed(Node& node) const;

    std::string pathOf(const std::string& file) const { return folder_ + "/" + file; }
    void save(const std::string& file, std::string_view content);

private:
    struct Line;

    Line readLine(std::string_view text) const;
    void read(std::string_view script, const std::string& file, int depth, std::vector<Line>& lines);

    void press(const Arguments& arguments);
    void expect(const Arguments& arguments);
    void gone(const Arguments& arguments);
    void heard(const Arguments& arguments);
    void ended(const Arguments& arguments);
    void tap(const Arguments& arguments);
    void both(const Arguments& arguments);
    void brush(const Arguments& arguments);
    void drag(const Arguments& arguments);
    void pinch(const Arguments& arguments);
    void type(const Arguments& arguments);
    void erase(const Arguments& arguments);
    void enter(const Arguments& arguments);
    void back(const Arguments& arguments);
    void away(const Arguments& arguments);
    void shot(const Arguments& arguments);
    void tree(const Arguments& arguments);

    /// Of a command, which may have ended the game.
    void lastFrame();
    /// `waitUntil` for something on the screen.
    bool lookUntil(const std::function<bool()>& condition);
    void savePicture(const std::string& file);

    PlayedGame& game_;
    const std::string folder_;
    std::vector<Command> commands_;
    std::vector<std::string> allowed_;
    std::vector<WeakPtr<Node>> expected_;
    std::vector<std::string> sounds_;  // since the last that a line has heard
    std::string place_;                // of the line that is being read or played
    std::string failure_;
    std::string played_;
    std::string present_;
    std::vector<WeakPtr<Node>> brushed_;
    WeakPtr<Node> brushedItem_;  // of a menu
    // In seconds of the game.
    double time_ = 0;
    double patience_ = 10;
    double arrangedAt_ = -1;
};
