/*
 * Plays a script against a running game in two passes. The text is first read into a flat list of
 * lines, with included scripts put in where they are named, and then each line calls the function
 * that its command carries. Waiting is measured on `time_`, which moves on by what the game
 * reports for a frame and not by the clock on the wall. Commands that look for something have the
 * screen arranged first, because nodes and boxes hold only until the next frame. What goes wrong
 * is thrown as a `Failure`, which `play` turns into a message with the place in the script.
 */
#include "desktop/script/ScriptPlayer.h"

#include "desktop/script/PlayedGame.h"
#include "desktop/script/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/scene/Input.h"
#include "engine/scene/Stage.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <iterator>
#include <sstream>
#include <vector>

namespace {

/// Looking at the screen costs more than a frame.
constexpr int framesPerLook = 3;
// The script given to `play` has depth 0, so ten includes may be nested and the eleventh fails.
// That is how a circle of includes comes to an end.
constexpr int deepestInclude = 10;
constexpr double beforeNextTry = 0.5;  // to press something
constexpr int finger = 0;

namespace fs = std::filesystem;
using Screen::liesIn;

/// The node itself or what it is a part of, if that is made to be touched.
Node* touchable(Node* node) {
    // The search climbs from the node itself, so a text on a button leads to the button. A widget
    // that takes no touch is passed over, not the end of the search.
    for (; node; node = node->parent()) {
        auto* widget = dynamic_cast<Widget*>(node);
        if ((widget && widget->isTouchable()) || dynamic_cast<MenuItem*>(node) || dynamic_cast<EditBox*>(node))
            return node;
    }
    return nullptr;
}

/// Whether a touch on a node has come to it, and not to something that lies above or behind.
bool hasTouch(Node* wanted, Node* taker) {
    Node* button = touchable(wanted);
    // A menu takes the touch for all its items, so the taker alone doesn't tell which one was hit.
    // The selected item does.
    if (auto* menu = dynamic_cast<Menu*>(taker); menu && button) return liesIn(wanted, menu->selectedItem());
    if (button) return liesIn(taker, button);
    // A picture that its screen listens for, or a group with something to touch in it.
    return liesIn(wanted, taker) || liesIn(taker, wanted);
}

std::string called(const Node* node) {
    for (; node; node = node->parent())
        if (!node->name().empty()) return "'" + node->name() + "'";
    return "something without a name";
}

/// Where to try: its middle first, then around it.
std::vector<Vec2> placesOn(Rect box) {
    // Nine places, all well within the edges. A box at (100, 100) of 50 by 20 gives (125, 110)
    // first, then (125, 104) and (125, 116), then the same heights at x = 110 and x = 140.
    std::vector<Vec2> places;
    for (float x : {0.5f, 0.2f, 0.8f})
        for (float y : {0.5f, 0.2f, 0.8f}) places.push_back({box.x + box.width * x, box.y + box.height * y});
    return places;
}

/// Beside the script or in a folder above it, or in "steps" there; "" when there is none.
std::string includedFile(const std::string& script, const std::string& name) {
    // The nearest folder wins, and in each the folder itself comes before its "steps". The path is
    // made absolute because a relative one would soon run out of parents. The root has no relative
    // path and ends the climb without being searched.
    for (fs::path folder = fs::absolute(script).parent_path(); folder.has_relative_path();
         folder = folder.parent_path())
        for (const fs::path& file : {folder / name, folder / "steps" / name})
            if (Files::exists(file.string())) return file;
    return "";
}

std::vector<float> readNumbers(const std::string& text) {
    std::vector<float> numbers;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        // Parses straight into the new element. The whole word must be used up, so "1.5x" fails,
        // and "inf" and "nan", which `from_chars` accepts, are turned down by the check for finite
        // numbers.
        auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), numbers.emplace_back());
        if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(numbers.back()))
            throw ScriptPlayer::Failure(formatted("'%s' is no number", word));
    }
    return numbers;
}

}  // namespace

