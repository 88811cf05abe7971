#pragma once

#include "desktop/script/Targets.h"
#include "engine/data/Format.h"

#include <deque>
#include <fstream>
#include <map>
#include <optional>
#include <random>

class PlayedGame;
class ScriptPlayer;

/// Plays as a restless player would, and leans towards what he has not pressed yet. Now and then he looks for the way
/// home, and fails when there is none. All that he does is a line of a script, which he writes down as he goes.
///
/// He knows no game: a subclass tells him where he is, and adds its own whims.
class RandomPlayer {
public:
    RandomPlayer(ScriptPlayer& script, PlayedGame& game, uint32_t seed);
    virtual ~RandomPlayer() = default;

    /// Throws a `ScriptPlayer::Failure` at the first thing that is wrong. Leaves "random.play" with every line, also
    /// when the program dies, and "random.txt" with the `tally`.
    void play(int presses);

protected:
    virtual bool isHome() = 0;
    /// Where the game leads the player and lets nobody go home, a number that changes as he gets on. Otherwise 0.
    virtual int lesson() const = 0;
    virtual bool isBusy() const = 0;
    virtual std::string ownTarget(const Node& node) const = 0;
    /// Whether a target of this name leads out of its screen.
    virtual bool isExit(std::string_view name) const = 0;
    /// Whether it completes a choice: he is keen on these.
    virtual bool confirms(std::string_view name) const = 0;
    /// One that he never aims at.
    virtual bool shuns(std::string_view name) const = 0;
    /// For a failure's message.
    virtual std::string whereabouts() const = 0;
    virtual void beforePress() = 0;
    /// At every step. The place to end what would take real time, which he has not got.
    virtual void beforeWaiting() = 0;
    virtual void cameHome(bool isLastTime) = 0;
    virtual void goAway(int seconds);
    /// What he types next.
    virtual std::string_view word();
    /// A line for each thing, as "pressed 12 CShopLayer/BuyButton".
    virtual std::string tally() const;

    /// Plays a line. A game that ends meanwhile is launched again.
    template <class... Arguments>
    void line(std::string_view pattern, const Arguments&... arguments) {
        playLine(formatted(pattern, arguments...));
    }
    void goHome();
    /// Whether a touch there would come to this node.
    bool reaches(Node& node, Vec2 place);

    int below(int count) { return static_cast<int>(dice_() % static_cast<uint32_t>(count)); }
    bool oneIn(int count) { return below(count) == 0; }
    template <class List>
    auto pick(const List& list) {
        return std::data(list)[below(static_cast<int>(std::size(list)))];
    }

private:
    using Weight = std::function<double(const Targets::Target&)>;

    /// A thorough player stays on his screen and lets it come to rest, as choices of several steps need it.
    enum class Mood { Hasty, Thorough };

    void roam(int presses);
    void act();
    void pause();
    void checkProgress();

    void pressSomething();
    void pressTwice();
    void pressTwo();
    void tapAnywhere();
    void drag();
    void pinch();
    void back();
    void leaveForAWhile();
    void type();

    /// None when nothing with a weight can be reached.
    std::optional<Targets::Target> choose(const Weight& weight);
    std::optional<Targets::Target> chooseByCuriosity();
    void tap(const Targets::Target& target);
    void playLine(const std::string& text);

    ScriptPlayer& script_;
    PlayedGame& game_;
    std::mt19937 dice_;  // not the game's, whose order of draws matters
    std::ofstream lines_;
    Mood mood_ = Mood::Hasty;
    std::map<std::string, int> pressed_;
    std::map<int, int> lessons_;  // how often each has begun
    /// By the target's family: grows with each press, and shrinks when one has led to something new.
    std::map<std::string, double, std::less<>> boredom_;
    std::deque<std::string> trail_;  // the families pressed last
    int presses_ = 0;
    int lesson_ = 0;
    int lessonBegan_ = 0;  // at this press
};
