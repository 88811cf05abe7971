#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <functional>
#include <string_view>

class Node;
class Renderer;

/// How a scene takes the place of another.
struct Transition {
    enum class Kind { None, CrossFade, FadeThroughColor };

    Kind kind = Kind::None;
    float seconds = 0;
    Color3 color{0, 0, 0};

    static Transition crossFade(float seconds) { return {Kind::CrossFade, seconds}; }
    static Transition fade(float seconds, Color3 through = {0, 0, 0}) {
        return {Kind::FadeThroughColor, seconds, through};
    }
};

/// The frame loop, the stack of scenes, and what runs beside them.
///
/// One `step` is one frame, in this order: run-later jobs with the results of network and workers; touches and
/// keys; actions and skeletons; per-frame functions and timers; scene changes; the "after update" event; drawing;
/// the end of objects without an owner.
class Director {
public:
    // ---- Frames

    /// One frame of so many seconds, times the time scale. Nothing else advances the game's time.
    static void step(float seconds);
    /// Waits for requests, downloads and workers that are under way, and hands over their results without advancing
    /// the game's time. For whoever steps faster than real time. False when something was still due after so many
    /// real seconds.
    static bool settle(double realSeconds = 10);

    /// Scales frame time, actions, timers and skeletons; outlives the scene.
    static void setTimeScale(float scale);
    static float timeScale();

    /// While the frame loop is stopped, `step` does nothing, and the time away is not made up for.
    static void stopFrames();
    static void startFrames();
    static bool framesStopped();

    /// Ends the program after the present frame.
    static void end();
    static bool hasEnded();

    /// The design size in points, stretched to the window.
    static constexpr int width = 1280;
    static constexpr int height = 720;
    static constexpr Size size{width, height};

    // ---- Scenes

    /// The scene on top from the latest change on, or none. It enters at the end of the frame.
    static Node* runningScene();
    static void runScene(Node* scene) { replaceScene(scene); }
    static void replaceScene(Node* scene, Transition transition = {});
    /// Covers the running scene, which keeps everything as it is and rests.
    static void pushScene(Node* scene);
    static void popScene();
    static void popToRootScene();

    /// The node above all scenes: drawn last, touched first, never at rest. It survives scene changes.
    static Node* topNode();

    // ---- Later

    /// Runs a job at the start of the next frame, first in, first out; a job posted by a job waits one frame more.
    /// May be called from any thread: then the job is `unowned`, holds plain data only, and looks its object up when it
    /// runs.
    static void runLater(Callback<void()> job);
    /// The same, tied to an object. Engine thread only.
    template <class Owner, class F>
    static void runLater(Owner* owner, F job) {
        runLater({owner, std::move(job)});
    }

    // ---- Timers for any object

    /// These run whether their owner is on a scene or not. Seconds 0 means every frame. Scheduling what is scheduled
    /// already changes nothing but its interval: to replace the function or restart the wait, cancel first.
    static void schedule(Ref* owner, std::string_view key, float seconds, Callback<void(float)> function);
    /// Keeps its owner alive until it has run. It is over before its function runs, which may set it anew.
    static void scheduleOnce(Ref* owner, std::string_view key, float seconds, Callback<void(float)> function);
    /// The same with a lambda or a member function that works on the owner.
    template <class Owner, class F>
    requires CalledWith<F, float> || std::is_member_function_pointer_v<F>
    static void schedule(Owner* owner, std::string_view key, float seconds, F function) {
        schedule(owner, key, seconds, {owner, std::move(function)});
    }
    template <class Owner, class F>
    requires CalledWith<F, float> || std::is_member_function_pointer_v<F>
    static void scheduleOnce(Owner* owner, std::string_view key, float seconds, F function) {
        scheduleOnce(owner, key, seconds, {owner, std::move(function)});
    }
    static bool isScheduled(Ref* owner, std::string_view key);
    static void unschedule(Ref* owner, std::string_view key);
    static void unscheduleAll(Ref* owner);

    // ---- Drawing

    /// Adds the whole picture to the renderer's list: the scenes, a running transition, the top node.
    static void draw(Renderer& renderer);
    /// Called by each `step` where the picture is due. A window or an off-screen picture sets it; without one the
    /// game runs all the same.
    static void setDrawing(std::function<void()> draw);

    /// Drops all scenes, timers, jobs and listeners, for the next test or the end of the program.
    static void reset();
};
