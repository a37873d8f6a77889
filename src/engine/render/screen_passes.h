// Shaders that run over a whole picture: copies, blurs, and the effects of a volume.
#pragma once

#include "engine/draw/graphics_device.h"
#include "engine/render/shader_library.h"

class EffectVolume;
class SceneTargets;

class ScreenPasses {
public:
    ScreenPasses(GraphicsDevice& device, ShaderLibrary& shaders);  // which live longer
    ~ScreenPasses();

    // Fills a render target with a picture, which the shader gets as _MainTex. "Hidden/Gaussian Blur Filter" blurs from
    // left to right in pass 1 and from top to bottom in pass 2.
    void Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to);
    void Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to, const Material& material,
              int pass = 0);

    // --- For the scene renderer
    // Into what is bound. The part is a share of the picture: left, bottom, width, height.
    void Paste(const std::shared_ptr<Image>& picture, const Vector4& part);
    void ApplyEffects(const EffectVolume& volume, SceneTargets& scene, unsigned framebuffer, const glm::ivec4& pixels);
    void DrawTriangle();  // one that covers the viewport

private:
    void Bind(const std::shared_ptr<Image>& target);
    void Run(const Shader& shader, const ShaderValues* material = nullptr);
    void MakeGlow(SceneTargets& scene);

    GraphicsDevice& mDevice;
    ShaderLibrary& mShaders;
    Material mCopy, mBlur, mBright, mEffects;
    ShaderValues mValues;  // of the next run
    unsigned mEmptyArray = 0;
};
