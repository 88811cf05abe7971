#include "Classes/app/LoadingLayer.h"
#include "Classes/app/intro/IntroScene.h"
#include "bench/Measuring.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/services/Files.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <climits>
#include <sstream>
#include <thread>

// bench_Frames [WORD]: plays the scripts of tests/play, or those with the word in their path, each in a process of its
// own, and names the lines with the slowest frames. No frame may take more than 16 ms, but for the one in which a scene
// takes the place of another, and those behind a loading screen.
//
// A frame is its step, its draw list, what a command before it has made the game do, and what it has waited for workers
// who unpack its pictures. The graphics library, which is software here, counts as far as it copies new textures and
// fills render targets. All but the waiting is the engine thread's processor time; "of the game" is without the
// library.
//
// A window leaves out pictures that are not there in time. So the last figure is for how many frames some were missing.
//
// bench_Frames --script FILE prints the slow frames of one script: for a profiler.

namespace {

namespace fs = std::filesystem;

constexpr double mark = 16;
constexpr double worthALine = 4;
/// A script plays the same every time, so what makes one run slower than another is the machine's other work. One that
/// misses the mark is played so often at most, and each frame counts with its shortest time.
constexpr int mostRuns = 3;
constexpr size_t linesShown = 25;

std::optional<PreparedFrames> prepared;

struct Frame {
    int number = 0;
    double inAll = 0;
    double ofTheGame = 0;
    int incomplete = 0;  // frames in a row, up to this one
    bool isExcused = false;
    std::string place = {};
};

/// One that covers the screen: as soon as it fades, the player sees the game.
bool isLoadingScreenUp() {
    bool isUp = false;
    if (Node* scene = Director::runningScene())
        scene->forEach([&](Node& node) {
            if (dynamic_cast<LoadingLayer*>(&node) && !node.children().empty())
                isUp |= node.children().front()->displayedOpacity() == 255;
        });
    return isUp;
}

class FrameWatch {
public:
    explicit FrameWatch(GameSession& session) : script_(session.script()) {
        dynamic_cast<FastGame&>(session.game()).step = [this](float seconds) { step(seconds); };
        // Asked while a frame waits for its turn.
        session.game().heldBack = [this, heldBack = session.game().heldBack] {
            stop();
            return heldBack();
        };
        // These call the game between two frames. A player's touch or key would do the same within one.
        for (std::string_view name : {"office", "button", "type", "erase", "enter", "back", "away", "lesson"})
            countCommand(name);
        for (std::string_view name : {"shot", "tree"}) script_.add({name, ScriptPlayer::Command::text, [](auto&) {}});
    }

    int frames() const { return frame_.number; }

private:
    void countCommand(std::string_view name) {
        ScriptPlayer::Command command = *std::ranges::find(script_.commands(), name, &ScriptPlayer::Command::name);
        command.play = [this, play = command.play](const ScriptPlayer::Arguments& arguments) {
            start();
            play(arguments);
            stop();
        };
        script_.add(command);
    }

    void start() { started_ = millisecondsOf(CLOCK_THREAD_CPUTIME_ID); }
    void stop() {
        if (started_) frame_.inAll += millisecondsOf(CLOCK_THREAD_CPUTIME_ID) - *started_;
        started_.reset();
    }

    void step(float seconds) {
        stop();
        const WeakPtr<Node> scene = Director::runningScene();
        prepared->libraryTime = prepared->waitingTime = 0;
        start();
        Director::step(seconds);
        stop();
        const double ofTheGame = frame_.inAll - prepared->libraryTime;
        const double inAll = frame_.inAll + prepared->waitingTime;
        const int incomplete = prepared->incompleteFrames;
        if (inAll > worthALine || incomplete > 0) {
            const bool isExcused = frame_.number == 0 || scene.get() != Director::runningScene() || isLoadingScreenUp();
            std::printf("%d %f %f %d %d %s\n", frame_.number, inAll, ofTheGame, incomplete, isExcused,
                        script_.place().c_str());
        }
        // Elsewhere the script doesn't wait for time to pass, but the workers need theirs.
        if (incomplete > 0) std::this_thread::sleep_for(std::chrono::milliseconds(16));
        frame_ = {frame_.number + 1};
    }

