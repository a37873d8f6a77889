/*
 * Compiles shaders on demand from GLSL texts built into the program, and hands them their values
 * when drawing. ShaderLibrary::Find looks up a name and a set of keywords, drops keywords without
 * effect, and builds a Shader the first time; if that fails, the plain "Lit" shader takes its
 * place. The Shader constructor turns the uniforms that materials may set into slots, each with a
 * default read from a comment in the GLSL text. Apply later fills these slots from several sets of
 * values, where the first set that has a property decides.
 */
#include "engine/render/shader_library.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <sstream>

#include "base/log.h"
#include "engine/draw/texture_cache.h"
#include "engine/render/built_in_images.h"
#include "engine/render/graphics_buffer.h"

namespace {

// The included file is pasted in as an expression, so each .glsl file has to consist of a C++
// string literal, not of bare GLSL.
constexpr std::string_view kCommonText =
#include "engine/render/shaders/common.glsl"
    ;
constexpr std::string_view kLitText =
#include "engine/render/shaders/lit.glsl"
    ;
constexpr std::string_view kUnlitText =
#include "engine/render/shaders/unlit.glsl"
    ;
constexpr std::string_view kCourseText =
#include "engine/render/shaders/course.glsl"
    ;
constexpr std::string_view kParticleText =
#include "engine/render/shaders/particle.glsl"
    ;
constexpr std::string_view kSkyText =
#include "engine/render/shaders/sky.glsl"
    ;
constexpr std::string_view kShadowText =
#include "engine/render/shaders/shadow.glsl"
    ;
constexpr std::string_view kOceanWaterText =
#include "engine/render/shaders/ocean_water.glsl"
    ;
constexpr std::string_view kGerstnerSeaText =
#include "engine/render/shaders/gerstner_sea.glsl"
    ;
constexpr std::string_view kFogPlaneText =
#include "engine/render/shaders/fog_plane.glsl"
    ;
constexpr std::string_view kOverlayText =
#include "engine/render/shaders/overlay.glsl"
    ;
constexpr std::string_view kShieldText =
#include "engine/render/shaders/shield.glsl"
    ;
constexpr std::string_view kEffectText =
#include "engine/render/shaders/effect.glsl"
    ;
constexpr std::string_view kFlareText =
#include "engine/render/shaders/flare.glsl"
    ;
constexpr std::string_view kScreenText =
#include "engine/render/shaders/screen.glsl"
    ;

// The fields are the pass, the text, an optional keyword and isTwoSided. The keyword lets several
// shaders share a text: "Beam" and "Trail" both use kEffectText, compiled with BEAM or TRAIL
// defined.
const std::map<std::string, Shader::Source> kSources = {
    {"Lit", {DrawPass::Opaque, kLitText}},
    {"Lit/Transparent", {DrawPass::Transparent, kLitText}},
    {"Unlit", {DrawPass::Opaque, kUnlitText}},
    {"Unlit/Transparent", {DrawPass::Transparent, kUnlitText}},
    {"Unlit/Added", {DrawPass::Added, kUnlitText}},
    {"Course", {DrawPass::Transparent, kCourseText}},
    {"Particle", {DrawPass::Transparent, kParticleText}},
    {"Particle/Added", {DrawPass::Added, kParticleText}},
    {"Overlay", {DrawPass::Transparent, kOverlayText}},
    {"Shield", {DrawPass::Transparent, kShieldText, nullptr, true}},
    {"Effect", {DrawPass::Transparent, kEffectText, nullptr, true}},
    {"Effect/Added", {DrawPass::Added, kEffectText, nullptr, true}},
    {"Beam", {DrawPass::Transparent, kEffectText, "BEAM", true}},
    {"Trail", {DrawPass::Transparent, kEffectText, "TRAIL", true}},
    {"Flare", {DrawPass::Added, kFlareText, nullptr, true}},
    {"Sky", {DrawPass::Opaque, kSkyText}},
    {"SkyDome", {DrawPass::Dome, kSkyText, "DOME", true}},
    {"Custom/OceanWater", {DrawPass::Water, kOceanWaterText}},
    {"GerstnerSea", {DrawPass::Water, kGerstnerSeaText}},
    {"FogPlane", {DrawPass::Transparent, kFogPlaneText}},
    {"Shadow", {DrawPass::Opaque, kShadowText}},
    {"Hidden/Copy", {DrawPass::Opaque, kScreenText}},
    {"Hidden/Gaussian Blur Filter", {DrawPass::Opaque, kScreenText, "BLUR"}},
    {"Hidden/Bright", {DrawPass::Opaque, kScreenText, "BRIGHT"}},
    {"Hidden/Effects", {DrawPass::Opaque, kScreenText, "EFFECTS"}},
};

// The defines come before the common text, so that both texts can test them. The vertex stage of
// "Beam" begins with "#define VERTEX" and "#define BEAM". A #version line, which GLSL wants first,
// therefore cannot stand in common.glsl.
std::string Stage(const char* stage, const std::set<std::string>& keywords, const Shader::Source& source) {
    std::string text = fmt::format("#define {}\n", stage);
    if (source.keyword) text += fmt::format("#define {}\n", source.keyword);
    for (const std::string& keyword : keywords) text += fmt::format("#define {}\n", keyword);
    return text.append(kCommonText).append(source.text);
}

// Reads a default value, written after "// =" in its line: numbers, or the name of a built-in image.
std::string WrittenValue(std::string_view source, const std::string& name) {
    // The space and the semicolon make the whole name match, so _Color does not find _Color2.
    const size_t place = source.find(" " + name + ";");
    if (place == source.npos) return "";
    const std::string_view line = source.substr(place, source.find('\n', place) - place);
    const size_t equals = line.find("// = ");
    // Skips the 5 characters of the marker: "uniform float _Speed;  // = 1.5" gives "1.5". All
    // text up to the end of the line counts, including trailing spaces.
    return equals == line.npos ? "" : std::string(line.substr(equals + 5));
}

void BindBlocks(unsigned program) {
    int count = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORM_BLOCKS, &count);
    for (unsigned block = 0; block < static_cast<unsigned>(count); ++block) {
        char name[128] = "";
        glGetActiveUniformBlockName(program, block, sizeof name, nullptr, name);
        // Binding 0 is for the block "Frame", which the renderer fills.
        glUniformBlockBinding(program, block, name[0] == '_' ? GlobalShaderBuffers::Binding(name) : 0);
    }
}

