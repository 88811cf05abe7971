#pragma once

#include "engine/draw/GraphicsDevice.h"

#include <GLES2/gl2.h>

#include <chrono>
#include <functional>
#include <vector>

/// What the graphics device remembers between and during drawings; nobody else needs this.
struct GraphicsDevice::State {
    using Time = std::chrono::steady_clock;

    /// What is drawn to: the screen, a texture, or a group.
    struct Target {
        GLuint frameBuffer = 0;
        int pixelWidth = 0;
        int pixelHeight = 0;
        Size points;
        Color4 color;  // how a group is shown when it is complete

        /// The stencils that hold now, one bit each.
        struct Stencil {
            uint8_t bit;
            float alphaThreshold;
            bool inverted;
            bool isBeingDrawn;
        };
        std::vector<Stencil> stencils;
    };

    /// The standard program for a number of textures, with and without a test of the alpha.
    struct StandardProgram {
        GLuint program = 0;
        GLint matrix = -1;
        GLint alphaThreshold = -1;
    };

    // ---- The context

    unsigned context = 0;  // counts them; 0 when there is none
    Target screen;
    std::function<void()> readSize;     // of the window, which the player may change at any time
    std::function<void()> showPicture;  // swaps the window's buffers
    std::function<void()> closeContext;

    // ---- Drawing

    std::vector<Target> targets;  // the last one is being drawn to
    std::vector<RefPtr<Texture>> groupTextures;
    StandardProgram standardPrograms[4][2];

    WeakPtr<Node> scene;  // that the window has shown last
    bool isComplete = true;
    RefPtr<Texture> invisiblePicture;

    static State& get();

    Target& target() { return targets.back(); }
    void enter(Target target);
    void leave();
    void enterTexture(Texture& texture, Size points);
    void enterGroup(Color4 color);
    void leaveGroup();
    void applyTarget() const;
    void applyStencils() const;
    void applyClip(const Rect* clip) const;
    float alphaThreshold() const;

    /// Gives a texture its name in the present context and brings its pixels up to date. When the time is over before,
    /// some rows more are there, and the rest waits for the next call.
    void prepare(Texture& texture, Time::time_point end = Time::time_point::max());
    void handOver(Texture& texture, Time::time_point end);
    bool has(const Texture& texture) const;
    Time::time_point endOf(Wait wait, std::chrono::milliseconds inFrame) const;
    /// In place of a picture that is late.
    Texture* invisible();
    void draw(Renderer& renderer);
    void prepareFrameBuffer(Texture& texture);
    /// The program itself, or the standard one when it is missing or doesn't work.
    void useProgram(ShaderProgram* program, int textures, const Transform& world);
    bool prepare(ShaderProgram& program);
    void setUniforms(ShaderProgram& program);
    StandardProgram& standardProgram(int textures, bool testsAlpha);
};
