/*
 * Plays a finished render list back through OpenGL ES: the textures it uses are unpacked and
 * handed to the graphics library first, then its commands run in order. What is drawn to lies on a
 * stack of targets whose last entry is current; each has its own stencils, and entering or leaving
 * one sets frame buffer, viewport and stencil test anew. Begin and End commands must therefore
 * come in matching pairs. A frame with a time limit may leave out pictures from files, which are
 * then drawn as one transparent pixel until a later frame has them.
 */
#include "engine/draw/GraphicsDevice.h"

#include "engine/draw/GraphicsState.h"
#include "engine/draw/RenderList.h"
#include "engine/draw/Unpacking.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <ranges>

using Kind = CommandKind;
using State = GraphicsDevice::State;

namespace {

// The value of the factor is the index, so the table has to keep the order of BlendFactor and grow
// with it.
GLenum glFactor(BlendFactor factor) {
    constexpr GLenum factors[] = {
        GL_ZERO, GL_ONE, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR};
    return factors[static_cast<int>(factor)];
}

/// The inputs of every program, read straight from the list.
void setCorners(const Vertex* corners) {
    // No copy is made here: OpenGL keeps the address and reads the vertices at the draw call, so
    // they must live until then.
    auto input = [&](GLuint place, GLint count, GLenum type, size_t offset) {
        // Only the bytes of the colour are normalized, so that 255 arrives as 1.0; the floats pass
        // unchanged.
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const char*>(corners) + offset);
    };
    input(0, 2, GL_FLOAT, offsetof(Vertex, x));
    input(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    input(2, 2, GL_FLOAT, offsetof(Vertex, u));
    input(3, 1, GL_FLOAT, offsetof(Vertex, texture));
}

}  // namespace

// ---- Where the drawing goes

void State::enter(Target target) {
    // The vector may move its targets when it grows, so a reference from target() must not be used
    // after this.
    targets.push_back(std::move(target));
    applyTarget();
}

void State::leave() {
    targets.pop_back();
    // After the outermost target nothing is bound; the next enter() sets everything.
    if (!targets.empty()) applyTarget();
}

// The stencil state belongs to the target as much as the frame buffer does, so without the last
// step the stencils of the target before would go on cutting.
void State::applyTarget() const {
    const Target& present = targets.back();
    glBindFramebuffer(GL_FRAMEBUFFER, present.frameBuffer);
    glViewport(0, 0, present.pixelWidth, present.pixelHeight);
    applyStencils();
}

void State::enterTexture(Texture& texture, Size points) {
    // Comes first because the name of the frame buffer is read from the texture right after.
    prepareFrameBuffer(texture);
    enter({texture.frameBuffer_, texture.width_, texture.height_, points, {}, {}});
}

