#include "desktop/script/ScriptPlayer.h"

#include "desktop/script/PlayedGame.h"
#include "desktop/script/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Director.h"
#include "engine/scene/Input.h"
#include "engine/services/Files.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>
#include <sstream>
#include <vector>

namespace {

constexpr double patience = 10;        // seconds of the game
constexpr double beforeNextTry = 0.5;  // to press something
constexpr int finger = 0;

using Screen::liesIn;

/// The node itself or what it is a part of, if that is made to be touched.
Node* touchable(Node* node) {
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
    std::vector<Vec2> places;
    for (float x : {0.5f, 0.2f, 0.8f})
        for (float y : {0.5f, 0.2f, 0.8f}) places.push_back({box.x + box.width * x, box.y + box.height * y});
    return places;
}

}  // namespace

// ---- Reading

struct ScriptPlayer::Arguments {
    std::string text;
    std::vector<float> numbers;
};

struct ScriptPlayer::Command {
    static constexpr int text = -1;

    std::string_view name;
    int numbers;  // that follow it, or `text`
    void (ScriptPlayer::*play)(const Arguments&);
};

struct ScriptPlayer::Line {
    const Command* command = nullptr;
    Arguments arguments;
};

ScriptPlayer::Line ScriptPlayer::readLine(std::string_view text) {
    static constexpr Command commands[] = {
        {"press", Command::text, &ScriptPlayer::press},
        {"expect", Command::text, &ScriptPlayer::expect},
        {"wait", 1, &ScriptPlayer::wait},
        {"tap", 2, &ScriptPlayer::tap},
        {"drag", 5, &ScriptPlayer::drag},
        {"type", Command::text, &ScriptPlayer::type},
        {"enter", 0, &ScriptPlayer::enter},
        {"back", 0, &ScriptPlayer::back},
        {"away", 1, &ScriptPlayer::away},
        {"shot", Command::text, &ScriptPlayer::shot},
        {"tree", Command::text, &ScriptPlayer::tree},
        {"quit", 0, &ScriptPlayer::quit},
    };
    constexpr std::string_view space = " \t\r";
    text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
    text.remove_suffix(text.size() - text.find_last_not_of(space) - 1);
    if (text.empty() || text.front() == '#') return {};

    std::string_view name = text.substr(0, text.find_first_of(space));
    auto command = std::ranges::find(commands, name, &Command::name);
    if (command == std::end(commands)) throw Failure(formatted("there is no command '%s'", name));
    text.remove_prefix(std::min(text.find_first_not_of(space, name.size()), text.size()));

    Line line{command, {std::string(text), {}}};
    if (command->numbers == Command::text) {
        if (text.empty()) throw Failure(formatted("%s what?", name));
        return line;
    }
    std::istringstream words(line.arguments.text);
    for (std::string word; words >> word;) {
        float number = 0;
        auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number))
            throw Failure(formatted("'%s' is no number", word));
        line.arguments.numbers.push_back(number);
    }
    if (std::ssize(line.arguments.numbers) != command->numbers)
        throw Failure(formatted("%s takes %d numbers", name, command->numbers));
    return line;
}

// ---- Playing

ScriptPlayer::ScriptPlayer(PlayedGame& game, std::string_view folder) : game_(game), folder_(folder) {}

bool ScriptPlayer::play(std::string_view script, std::string_view name) {
    int number = 0;
    std::vector<Line> lines;
    std::istringstream in{std::string(script)};
    try {
        for (std::string text; std::getline(in, text);) {
            ++number;
            lines.push_back(readLine(text));
        }
    } catch (const Failure& failure) {
        logLine("%s:%d: %s", name, number, failure.what());
        return false;
    }

    number = 0;
    try {
        for (const Line& line : lines) {
            ++number;
            if (!line.command) continue;
            if (game_.hasEnded()) throw Failure("the game has ended");
            (this->*line.command->play)(line.arguments);
            if (line.command->play == &ScriptPlayer::quit) break;
        }
    } catch (const Failure& failure) {
        logLine("%s:%d: %s\nTo be seen: %s", name, number, failure.what(), Screen::summary());
        try {
            shot({"failed.png", {}});
        } catch (const Failure& noPicture) {
            logLine("%s", noPicture.what());
        }
        return false;
    }
    return true;
}

