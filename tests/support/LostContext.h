#pragma once

#include <EGL/egl.h>

/// What a phone does to a game in the background: the graphics context is gone with all that it held, and another one
/// is current. For a game off screen; the device doesn't know of it yet.
inline bool replaceGraphicsContext() {
    EGLDisplay display = eglGetCurrentDisplay();
    EGLContext lost = eglGetCurrentContext();
    EGLint number = 0;
    eglQueryContext(display, lost, EGL_CONFIG_ID, &number);
    const EGLint wanted[] = {EGL_CONFIG_ID, number, EGL_NONE};
    constexpr EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    if (!eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return false;
    EGLContext made = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    return made != EGL_NO_CONTEXT && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, made) &&
           eglDestroyContext(display, lost);
}
