/*
 * Makes the graphics library's textures, frame buffers and shader programs when they are first
 * needed, and hands changed pixels and uniforms over to them. Each object remembers the number of
 * the context that its names were made in; when State has another number, the names are dead and
 * prepare makes new ones. useProgram picks a caller's own program or a standard one, and both take
 * their vertex inputs at the same places. The forget functions delete names of the present context
 * and leave others alone.
 */
#include "engine/base/Log.h"
#include "engine/draw/GraphicsState.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/SparePixels.h"

#include <GLES2/gl2ext.h>

#include <algorithm>
#include <array>
#include <bit>

using State = GraphicsDevice::State;

// ---- Textures

void State::prepare(Texture& texture, Time::time_point end) {
    bool isNew = texture.context_ != context;
    if (isNew) {
        glGenTextures(1, &texture.texture_);
        texture.context_ = context;
        // With 0 here, prepareFrameBuffer makes both buffers again for the new texture name.
        texture.frameBuffer_ = texture.stencilBuffer_ = 0;
        // A new texture has no pixels yet, so the whole picture counts as changed.
        texture.changed_ = {0, 0, texture.width_, texture.height_};
    }
    glBindTexture(GL_TEXTURE_2D, texture.texture_);
    // Without mipmaps a texture needs one of these two filters to be complete, as the default one
    // expects them. OpenGL ES 2 also wants clamped edges where a side is no power of two.
    if (isNew || texture.smoothSet_ != texture.smooth_) {
        GLint filter = texture.smooth_ ? GL_LINEAR : GL_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        texture.smoothSet_ = texture.smooth_;
    }

    // An empty rectangle, left by a finished handover, means that there is nothing to do.
    if (texture.changed_.left < texture.changed_.right) handOver(texture, end);
}

void State::handOver(Texture& texture, Time::time_point end) {
    // These are references: moving top on below records in the texture how far the handover has
    // come, and the next call goes on from there.
    auto& [left, top, right, bottom] = texture.changed_;
    auto makeRoom = [&](const uint8_t* pixels) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.width_, texture.height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    };
    // Its pixels come from drawing, so it needs room but has nothing to hand over.
    if (texture.source_ == Texture::Source::Drawing) {
        makeRoom(nullptr);
        texture.changed_ = {};
        return;
    }
    // A handover in parts keeps the image until its last row, so the file is not read again for
    // each part.
    if (texture.image_.empty()) texture.image_ = texture.readFile();
    const uint8_t* pixels = texture.image_.pixels.data();
    const bool isWhole = bottom - top == texture.height_;
    // Without a time limit, one call makes the room and fills it.
    if (isWhole && end == Time::time_point::max()) {
        makeRoom(pixels);
    } else {
        // Only the first part still spans the full height. Making room again in a later part would
        // throw away the rows already there.
        if (isWhole) makeRoom(nullptr);
        // Whole rows lie in memory as they are wanted.
        constexpr int pixelsAtOnce = 1 << 17;
        // The clock is read after a batch, so even a call whose time is already over makes some
        // progress.
        do {
            // 131072 pixels make 128 rows at a width of 1024, so a height of 300 goes in batches
            // of 128, 128 and 44. A row wider than that would give 0, which the clamp lifts to 1.
            const int rows = std::clamp(pixelsAtOnce / texture.width_, 1, bottom - top);
            // Rows go over in full width whatever left and right say, because OpenGL ES 2 cannot
            // skip pixels between rows. Starting with size_t keeps the offset from overflowing an
            // int.
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, texture.width_, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                            pixels + size_t{4} * texture.width_ * top);
            top += rows;
        } while (top < bottom && Time::now() < end);
        // Time ran out: changed_ now holds just the remaining rows, and the image stays for them.
        if (top < bottom) return;
    }
    texture.changed_ = {};
    // No second copy of what can be read again.
    if (texture.source_ == Texture::Source::File) SparePixels::giveBack(std::exchange(texture.image_, {}).pixels);
}

void State::prepareFrameBuffer(Texture& texture) {
    // This comes first because it sets frameBuffer_ to 0 in a new context; the test below would
    // otherwise trust a dead name.
    prepare(texture);
    if (texture.frameBuffer_) return;
    glGenFramebuffers(1, &texture.frameBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, texture.frameBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.texture_, 0);
    glGenRenderbuffers(1, &texture.stencilBuffer_);
    glBindRenderbuffer(GL_RENDERBUFFER, texture.stencilBuffer_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, texture.width_, texture.height_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, texture.stencilBuffer_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, texture.stencilBuffer_);
    // Clearing respects the scissor rectangle, so a leftover one would leave undefined pixels
    // around it.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GraphicsDevice::forget(const Texture& texture) {
    // A number from an earlier context may by now name some other object, which must not be
    // deleted. 0 means that the texture never had a name.
    if (texture.context_ == 0 || texture.context_ != State::get().context) return;
    glDeleteTextures(1, &texture.texture_);
    if (!texture.frameBuffer_) return;
    glDeleteFramebuffers(1, &texture.frameBuffer_);
    glDeleteRenderbuffers(1, &texture.stencilBuffer_);
}

