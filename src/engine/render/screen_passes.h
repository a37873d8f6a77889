// Shaders that process a whole image: copies, blurs, and post-processing.
#pragma once

#include "engine/draw/graphics_device.h"
#include "engine/render/shader_library.h"

class EffectVolume;
class SceneTargets;

class ScreenPasses {
public:
    ScreenPasses(GraphicsDevice& device, ShaderLibrary& shaders);
    ~ScreenPasses();

    void Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to);
    // Sets the shader's _MainTex to `from`. "Hidden/Gaussian Blur Filter" blurs horizontally in pass 1 and vertically
    // in pass 2.
    void Copy(const std::shared_ptr<Image>& from, const std::shared_ptr<Image>& to, const Material& material,
              int pass = 0);

    // --- For the scene renderer
    // `part` is the area of the picture to draw: left, bottom, width and height, from 0 to 1.
    void Paste(const std::shared_ptr<Image>& picture, const Vector4& part);
    void ApplyEffects(const EffectVolume& volume, SceneTargets& scene, unsigned framebuffer, const glm::ivec4& pixels);
    void DrawTriangle();  // covers the whole viewport

private:
    void Bind(const std::shared_ptr<Image>& target);
    void Run(const Shader& shader, const ShaderValues* material = nullptr);
    void MakeGlow(SceneTargets& scene);

    GraphicsDevice& mDevice;
    ShaderLibrary& mShaders;
    Material mCopy, mBlur, mBright, mEffects;
    ShaderValues mValues;
    unsigned mEmptyArray = 0;
};
