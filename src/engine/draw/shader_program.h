// A compiled pair of shaders and the places of its values.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

class ShaderProgram {
public:
    // Sources without a version line. Throws std::runtime_error with the compiler's message.
    ShaderProgram(std::string_view name, std::string_view vertexSource, std::string_view fragmentSource);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;
    ShaderProgram& operator=(const ShaderProgram&) = delete;

    void Use() const;
    int Uniform(const std::string& name) const;  // -1 when the shaders make no use of it

private:
    unsigned mProgram = 0;
    mutable std::unordered_map<std::string, int> mUniforms;
};
