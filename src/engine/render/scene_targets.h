// The multisampled buffers into which a camera draws, and a copy of the depth for shaders.
#pragma once

#include <array>
#include <compare>
#include <memory>

#include "engine/draw/image.h"

class SceneTargets {
public:
    struct Format {
        int width, height;
        int samples;
        bool isFloat;  // can store light brighter than white
        auto operator<=>(const Format&) const = default;
    };

    explicit SceneTargets(const Format& format);
    ~SceneTargets();
    SceneTargets(const SceneTargets&) = delete;

    void Bind();
    void CopyDepth();  // copies the depth buffer into DepthTexture(), and binds the targets again
    unsigned DepthTexture() const { return mDepthTexture; }
    unsigned ColorTexture();
    // `pixels`: left, bottom, width, height.
    void CopyTo(unsigned framebuffer, const glm::ivec4& pixels);

    const Format format;
    std::array<std::shared_ptr<Image>, 4> glow;  // blurred images for the bloom, created on first use
    int64_t usedInFrame = 0;

private:
    void Resolve(unsigned what);

    unsigned mFramebuffer = 0, mColor = 0, mDepth = 0;
    unsigned mResolved = 0, mColorTexture = 0, mDepthTexture = 0;
};