void State::enterGroup(Color4 color) {
    int width = target().pixelWidth;
    int height = target().pixelHeight;
    // Groups in groups lie in the pool one behind the other.
    size_t depth = targets.size() - 1;
    // With only the screen on the stack the depth is 0, and a group inside that group gets 1.
    // Render targets count too, so some places in the pool can stay empty.
    if (groupTextures.size() <= depth) groupTextures.resize(depth + 1);
    // A texture of the right size is used again with its old contents, which is why the group is
    // cleared below.
    RefPtr<Texture>& texture = groupTextures[depth];
    if (!texture || texture->pixelWidth() != width || texture->pixelHeight() != height)
        texture = Texture::target(width, height);
    enterTexture(*texture, target().points);
    // target() is the group itself by now; leaveGroup() reads the colour from here.
    target().color = color;
    // glClear obeys the scissor, so with a clip still on, remains of an earlier group would stay
    // around it. The colour mask is open, as the new target has no stencils.
    applyClip(nullptr);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

// Draws the finished group as one quad into the target around it, through that target's stencils.
// The scissor of the EndGroup command still fits, because both targets have the same size in
// pixels and points.
void State::leaveGroup() {
    // Has to be read before leave() removes the group's target.
    Color4 color = target().color;
    leave();
    Size size = target().points;
    useProgram(nullptr, 1, {});
    // After leaving, the stack is as high as it was when enterGroup() chose the place, so this is
    // the same texture.
    bind(groupTextures[targets.size() - 1]);
    setBlend(Blend::normal());
    const Vertex corners[] = {{0, 0, 0, 0, color, 0},
                              {size.width, 0, 1, 0, color, 0},
                              {0, size.height, 0, 1, color, 0},
                              {size.width, size.height, 1, 1, color, 0}};
    setCorners(corners);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

void State::applyClip(const Rect* clip) const {
    if (!clip) return glDisable(GL_SCISSOR_TEST);
    const Target& present = targets.back();
    // Pixels per point: 1280 pixels for 640 points give 2.
    float x = present.pixelWidth / present.points.width;
    float y = present.pixelHeight / present.points.height;
    // The edges are rounded, not the size, so clips that touch share an edge without gap or
    // overlap. At one pixel per point, a clip from 10.3 with a width of 5.4 covers 10 to 16, and
    // its neighbour starts at 16.
    auto left = static_cast<int>(std::lround(clip->x * x));
    auto bottom = static_cast<int>(std::lround(clip->y * y));
    auto right = static_cast<int>(std::lround(clip->maxX() * x));
    auto top = static_cast<int>(std::lround(clip->maxY() * y));
    glEnable(GL_SCISSOR_TEST);
    // A negative size would be an error to OpenGL, and the scissor before would stay in force.
    glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

// ---- Stencils

/// Finished stencils are tested, each against its own bit; the innermost unfinished one gets its bit written.
void State::applyStencils() const {
    const auto& stencils = targets.back().stencils;
    if (stencils.empty()) {
        glDisable(GL_STENCIL_TEST);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        return;
    }
    // A pixel passes only if it lies within all finished stencils, so a stencil drawn inside
    // others is cut by them as well.
    GLuint tested = 0;
    const Target::Stencil* drawn = nullptr;
    for (const Target::Stencil& stencil : stencils) {
        if (stencil.isBeingDrawn)
            drawn = &stencil;
        else
            tested |= stencil.bit;
    }
    // The shape of a stencil leaves its mark in the stencil buffer only, not in the picture.
    GLboolean showsColor = !drawn;
    glEnable(GL_STENCIL_TEST);
    glColorMask(showsColor, showsColor, showsColor, showsColor);
    // The reference serves both the test and the writing. With bits 1 and 2 finished and 4 being
    // drawn, it is 7 and the test looks at 3; the write mask lets only the 4 through. An inverted
    // stencil has 3 as its reference, which takes the 4 away where the shape is.
    glStencilFunc(GL_EQUAL, static_cast<GLint>(tested | (drawn && !drawn->inverted ? drawn->bit : 0)), tested);
    glStencilOp(GL_KEEP, GL_KEEP, drawn ? GL_REPLACE : GL_KEEP);
    glStencilMask(drawn ? drawn->bit : 0);
}

// Like applyStencils(), this goes by the last unfinished stencil; 1 is the answer when there is
// none.
float State::alphaThreshold() const {
    float threshold = 1;
    for (const Target::Stencil& stencil : targets.back().stencils)
        if (stencil.isBeingDrawn) threshold = stencil.alphaThreshold;
    return threshold;
}

// ---- The list

/// Once for each run that uses it.
static void forEachTexture(const auto& commands, auto function) {
    for (const auto& command : commands)
        for (Texture* texture : std::span(command.textures).first(command.textureCount))
            if (texture) function(*texture);
}

// Textures from other sources are never late; handOver() prepares them whatever the time.
bool GraphicsDevice::isLate(const Texture& texture) {
    return texture.source_ == Texture::Source::File && !State::get().has(texture);
}

bool State::has(const Texture& texture) const {
    // After a change of context the numbers differ, so older textures count as missing without
    // being touched. An empty range of changes means that no pixels wait to be uploaded.
    return texture.context_ == context && texture.changed_.left >= texture.changed_.right;
}

Texture* State::invisible() {
    if (!invisiblePicture) invisiblePicture = Texture::fromImage(Image::filled(1, 1, {0, 0, 0, 0}));
    return invisiblePicture;
}

/// When pictures that take so long into a frame have to wait for the next one.
State::Time::time_point State::endOf(Wait wait, std::chrono::milliseconds inFrame) const {
    // A new scene has nothing else to show yet.
    if (wait == Wait::ForAll || scene != Director::runningScene()) return Time::time_point::max();
    // Some come also after much other work.
    constexpr std::chrono::milliseconds atLeast{2};
    // If 15 ms of the frame are gone and the limit is 10, there are still 2 ms from now, so
    // waiting pictures get on even in slow frames.
    return std::max(Engine::get().frameStart + inFrame, Time::now() + atLeast);
}

void GraphicsDevice::unpack(Renderer& renderer, Wait wait) {
    const auto& commands = renderer.lists_->commands;
    // Every file is given to the workers before the first result is waited for, or they would run
    // one after the other.
    forEachTexture(commands, unpackAhead);
    const auto end = State::get().endOf(wait, std::chrono::milliseconds(6));
    // The workers begin at the other end.
    forEachTexture(commands | std::views::reverse, [&](Texture& texture) {
        // Without a limit this waits for each picture; with one, those that won't be done by then
        // are left for a later frame.
        if (texture.unpacking_ && (end == State::Time::time_point::max() || texture.unpacking_->isDoneBy(end)))
            texture.image_ = texture.readFile();
    });
}

bool GraphicsDevice::handOver(Renderer& renderer, Wait wait) {
    State& state = State::get();
    // The rest of a frame's 16 ms is for drawing.
    const auto end = state.endOf(wait, std::chrono::milliseconds(10));
    bool areAllThere = true;
    forEachTexture(renderer.lists_->commands, [&](Texture& texture) {
        if (state.has(texture)) return;
        if (!isLate(texture)) return state.prepare(texture);
        // May stop at the limit with only some of the rows uploaded.
        if (!texture.image_.empty() && State::Time::now() < end) state.prepare(texture, end);
        // Asked again after preparing, since a partly uploaded picture is still late.
        areAllThere &= !isLate(texture);
    });
    // Only now, because endOf() lifts the limit as long as this scene is not the remembered one,
    // and both unpack() and this method must see that.
    if (wait == Wait::WhileThereIsTime) state.scene = Director::runningScene();
    return areAllThere;
}

void GraphicsDevice::draw(Renderer& renderer) {
    // The list is emptied even when nothing can be drawn, so that it doesn't grow from call to
    // call.
    if (!ensure()) return renderer.clear();
    renderer.finish();
    unpack(renderer);
    handOver(renderer);
    State::get().draw(renderer);
}

void State::draw(Renderer& renderer) {
    const Renderer::Lists& lists = *renderer.lists_;

    // A command of the game may draw to a texture of its own while this list is being drawn.
    bool outermost = targets.empty();
    // drawFrame() has entered the screen already, so its list finds a target here and leaves it in
    // place.
    if (outermost) enter(screen);
    glEnable(GL_BLEND);
    for (GLuint input = 0; input < 4; ++input) glEnableVertexAttribArray(input);

    for (const Renderer::Command& command : lists.commands) {
        // Fetched for each command, since the commands change which target is the last.
        auto& stencils = target().stencils;
        // Set each time, because the pixels per point can differ from target to target.
        applyClip(command.clip == Renderer::Command::noClip ? nullptr : &lists.clips[command.clip]);
        switch (command.kind) {
            case Kind::Triangles:
                // Unit i belongs to slot i of the vertices. A late picture must not reach bind(),
                // which would upload it without a limit.
                for (int i = 0; i < command.textureCount; ++i)
                    if (Texture* texture = command.textures[i]) bind(isLate(*texture) ? invisible() : texture, i);
                useProgram(command.program, command.textureCount, {});
                setBlend(command.blend);
                // Indices count from the first vertex of the run, so 16 bits are enough for a run
                // however long the list is.
                setCorners(lists.vertices.data() + command.firstVertex);
                glDrawElements(GL_TRIANGLES, command.indexCount, GL_UNSIGNED_SHORT,
                               lists.indices.data() + command.firstIndex);
                break;
            case Kind::Function:
                lists.functions[command.function]();
                break;
            case Kind::BeginStencil: {
                // The first stencil gets 1, the third 4, the eighth 128. Deeper ones get 0: they
                // are neither written nor tested, but keep their place for EndStencil.
                auto bit = static_cast<uint8_t>(stencils.size() < 8 ? 1u << stencils.size() : 0);
                stencils.push_back({bit, command.alphaThreshold, command.inverted, true});
                // glClear obeys this mask, so the bits of the outer stencils survive.
                glStencilMask(bit);
                // An inverted stencil starts out set everywhere, and its shape takes the bit away.
                glClearStencil(command.inverted ? bit : 0);
                glClear(GL_STENCIL_BUFFER_BIT);
                applyStencils();
                break;
            }
            case Kind::BeginStenciled:
                // From here on its bit is tested instead of written, and colours show again.
                stencils.back().isBeingDrawn = false;
                applyStencils();
                break;
            case Kind::EndStencil:
                // The bit may stay in the buffer: no test looks at it, and the next stencil to use
                // it clears it first.
                stencils.pop_back();
                applyStencils();
                break;
            case Kind::BeginTarget:
                enterTexture(*command.textures[0], command.textures[0]->size());
                if (command.clears) {
                    // Clearing doesn't blend, so the colour is multiplied with its alpha
                    // beforehand.
                    Color4 color = multipliedWithAlpha(command.color);
                    glClearColor(color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, color.a / 255.0f);
                    glClear(GL_COLOR_BUFFER_BIT);
                }
                break;
            case Kind::EndTarget:
                leave();
                break;
            case Kind::BeginGroup:
                enterGroup(command.color);
                break;
            case Kind::EndGroup:
                leaveGroup();
                break;
        }
    }
    // The clear in drawFrame() would be cut by a scissor left on.
    applyClip(nullptr);
    if (outermost) leave();
    renderer.clear();
}

void GraphicsDevice::drawFrame(Wait wait) {
    // Never destroyed: the process may end on another thread while this one draws.
    static auto& renderer = *new Renderer();
    State& state = State::get();
    // Before anything is recorded, as the scale below depends on the size.
    if (state.readSize) state.readSize();
    renderer.clear();
    renderer.setPixelsPerPoint(static_cast<float>(state.screen.pixelHeight) / state.screen.points.height);
    Director::draw(renderer);
    // The screen is entered after recording, so a list drawn at once in the meantime enters and
    // leaves it by itself.
    state.enter(state.screen);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    renderer.finish();
    unpack(renderer, wait);
    state.isComplete = handOver(renderer, wait);
    state.draw(renderer);
    state.leave();
}

bool GraphicsDevice::isComplete() { return State::get().isComplete; }

// ---- For own draw commands

void GraphicsDevice::use(ShaderProgram* program, const Transform& world) {
    State::get().useProgram(program, Renderer::Command::maxTextures, world);
}

void GraphicsDevice::bind(Texture* texture, int unit) {
    // OpenGL binds to the active unit, so this comes first. The texture must not be null.
    glActiveTexture(GL_TEXTURE0 + unit);
    State::get().prepare(*texture);
}

void GraphicsDevice::setBlend(Blend blend) { glBlendFunc(glFactor(blend.source), glFactor(blend.destination)); }

// Relies on the vertex inputs that State::draw() has enabled, so it belongs inside a list's
// function. One or two corners left over at the end draw nothing.
void GraphicsDevice::drawTriangles(std::span<const Vertex> corners) {
    setCorners(corners.data());
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(corners.size()));
}

Color4 GraphicsDevice::readPixel(int x, int y) {
    // Zeroed, so a failed read gives transparent black.
    uint8_t pixel[4]{};
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

// ---- Reading back

namespace {

/// What is being drawn to, top row first.
Image readPixels(int width, int height) {
    Image image{width, height, std::vector<uint8_t>(size_t{4} * width * height)};
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    size_t row = size_t{4} * width;
    // OpenGL delivers the lowest row first. With 5 rows, 0 and 4 change places, then 1 and 3, and
    // row 2 stays.
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(image.pixels.begin() + top * row, image.pixels.begin() + (top + 1) * row,
                         image.pixels.begin() + bottom * row);
    return image;
}

}  // namespace

Image GraphicsDevice::screenshot() {
    if (!isOpen()) return {};
    State& state = State::get();
    // A window's picture is gone once it has been shown.
    if (state.showPicture) drawFrame();
    state.enter(state.screen);
    Image image = readPixels(state.screen.pixelWidth, state.screen.pixelHeight);
    state.leave();
    // Blending can leave any alpha on the screen; the picture is to be opaque.
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

Image GraphicsDevice::read(Texture* target) {
    if (!ensure()) return {};
    State& state = State::get();
    state.enterTexture(*target, target->size());
    Image image = readPixels(target->pixelWidth(), target->pixelHeight());
    state.leave();
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        uint8_t* pixel = image.pixels.data() + i;
        // Zero can't be divided by, and at 255 nothing would change.
        if (pixel[3] == 0 || pixel[3] == 255) continue;
        // Undoes the multiplication with alpha, rounded: 64 at alpha 128 becomes (16320 + 64) /
        // 128 = 128. Added light can exceed its alpha, as 200 at 128 does with 398, hence the
        // limit.
        for (int channel = 0; channel < 3; ++channel)
            pixel[channel] = static_cast<uint8_t>(std::min(255, (pixel[channel] * 255 + pixel[3] / 2) / pixel[3]));
    }
    return image;
}