ScriptPlayer::ScriptPlayer(PlayedGame& game, std::string_view folder) : game_(game), folder_(folder) {
    auto own = [this](auto function) { return std::bind_front(function, this); };
    // `readLine` checks the count given here, so the functions can index their numbers without
    // looking. A command without a function is dealt with by `read` and never gets into the list
    // to be played.
    commands_ = {
        {"press", Command::text, own(&ScriptPlayer::press)},
        {"expect", Command::text, own(&ScriptPlayer::expect)},
        {"gone", Command::text, own(&ScriptPlayer::gone)},
        {"heard", Command::text, own(&ScriptPlayer::heard)},
        {"wait", 1, [this](const Arguments& arguments) { frames(arguments.numbers[0]); }},
        {"patience", 1, [this](const Arguments& arguments) { patience_ = arguments.numbers[0]; }},
        {"tap", 2, own(&ScriptPlayer::tap)},
        {"both", 4, own(&ScriptPlayer::both)},
        {"brush", 2, own(&ScriptPlayer::brush)},
        {"pace", 1, [this](const Arguments& arguments) { game_.setFrameRate(arguments.numbers[0]); }},
        {"drag", 5, own(&ScriptPlayer::drag)},
        {"pinch", 4, own(&ScriptPlayer::pinch)},
        {"wheel", 1, [](const Arguments& arguments) { Events::send(Window::wheelTurned, arguments.numbers[0]); }},
        {"type", Command::text, own(&ScriptPlayer::type)},
        {"erase", 0, own(&ScriptPlayer::erase)},
        {"enter", 0, own(&ScriptPlayer::enter)},
        {"back", 0, own(&ScriptPlayer::back)},
        {"away", 1, own(&ScriptPlayer::away)},
        {"shot", Command::text, own(&ScriptPlayer::shot)},
        {"tree", Command::text, own(&ScriptPlayer::tree)},
        {"quit", 0, [](const Arguments&) { Director::end(); }},
        {"ended", 0, own(&ScriptPlayer::ended), Command::Needs::Nothing},
        // These two have done their work when the script has been read.
        {"include", Command::text, nullptr},
        {"allow", Command::text, nullptr},
    };
    Audio::setListener([this](std::string_view file) { sounds_.emplace_back(file); });
}

// The listener holds `this`, so it has to go before the sounds it writes to do.
ScriptPlayer::~ScriptPlayer() { Audio::setListener({}); }

// Lines that have been read point into `commands_`, so commands must be added before `play` and
// not while it runs. The name is only a view: its text has to outlive the player.
void ScriptPlayer::add(Command command) {
    std::erase_if(commands_, [&](const Command& known) { return known.name == command.name; });
    commands_.push_back(std::move(command));
}

// ---- Reading

struct ScriptPlayer::Line {
    // Null for a blank line or a comment. Otherwise it points into `commands_`.
    const Command* command = nullptr;
    Arguments arguments = {};
    std::string place = {};  // "Upgrade.play:12"
};

ScriptPlayer::Line ScriptPlayer::readLine(std::string_view text) const {
    constexpr std::string_view space = " \t\r";
    text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
    // For "ab " this takes off 3 - 1 - 1 = 1 character. When nothing is left, the search gives
    // `npos`, and the unsigned sum 0 - npos - 1 wraps round to 0, so nothing is removed.
    text.remove_suffix(text.size() - text.find_last_not_of(space) - 1);
    if (text.empty() || text.front() == '#') return {};

    std::string_view name = text.substr(0, text.find_first_of(space));
    auto command = std::ranges::find(commands_, name, &Command::name);
    if (command == commands_.end()) throw Failure(formatted("there is no command '%s'", name));
    // Leaves what follows the name: in "wait 2" the search starts at 4 and finds 5, which leaves
    // "2". After a lone command nothing is left.
    text.remove_prefix(std::min(text.find_first_not_of(space, name.size()), text.size()));

    Line line{&*command, {std::string(text), {}}};
    if (command->numbers == Command::text) {
        if (text.empty()) throw Failure(formatted("%s what?", name));
        return line;
    }
    line.arguments.numbers = readNumbers(line.arguments.text);
    if (std::ssize(line.arguments.numbers) != command->numbers)
        throw Failure(formatted("%s takes %d numbers", name, command->numbers));
    return line;
}

// Goes through includes depth first, so that their lines stand exactly where the `include` stood.
void ScriptPlayer::read(std::string_view script, const std::string& file, int depth, std::vector<Line>& lines) {
    std::istringstream in{std::string(script)};
    int number = 0;
    for (std::string text; std::getline(in, text);) {
        // Set before the line is read, since `play` names this place when `readLine` throws.
        place_ = formatted("%s:%d", fs::path(file).filename().string(), ++number);
        Line line = readLine(text);
        // These lines never reach the second pass, so they are kept here. Otherwise the script
        // that `earlierLines` gives would lack its options and allowances.
        if (text.starts_with("# Options:") || (line.command && line.command->name == "allow")) played_ += text + '\n';
        if (!line.command) continue;
        line.place = place_;
        if (line.command->play) {
            lines.push_back(std::move(line));
        } else if (line.command->name == "allow") {
            // With a star at both ends, the allowance fits a fault that contains it anywhere.
            allowed_.push_back("*" + line.arguments.text + "*");
        } else {
            // Looked for from the file that includes it, not from the first script.
            const std::string included = includedFile(file, line.arguments.text);
            if (included.empty()) throw Failure(formatted("there is no file '%s'", line.arguments.text));
            if (depth == deepestInclude) throw Failure("the scripts include each other");
            read(Files::read(included), included, depth + 1, lines);
        }
    }
}

