#pragma once

#include "engine/base/Ref.h"

#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// A program that colours pictures. Its values belong to the program: every node drawn with it changes together.
/// Inputs: `a_position` at 0, `a_color` at 1, `a_texCoord` at 2; the standard vertex source hands on `v_color` and
/// `v_texCoord`, and `u_texture` is the picture. A program that fails to compile leaves its nodes drawing as usual.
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

    /// Names that the program doesn't have are ignored when drawing.
    void set(std::string_view uniform, float value);
    void set(std::string_view uniform, int value);
    void set(std::string_view uniform, float x, float y);
    void set(std::string_view uniform, std::span<const float> values);
    /// What was set last, 0 before. Needs no graphics context.
    float get(std::string_view uniform) const;

protected:
    ShaderProgram();
    ~ShaderProgram() override;

private:
    friend class GraphicsDevice;

    struct Uniform {
        std::vector<float> values;
        bool isInteger = false;
    };
    std::string vertexSource_;
    std::string fragmentSource_;
    std::unordered_map<std::string, Uniform> uniforms_;
    unsigned version_ = 0;
    unsigned program_ = 0;
    bool failed_ = false;
};
