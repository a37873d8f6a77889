// A compiled pair of shaders, or a compute shader, and its uniforms.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class ShaderProgram {
public:
    struct Uniform {
        std::string name;  // each element of an array is a uniform: "waves[2]"
        int location;
        unsigned type;  // OpenGL constant, such as GL_FLOAT
    };

    // Adds the version line to the sources. Throws if they do not compile.
    ShaderProgram(std::string_view name, std::string_view vertexSource, std::string_view fragmentSource);
    ShaderProgram(std::string_view name, std::string_view computeSource);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;
    ShaderProgram& operator=(const ShaderProgram&) = delete;

    void Use() const;
    unsigned Id() const { return mProgram; }
    const std::vector<Uniform>& Uniforms() const { return mUniforms; }
    int Location(std::string_view uniform) const;  // -1 if the shaders do not use it

private:
    void Link(std::string_view name, std::initializer_list<unsigned> shaders);
    void FindUniforms();

    unsigned mProgram = 0;
    std::vector<Uniform> mUniforms;
};