// ---- Playing

bool ScriptPlayer::play(std::string_view script, const std::string& file) {
    std::vector<Line> lines;
    try {
        read(script, file, 0, lines);
    } catch (const Failure& mistake) {
        failure_ = formatted("%s: %s", place_, mistake.what());
        return false;
    }

    try {
        for (const Line& line : lines) {
            place_ = line.place;
            // Joins `played_` only when the command has succeeded. While it runs, `linesSoFar` has
            // the line and `earlierLines` doesn't.
            present_ = formatted("%s %s\n", line.command->name, line.arguments.text);
            // Catches a game that the command before has ended in its `lastFrame`, which by itself
            // is no failure.
            if (line.command->needs == Command::Needs::RunningGame && game_.hasEnded())
                throw Failure("the game has ended");
            line.command->play(line.arguments);
            played_ += present_;
            if (line.command->name == "quit") break;
        }
    } catch (const Failure& failure) {
        failure_ = formatted("%s: %s\nTo be seen: %s", place_, failure.what(), Screen::summary());
        // The picture is an extra. If it can't be made, that is only logged, so the real reason
        // stays in `failure_`.
        try {
            savePicture("failed.png");
        } catch (const Failure& noPicture) {
            logText(noPicture.what());
        }
        return false;
    }
    return true;
}

// Leaves `place_` and the record of played lines to the line around it. The text must name a
// command that has a function, so not a blank line, a comment, `include` or `allow`.
void ScriptPlayer::playLine(std::string_view text) {
    const Line line = readLine(text);
    line.command->play(line.arguments);
}

std::vector<std::string> ScriptPlayer::forbiddenFaults() const {
    std::vector<std::string> all = faults();
    std::erase_if(all, [this](const std::string& fault) {
        return std::ranges::any_of(allowed_, [&](const std::string& pattern) { return Screen::fits(fault, pattern); });
    });
    return all;
}

bool ScriptPlayer::hasExpected(const Node* node) const {
    // Counts upwards: once a text has been expected, the button and the screen around it count as
    // well.
    return std::ranges::any_of(expected_, [&](const Node* seen) { return liesIn(seen, node); });
}

bool ScriptPlayer::waitUntil(const std::function<bool()>& condition) {
    // The condition is asked before the first frame and again after the last, so what already
    // holds costs no frame, and with no patience it is still asked once.
    for (double end = time_ + patience_; !condition(); frame())
        if (time_ >= end) return false;
    return true;
}

bool ScriptPlayer::lookUntil(const std::function<bool()>& condition) {
    // The counter lives in the closure and lasts through the whole wait. It looks after 0, 3, 6
    // frames and so on, and answers false in between without asking the condition.
    return waitUntil([&, frames = 0]() mutable {
        if (frames++ % framesPerLook != 0) return false;
        Screen::arrange();
        return condition();
    });
}

void ScriptPlayer::frame() {
    time_ += game_.frame();
    if (game_.hasEnded()) throw Failure("the game has ended");
}

void ScriptPlayer::lastFrame() {
    game_.frame();
    // The frame's time isn't added, so `time_` stands still although the screen may have changed.
    // Without this, `arrange` would take the old picture for the present one.
    arrangedAt_ = -1;
}

void ScriptPlayer::frames(double seconds) {
    // Whole frames only, so the wait may run over: 0.1 seconds with frames of 0.04 take three
    // frames. Zero runs none.
    for (double end = time_ + seconds; time_ < end;) frame();
}

void ScriptPlayer::arrange() {
    // Stores the present time and compares the one before. As `time_` begins at 0, the -1 always
    // forces a new picture.
    if (std::exchange(arrangedAt_, time_) != time_) Screen::arrange();
}