void ScriptPlayer::frame() {
    time_ += game_.frame();
    if (game_.hasEnded()) throw Failure("the game has ended");
}

void ScriptPlayer::frames(double seconds) {
    for (double end = time_ + seconds; time_ < end;) frame();
}

void ScriptPlayer::press(const Arguments& arguments) {
    std::string trouble = "can't be found";
    for (double end = time_ + patience; time_ < end;) {
        auto found = Screen::find(arguments.text, Screen::Look::Touchable);
        if (found.empty()) {
            frame();
            continue;
        }
        RefPtr<Node> node = found.front().node;
        for (Vec2 place : placesOn(found.front().box)) {
            Input::touchBegan(finger, place);
            frame();
            std::vector<Node*> takers = Input::touchedNodes(finger);
            if (std::ranges::any_of(takers, [&](Node* taker) { return hasTouch(node, taker); })) {
                Input::touchEnded(finger, place);
                game_.frame();
                return;
            }
            trouble = takers.empty() ? "takes no touch" : "is there, but the touch goes to " + called(takers.front());
            Input::touchCancelled(finger);
        }
        frames(beforeNextTry);
    }
    throw Failure(formatted("'%s' %s", arguments.text, trouble));
}

void ScriptPlayer::expect(const Arguments& arguments) {
    for (double end = time_ + patience; Screen::find(arguments.text).empty(); frame())
        if (time_ >= end) throw Failure(formatted("'%s' can't be seen", arguments.text));
}

void ScriptPlayer::wait(const Arguments& arguments) { frames(arguments.numbers[0]); }

void ScriptPlayer::tap(const Arguments& arguments) {
    Vec2 place{arguments.numbers[0], arguments.numbers[1]};
    Input::touchBegan(finger, place);
    frame();
    Input::touchEnded(finger, place);
    game_.frame();
}

void ScriptPlayer::drag(const Arguments& arguments) {
    const auto& numbers = arguments.numbers;
    Vec2 from{numbers[0], numbers[1]};
    Vec2 to{numbers[2], numbers[3]};
    double start = time_;
    Input::touchBegan(finger, from);
    frame();
    for (double part = 0; part < 1;) {
        part = numbers[4] > 0 ? std::min((time_ - start) / numbers[4], 1.0) : 1;
        Input::touchMoved(finger, from.lerp(to, static_cast<float>(part)));
        frame();
    }
    Input::touchEnded(finger, to);
    game_.frame();
}

void ScriptPlayer::type(const Arguments& arguments) {
    if (!EditBox::edited()) throw Failure("no edit box was pressed");
    EditBox::type(arguments.text);
    frame();
}

void ScriptPlayer::enter(const Arguments&) {
    if (!EditBox::edited()) throw Failure("nothing is being typed");
    EditBox::pressReturn();
    game_.frame();
}

void ScriptPlayer::back(const Arguments&) {
    Keyboard::pressBack();
    game_.frame();
}

void ScriptPlayer::away(const Arguments& arguments) {
    game_.goAway(arguments.numbers[0]);
    frame();
}

void ScriptPlayer::shot(const Arguments& arguments) {
    if (!GraphicsDevice::ensure()) throw Failure("there is nothing to draw with");
    GraphicsDevice::drawFrame();
    save(arguments.text, GraphicsDevice::screenshot().encodePng());
}

void ScriptPlayer::tree(const Arguments& arguments) { save(arguments.text, Screen::tree()); }

void ScriptPlayer::quit(const Arguments&) { Director::end(); }

void ScriptPlayer::save(const std::string& file, std::string_view content) {
    std::string path = folder_ + "/" + file;
    if (!Files::createFolder(path.substr(0, path.rfind('/'))) || !Files::write(path, content))
        throw Failure(formatted("%s can't be written", path));
}
