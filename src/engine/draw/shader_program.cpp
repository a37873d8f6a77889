/*
 * Builds OpenGL programs from source text and keeps a table of their uniforms. The constructors
 * compile each shader and hand them to Link, which fills the table through FindUniforms once
 * linking succeeds. Location searches this table and does not ask OpenGL. Failures throw with the
 * driver's message.
 */
#include "engine/draw/shader_program.h"

#include <GLES3/gl32.h>
#include <fmt/core.h>

#include <stdexcept>

namespace {

unsigned Compile(std::string_view name, unsigned kind, std::string_view source) {
    const unsigned shader = glCreateShader(kind);
    // The version has to come first, so the sources must not contain a version line of their own.
    const char* parts[] = {kind == GL_COMPUTE_SHADER ? "#version 310 es\n" : "#version 300 es\n",
                           "precision highp float;\nprecision highp int;\n", source.data()};
    // A length of -1 means that the part ends with a null character. A string_view need not, so
    // its size is passed.
    const int lengths[] = {-1, -1, static_cast<int>(source.size())};
    glShaderSource(shader, 3, parts, lengths);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    char message[2048] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    glDeleteShader(shader);
    throw std::runtime_error(fmt::format("the shader {} does not compile: {}", name, message));
}

}  // namespace

ShaderProgram::ShaderProgram(std::string_view name, std::string_view vertexSource, std::string_view fragmentSource) {
    Link(name, {Compile(name, GL_VERTEX_SHADER, vertexSource), Compile(name, GL_FRAGMENT_SHADER, fragmentSource)});
}

ShaderProgram::ShaderProgram(std::string_view name, std::string_view computeSource) {
    Link(name, {Compile(name, GL_COMPUTE_SHADER, computeSource)});
}

// Takes over the shaders: the caller must not use or delete them afterwards.
void ShaderProgram::Link(std::string_view name, std::initializer_list<unsigned> shaders) {
    mProgram = glCreateProgram();
    for (const unsigned shader : shaders) glAttachShader(mProgram, shader);
    glLinkProgram(mProgram);
    // Only marks them for deletion; OpenGL keeps attached shaders until the program is deleted.
    for (const unsigned shader : shaders) glDeleteShader(shader);
    int linked = 0;
    glGetProgramiv(mProgram, GL_LINK_STATUS, &linked);
    if (linked) {
        FindUniforms();
        return;
    }
    char message[2048] = "";
    glGetProgramInfoLog(mProgram, sizeof message, nullptr, message);
    // The destructor does not run when a constructor throws, so the program is deleted here.
    glDeleteProgram(mProgram);
    throw std::runtime_error(fmt::format("the shader {} does not link: {}", name, message));
}

ShaderProgram::~ShaderProgram() { glDeleteProgram(mProgram); }

void ShaderProgram::Use() const { glUseProgram(mProgram); }

void ShaderProgram::FindUniforms() {
    int count = 0;
    glGetProgramiv(mProgram, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char name[128] = "";
        int size = 0;
        unsigned type = 0;
        glGetActiveUniform(mProgram, static_cast<unsigned>(i), sizeof name, nullptr, &size, &type, name);
        // OpenGL reports an array once, as "waves[0]" with its size. A size of 3 adds waves[0],
        // waves[1] and waves[2], and Location finds them under exactly these names.
        const std::string_view whole = name, stem = whole.substr(0, whole.find('['));
        for (int element = 0; element < size; ++element) {
            const std::string own = element == 0 ? name : fmt::format("{}[{}]", stem, element);
            const int location = glGetUniformLocation(mProgram, own.c_str());
            // Uniforms without a location belong to a uniform block.
            if (location >= 0) mUniforms.push_back({own, location, type});
        }
    }
}

int ShaderProgram::Location(std::string_view uniform) const {
    for (const Uniform& known : mUniforms)
        if (known.name == uniform) return known.location;
    // The glUniform functions ignore a location of -1, so callers need not check it.
    return -1;
}