// Each round finds the node anew, as it may have moved or been replaced, and puts a finger on one
// place after another until the touch comes to it. With no patience at all, nothing is tried.
void ScriptPlayer::press(const Arguments& arguments) {
    std::string trouble = "can't be found";
    for (double end = time_ + patience_; time_ < end;) {
        Screen::arrange();
        auto found = Screen::find(arguments.text, Screen::Look::Touchable);
        if (found.empty()) {
            for (int i = 0; i < framesPerLook; ++i) frame();
            continue;
        }
        // Holds on to the node, because the frames run below may take it out of the scene while it
        // is still compared with the takers.
        RefPtr<Node> node = found.front().node;
        for (Vec2 place : placesOn(found.front().box)) {
            Input::touchBegan(finger, place);
            // The touch is handed out during this frame. Only afterwards can one ask who took it.
            frame();
            std::vector<Node*> takers = Input::touchedNodes(finger);
            if (std::ranges::any_of(takers, [&](Node* taker) { return hasTouch(node, taker); })) {
                Input::touchEnded(finger, place);
                lastFrame();
                return;
            }
            // Only the latest reason is kept, and it ends up in the message if patience runs out.
            trouble = takers.empty() ? "takes no touch" : "is there, but the touch goes to " + called(takers.front());
            // Cancelled and not ended, so that whatever took the touch by mistake isn't pressed.
            Input::touchCancelled(finger);
        }
        frames(beforeNextTry);
    }
    throw Failure(formatted("'%s' %s", arguments.text, trouble));
}

void ScriptPlayer::expect(const Arguments& arguments) {
    std::vector<Screen::Item> found;
    if (lookUntil([&] { return !(found = Screen::find(arguments.text)).empty(); }))
        return expected_.push_back(found.front().node);
    // A second, wider look tells what a pop-up covers from what isn't shown at all.
    const bool isCovered = !Screen::find(arguments.text, Screen::Look::Shown).empty();
    throw Failure(formatted("'%s' %s", arguments.text, isCovered ? "lies below a pop-up" : "can't be seen"));
}

void ScriptPlayer::gone(const Arguments& arguments) {
    // Looks for what is shown, not just seen: something that a pop-up merely covers isn't gone.
    if (!lookUntil([&] { return Screen::find(arguments.text, Screen::Look::Shown).empty(); }))
        throw Failure(formatted("'%s' is still there", arguments.text));
}

void ScriptPlayer::heard(const Arguments& arguments) {
    auto sound = sounds_.end();
    auto isHeard = [&](const std::string& file) { return Screen::fits(file, arguments.text); };
    // Searches from the start in every round, since a new sound may move the vector's contents and
    // leave an old iterator dangling.
    if (!waitUntil([&] { return (sound = std::ranges::find_if(sounds_, isHeard)) != sounds_.end(); }))
        throw Failure(formatted("'%s' can't be heard", arguments.text));
    // Drops the match and all before it, so that the next `heard` needs a later sound. Of a, b and
    // c, hearing b leaves c.
    sounds_.erase(sounds_.begin(), sound + 1);
}

void ScriptPlayer::ended(const Arguments&) {
    // Runs the game's frames itself and adds their time, because `frame` would throw at the very
    // end that is awaited here.
    for (double end = time_ + patience_; !game_.hasEnded(); time_ += game_.frame())
        if (time_ >= end) throw Failure("the game goes on");
}

void ScriptPlayer::tap(const Arguments& arguments) {
    arrange();
    Vec2 place{arguments.numbers[0], arguments.numbers[1]};
    Input::touchBegan(finger, place);
    // Keeps the beginning and the end of the touch in separate frames. The end may close the game,
    // hence `lastFrame` after it.
    frame();
    Input::touchEnded(finger, place);
    lastFrame();
}

void ScriptPlayer::both(const Arguments& arguments) {
    arrange();
    // Both fingers go down before one frame and up before the next, so the game meets them
    // together.
    for (auto touch : {Input::touchBegan, Input::touchEnded}) {
        touch(finger, {arguments.numbers[0], arguments.numbers[1]});
        touch(finger + 1, {arguments.numbers[2], arguments.numbers[3]});
        frame();
    }
}

// Finds out who would take a touch without running a frame: the touch is delivered at once, the
// takers are noted while the finger is down, and then it is cancelled. They are kept as weak
// pointers, since they may be gone when `hasBrushed` asks.
void ScriptPlayer::brush(const Arguments& arguments) {
    arrange();
    TouchDispatcher& touches = Engine::get().touches;
    Input::touchBegan(finger, {arguments.numbers[0], arguments.numbers[1]});
    touches.deliver(0);
    const std::vector<Node*> takers = Input::touchedNodes(finger);
    brushed_.assign(takers.begin(), takers.end());
    auto* menu = takers.empty() ? nullptr : dynamic_cast<Menu*>(takers.front());
    brushedItem_ = menu ? menu->selectedItem() : nullptr;
    Input::touchCancelled(finger);
    touches.deliver(0);
}

