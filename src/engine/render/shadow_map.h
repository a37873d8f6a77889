// The depth of the scene seen from the sun. Each cascade covers a range of distances, so that near shadows are sharper.
#pragma once

#include <array>

#include "engine/math.h"

class Camera;
struct RenderQuality;

class ShadowMap {
public:
    static constexpr int kMostCascades = 4;

    ~ShadowMap();

    // Moves cascades in whole texels, so that shadow edges do not flicker.
    void Fit(const Camera& camera, const Vector3& toSun, const RenderQuality& quality);
    int Cascades() const { return mCount; }

    void Begin();  // binds and clears the map
    void BeginCascade(int cascade);
    unsigned Texture() const { return mTexture; }

    const Matrix& ViewProjection(int cascade) const { return mCascades[cascade].viewProjection; }
    // In world units.
    float TexelSize(int cascade) const { return mCascades[cascade].texelSize; }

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
