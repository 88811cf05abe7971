#include "engine/draw/Window.h"

#include "engine/draw/FramePace.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/scene/Input.h"
#include "engine/services/Audio.h"
#include "engine/services/Platform.h"
#include "engine/ui/EditBox.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <sstream>
#include <thread>
#include <utility>
#include <vector>

namespace {

using Time = FramePace::Time;

/// Longer frames slow the game down instead of letting it leap.
constexpr float longestStep = 0.1f;

/// Turns what the system reports into touches, keys and texts.
class EventReader {
public:
    explicit EventReader(Application& game) : game_(game) {}

    void read(const SDL_Event& event);
    /// After all events of a frame.
    void endFrame();
    bool isInBackground() const { return inBackground_; }
    bool hasQuit() const { return quit_; }

private:
    static constexpr int mouse = 0;

    void readMouse(const SDL_Event& event);
    void readFinger(const SDL_TouchFingerEvent& finger);
    void readKey(const SDL_KeyboardEvent& key);
    void readText(std::string_view text);
    void setInBackground(bool background);

    Application& game_;
    std::vector<SDL_FingerID> fingers_;  // those on the screen; a free place holds 0
    int framesToReturn_ = 0;
    bool returnEndedText_ = false;
    bool backLeavesText_ = false;
    bool inBackground_ = false;
    bool quit_ = false;
};

/// From parts of the window, y down, to design points.
Vec2 designPoint(float x, float y) { return {x * Director::width, (1 - y) * Director::height}; }

void EventReader::read(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            // The game saves what it must when it goes to the background.
            setInBackground(true);
            quit_ = true;
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            setInBackground(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            setInBackground(false);
            break;
        case SDL_RENDER_DEVICE_RESET:
            GraphicsDevice::takeNewContext();
            break;
        case SDL_AUDIODEVICEREMOVED:
            // Only one that was in use has a number.
            if (event.adevice.which != 0) Audio::loseDevice();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN)
                setInBackground(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_SHOWN)
                setInBackground(false);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION:
            readMouse(event);
            break;
        case SDL_MOUSEWHEEL:
            Events::send(Window::wheelTurned, event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION:
            readFinger(event.tfinger);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            readKey(event.key);
            break;
        case SDL_TEXTINPUT:
            readText(event.text.text);
            break;
        default:
            break;
    }
}

void EventReader::setInBackground(bool background) {
    if (background == inBackground_) return;
    inBackground_ = background;
    if (!background) {
        // The graphics context may be a new one already, though the system says so last.
        SDL_Event reset;
        if (SDL_PeepEvents(&reset, 1, SDL_GETEVENT, SDL_RENDER_DEVICE_RESET, SDL_RENDER_DEVICE_RESET) > 0) read(reset);
        return game_.returnedToForeground();
    }
    // Nobody tells what these do meanwhile.
    for (int finger = mouse; finger <= mouse + std::ssize(fingers_); ++finger) Input::touchCancelled(finger);
    fingers_.clear();
    game_.enteredBackground();
}

void EventReader::readMouse(const SDL_Event& event) {
    // The left button is a finger. Touches that the system repeats as a mouse are read as touches.
    bool isMotion = event.type == SDL_MOUSEMOTION;
    if (isMotion ? !(event.motion.state & SDL_BUTTON_LMASK) : event.button.button != SDL_BUTTON_LEFT) return;
    if ((isMotion ? event.motion.which : event.button.which) == SDL_TOUCH_MOUSEID) return;

    int width = 0;
    int height = 0;
    SDL_GetWindowSize(SDL_GetWindowFromID(isMotion ? event.motion.windowID : event.button.windowID), &width, &height);
    if (width <= 0 || height <= 0) return;
    auto x = static_cast<float>(isMotion ? event.motion.x : event.button.x);
    auto y = static_cast<float>(isMotion ? event.motion.y : event.button.y);
    Vec2 place = designPoint(x / static_cast<float>(width), y / static_cast<float>(height));
    if (isMotion)
        Input::touchMoved(mouse, place);
    else if (event.type == SDL_MOUSEBUTTONDOWN)
        Input::touchBegan(mouse, place);
    else
        Input::touchEnded(mouse, place);
}

void EventReader::readFinger(const SDL_TouchFingerEvent& finger) {
    // A phone repeats a mouse as a touch.
    if (finger.touchId == SDL_MOUSE_TOUCHID) return;
    // The touch may close the field, so a Return key that still waits goes first. No touch comes between a line break
    // and its text.
    if (std::exchange(framesToReturn_, 0) > 0) EditBox::pressReturn();

    // The system's numbers are arbitrary; the game's start behind the mouse.
    SDL_FingerID id = finger.fingerId + 1;
    auto place = std::ranges::find(fingers_, id);
    if (finger.type == SDL_FINGERDOWN && place == fingers_.end()) {
        place = std::ranges::find(fingers_, 0);
        if (place == fingers_.end()) place = fingers_.insert(fingers_.end(), 0);
        *place = id;
    }
    if (place == fingers_.end()) return;
    int number = mouse + 1 + static_cast<int>(place - fingers_.begin());
    Vec2 point = designPoint(finger.x, finger.y);
    if (finger.type == SDL_FINGERDOWN) Input::touchBegan(number, point);
    if (finger.type == SDL_FINGERMOTION) Input::touchMoved(number, point);
    if (finger.type == SDL_FINGERUP) {
        Input::touchEnded(number, point);
        *place = 0;
    }
}

void EventReader::readKey(const SDL_KeyboardEvent& key) {
    EditBox* edited = EditBox::edited();
    bool isPressed = key.type == SDL_KEYDOWN;
    switch (key.keysym.sym) {
        case SDLK_BACKSPACE:
            if (isPressed) SDL_HasScreenKeyboardSupport() ? EditBox::takeBack() : EditBox::eraseBackwards();
            break;
        case SDLK_v:
            if (isPressed && edited && (key.keysym.mod & KMOD_CTRL)) EditBox::type(Platform::clipboard());
            break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            // The key that ends a text is no command to the screen when it comes up again.
            if (edited && isPressed) {
                returnEndedText_ = true;
                // A phone also reports one for a line break in a pasted text. The text itself follows, maybe only with
                // the next frame's events.
                framesToReturn_ = SDL_HasScreenKeyboardSupport() ? 2 : 0;
                if (framesToReturn_ == 0) EditBox::pressReturn();
            }
            if (!isPressed && !std::exchange(returnEndedText_, false)) Input::keyReleased(Key::Return);
            break;
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            // A phone may put its keyboard away before the key comes up, which is then no command to the screen.
            if (isPressed)
                backLeavesText_ = edited;
            else if (!std::exchange(backLeavesText_, false) || edited)
                Keyboard::pressBack();
            break;
        case SDLK_MENU:
        case SDLK_APPLICATION:
            if (!isPressed) Input::keyReleased(Key::Menu);
            break;
        default:
            break;
    }
}

void EventReader::readText(std::string_view text) {
    if (text.find('\n') != text.npos) framesToReturn_ = 0;
    EditBox::type(text);
}

void EventReader::endFrame() {
    if (framesToReturn_ > 0 && --framesToReturn_ == 0) EditBox::pressReturn();
}

/// On a Linux desktop SDL starts this program for it, and reports success also when there is none.
bool hasOpener() {
    if (std::string_view(SDL_GetPlatform()) != "Linux") return true;
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
    return false;
}

void installPlatform() {
    Platform::install({
        .openAddress =
            [](std::string_view address) { return hasOpener() && SDL_OpenURL(std::string(address).c_str()) == 0; },
        .clipboard =
            [] {
                char* text = SDL_GetClipboardText();
                std::string result = text ? text : "";
                SDL_free(text);
                return result;
            },
    });
    SDL_StopTextInput();
    Keyboard::setHandler([](bool open, Rect screen) {
        if (!open) return SDL_StopTextInput();
        int width = Director::width;
        int height = Director::height;
        if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_GetWindowSize(window, &width, &height);
        float x = static_cast<float>(width) / Director::width;
        float y = static_cast<float>(height) / Director::height;
        // Where the system may show what it suggests to type.
        SDL_Rect place{static_cast<int>(screen.x * x), static_cast<int>((Director::height - screen.maxY()) * y),
                       static_cast<int>(screen.width * x), static_cast<int>(screen.height * y)};
        SDL_SetTextInputRect(&place);
        SDL_StartTextInput();
    });
}

}  // namespace