bool ScriptPlayer::hasBrushed(Node& node) const {
    // For a menu the item decides, whether the node is a part of it or a group around it.
    if (brushedItem_) return liesIn(&node, brushedItem_) || liesIn(brushedItem_, &node);
    return std::ranges::any_of(brushed_, [&](Node* taker) { return taker && hasTouch(&node, taker); });
}

void ScriptPlayer::drag(const Arguments& arguments) {
    const auto& numbers = arguments.numbers;
    Vec2 from{numbers[0], numbers[1]};
    Vec2 to{numbers[2], numbers[3]};
    double start = time_;
    Input::touchBegan(finger, from);
    frame();
    for (double part = 0; part < 1;) {
        // Follows the time passed since before the touch began. From x = 0 to 100 in 0.5 seconds,
        // with frames of 0.1, the first move already goes to 20. The limit of 1 makes the last
        // move land exactly on the goal, and a duration of zero gives a single move there.
        part = numbers[4] > 0 ? std::min((time_ - start) / numbers[4], 1.0) : 1;
        Input::touchMoved(finger, from.lerp(to, static_cast<float>(part)));
        frame();
    }
    Input::touchEnded(finger, to);
    lastFrame();
}

void ScriptPlayer::pinch(const Arguments& arguments) {
    constexpr int steps = 20;
    const auto& numbers = arguments.numbers;
    auto bothFingers = [&](void (*touch)(int, Vec2), int step) {
        // The third and fourth numbers are the gaps between the fingers at the start and at the
        // end, around the middle given by the first two. With 200 100 40 120 the fingers start at
        // x = 180 and 220, stand at 160 and 240 after step 10, and end at 140 and 260.
        const float half = std::lerp(numbers[2], numbers[3], static_cast<float>(step) / steps) / 2;
        touch(finger, {numbers[0] - half, numbers[1]});
        touch(finger + 1, {numbers[0] + half, numbers[1]});
        frame();
    };
    bothFingers(Input::touchBegan, 0);
    for (int step = 1; step <= steps; ++step) bothFingers(Input::touchMoved, step);
    bothFingers(Input::touchEnded, steps);
}

void ScriptPlayer::type(const Arguments& arguments) {
    if (!EditBox::edited()) throw Failure("no edit box was pressed");
    EditBox::type(arguments.text);
    frame();
}

void ScriptPlayer::erase(const Arguments&) {
    EditBox* box = EditBox::edited();
    if (!box) throw Failure("no edit box was pressed");
    // The length is taken once beforehand, as the text shrinks with each call.
    for (size_t left = box->text().size(); left > 0; --left) EditBox::eraseBackwards();
    frame();
}

void ScriptPlayer::enter(const Arguments&) {
    if (!EditBox::edited()) throw Failure("nothing is being typed");
    EditBox::pressReturn();
    lastFrame();
}

void ScriptPlayer::back(const Arguments&) {
    Keyboard::pressBack();
    lastFrame();
}

void ScriptPlayer::away(const Arguments& arguments) {
    game_.goAway(arguments.numbers[0]);
    frame();
}

void ScriptPlayer::shot(const Arguments& arguments) {
    savePicture(arguments.text);
    // Comes after the picture, for which the screen has just been arranged. Misplaced texts are
    // reported but don't make the command fail.
    for (const std::string& line : Screen::misplacedTexts()) logLine("%s: %s", arguments.text, line);
}

void ScriptPlayer::tree(const Arguments& arguments) {
    Screen::arrange();
    save(arguments.text, Screen::tree());
}

void ScriptPlayer::savePicture(const std::string& file) {
    if (!GraphicsDevice::ensure()) throw Failure("there is nothing to draw with");
    // Texts are set for the very pixels that they cover once they have been in their place twice.
    Screen::arrange();
    GraphicsDevice::drawFrame();
    save(file, GraphicsDevice::screenshot().encodePng());
}

void ScriptPlayer::save(const std::string& file, std::string_view content) {
    const std::string path = pathOf(file);
    // `pathOf` always puts in a slash, so there is a folder to cut off. A file "a/b.png" has "a"
    // created within the player's folder first.
    if (!Files::createFolder(path.substr(0, path.rfind('/'))) || !Files::write(path, content))
        throw Failure(formatted("%s can't be written", path));
}
