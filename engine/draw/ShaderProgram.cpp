/*
 * Keeps shader sources and the values for their uniforms, and shares programs by name. Nothing is
 * compiled here: sources and values are only stored, and a flag tells of changed values. `named`
 * looks into the shared map before it reads a file, and `keep` puts programs there, which then
 * stay alive through the map's reference.
 */
#include "engine/draw/ShaderProgram.h"

#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/services/Files.h"

namespace {

constexpr std::string_view standardVertexSource = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_matrix;
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_matrix * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
}
)";

std::string readSource(std::string_view file) {
    // A file that is there but empty counts as missing too.
    std::string source = Files::read(file);
    if (source.empty()) reportMissing("shader", file);
    return source;
}

/// Never destroyed, like everything that may outlive the statics of the program.
auto& sharedPrograms() {
    // `std::less<>` lets a `string_view` be looked up without making a string of it.
    static auto& programs = *new std::map<std::string, RefPtr<ShaderProgram>, std::less<>>();
    return programs;
}

}  // namespace

ShaderProgram::ShaderProgram(std::string vertexSource, std::string fragmentSource)
    : vertexSource_(std::move(vertexSource)), fragmentSource_(std::move(fragmentSource)) {
    // Asks the members, since the parameters have been moved from. Without both sources the
    // program counts as failed from the start.
    failed_ = vertexSource_.empty() || fragmentSource_.empty();
}

ShaderProgram::~ShaderProgram() { GraphicsDevice::forget(*this); }

ShaderProgram* ShaderProgram::named(std::string_view fragmentFile) {
    // A download may have brought what was missing.
    if (ShaderProgram* program = find(fragmentFile); program && !program->fragmentSource_.empty()) return program;
    RefPtr<ShaderProgram> program = fromFragment(readSource(fragmentFile));
    // A program without source is kept as well, but the next call reads the file again and
    // replaces it. The map's reference keeps the returned pointer valid once the local one is
    // gone.
    keep(fragmentFile, program);
    return program;
}

RefPtr<ShaderProgram> ShaderProgram::fromFiles(std::string_view vertexFile, std::string_view fragmentFile) {
    return new ShaderProgram(readSource(vertexFile), readSource(fragmentFile));
}

RefPtr<ShaderProgram> ShaderProgram::fromFragment(std::string_view source) {
    return new ShaderProgram(std::string(standardVertexSource), std::string(source));
}

ShaderProgram* ShaderProgram::find(std::string_view name) {
    auto found = sharedPrograms().find(name);
    return found == sharedPrograms().end() ? nullptr : found->second.get();
}

void ShaderProgram::keep(std::string_view name, ShaderProgram* program) {
    sharedPrograms()[std::string(name)] = program;
}

// ---- Values

void ShaderProgram::set(std::string_view uniform, float value) { change(uniform, {value}); }
// Values are all stored as floats, so whole numbers are exact only up to 16,777,216.
void ShaderProgram::set(std::string_view uniform, int value) { change(uniform, {static_cast<float>(value)}); }
void ShaderProgram::set(std::string_view uniform, float x, float y) { change(uniform, {x, y}); }
void ShaderProgram::set(std::string_view uniform, std::span<const float> values) {
    change(uniform, {values.begin(), values.end()});
}

void ShaderProgram::change(std::string_view uniform, std::vector<float> values) {
    // Replaces the old values altogether, even if their number differs.
    uniforms_.insert_or_assign(std::string(uniform), std::move(values));
    uniformsChanged_ = true;
}

// Only the first of several values; 0 if the uniform was never set here or was given an empty
// list.
float ShaderProgram::get(std::string_view uniform) const {
    auto found = uniforms_.find(uniform);
    return found == uniforms_.end() || found->second.empty() ? 0 : found->second.front();
}