struct GameLoop::State {
    Application& game;
    EventReader events{game};
    FramePace pace{};
    Time::time_point last = Time::now();
};

GameLoop::GameLoop(Application& game) : state_(new State{game}) {}
GameLoop::~GameLoop() = default;

bool GameLoop::start() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) installPlatform();
    return state_->game.launched();
}

bool GameLoop::hasEnded() const { return Director::hasEnded() || state_->events.hasQuit(); }

float GameLoop::turn() {
    EventReader& events = state_->events;
    Time::time_point& last = state_->last;
    SDL_Event event;
    if (events.isInBackground()) {
        if (SDL_WaitEvent(&event)) events.read(event);
        last = Time::now();
        return 0;
    }
    while (SDL_WasInit(SDL_INIT_VIDEO) && SDL_PollEvent(&event)) events.read(event);
    if (events.isInBackground()) return 0;
    events.endFrame();
    // A phone's back key puts its keyboard away, and only this tells.
    if (EditBox* edited = EditBox::edited(); edited && SDL_WasInit(SDL_INIT_VIDEO) && !SDL_IsTextInputActive())
        edited->closeKeyboard();

    std::this_thread::sleep_until(state_->pace.next(Time::now()));
    Time::time_point now = Time::now();
    std::chrono::duration<float> passed = now - last;
    last = now;
    float seconds = std::min(passed.count(), longestStep);
    Director::step(seconds);
    return seconds;
}

bool Window::run(Application& game) {
    GameLoop loop(game);
    if (!loop.start()) return false;
    while (!loop.hasEnded()) loop.turn();
    return true;
}
