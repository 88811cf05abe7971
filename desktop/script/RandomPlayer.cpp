/*
 * Makes weighted random choices and turns them into lines of a script, which are written to
 * "random.play" before they are played. `play` alternates between a stretch of roaming and the way
 * home until the presses are used up. Actions pass through `line` to `playLine`, where faults are
 * noticed and an ended game is restarted. `tap` records what was pressed, and `chooseByCuriosity`
 * weighs the next targets by it. The choices here draw on `dice_`, so adding, removing or
 * reordering a draw changes what a seed plays.
 */
#include "desktop/script/RandomPlayer.h"

#include "desktop/script/PlayedGame.h"
#include "desktop/script/ScriptPlayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Input.h"
#include "engine/ui/EditBox.h"

#include <algorithm>
#include <cmath>

namespace {

using Failure = ScriptPlayer::Failure;
using Target = Targets::Target;

constexpr int longestRoam = 400;     // presses
constexpr int longestWayHome = 200;  // tries
constexpr int longestLesson = 1500;  // presses without getting on
constexpr double longestBusy = 45;   // seconds: the time-out for an answer, and some late ones before it
constexpr int mostBrushes = 12;      // for one press
constexpr size_t longestTrail = 6;

/// Mostly a slow phone, whose seconds cost the fewest frames.
constexpr int frameRates[] = {10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 15, 20, 30, 60};
// Repeated entries are the odds: four of twelve picks don't wait at all.
constexpr double pauses[] = {0, 0, 0, 0, 0.1, 0.1, 0.1, 0.2, 0.2, 0.3, 0.3, 0.5};
constexpr int absences[] = {1, 5, 20, 60, 200, 290, 290, 290, 3600, 6 * 3600, 86'400, 8 * 86'400, 32 * 86'400};
constexpr std::string_view words[] = {
    "Arthur",
    "Merlin7",
    "a",
    "Taken",
    "WELCOME",
    "leave",
    "0",
    "7",
    "99999999999999999999",
    "-1",
    "%s%n%d",
    "\"'\\<b>{",
    "아서왕",
    "🙂🙂",
    "x y  z",
    "../../a",
    "Wwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwww",
};

// Whole numbers, so the place that "%.0f" writes into a line is exactly the one that was chosen.
Vec2 placeOf(const Target& target) { return {std::floor(target.box.middle().x), std::floor(target.box.middle().y)}; }

/// Its name without the number: the days of a calendar are one family.
std::string_view familyOf(const Target& target) {
    // "Day12" gives "Day"; a name of digits alone gives an empty family. The view points into the
    // target's name and must not outlive it.
    return std::string_view(target.name).substr(0, target.name.find_last_not_of("0123456789") + 1);
}

}  // namespace

RandomPlayer::RandomPlayer(ScriptPlayer& script, PlayedGame& game, uint32_t seed)
    : script_(script), game_(game), dice_(seed) {}

void RandomPlayer::play(int presses) {
    // The earlier lines go in first, so that the file repeats the run from its beginning. It is
    // then opened with `in | ate`, which neither empties it nor forces each write to the end, as
    // `app` would: `playLine` has to go back and change a character.
    script_.save("random.play", script_.earlierLines());
    lines_.open(script_.pathOf("random.play"), std::ios::in | std::ios::ate);
    try {
        while (presses_ < presses) {
            line("pace %d", pick(frameRates));
            mood_ = presses_ == 0 || oneIn(2) ? Mood::Thorough : Mood::Hasty;
            // From 1 to 400 presses, but never more than are left.
            roam(std::min(1 + below(longestRoam), presses - presses_));
            goHome();
            // `goHome` also returns when a lesson has begun, so being home has to be asked again.
            if (isHome()) cameHome(presses_ >= presses);
        }
        line("pace 60");
    } catch (const Failure& failure) {
        script_.save("random.txt", tally());
        throw Failure(formatted("%s\nThat was press %d, %s; %s has them all. This script repeats it:\n%s",
                                failure.what(), presses_, whereabouts(), script_.pathOf("random.play"),
                                script_.linesSoFar()));
    }
    script_.save("random.txt", tally());
    logText(tally());
}

std::string RandomPlayer::tally() const {
    std::string text = formatted("presses %d\n", presses_);
    for (const auto& [name, times] : pressed_) text += formatted("pressed %d %s\n", times, name);
    for (const auto& [number, times] : lessons_) text += formatted("lesson %d %d\n", times, number);
    return text;
}

void RandomPlayer::playLine(const std::string& text) {
    // The line is flushed to the file before it is played, so it is there even if the program dies
    // in it. Its start is remembered because the first of the two leading blanks may have to
    // become a '#', which turns the line into a comment.
    const std::streampos start = lines_.tellp();
    lines_ << "  " << text << std::endl;
    try {
        script_.playLine(text);
    } catch (const Failure&) {
        if (!game_.hasEnded()) throw;
        // In a script it would fail, and only the frames up to the end count.
        lines_.seekp(start).put('#').seekp(0, std::ios::end);
    }
    // Faults count even when the line itself has succeeded, and are looked for before a restart.
    if (std::vector<std::string> faults = script_.forbiddenFaults(); !faults.empty()) throw Failure(faults.front());
    if (!game_.hasEnded()) return;
    lines_ << "  ended\n";
    playLine("restart");
}

// ---- Roaming

void RandomPlayer::roam(int presses) {
    for (int end = presses_ + presses; presses_ < end;) {
        beforePress();
        // Counted before acting, so that a failure's message names the press that caused it.
        ++presses_;
        act();
        pause();
        checkProgress();
    }
}

void RandomPlayer::act() {
    struct Habit {
        int inThousand;
        void (RandomPlayer::*act)();
    };
    // The shares add up to 190 of 1000; the other 810 fall through to `pressSomething`.
    static constexpr Habit habits[] = {
        {40, &RandomPlayer::pressTwice},    {15, &RandomPlayer::pressTwo}, {50, &RandomPlayer::tapAnywhere},
        {50, &RandomPlayer::drag},          {2, &RandomPlayer::pinch},     {30, &RandomPlayer::back},
        {3, &RandomPlayer::leaveForAWhile},
    };
    if (EditBox::edited() && !oneIn(4)) return type();
    if (mood_ == Mood::Thorough && !oneIn(3)) return pressSomething();
    // Each share is taken off the roll until it drops below zero: 47 becomes 7 after `pressTwice`
    // and -8 after `pressTwo`, which is then the one chosen.
    int roll = below(1000);
    for (const Habit& habit : habits)
        if ((roll -= habit.inThousand) < 0) return (this->*habit.act)();
    pressSomething();
}

void RandomPlayer::pause() {
    beforeWaiting();
    const double shortest = mood_ == Mood::Thorough ? 0.3 : 0;
    const double seconds = oneIn(100) ? 1 + below(5) : std::max(pick(pauses), shortest);
    if (seconds > 0) line("wait %.1f", seconds);
    // Now and then he goes on pressing while the game is still busy.
    if (oneIn(20)) return;
    for (double waited = 0; isBusy(); waited += 0.2) {
        if (waited > longestBusy) throw Failure("dead end: the busy indicator stays");
        line("wait 0.19");
    }
}

void RandomPlayer::checkProgress() {
    // The old number is needed to tell a new lesson from one that goes on. Outside lessons the
    // start moves along with the presses, so only more than 1500 presses within one and the same
    // lesson are a dead end. The numbers 3, 3, 0, 3 count lesson 3 twice.
    const int before = std::exchange(lesson_, lesson());
    if (lesson_ == 0 || lesson_ != before) lessonBegan_ = presses_;
    if (lesson_ != 0 && lesson_ != before) ++lessons_[lesson_];
    if (presses_ - lessonBegan_ > longestLesson) throw Failure(formatted("dead end: lesson %d has no end", lesson_));
}

void RandomPlayer::goHome() {
    lines_ << "# The way home\n";
    // A lesson that begins on the way ends the search without a failure, since nobody gets home
    // from there.
    for (int tries = 0; lesson() == 0 && !isHome(); ++tries) {
        if (tries == longestWayHome) throw Failure("dead end: neither the back key nor a button leads home");
        // The yes or no of `isExit` serves as the weight, 1 or 0, so nothing but exits can be
        // chosen.
        const auto exit =
            oneIn(2) ? choose([this](const Target& target) { return isExit(target.name); }) : std::nullopt;
        if (exit)
            tap(*exit);
        else if (oneIn(5))
            line("tap 640 20");  // shows end at a touch
        else
            back();
        line("wait 0.4");
        pause();
    }
}

// ---- What he does

void RandomPlayer::pressSomething() {
    const std::optional<Target> target = chooseByCuriosity();
    target ? tap(*target) : tapAnywhere();
}

void RandomPlayer::pressTwice() {
    const std::optional<Target> target = chooseByCuriosity();
    if (!target) return tapAnywhere();
    tap(*target);
    // Reads only the copied box, because the first tap may have removed the node. This second tap
    // isn't counted in `pressed_` or `boredom_`.
    line("tap %.0f %.0f", placeOf(*target).x, placeOf(*target).y);
}

void RandomPlayer::pressTwo() {
    const std::optional<Target> first = chooseByCuriosity();
    const std::optional<Target> second = chooseByCuriosity();
    if (!first || !second) return tapAnywhere();
    lines_ << "# " << first->name << " and " << second->name << '\n';
    line("both %.0f %.0f %.0f %.0f", placeOf(*first).x, placeOf(*first).y, placeOf(*second).x, placeOf(*second).y);
}

void RandomPlayer::tapAnywhere() {
    // Drawn in a statement of its own: C++ leaves the order of evaluating arguments open, and two
    // draws in one call could swap x and y between compilers.
    const int x = below(Director::width);
    line("tap %d %d", x, below(Director::height));
}

/// Along a list, from a card to a slot, or on the spot.
void RandomPlayer::drag() {
    const std::optional<Target> target = oneIn(3) ? std::nullopt : chooseByCuriosity();
    auto anywhere = [this] {
        return Vec2{static_cast<float>(below(Director::width)), static_cast<float>(below(Director::height))};
    };
    const Vec2 from = target ? placeOf(*target) : anywhere();
    // Start and end are the same here, which makes it a long press.
    if (oneIn(8)) return line("drag %.0f %.0f %.0f %.0f 1.2", from.x, from.y, from.x, from.y);
    const Vec2 to = anywhere();
    line("drag %.0f %.0f %.0f %.0f 0.25", from.x, from.y, to.x, to.y);
}

void RandomPlayer::pinch() {
    const int from = 50 + below(600);
    line("pinch 640 360 %d %d", from, 50 + below(600));
}

void RandomPlayer::back() { line("back"); }

void RandomPlayer::leaveForAWhile() { goAway(pick(absences)); }

void RandomPlayer::goAway(int seconds) { line("away %d", seconds); }

void RandomPlayer::type() {
    if (oneIn(2)) line("erase");
    // Playing "erase" lets the game run on, so the edit box has to be asked for again.
    if (!EditBox::edited()) return;  // its screen has closed meanwhile
    line("type %s", word());
    if (EditBox::edited() && !oneIn(4)) line("enter");
}

std::string_view RandomPlayer::word() { return pick(words); }

// ---- Choosing

std::optional<Target> RandomPlayer::chooseByCuriosity() {
    return choose([this](const Target& target) {
        if (shuns(target.name)) return 0.0;
        const auto known = boredom_.find(familyOf(target));
        const double boredom = known == boredom_.end() ? 0 : known->second;
        const double novelty = pressed_.contains(target.name) ? 0 : 0.3;
        const double urgeToLeave = mood_ == Mood::Thorough ? 0.1 : 0.5;
        const double urge = confirms(target.name) ? 3 : isExit(target.name) ? urgeToLeave : 1;
        // An unpressed target of a fresh family weighs 1 * (0.3 + 1) = 1.3. One already pressed,
        // whose family has a boredom of 3, weighs 0.25, or 0.75 if it confirms something. An
        // unpressed exit of a fresh family gets 0.13 in the thorough mood and 0.65 in the hasty
        // one.
        return urge * (novelty + 1 / (1 + boredom));
    });
}

std::optional<Target> RandomPlayer::choose(const Weight& weight) {
    script_.arrange();
    Targets targets([this](const Node& node) { return ownTarget(node); });
    for (int brushes = 0; brushes < mostBrushes; ++brushes) {
        // Twenty cards in a list are worth little more than one button beside it.
        std::map<std::string_view, int> alike;
        // Counted anew in each round, because `drop` changes the list, and the keys are views into
        // its names.
        for (const Target& target : targets.all()) ++alike[familyOf(target)];
        std::vector<double> ends;
        double sum = 0;
        for (const Target& target : targets.all())
            ends.push_back(sum += weight(target) / std::sqrt(alike[familyOf(target)]));
        if (sum == 0) break;

        // The roll stays below the sum, so `upper_bound` always finds an entry. A weight of 0
        // repeats the end before it and can't be hit: with the ends 1, 1, 3 a roll of 1 gives the
        // third target.
        const double roll = sum * below(1 << 20) / (1 << 20);
        // A copy, as it is still needed while `drop` changes the list.
        const Target target = targets.all()[std::ranges::upper_bound(ends, roll) - ends.begin()];
        if (reaches(*target.node, placeOf(target))) return target;
        targets.drop(target, script_.brushed().empty() ? nullptr : script_.brushed().front().get());
    }
    return std::nullopt;
}

bool RandomPlayer::reaches(Node& node, Vec2 place) {
    // Playing the line may take the node off the screen; this reference keeps it alive for the
    // comparison.
    const RefPtr<Node> kept = &node;
    line("brush %.0f %.0f", place.x, place.y);
    return script_.hasBrushed(node);
}

void RandomPlayer::tap(const Target& target) {
    // The first press of a name makes the families that led to it interesting again. This comes
    // before the new family joins the trail, so it doesn't halve its own boredom; a family that is
    // twice in the trail is halved twice.
    if (pressed_[target.name]++ == 0)
        for (const std::string& family : trail_) boredom_[family] /= 2;
    ++boredom_[trail_.emplace_back(familyOf(target))];
    if (trail_.size() > longestTrail) trail_.pop_front();
    lines_ << "# " << target.name << '\n';
    line("tap %.0f %.0f", placeOf(target).x, placeOf(target).y);
}
