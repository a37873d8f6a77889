/*
 * Runs shaders over a whole image by drawing one triangle without vertex data. Each pass gathers
 * its inputs in the shared mValues, binds a target and calls Run, which applies the values and
 * then clears them, so nothing carries over to the next pass. ApplyEffects builds on this: it
 * resolves the scene's color, lets MakeGlow blur its bright parts through several copies, and
 * combines the results in the given framebuffer.
 */
#include "engine/render/screen_passes.h"

#include <GLES3/gl32.h>

#include "engine/draw/texture_cache.h"
#include "engine/render/effect_volume.h"
#include "engine/render/scene_targets.h"

ScreenPasses::ScreenPasses(GraphicsDevice& device, ShaderLibrary& shaders) : mDevice(device), mShaders(shaders) {
    mCopy.shader = "Hidden/Copy";
    mBlur.shader = "Hidden/Gaussian Blur Filter";
    mBright.shader = "Hidden/Bright";
    mEffects.shader = "Hidden/Effects";
    glGenVertexArrays(1, &mEmptyArray);
}

ScreenPasses::~ScreenPasses() { glDeleteVertexArrays(1, &mEmptyArray); }

void ScreenPasses::Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to) { Copy(from, to, mCopy); }

void ScreenPasses::Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to, const Material& material,
                        int pass) {
    Bind(to);
    mValues.Set("_MainTex", from);
    // Render targets begin with the bottom row, other images with the top row.
    if (!from->IsRenderTarget()) mValues.Set("_MainTex_ST", Vector4(1, -1, 0, 1));
    mValues.Set("_Pass", static_cast<float>(pass));
    Run(mShaders.Find(material.shader, material.keywords), &material);
}

// Draws into the framebuffer and viewport that the caller has bound. The scale goes first and the
// offset second: a `part` of (0.5, 0, 0.5, 1) becomes (0.5, 1, 0.5, 0), the right half of the
// picture.
void ScreenPasses::Paste(const std::shared_ptr<Image>& picture, const Vector4& part) {
    mValues.Set("_MainTex", picture);
    mValues.Set("_MainTex_ST", Vector4(part.z, part.w, part.x, part.y));
    Run(mShaders.Find(mCopy.shader, {}));
}

void ScreenPasses::ApplyEffects(const EffectVolume& volume, SceneTargets& scene, unsigned framebuffer,
                                const glm::ivec4& pixels) {
    const unsigned color = scene.ColorTexture();
    glActiveTexture(GL_TEXTURE0 + Shader::kSceneColorUnit);
    glBindTexture(GL_TEXTURE_2D, color);
    // Selects another unit, so that textures created below don't replace the one bound to kSceneColorUnit.
    glActiveTexture(GL_TEXTURE0);
    if (volume.bloom.active) {
        // Must be set before MakeGlow, whose first Run uses it up. The values for the final pass
        // must be set after MakeGlow, because each Run in it clears mValues.
        mValues.Set("_Threshold", volume.bloom.threshold);
        MakeGlow(scene);
        mValues.Set("_NearGlow", scene.glow[0]);
        mValues.Set("_WideGlow", scene.glow[2]);
        mValues.Set("_Bloom", volume.bloom.intensity);
    }
    if (volume.vignette.active) mValues.Set("_Vignette", volume.vignette.intensity);
    // Comes this late because both ColorTexture and MakeGlow bind framebuffers of their own.
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(pixels.x, pixels.y, pixels.z, pixels.w);
    Run(mShaders.Find(mEffects.shader, {}));
}

// Leaves a narrow glow in image 0 and a wide one in image 2; images 1 and 3 only hold the
// half-finished blur, as a shader must not read the image it draws into. For 1280x720 the sizes
// are 320x180 and 106x60. The lower limit of 1 keeps tiny targets from getting empty images.
void ScreenPasses::MakeGlow(SceneTargets& scene) {
    auto& glow = scene.glow;
    for (size_t i = 0; i < glow.size(); ++i) {
        const int share = i < 2 ? 4 : 12;
        if (!glow[i])
            glow[i] =
                Image::RenderTarget(std::max(scene.format.width / share, 1), std::max(scene.format.height / share, 1));
    }
    Bind(glow[0]);
    // Gets no _MainTex: ApplyEffects has bound the scene's color to its own unit beforehand.
    Run(mShaders.Find(mBright.shader, {}));
    Copy(glow[0], glow[1], mBlur, 1);
    Copy(glow[1], glow[0], mBlur, 2);
    Copy(glow[0], glow[2]);
    Copy(glow[2], glow[3], mBlur, 1);
    Copy(glow[3], glow[2], mBlur, 2);
}

void ScreenPasses::Bind(const std::shared_ptr<Image>& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, mDevice.Textures().Framebuffer(target));
    glViewport(0, 0, target->Width(), target->Height());
}

// Switches off blending, culling and the depth test without restoring them, so later drawing has
// to set what it needs.
void ScreenPasses::Run(const Shader& shader, const ShaderValues* material) {
    for (const unsigned test : {GL_BLEND, GL_CULL_FACE, GL_DEPTH_TEST}) glDisable(test);
    shader.program.Use();
    // mValues comes first and so wins over the material: the _MainTex given to Copy replaces one
    // stored in the material.
    shader.Apply({&mValues, material}, mDevice.Textures());
    DrawTriangle();
    mValues.Clear();
}

// The bound array has no attributes, so the vertex shader has to place the three vertices by
// itself.
void ScreenPasses::DrawTriangle() {
    glBindVertexArray(mEmptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
    mDevice.Count(1);
}