// ---- Programs

namespace {

constexpr std::string_view precision = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
)";

constexpr std::string_view standardVertex = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
attribute float a_texture;
uniform mat4 u_matrix;
varying vec4 v_color;
varying vec2 v_texCoord;
varying float v_texture;
void main() {
    gl_Position = u_matrix * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
    v_texture = a_texture;
}
)";

/// Each corner says which of the bound textures is meant, or none.
std::string standardFragment(int textures, bool testsAlpha) {
    // The precision goes first, as fragment shaders have no default for floats.
    std::string source(precision);
    source += formatted("uniform sampler2D u_textures[%d];\n", textures);
    source +=
        "uniform float u_alphaThreshold;\n"
        "varying vec4 v_color;\n"
        "varying vec2 v_texCoord;\n"
        "varying float v_texture;\n"
        "vec4 picture() {\n"
        "    if (v_texture < -0.5) return vec4(1.0);\n";
    // With 4 textures the limits are 0.5, 1.5 and 2.5, and the rest is texture 3. The halves
    // absorb rounding between corners. Each branch names a fixed index, since a computed one is
    // not sure to work for samplers in OpenGL ES 2.
    for (int i = 0; i < textures - 1; ++i)
        source += formatted("    if (v_texture < %d.5) return texture2D(u_textures[%d], v_texCoord);\n", i, i);
    source += formatted("    return texture2D(u_textures[%d], v_texCoord);\n}\n", textures - 1);
    source += "void main() {\n    gl_FragColor = v_color * picture();\n";
    if (testsAlpha) source += "    if (gl_FragColor.a <= u_alphaThreshold) discard;\n";
    return source + "}\n";
}

/// What the graphics library says about a shader or program that it refuses.
template <class GetLog>
std::string readLog(GLuint object, GetLog getLog) {
    std::array<char, 1024> text{};
    GLsizei length = 0;
    getLog(object, static_cast<GLsizei>(text.size()), &length, text.data());
    return std::string(text.data(), length);
}

GLuint compile(GLenum kind, std::string_view source) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.data();
    // A string_view need not end in a zero, so the length is passed along.
    auto length = static_cast<GLint>(source.size());
    glShaderSource(shader, 1, &text, &length);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    // The refused shader is still returned: linking then fails, and link reports it and gives 0.
    if (!compiled) logLine("a shader was refused: %s", readLog(shader, glGetShaderInfoLog));
    return shader;
}

/// 0 when it is refused.
GLuint link(std::string_view vertexSource, std::string_view fragmentSource) {
    GLuint program = glCreateProgram();
    for (GLuint shader : {compile(GL_VERTEX_SHADER, vertexSource), compile(GL_FRAGMENT_SHADER, fragmentSource)}) {
        glAttachShader(program, shader);
        // An attached shader is only marked here and goes away together with its program.
        glDeleteShader(shader);
    }
    GLuint place = 0;
    // Places take effect at linking, so they are bound before it. Every program gets 0 to 3 in
    // this order, and one vertex layout serves them all.
    for (const char* input : {"a_position", "a_color", "a_texCoord", "a_texture"})
        glBindAttribLocation(program, place++, input);
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    logLine("a shader program was refused: %s", readLog(program, glGetProgramInfoLog));
    glDeleteProgram(program);
    return 0;
}

}  // namespace

State::StandardProgram& State::standardProgram(int textures, bool testsAlpha) {
    // One for 1, 2, 4 and 8 textures.
    int size = std::bit_width(static_cast<unsigned>(std::max(textures, 1) - 1));
    // 1 texture gives size 0, 3 give size 2 and so a program for 4, and 5 give size 3 and so one
    // for 8. More than 8 would reach past the table.
    StandardProgram& standard = standardPrograms[size][testsAlpha];
    if (standard.program) return standard;
    standard.program = link(standardVertex, standardFragment(1 << size, testsAlpha));
    standard.matrix = glGetUniformLocation(standard.program, "u_matrix");
    standard.alphaThreshold = glGetUniformLocation(standard.program, "u_alphaThreshold");
    // Uniforms go to the program in use. The texture units never change, so setting them once
    // after linking is enough.
    glUseProgram(standard.program);
    const GLint units[] = {0, 1, 2, 3, 4, 5, 6, 7};
    glUniform1iv(glGetUniformLocation(standard.program, "u_textures"), 1 << size, units);
    return standard;
}