    ScriptPlayer& script_;
    Frame frame_;
    std::optional<double> started_;
};

/// A virtual machine can take thirty times as long as a device to hand out memory that nobody has used yet, and every
/// new texture needs some. So this process has it from the start.
void takeMemoryAhead() {
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
    std::vector<char> memory(size_t{400} << 20, 1);
    benchmark::DoNotOptimize(memory.data());
}

/// A line for each slow frame, and a last one for the number of frames.
bool printFrames(const std::string& script) {
    takeMemoryAhead();
    setLogSink([](std::string_view) {});
    PlayOptions options = PlayOptions::read({"--offscreen", "--script", script});
    options.out = fs::temp_directory_path();
    GameSession session(options);
    prepared.emplace();
    FrameWatch watch(session);
    session.launch();
    const bool isPlayed = session.script().play(Files::read(fs::absolute(script).string()), script);
    if (!isPlayed) std::fprintf(stderr, "%s\n", session.script().failure().c_str());
    std::printf("%d 0 0 0 0 end\n", watch.frames());
    return isPlayed;
}

bool misses(const Frame& frame) { return !frame.isExcused && frame.inAll > mark; }

/// Empty when the script fails.
std::vector<Frame> playOnce(const fs::path& script) {
    std::istringstream lines(inNewProcess("--script", script).value_or(""));
    std::vector<Frame> frames;
    for (Frame frame; lines >> frame.number >> frame.inAll >> frame.ofTheGame >> frame.incomplete >> frame.isExcused >>
                      frame.place;) {
        frame.place =
            formatted("%s/%s at %s", script.parent_path().filename().string(), script.stem().string(), frame.place);
        frames.push_back(frame);
    }
    return frames;
}

std::vector<Frame> measure(const fs::path& script) {
    std::vector<Frame> frames = playOnce(script);
    for (int run = 1; run < mostRuns && std::ranges::any_of(frames, misses); ++run) {
        const std::vector<Frame> again = playOnce(script);
        if (again.empty()) return {};
        if (again.back().number != frames.back().number) continue;  // its frames are not the same ones
        for (Frame& frame : frames) {
            auto same = std::ranges::find(again, frame.number, &Frame::number);
            const Frame shorter = same == again.end() ? Frame{.inAll = worthALine, .ofTheGame = worthALine} : *same;
            frame.inAll = std::min(frame.inAll, shorter.inAll);
            frame.ofTheGame = std::min(frame.ofTheGame, shorter.ofTheGame);
            frame.incomplete = std::min(frame.incomplete, shorter.incomplete);
        }
    }
    return frames;
}

std::vector<fs::path> scriptsWith(std::string_view word) {
    std::vector<fs::path> scripts;
    for (const fs::path& file : fs::recursive_directory_iterator(PROJECT_FOLDER "/tests/play"))
        if (file.extension() == ".play" && std::ranges::count(file, "steps") == 0 &&
            file.lexically_relative(PROJECT_FOLDER).string().find(word) != std::string::npos)
            scripts.push_back(file);
    std::ranges::sort(scripts);
    return scripts;
}

/// All that miss the mark, however many.
void printSlowest(std::vector<Frame> frames, bool excused, size_t lines) {
    std::erase_if(frames, [&](const Frame& frame) { return frame.isExcused != excused; });
    std::ranges::sort(frames, std::greater(), &Frame::inAll);
    for (size_t i = 0; i < frames.size() && (i < lines || misses(frames[i])); ++i)
        std::printf("%7.1f ms, %5.1f of the game  %s\n", frames[i].inAll, frames[i].ofTheGame, frames[i].place.c_str());
}

void printIncomplete(std::vector<Frame> frames) {
    std::erase_if(frames, [](const Frame& frame) { return frame.isExcused || frame.incomplete == 0; });
    const auto longest = std::ranges::max_element(frames, {}, &Frame::incomplete);
    if (longest == frames.end()) return;
    std::printf("%zu frames have left out pictures, at most %d in a row: %s\n", frames.size(), longest->incomplete,
                longest->place.c_str());
}

}  // namespace

// The linker leads a render target's call of GraphicsDevice::draw here: see CMakeLists.txt.
void drawUntimed(Renderer& renderer) asm("__real__ZN14GraphicsDevice4drawER8Renderer");
void drawTimed(Renderer& renderer) asm("__wrap__ZN14GraphicsDevice4drawER8Renderer");
void drawTimed(Renderer& renderer) { prepared->draw(renderer, drawUntimed); }

int main(int count, char** values) {
    if (count == 3 && std::string_view(values[1]) == "--script") return printFrames(values[2]) ? 0 : 1;

    const std::vector<fs::path> scripts = scriptsWith(count > 1 ? values[1] : "");
    std::vector<Frame> slow;
    int played = 0, failed = 0;
    for (const fs::path& script : scripts) {
        const std::vector<Frame> frames = measure(script);
        if (frames.empty()) {
            std::printf("%s has failed\n", script.c_str());
            ++failed;
            continue;
        }
        played += frames.back().number;
        slow.insert(slow.end(), frames.begin(), frames.end() - 1);
    }
    std::printf("The slowest frames of scene changes and loading screens:\n");
    printSlowest(slow, true, 5);
    std::printf("The slowest of the others:\n");
    printSlowest(slow, false, linesShown);
    const auto missed = std::ranges::count_if(slow, misses);
    std::printf("%zu scripts, %d failed; %d frames, %td above %.0f ms\n", scripts.size(), failed, played, missed, mark);
    printIncomplete(slow);
    return played > 0 && failed == 0 && missed == 0 ? 0 : 1;
}
