// The scene's depth as the sun sees it, around what a camera looks at. With several cascades, each has a quarter of the
// map for its stretch of the view, so that near shadows are sharper than far ones.
#pragma once

#include <array>

#include "engine/math.h"

class Camera;
struct RenderQuality;

class ShadowMap {
public:
    static constexpr int kMostCascades = 4;

    ~ShadowMap();

    // Cascades move in whole texels, so that edges do not crawl.
    void Fit(const Camera& camera, const Vector3& toSun, const RenderQuality& quality);
    int Cascades() const { return mCount; }

    void Begin();                    // binds it, empty
    void BeginCascade(int cascade);  // its part of the map
    unsigned Texture() const { return mTexture; }

    const Matrix& ViewProjection(int cascade) const { return mCascades[cascade].viewProjection; }
    float TexelSize(int cascade) const { return mCascades[cascade].texelSize; }  // in the world

private:
    struct Cascade {
        Matrix viewProjection{1};
        float texelSize = 0;
    };

    Cascade FitCascade(const Camera& camera, const Vector3& toSun, float from, float to) const;
    int CascadeSide() const { return mCount > 1 ? mResolution / 2 : mResolution; }
    void Free();

    int mResolution = 0, mCount = 1;
    unsigned mFramebuffer = 0, mTexture = 0;
    std::array<Cascade, kMostCascades> mCascades;
};
