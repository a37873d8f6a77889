// What a camera draws the scene into before it reaches the screen: several samples a pixel, and a copy of the depth for
// shaders that look at what lies behind them.
#pragma once

#include <array>
#include <compare>
#include <memory>

#include "engine/draw/image.h"

class SceneTargets {
public:
    struct Format {
        int width, height;
        int samples;   // no more than the card has
        bool isFloat;  // holds light that is brighter than white
        auto operator<=>(const Format&) const = default;
    };

    explicit SceneTargets(const Format& format);
    ~SceneTargets();
    SceneTargets(const SceneTargets&) = delete;

    void Bind();
    void CopyDepth();  // of what is drawn so far; binds it again
    unsigned DepthTexture() const { return mDepthTexture; }
    unsigned ColorTexture();                                      // of what is drawn so far
    void CopyTo(unsigned framebuffer, const glm::ivec4& pixels);  // left, bottom, width, height

    const Format format;
    std::array<std::shared_ptr<Image>, 4> glow;  // smaller pictures for the bloom, once it is wanted
    int64_t usedInFrame = 0;

private:
    void Resolve(unsigned what);

    unsigned mFramebuffer = 0, mColor = 0, mDepth = 0;
    unsigned mResolved = 0, mColorTexture = 0, mDepthTexture = 0;
};
