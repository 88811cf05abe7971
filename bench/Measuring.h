#pragma once

#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <optional>
#include <string>

// What the measurements of the whole game share.

/// On one of the system's clocks: `CLOCK_THREAD_CPUTIME_ID` stands still while the thread doesn't compute.
inline double millisecondsOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// From now on every step does what it does in a window, but for filling the triangles, which is the graphics chip's
/// work. The graphics library here is a program too; a stopwatch around it tells its time from the game's.
class PreparedFrames {
public:
    PreparedFrames() {
        inLibrary([] {
            if (!GraphicsDevice::ensure()) throw std::runtime_error("There is nothing to draw with");
        });
        Director::setDrawing([this] { prepare(); });
    }
    ~PreparedFrames() { Director::setDrawing({}); }

    /// Milliseconds so far that the engine thread has computed in the graphics library,
    double libraryTime = 0;
    /// and that it has waited for workers who were unpacking its pictures.
    double waitingTime = 0;
    /// How many frames up to the last one have left out a picture that was not there in time.
    int incompleteFrames = 0;

    /// A list for a render target.
    void draw(Renderer& renderer, void (*inTheLibrary)(Renderer&)) {
        renderer.finish();
        unpack(renderer, GraphicsDevice::Wait::ForAll);
        inLibrary([&] { inTheLibrary(renderer); });
    }

private:
    void prepare() {
        Director::draw(renderer_);
        renderer_.finish();
        constexpr auto wait = GraphicsDevice::Wait::WhileThereIsTime;
        unpack(renderer_, wait);
        bool isComplete = false;
        inLibrary([&] { isComplete = GraphicsDevice::handOver(renderer_, wait); });
        incompleteFrames = isComplete ? 0 : incompleteFrames + 1;
        renderer_.clear();
    }

    void inLibrary(const std::function<void()>& work) {
        const double start = millisecondsOf(CLOCK_THREAD_CPUTIME_ID);
        work();
        libraryTime += millisecondsOf(CLOCK_THREAD_CPUTIME_ID) - start;
    }

    /// Time in which nobody in this process has computed went to other programs.
    void unpack(Renderer& renderer, GraphicsDevice::Wait wait) {
        const double real = millisecondsOf(CLOCK_MONOTONIC);
        const double all = millisecondsOf(CLOCK_PROCESS_CPUTIME_ID);
        const double own = millisecondsOf(CLOCK_THREAD_CPUTIME_ID);
        GraphicsDevice::unpack(renderer, wait);
        const double taken =
            std::min(millisecondsOf(CLOCK_MONOTONIC) - real, millisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - all);
        waitingTime += std::max(taken - (millisecondsOf(CLOCK_THREAD_CPUTIME_ID) - own), 0.0);
    }

    Renderer renderer_;
};

/// Runs this program once more, where no font, table or picture is known yet. What it has printed; none when it failed.
inline std::optional<std::string> inNewProcess(const std::string& option, const std::string& value) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    setenv("PROGRAM", program.c_str(), 1);
    setenv("VALUE", value.c_str(), 1);
    FILE* output = popen(("exec \"$PROGRAM\" " + option + " \"$VALUE\"").c_str(), "r");
    if (!output) return std::nullopt;
    std::string printed;
    for (int c; (c = std::fgetc(output)) != EOF;) printed += static_cast<char>(c);
    return pclose(output) == 0 ? std::optional(printed) : std::nullopt;
}