// Removes keywords that the shader does not use, to avoid compiling equal variants.
std::set<std::string> KeywordsThatCount(std::set<std::string> keywords, const Shader::Source& source) {
    // Searches for plain text, so a keyword that is merely part of a longer word is kept too. That
    // costs at most an additional variant.
    std::erase_if(keywords, [&](const std::string& keyword) {
        return source.text.find(keyword) == source.text.npos && kCommonText.find(keyword) == kCommonText.npos;
    });
    return keywords;
}

}  // namespace

// readsDepth asks the program for a uniform, so `program` must be declared before it in the class,
// as members are initialized in the order of declaration. A negative location means that the
// shader does not use sceneDepth.
Shader::Shader(const std::string& name, const Source& source, const std::set<std::string>& keywords,
               ShaderLibrary& library)
    : pass(source.pass),
      program(name, Stage("VERTEX", keywords, source), Stage("FRAGMENT", keywords, source)),
      readsDepth(program.Location("sceneDepth") >= 0),
      isTwoSided(source.isTwoSided) {
    // glUniform1i below acts on the program in use, so this has to come first.
    program.Use();
    BindBlocks(program.Id());
    // Textures of materials take units from 0 upwards. The fixed units for the scene's color,
    // depth and shadows must lie beyond those that a shader can reach here.
    int unit = 0;
    for (const auto& uniform : program.Uniforms()) {
        if (uniform.name == "sceneColor") glUniform1i(uniform.location, kSceneColorUnit);
        if (uniform.name == "shadowMap") glUniform1i(uniform.location, kShadowMapUnit);
        if (uniform.name == "sceneDepth") glUniform1i(uniform.location, kSceneDepthUnit);
        // Materials only set uniforms whose names begin with _ or end with ].
        if (uniform.name[0] != '_' && uniform.name.back() != ']') continue;
        // Looks only in the shader's own text: a default written in common.glsl has no effect.
        const std::string written = WrittenValue(source.text, uniform.name);
        // The type that `otherwise` gets below also decides which type of value the slot accepts;
        // see ValueIn.
        Slot slot{ShaderPropertyId(uniform.name), uniform.location, uniform.type, 0, 0.0f};
        if (uniform.type == GL_SAMPLER_2D || uniform.type == GL_SAMPLER_CUBE) {
            slot.unit = unit++;
            slot.otherwise = library.BuiltInImage(written.empty() ? "white" : written);
            glUniform1i(uniform.location, slot.unit);
        } else if (uniform.type == GL_FLOAT) {
            // Throws if the text is not a number. Find then treats the shader like one that does
            // not compile.
            slot.otherwise = written.empty() ? 0.0f : std::stof(written);
        } else if (uniform.type == GL_FLOAT_MAT4) {
            slot.otherwise = Matrix(1);
        } else {
            Vector4 vector(0);
            std::istringstream numbers(written);
            // Missing numbers stay 0: "1 0.5" gives (1, 0.5, 0, 0), and no text gives all zeros.
            numbers >> vector.x >> vector.y >> vector.z >> vector.w;
            slot.otherwise = vector;
        }
        mSlots.push_back(std::move(slot));
    }
}

