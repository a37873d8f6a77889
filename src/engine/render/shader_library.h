// Finds shaders by name. A file in shaders/ contains the vertex and the fragment shader. A comment such as "// = 1"
// after a uniform sets its default value. A cube map is an image of six squares, one below the other: +x, -x, +y, -y,
// +z, -z.
#pragma once

#include <map>
#include <memory>
#include <set>

#include "engine/draw/shader_program.h"
#include "engine/render/material.h"

class TextureCache;

// In drawing order. Dome is the sky; Added adds its colours to those behind it.
enum class DrawPass { Opaque, Dome, Water, Transparent, Added };

class Shader {
public:
    struct Source {
        DrawPass pass;
        std::string_view text;
        const char* keyword = nullptr;  // defined in addition to the material's keywords
        bool isTwoSided = false;
    };

    Shader(const std::string& name, const Source& source, const std::set<std::string>& keywords,
           class ShaderLibrary& library);

    const DrawPass pass;
    const ShaderProgram program;
    const bool readsDepth;  // needs the depth of what was drawn before
    const bool isTwoSided;  // draws back faces too, unless the material sets _Cull

    using Sets = std::initializer_list<const ShaderValues*>;
    // Call program.Use() first. Each value is taken from the first set that contains it.
    void Apply(Sets values, TextureCache& textures) const;
    bool ReadsTheSameFrom(Sets one, Sets other) const;

    // Texture units of the renderer; those of materials start at 0.
    static constexpr int kSceneColorUnit = 13, kShadowMapUnit = 14, kSceneDepthUnit = 15;

private:
    struct Slot {
        int property, location;
        unsigned type;
        int unit;
        ShaderValue otherwise;

        const ShaderValue& ValueIn(Sets values) const;
    };
    std::vector<Slot> mSlots;
};

class ShaderLibrary {
public:
    // Unknown names and shaders that do not compile are logged once and replaced by "Lit".
    const Shader& Find(const std::string& name, const std::set<std::string>& keywords);
    const std::shared_ptr<Image>& BuiltInImage(const std::string& name);

private:
    std::map<std::string, std::map<std::set<std::string>, std::shared_ptr<Shader>>> mShaders;
    std::map<std::string, std::shared_ptr<Image>> mImages;
};
