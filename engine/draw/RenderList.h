#pragma once

#include "engine/draw/Renderer.h"

#include <array>

enum class CommandKind : uint8_t {
    Triangles,
    Function,
    // Each of these opens a part of the list that stays together, up to its end.
    BeginStencil,
    BeginStenciled,
    EndStencil,
    BeginTarget,
    EndTarget,
    BeginGroup,
    EndGroup,
};

/// What the renderer collects and the graphics device draws; nobody else needs this.
struct Renderer::Command {
    using Kind = CommandKind;

    static constexpr int maxTextures = 8;
    static constexpr int maxVertices = 65536;
    static constexpr int noClip = -1;

    Kind kind = Kind::Triangles;
    uint8_t textureCount = 0;
    Blend blend;
    float z = 0;
    int clip = noClip;  // in Lists::clips
    ShaderProgram* program = nullptr;
    std::array<Texture*, maxTextures> textures{};  // a target's own texture comes first

    int firstVertex = 0;
    int vertexCount = 0;
    int firstIndex = 0;
    int indexCount = 0;

    int function = 0;  // in Lists::functions
    float alphaThreshold = 0;
    bool inverted = false;
    bool clears = false;
    Color4 color;  // what a target starts with, or a group's opacity
};

struct Renderer::Lists {
    /// What `end...` puts back.
    struct Outer {
        Rect visible;
        int clip;
        float z;
        bool inStencil;
        bool inTarget;
        float pixelsPerPoint;
    };

    std::vector<Command> commands;
    // These only grow, so that a frame like the last one costs no memory and no clearing.
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    int vertexCount = 0;
    int indexCount = 0;

    /// Corners whose colour is added to what lies behind them. Normal blending does the same with alpha 0, so they need
    /// no draw call of their own, but in stencils and targets, whose alpha counts.
    struct Light {
        int firstVertex, vertexCount;
    };
    std::vector<Light> lights;

    std::vector<std::function<void()>> functions;
    std::vector<Rect> clips;
    std::vector<Outer> outer;
    int clip = Command::noClip;
    bool inTarget = false;
    bool ordered = true;

    /// What corners are really drawn with.
    Paint mixed(const Paint& paint, int newVertices, bool inStencil);
    /// The run that triangles of this kind may be added to: the last one, or a new one.
    Command& run(const Paint& paint, float z, int newVertices, float& slot);
    Vertex* room(Command& run, int newVertices, int newIndices);
    Command& add(Command::Kind kind, float z);
    void order(size_t begin, size_t end, std::vector<Command>& result);
};
