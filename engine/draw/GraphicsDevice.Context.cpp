/*
 * Opens the graphics context, with a window through SDL or off screen through EGL, and numbers the
 * contexts so that objects made in an earlier one can be told apart. openContext closes what was
 * open, clears the shared State and lets openWindow or openOffScreen fill in its callbacks;
 * beginContext then gives the new number. The number 0 means that nothing is open, and an empty
 * showPicture means that there is no window.
 */
#include "engine/base/Log.h"
#include "engine/draw/GraphicsState.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>

using State = GraphicsDevice::State;

State& State::get() {
    // Never destroyed: textures may end after the statics of the program.
    static auto& state = *new State();
    return state;
}

namespace {

/// Without a display the system offers a window that nobody sees.
bool isInvisible(std::string_view driver) { return driver == "offscreen" || driver == "dummy"; }

bool openWindow(State& state, const GraphicsDevice::Options& options) {
    // The same library then serves the window and pictures off screen.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // A phone may be turned round, but not upright, and its back key is the game's.
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logLine("no window: %s", SDL_GetError());
        return false;
    }
    // SDL may have picked this driver by itself, so the look at the environment in mayHaveWindow
    // does not settle it.
    if (isInvisible(SDL_GetCurrentVideoDriver())) {
        logLine("no window: there is no display");
        return false;
    }
    // SDL chooses the window's pixel format by these, so they are set before the window is made.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    // Otherwise a phone keeps its bars around the picture.
    if (std::string_view(SDL_GetPlatform()) == "Android") flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_Window* window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          options.width, options.height, flags);
    if (!window || !SDL_GL_CreateContext(window)) {
        logLine("no window: %s", SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        return false;
    }
    SDL_GL_SetSwapInterval(1);
    // On a high-DPI display the picture can have more pixels than options.width and options.height
    // say, so SDL is asked. The captured reference stays good because State is never destroyed.
    state.readSize = [&state, window] {
        SDL_GL_GetDrawableSize(window, &state.screen.pixelWidth, &state.screen.pixelHeight);
    };
    state.showPicture = [window] { SDL_GL_SwapWindow(window); };
    state.closeContext = [window] {
        SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
        SDL_DestroyWindow(window);
    };
    state.readSize();
    return true;
}

/// A picture of its own in the place of a window's.
void makeScreenBuffer(State::Target& screen, int width, int height) {
    GLuint buffers[2];
    glGenFramebuffers(1, &screen.frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, screen.frameBuffer);
    glGenRenderbuffers(2, buffers);
    glBindRenderbuffer(GL_RENDERBUFFER, buffers[0]);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8_OES, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffers[0]);
    glBindRenderbuffer(GL_RENDERBUFFER, buffers[1]);
    // OpenGL ES 2 has no joint attachment point, so this one packed buffer is attached twice, as
    // depth and as stencil.
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffers[1]);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, buffers[1]);
    screen.pixelWidth = width;
    screen.pixelHeight = height;
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

// The context is made current without any surface, so the frame buffer from makeScreenBuffer is
// what gets drawn into. A LIBGL_ALWAYS_SOFTWARE that is already set keeps its value.
bool openOffScreen(State& state, const GraphicsDevice::Options& options) {
    // Every machine draws the same picture on its processor.
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    auto getDisplay = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    EGLDisplay display =
        getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : EGL_NO_DISPLAY;
    // Left out, the surface type would default to configurations that can serve a window, which
    // are not needed here.
    constexpr EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_SURFACE_TYPE, EGL_DONT_CARE, EGL_NONE};
    constexpr EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    EGLContext context = EGL_NO_CONTEXT;
    // Each step needs the one before it, and the chain stops at the first that fails.
    // eglChooseConfig also succeeds when nothing matches, hence the test of count.
    if (display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
        eglChooseConfig(display, wanted, &config, 1, &count) && count > 0)
        context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    if (context == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
        logLine("no off-screen picture: graphics library error %x", eglGetError());
        return false;
    }
    // EGL puts off destroying a context while it is current, so it is released first.
    state.closeContext = [display] {
        EGLContext present = eglGetCurrentContext();
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display, present);
    };
    makeScreenBuffer(state.screen, options.width, options.height);
    return true;
}

/// The environment may rule out a window, as on a machine without a display.
bool mayHaveWindow() {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    return !driver || !isInvisible(driver);
}

/// None of the names that the graphics library gave in an earlier one hold any more.
void beginContext(State& state) {
    // The count goes on when a context is closed, so that a number does not come back: a texture
    // marked 1 is made anew in context 2.
    static unsigned contexts = 0;
    state.context = ++contexts;
    state.scene = nullptr;
    // Four sizes, each with and without the alpha test, make 8. The old names are dropped without
    // deleting them, as they mean nothing in this context.
    std::ranges::fill(std::span(&state.standardPrograms[0][0], 8), State::StandardProgram());
    // Sent last, when the state already describes the new context. The first context replaces
    // nothing, so it is not announced.
    if (contexts > 1) Events::send(Events::rendererRecreated);
}

bool openContext(const GraphicsDevice::Options& options) {
    State& state = State::get();
    if (state.context != 0) state.closeContext();
    // Stays 0 when opening fails, so that isOpen tells the truth and closeContext is not called a
    // second time.
    state.context = 0;
    state.screen = {};
    state.screen.points = Director::size;
    state.readSize = state.showPicture = nullptr;

    // A window that fails to open is not replaced by an off-screen picture; the call just fails.
    bool opened = options.window && mayHaveWindow() ? openWindow(state, options) : openOffScreen(state, options);
    if (opened) beginContext(state);
    return opened;
}

}  // namespace

bool GraphicsDevice::open(const Options& options) {
    if (!openContext(options)) return false;
    // The state is asked anew in each frame, so this drawing still fits after another context has
    // been opened.
    Director::setDrawing([] {
        const auto& showPicture = State::get().showPicture;
        drawFrame(showPicture ? Wait::WhileThereIsTime : Wait::ForAll);
        if (showPicture) showPicture();
    });
    return true;
}

bool GraphicsDevice::isOpen() { return State::get().context != 0; }

// Expects the fresh context to be current already: it opens none and deletes no old names.
void GraphicsDevice::takeNewContext() {
    if (!isOpen()) return;
    State& state = State::get();
    const bool isWindow = state.showPicture != nullptr;
    // No window supplies a frame buffer here, so one of the same size is made before listeners
    // hear of the new context.
    if (!isWindow) makeScreenBuffer(state.screen, state.screen.pixelWidth, state.screen.pixelHeight);
    beginContext(state);
}

// Opens a context off screen on demand. One failure is remembered, so later calls do not try
// again, though open still can.
bool GraphicsDevice::ensure() {
    static bool failed = false;
    if (!isOpen() && !failed) failed = !openContext({.window = false});
    return isOpen();
}
