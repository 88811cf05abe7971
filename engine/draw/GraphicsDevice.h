#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

#include <string>

/// The OpenGL ES 2 side: a window, or a picture off screen that is drawn without one.
class GraphicsDevice {
public:
    struct Options {
        std::string title;
        int width = 1280;
        int height = 720;
        bool window = true;
    };

    /// Opens the window or the off-screen picture, and has the director draw to it each frame. False when there is no
    /// graphics library to draw with.
    static bool open(const Options& options);
    static bool isOpen();
    /// Opens an off-screen picture unless something is open: for render targets and pixel reading without a window.
    static bool ensure();

    /// Draws a finished list to the screen.
    static void draw(Renderer& renderer);
    /// Runs what is queued for render targets at once.
    static void flush(Renderer& renderer);
    static void present();
    static void setFramesPerSecond(int frames);

    /// What is on the screen now, top row first.
    static Image screenshot();
    static Image read(Texture* target);

    // ---- For own draw commands (Renderer::command)

    /// Makes a program current, with the matrix from the given space to the screen as `u_matrix`.
    static void use(ShaderProgram* program, const Transform& world);
    static void bind(Texture* texture, int unit = 0);
    static void setBlend(Blend blend);
    /// Three corners a triangle, in the space given to `use`.
    static void drawTriangles(std::span<const Vertex> corners);
    /// One pixel of what is being drawn to, from its lower left corner.
    static Color4 readPixel(int x, int y);
};
