#include "engine/render/shader_library.h"

#include <GLES3/gl32.h>

#include <sstream>

#include "base/log.h"
#include "engine/draw/texture_cache.h"
#include "engine/render/built_in_images.h"

namespace {

constexpr std::string_view kCommon =
#include "engine/render/shaders/common.glsl"
    ;

struct Source {
    DrawPass pass;
    std::string_view text;
};

const std::map<std::string, Source> kSources = {
    {"Lit",
     {
         DrawPass::Opaque,
#include "engine/render/shaders/lit.glsl"
     }},
    {"Lit/Transparent",
     {
         DrawPass::Transparent,
#include "engine/render/shaders/lit.glsl"
     }},
    {"Unlit",
     {
         DrawPass::Opaque,
#include "engine/render/shaders/unlit.glsl"
     }},
    {"Unlit/Transparent",
     {
         DrawPass::Transparent,
#include "engine/render/shaders/unlit.glsl"
     }},
    {"Unlit/Added",
     {
         DrawPass::Added,
#include "engine/render/shaders/unlit.glsl"
     }},
    {"Particle",
     {
         DrawPass::Transparent,
#include "engine/render/shaders/particle.glsl"
     }},
    {"Particle/Added",
     {
         DrawPass::Added,
#include "engine/render/shaders/particle.glsl"
     }},
    {"Sky",
     {
         DrawPass::Opaque,
#include "engine/render/shaders/sky.glsl"
     }},
    {"Shadow",
     {
         DrawPass::Opaque,
#include "engine/render/shaders/shadow.glsl"
     }},
    {"Custom/OceanWater",
     {
         DrawPass::Water,
#include "engine/render/shaders/ocean_water.glsl"
     }},
};

std::string Stage(const char* stage, const std::set<std::string>& keywords, std::string_view source) {
    std::string text = fmt::format("#define {}\n", stage);
    for (const std::string& keyword : keywords) text += fmt::format("#define {}\n", keyword);
    return text.append(kCommon).append(source);
}

// What stands behind "// =" in the line that declares the value: numbers, or the name of a built-in image.
std::string WrittenValue(std::string_view source, const std::string& name) {
    const size_t place = source.find(" " + name + ";");
    if (place == source.npos) return "";
    const std::string_view line = source.substr(place, source.find('\n', place) - place);
    const size_t equals = line.find("// = ");
    return equals == line.npos ? "" : std::string(line.substr(equals + 5));
}

}  // namespace

Shader::Shader(const std::string& name, std::string_view source, DrawPass pass_, const std::set<std::string>& keywords,
               ShaderLibrary& library)
    : pass(pass_),
      program(name, Stage("VERTEX", keywords, source), Stage("FRAGMENT", keywords, source)),
      readsDepth(program.Location("sceneDepth") >= 0) {
    program.Use();
    if (const unsigned block = glGetUniformBlockIndex(program.Id(), "Frame"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(program.Id(), block, 0);
    int unit = 0;
    for (const auto& uniform : program.Uniforms()) {
        if (uniform.name == "shadowMap") glUniform1i(uniform.location, kShadowMapUnit);
        if (uniform.name == "sceneDepth") glUniform1i(uniform.location, kSceneDepthUnit);
        if (uniform.name[0] != '_') continue;  // the renderer's own
        const std::string written = WrittenValue(source, uniform.name);
        Slot slot{ShaderPropertyId(uniform.name), uniform.location, uniform.type, 0, 0.0f};
        if (uniform.type == GL_SAMPLER_2D) {
            slot.unit = unit++;
            slot.otherwise = library.BuiltInImage(written.empty() ? "white" : written);
            glUniform1i(uniform.location, slot.unit);
        } else if (uniform.type == GL_FLOAT) {
            slot.otherwise = written.empty() ? 0.0f : std::stof(written);
        } else if (uniform.type == GL_FLOAT_MAT4) {
            slot.otherwise = Matrix(1);
        } else {
            Vector4 vector(0);
            std::istringstream numbers(written);
            numbers >> vector.x >> vector.y >> vector.z >> vector.w;
            slot.otherwise = vector;
        }
        mSlots.push_back(std::move(slot));
    }
}

void Shader::Apply(std::initializer_list<const ShaderValues*> values, TextureCache& textures) const {
    for (const Slot& slot : mSlots) {
        const ShaderValue* value = nullptr;
        for (const ShaderValues* set : values)
            if (set && !value) value = set->Find(slot.property);
        if (!value || value->index() != slot.otherwise.index()) value = &slot.otherwise;
        if (const auto* number = std::get_if<float>(value)) {
            glUniform1f(slot.location, *number);
        } else if (const auto* vector = std::get_if<Vector4>(value)) {
            glUniform4fv(slot.location, 1, &vector->x);
        } else if (const auto* matrix = std::get_if<Matrix>(value)) {
            glUniformMatrix4fv(slot.location, 1, false, &(*matrix)[0].x);
        } else {
            const auto& image = std::get<std::shared_ptr<Image>>(*value);
            glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(slot.unit));
            glBindTexture(GL_TEXTURE_2D,
                          textures.Texture(image ? image : std::get<std::shared_ptr<Image>>(slot.otherwise),
                                           TextureCache::Use::Material));
        }
    }
}

const std::shared_ptr<Image>& ShaderLibrary::BuiltInImage(const std::string& name) {
    auto& image = mImages[name];
    if (!image) image = MakeBuiltInImage(name);
    return image;
}

const Shader& ShaderLibrary::Find(const std::string& name, const std::set<std::string>& keywords) {
    auto& shader = mShaders[{name, keywords}];
    if (shader) return *shader;
    const auto source = kSources.find(name);
    if (source == kSources.end()) LogError("unknown shader {}", name);
    else
        RunAndLogErrors([&] {
            shader = std::make_shared<Shader>(name, source->second.text, source->second.pass, keywords, *this);
        });
    if (!shader) {
        if (name == "Lit" && keywords.empty()) throw std::runtime_error("the basic shader does not work here");
        Find("Lit", {});
        shader = mShaders.at({"Lit", {}});
    }
    return *shader;
}