// The first set that has the property decides, and null sets are skipped. If its value has another
// type than the default, the default is returned without asking the remaining sets, so Apply never
// sends a type that the slot was not made for. The reference leads into a set or the slot and is
// valid only as long as they are.
const ShaderValue& Shader::Slot::ValueIn(Sets values) const {
    for (const ShaderValues* set : values)
        if (const ShaderValue* value = set ? set->Find(property) : nullptr)
            return value->index() == otherwise.index() ? *value : otherwise;
    return otherwise;
}

// Compares what the shader would receive, not the sets themselves: a property without a slot makes
// no difference, and a missing value equals one that is set to the default. Images are equal only
// if they are the same object.
bool Shader::ReadsTheSameFrom(Sets one, Sets other) const {
    return std::ranges::all_of(mSlots, [&](const Slot& slot) { return slot.ValueIn(one) == slot.ValueIn(other); });
}

// The program must already be in use, as ScreenPasses::Run ensures. Every slot is written,
// including those without a value, because uniforms keep what the previous draw gave them.
void Shader::Apply(Sets values, TextureCache& textures) const {
    for (const Slot& slot : mSlots) {
        const ShaderValue* value = &slot.ValueIn(values);
        if (const auto* number = std::get_if<float>(value)) {
            glUniform1f(slot.location, *number);
        } else if (const auto* vector = std::get_if<Vector4>(value)) {
            glUniform4fv(slot.location, 1, &vector->x);
        } else if (const auto* matrix = std::get_if<Matrix>(value)) {
            glUniformMatrix4fv(slot.location, 1, false, &(*matrix)[0].x);
        } else {
            const auto& given = std::get<std::shared_ptr<Image>>(*value);
            // A set may hold a null image, which ValueIn accepts as it has the right type. The
            // default image replaces it here.
            const auto& image = given ? given : std::get<std::shared_ptr<Image>>(slot.otherwise);
            // Comes before the texture is looked up, so that the bind below goes to this slot's
            // unit. The last unit used stays selected afterwards.
            glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(slot.unit));
            if (slot.type == GL_SAMPLER_CUBE) glBindTexture(GL_TEXTURE_CUBE_MAP, textures.CubeMap(image));
            else glBindTexture(GL_TEXTURE_2D, textures.Texture(image, TextureCache::Use::Material));
        }
    }
}

const std::shared_ptr<Image>& ShaderLibrary::BuiltInImage(const std::string& name) {
    // Creates an empty entry first. If making the image fails, the entry stays empty and the next
    // call tries again.
    auto& image = mImages[name];
    if (!image) image = MakeBuiltInImage(name);
    return image;
}

const Shader& ShaderLibrary::Find(const std::string& name, const std::set<std::string>& keywords) {
    // This reference is written to after nested calls of Find have added entries, so mShaders
    // needs containers that do not move their entries.
    auto& shader = mShaders[name][keywords];
    if (shader) return *shader;
    const auto source = kSources.find(name);
    if (source == kSources.end()) {
        LogError("unknown shader {}", name);
    } else if (const auto counting = KeywordsThatCount(keywords, source->second); counting != keywords) {
        // Compiles the reduced set and stores the same shader under both sets. If the text
        // mentions A but not B, {A, B} shares the shader of {A}. The nested call finds nothing
        // more to remove, so it goes no deeper on this branch.
        Find(name, counting);
        shader = mShaders[name].at(counting);
    } else {
        RunAndLogErrors([&] { shader = std::make_shared<Shader>(name, source->second, keywords, *this); });
    }
    // Keeps "Lit" under the requested name and keywords, so a broken or unknown shader is reported
    // once and not compiled again for each draw.
    if (!shader) {
        // Without this exception, a failure of "Lit" itself would make Find call itself forever.
        // "Lit" with keywords can still fall back to the plain one.
        if (name == "Lit" && keywords.empty()) throw std::runtime_error("the basic shader does not work here");
        Find("Lit", {});
        shader = mShaders["Lit"].at({});
    }
    return *shader;
}
