/*
 * Collects what is drawn in a frame as commands over shared lists of corners and indices.
 * Triangles join the last run where they can; clips, stencils, targets and groups save the state
 * when they begin and put it back when they end, so they must be closed in reverse order. `finish`
 * sorts the commands by global z, if one was used, and completes the corners of additive light.
 * Only then is the list ready, and `clear` starts the next one.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/RenderList.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <cassert>

using Kind = CommandKind;

namespace {

constexpr float plainColor = -1;  // the slot of corners without a texture

// Rectangles that don't meet give a size of 0, not a negative one: 0 to 10 and 20 to 30 would be
// -10 wide.
Rect common(const Rect& a, const Rect& b) {
    float left = std::max(a.x, b.x);
    float bottom = std::max(a.y, b.y);
    float width = std::min(a.maxX(), b.maxX()) - left;
    float height = std::min(a.maxY(), b.maxY()) - bottom;
    return {left, bottom, std::max(width, 0.0f), std::max(height, 0.0f)};
}

// `BeginStenciled` is in neither list: it divides a part without changing the depth.
bool opens(Kind kind) { return kind == Kind::BeginStencil || kind == Kind::BeginTarget || kind == Kind::BeginGroup; }
bool closes(Kind kind) { return kind == Kind::EndStencil || kind == Kind::EndTarget || kind == Kind::EndGroup; }

}  // namespace

// Tint and opacity come first, the multiplication with alpha last, so that it uses the final
// alpha. Adding 127 rounds to the nearest: 200 seen through 128 is 25727 / 255, so 100.
Color4 seenThrough(const Node& node, Color4 color) {
    auto times = [](int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); };
    Color3 tint = node.displayedColor();
    return multipliedWithAlpha({times(color.r, tint.r), times(color.g, tint.g), times(color.b, tint.b),
                                times(color.a, node.displayedOpacity())});
}

Renderer::Renderer() : lists_(std::make_unique<Lists>()) { clear(); }
Renderer::~Renderer() = default;

void Renderer::clear() {
    Lists& lists = *lists_;
    lists.commands.clear();
    lists.lights.clear();
    lists.functions.clear();
    lists.clips.clear();
    lists.outer.clear();
    // Only the counts go back to 0. The vectors keep their size, and old corners stay in them
    // until they are overwritten.
    lists.vertexCount = lists.indexCount = 0;
    lists.clip = Command::noClip;
    lists.ordered = true;
    visible_ = Rect({}, Director::size);
    lists.inTarget = false;
    slot_ = z_ = 0;
    inStencil_ = false;
}

// ---- Triangles

inline Paint Renderer::Lists::mixed(const Paint& paint, int newVertices, bool inStencil) {
    // Must run before `room`, as the present `vertexCount` is where the new corners will start.
    if (paint.blend != Blend::additive() || paint.program || inStencil || inTarget) return paint;
    lights.push_back({vertexCount, newVertices});
    // The same texture with normal blending, so that light can share a run with ordinary pictures.
    // With alpha 0, what lies behind is kept whole and the colour added to it.
    return {paint.texture};
}

// Only the last command is considered, since joining an earlier run would change what covers what.
// The reference holds until the next `add`, which may move the commands. `slot` receives what the
// corners need as their `texture`.
inline Renderer::Command& Renderer::Lists::run(const Paint& paint, float z, int newVertices, float& slot) {
    if (!commands.empty()) {
        Command& last = commands.back();
        if (last.kind == Kind::Triangles && last.program == paint.program && last.blend == paint.blend && last.z == z &&
            last.clip == clip && last.vertexCount + newVertices <= Command::maxVertices) {
            // Plain corners read no texture, so they fit into a run whatever it has bound.
            if (!paint.texture && !paint.program) {
                slot = plainColor;
                return last;
            }
            for (int i = 0; i < last.textureCount; ++i) {
                if (last.textures[i] != paint.texture) continue;
                slot = static_cast<float>(i);
                return last;
            }
            // A program of its own knows only one picture.
            if (last.textureCount < (paint.program ? 1 : Command::maxTextures)) {
                // A run that began with plain colour has no textures yet and gets its first one
                // here, in slot 0. A ninth texture starts a new run.
                slot = last.textureCount;
                last.textures[last.textureCount++] = paint.texture;
                return last;
            }
        }
    }

    Command& run = add(Kind::Triangles, z);
    run.blend = paint.blend;
    run.program = paint.program;
    run.firstVertex = vertexCount;
    run.firstIndex = indexCount;
    slot = plainColor;
    // A program without a picture takes up slot 0 with null, so that the next corners of this kind
    // find it in the search above and join.
    if (paint.texture || paint.program) {
        slot = 0;
        run.textures[run.textureCount++] = paint.texture;
    }
    return run;
}

// Corners of a run lie side by side, as only the last run ever grows. The pointer holds until the
// next call, which may move the vector; its corners still have old values, so the caller must fill
// each of them.
inline Vertex* Renderer::Lists::room(Command& run, int newVertices, int newIndices) {
    int first = vertexCount;
    vertexCount += newVertices;
    indexCount += newIndices;
    run.vertexCount += newVertices;
    run.indexCount += newIndices;
    // Growing to twice the need makes moves rare.
    if (static_cast<size_t>(vertexCount) > vertices.size()) vertices.resize(static_cast<size_t>(vertexCount) * 2);
    if (static_cast<size_t>(indexCount) > indices.size()) indices.resize(static_cast<size_t>(indexCount) * 2);
    return vertices.data() + first;
}

Vertex* Renderer::quads(const Paint& paint, int count) {
    constexpr int mostQuads = Command::maxVertices / 4;
    Lists& lists = *lists_;
    // Kept as an index, since the calls below may move the corners. Those of all pieces follow
    // each other, so the caller can fill them as one array.
    int first = lists.vertexCount;
    int needed = count * 4;
    if (count > mostQuads) [[unlikely]] {
        // Indices of 16 bits reach 65,536 corners, or 16,384 quads. Of 40,000 quads, two full runs
        // are made here and 7,232 remain for the code below.
        for (; count > mostQuads; count -= mostQuads) quads(paint, mostQuads);
        // Corners of one call have one slot, so the last run is a new one as well.
        needed = Command::maxVertices;
    }
    Command& run = lists.run(lists.mixed(paint, count * 4, inStencil_), z_, needed, slot_);
    int corner = run.vertexCount;
    lists.room(run, count * 4, count * 6);
    uint16_t* index = lists.indices.data() + lists.indexCount - count * 6;
    for (uint16_t* end = index + count * 6; index != end; corner += 4, index += 6) {
        // Two triangles share the diagonal between corners 1 and 2. Indices count from the start
        // of the run: its second quad has 4, 5, 6 and 6, 5, 7.
        index[0] = static_cast<uint16_t>(corner);
        index[1] = index[4] = static_cast<uint16_t>(corner + 1);
        index[2] = index[3] = static_cast<uint16_t>(corner + 2);
        index[5] = static_cast<uint16_t>(corner + 3);
    }
    return lists.vertices.data() + first;
}

Vertex* Renderer::triangles(const Paint& paint, int vertexCount, std::span<const uint16_t> indices) {
    assert(vertexCount <= Command::maxVertices);
    Lists& lists = *lists_;
    int indexCount = static_cast<int>(indices.size());
    Command& run = lists.run(lists.mixed(paint, vertexCount, inStencil_), z_, vertexCount, slot_);
    // Taken before `room` adds the new corners: the caller's indices count from 0 and are moved
    // behind those already in the run.
    int corner = run.vertexCount;
    Vertex* corners = lists.room(run, vertexCount, indexCount);
    std::ranges::transform(indices, lists.indices.data() + lists.indexCount - indexCount,
                           [&](uint16_t index) { return static_cast<uint16_t>(corner + index); });
    return corners;
}

// ---- Everything else

Renderer::Command& Renderer::Lists::add(Kind kind, float z) {
    // A single z other than 0 calls for sorting; without one, the order of the calls is already
    // right and `finish` leaves it.
    if (z != 0) ordered = false;
    Command& command = commands.emplace_back();
    command.kind = kind;
    command.z = z;
    command.clip = clip;
    return command;
}

void Renderer::command(std::function<void()> function) {
    // The command holds only an index, so that sorting copies no functions. Being a command of its
    // own, it also ends the present run: later triangles can't slip in before it.
    lists_->add(Kind::Function, z_).function = static_cast<int>(lists_->functions.size());
    lists_->functions.push_back(std::move(function));
}

void Renderer::enter() {
    lists_->outer.push_back({visible_, lists_->clip, z_, inStencil_, lists_->inTarget, pixelsPerPoint_});
}

// Also undoes a `setGlobalZ` made inside. The end command is added after this, so it has the z and
// clip from outside, like the command that opened the part.
void Renderer::leave() {
    Lists::Outer outer = lists_->outer.back();
    lists_->outer.pop_back();
    visible_ = outer.visible;
    lists_->clip = outer.clip;
    z_ = outer.z;
    inStencil_ = outer.inStencil;
    lists_->inTarget = outer.inTarget;
    pixelsPerPoint_ = outer.pixelsPerPoint;
}

void Renderer::beginClip(const Rect& screen) {
    Lists& lists = *lists_;
    enter();
    // Clips are stored already cut by those around them, so a command needs just one index. No
    // command is added: the new index alone keeps later triangles out of the present run.
    Rect clip = lists.clip == Command::noClip ? screen : common(screen, lists.clips[lists.clip]);
    lists.clip = static_cast<int>(lists.clips.size());
    lists.clips.push_back(clip);
    visible_ = common(visible_, clip);
}

void Renderer::endClip() { leave(); }

void Renderer::beginStencil(float alphaThreshold, bool inverted) {
    Lists& lists = *lists_;
    enter();
    Command& command = lists.add(Kind::BeginStencil, z_);
    command.alphaThreshold = alphaThreshold;
    command.inverted = inverted;
    // While the stencil is drawn, additive light stays as it is, because its alpha counts, and
    // `isSeen` lets nodes with opacity 0 through.
    inStencil_ = true;
}

void Renderer::beginStenciled() {
    // Looks at the saved state without removing it, as `endStencil` still needs it. Clips opened
    // within the stencil must therefore be closed by now.
    inStencil_ = lists_->outer.back().inStencil;
    lists_->add(Kind::BeginStenciled, z_);
}

void Renderer::endStencil() {
    leave();
    lists_->add(Kind::EndStencil, z_);
}

void Renderer::beginTarget(Texture* target, bool clear, Color4 clearColor) {
    Lists& lists = *lists_;
    enter();
    // Clips of the screen mean nothing in the texture. This comes before `add`, which copies the
    // present clip into the command.
    lists.clip = Command::noClip;
    Command& command = lists.add(Kind::BeginTarget, z_);
    // A plain pointer: the texture must live until the list has been drawn.
    command.textures[0] = target;
    command.clears = clear;
    command.color = clearColor;
    visible_ = Rect({}, target->size());
    pixelsPerPoint_ = 1;
    inStencil_ = false;
    lists.inTarget = true;
}

void Renderer::endTarget() {
    leave();
    lists_->add(Kind::EndTarget, z_);
}

void Renderer::beginGroup(uint8_t opacity) {
    Lists& lists = *lists_;
    enter();
    // Colours are multiplied with alpha, so opacity has to scale all four channels alike.
    lists.add(Kind::BeginGroup, z_).color = {opacity, opacity, opacity, opacity};
}

void Renderer::endGroup() {
    leave();
    lists_->add(Kind::EndGroup, z_);
}

void Renderer::Lists::order(size_t begin, size_t end, std::vector<Command>& result) {
    struct Part {
        size_t begin, end;
    };
    std::vector<Part> parts;
    // Cuts the range into parts that move as a whole: a single command, or everything from an
    // opening one to its end. A group with two runs in it is one part of four commands.
    for (size_t i = begin; i < end;) {
        size_t next = i;
        int depth = 0;
        do {
            depth += opens(commands[next].kind) - closes(commands[next].kind);
            ++next;
        } while (depth > 0 && next < end);
        parts.push_back({i, next});
        i = next;
    }
    // A part goes by the z of its first command. Equal ones must keep their order, which is that
    // of the tree.
    std::ranges::stable_sort(parts, {}, [&](const Part& part) { return commands[part.begin].z; });

    for (const Part& part : parts) {
        result.push_back(commands[part.begin]);
        if (part.end - part.begin == 1) continue;
        size_t inner = part.begin + 1;
        size_t last = part.end - 1;
        if (commands[part.begin].kind == Kind::BeginStencil) {
            // The stencil of this part, not one that is nested in it.
            size_t divider = inner;
            // A nested stencil raises the depth, so its own divider is passed over. This relies on
            // `beginStenciled` having been called for every stencil.
            for (int depth = 0; depth > 0 || commands[divider].kind != Kind::BeginStenciled; ++divider)
                depth += opens(commands[divider].kind) - closes(commands[divider].kind);
            // Both halves are sorted apart, so that no z can carry a command from the stencil into
            // the picture or back.
            order(inner, divider, result);
            result.push_back(commands[divider]);
            inner = divider + 1;
        }
        order(inner, last, result);
        result.push_back(commands[last]);
    }
}

Renderer::Stats Renderer::finish() {
    Lists& lists = *lists_;
    assert(lists.outer.empty());
    if (!lists.ordered) {
        std::vector<Command> result;
        result.reserve(lists.commands.size());
        lists.order(0, lists.commands.size(), result);
        lists.commands.swap(result);
        lists.ordered = true;
    }
    // Not possible earlier: callers fill in their corners only after `quads` or `triangles` has
    // returned. Sorting moved commands, not corners, so the places noted still fit.
    for (auto [first, count] : lists.lights)
        for (Vertex& corner : std::span(lists.vertices).subspan(first, count)) corner.color.a = 0;
    auto isDrawn = [](const Command& command) {
        // A group counts once more at its end, where it is shown as one picture.
        return command.kind == Kind::Triangles || command.kind == Kind::EndGroup;
    };
    return {static_cast<int>(std::ranges::count_if(lists.commands, isDrawn)), lists.vertexCount};
}
