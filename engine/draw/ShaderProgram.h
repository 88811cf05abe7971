#pragma once

#include "engine/base/Ref.h"

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// A program that colours pictures. Its values belong to the program: every node drawn with it changes together.
///
/// Inputs are `a_position` at 0, `a_color` at 1 and `a_texCoord` at 2, and `u_matrix` leads from the position to the
/// screen; the standard vertex source hands on `v_color` and `v_texCoord`, and `u_texture` is the picture. Colours are
/// multiplied with alpha, in and out. A program that fails to compile leaves its nodes drawing as usual.
class ShaderProgram : public Ref {
public:
    /// Shared by the file's name: the standard vertex source with the fragment source of a file.
    static ShaderProgram* named(std::string_view fragmentFile);
    /// A program of its own from two files.
    static RefPtr<ShaderProgram> fromFiles(std::string_view vertexFile, std::string_view fragmentFile);
    static RefPtr<ShaderProgram> fromFragment(std::string_view source);
    /// The shared program under a name, or none.
    static ShaderProgram* find(std::string_view name);
    static void keep(std::string_view name, ShaderProgram* program);

    /// Names that the program doesn't have are ignored when drawing, and whole numbers may stand for others.
    void set(std::string_view uniform, float value);
    void set(std::string_view uniform, int value);
    void set(std::string_view uniform, float x, float y);
    void set(std::string_view uniform, std::span<const float> values);
    /// What was set last, 0 before. Needs no graphics context.
    float get(std::string_view uniform) const;

    /// False when the graphics library has refused the program.
    bool works() const { return !failed_; }

protected:
    ShaderProgram(std::string vertexSource, std::string fragmentSource);
    ~ShaderProgram() override;

private:
    friend class GraphicsDevice;

    void change(std::string_view uniform, std::vector<float> values);

    std::string vertexSource_;
    std::string fragmentSource_;
    std::map<std::string, std::vector<float>, std::less<>> uniforms_;
    bool uniformsChanged_ = true;
    bool failed_ = false;

    // The graphics library's side, good for one context.
    unsigned context_ = 0;
    unsigned program_ = 0;
    int matrixPlace_ = -1;
};