void State::useProgram(ShaderProgram* program, int textures, const Transform& world) {
    Size points = target().points;
    // Brings points from 0 to width and 0 to height into the range -1 to 1: at a width of 960, x =
    // 480 gives 2 / 960 * 480 - 1 = 0.
    Transform toScreen = Transform{2 / points.width, 0, 0, 2 / points.height, -1, -1} * world;
    // Written column by column, as OpenGL ES 2 wants it; the shift stands in the last four
    // numbers.
    const GLfloat matrix[] = {toScreen.a, toScreen.b, 0, 0, toScreen.c,  toScreen.d,  0, 0,
                              0,          0,          1, 0, toScreen.tx, toScreen.ty, 0, 1};

    // Only the alpha of a stencil counts, and only the standard program tests it.
    float threshold = alphaThreshold();
    bool testsAlpha = threshold < 1;
    // A program that was refused falls through to the standard one, so its node is still drawn.
    if (program && !testsAlpha && prepare(*program)) {
        glUseProgram(program->program_);
        glUniformMatrix4fv(program->matrixPlace_, 1, GL_FALSE, matrix);
        setUniforms(*program);
        return;
    }
    StandardProgram& standard = standardProgram(textures, testsAlpha);
    glUseProgram(standard.program);
    glUniformMatrix4fv(standard.matrix, 1, GL_FALSE, matrix);
    if (testsAlpha) glUniform1f(standard.alphaThreshold, threshold);
}

bool State::prepare(ShaderProgram& program) {
    // A refusal is final: failed_ is looked at before the context, so not even a new context
    // brings another attempt.
    if (program.failed_ || program.context_ == context) return !program.failed_;
    program.context_ = context;
    program.program_ = link(program.vertexSource_, program.fragmentSource_);
    program.failed_ = !program.program_;
    program.matrixPlace_ = program.failed_ ? -1 : glGetUniformLocation(program.program_, "u_matrix");
    // A newly linked program has all its uniforms at 0, so the stored values must be set again.
    program.uniformsChanged_ = true;
    return !program.failed_;
}

/// As the kinds that the program itself has declared them as.
void State::setUniforms(ShaderProgram& program) {
    // Needs the program in use, as useProgram leaves it. Nothing is sent while the values are
    // unchanged.
    if (!std::exchange(program.uniformsChanged_, false)) return;
    GLint count = 0;
    glGetProgramiv(program.program_, GL_ACTIVE_UNIFORMS, &count);
    // Walks the uniforms that the linked program really uses, as this also tells their types.
    // Stored values with no such uniform are passed over.
    for (GLint i = 0; i < count; ++i) {
        std::array<char, 256> text{};
        GLsizei length = 0;
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program.program_, i, static_cast<GLsizei>(text.size()), &length, &size, &type, text.data());
        std::string_view name(text.data(), length);
        // The library reports an array as "name[0]", while the values may be stored under the
        // plain name.
        if (name.ends_with("[0]")) name.remove_suffix(3);
        auto found = program.uniforms_.find(name);
        if (found == program.uniforms_.end()) continue;

        std::vector<float> values = found->second;
        GLint place = glGetUniformLocation(program.program_, text.data());
        // Counts whole elements, at most as many as declared: 6 numbers for an array of two vec4
        // give 6 / 4 = 1.
        auto elements = [&](int width) {
            values.resize(std::max(values.size(), size_t(width)));
            return std::min(size, static_cast<GLint>(values.size()) / width);
        };
        switch (type) {
            case GL_FLOAT:
                glUniform1fv(place, elements(1), values.data());
                break;
            case GL_FLOAT_VEC2:
                glUniform2fv(place, elements(2), values.data());
                break;
            case GL_FLOAT_VEC3:
                glUniform3fv(place, elements(3), values.data());
                break;
            case GL_FLOAT_VEC4:
                glUniform4fv(place, elements(4), values.data());
                break;
            case GL_BOOL:
            case GL_INT:
            case GL_SAMPLER_2D:
                // These kinds take one whole number, so the first value is cut down to one: 2.7
                // becomes 2.
                glUniform1i(place, static_cast<GLint>(values.empty() ? 0 : values.front()));
                break;
            default:
                break;
        }
    }
}

void GraphicsDevice::forget(const ShaderProgram& program) {
    if (program.context_ != 0 && program.context_ == State::get().context) glDeleteProgram(program.program_);
}
