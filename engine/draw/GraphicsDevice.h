#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

#include <span>
#include <string>

/// The OpenGL ES 2 side: a window, or a picture off screen that is drawn on the processor, the same everywhere.
class GraphicsDevice {
public:
    struct Options {
        std::string title{};
        int width = 1280;
        int height = 720;
        bool window = true;
    };

    /// Opens the window or the off-screen picture, and has the director draw to it each frame. False when there is no
    /// graphics library to draw with. What an earlier one held is made again, and the game hears
    /// `Events::rendererRecreated`.
    static bool open(const Options& options);
    static bool isOpen();
    /// The system has lost the graphics context, with all that it held, and made another one current. As after `open`,
    /// everything is made again when it is drawn next, and the game hears of it.
    static void takeNewContext();
    /// Opens an off-screen picture unless something is open: for render targets and pixel reading without a window.
    static bool ensure();

    /// A texture will be drawn soon: a worker unpacks its file, unless the pixels are there.
    static void unpackAhead(Texture& texture);
    /// Draws a list at once, to the screen except where it names a target, and empties it.
    static void draw(Renderer& renderer);

    /// For pictures that are not unpacked yet. A window doesn't hold up the game for them: what there is no time for is
    /// left out, and comes with one of the next frames. Only a new scene is complete at once.
    enum class Wait : uint8_t { ForAll, WhileThereIsTime };
    /// One picture of what the director shows.
    static void drawFrame(Wait wait = Wait::ForAll);
    /// Whether the last one left nothing out.
    static bool isComplete();
    /// The two things that drawing does first, also for who measures them: it has the textures of a finished list
    /// unpacked, side by side, and gives them to the graphics library. False when some are left out.
    static void unpack(Renderer& renderer, Wait wait = Wait::ForAll);
    static bool handOver(Renderer& renderer, Wait wait = Wait::ForAll);

    /// What is on the screen now, top row first.
    static Image screenshot();
    /// The picture of a render target, the right way up.
    static Image read(Texture* target);

    // ---- For own draw commands (Renderer::command)

    /// Makes a program current, none for the standard one, with the matrix from the given space to the screen as
    /// `u_matrix`.
    static void use(ShaderProgram* program, const Transform& world);
    static void bind(Texture* texture, int unit = 0);
    static void setBlend(Blend blend);
    /// Three corners a triangle, in the space given to `use`.
    static void drawTriangles(std::span<const Vertex> corners);
    /// One pixel of what is being drawn to, from its lower left corner.
    static Color4 readPixel(int x, int y);

    /// For the device's own sources.
    struct State;

private:
    friend class Texture;
    friend class ShaderProgram;

    /// A picture from a file that the graphics library doesn't have, or not the whole of it.
    static bool isLate(const Texture& texture);
    /// Gives back what the graphics library holds for an object that ends.
    static void forget(const Texture& texture);
    static void forget(const ShaderProgram& program);
};
