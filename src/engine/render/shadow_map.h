// The scene's depth as the sun sees it, around what a camera looks at.
#pragma once

#include "engine/math.h"

class Camera;

class ShadowMap {
public:
    ~ShadowMap();

    // The sun's view of the nearest part of the camera's view. Moves in whole texels, so that edges do not crawl.
    void Fit(const Camera& camera, const Vector3& toSun, float distance, int resolution);
    void Begin();  // binds it, empty
    unsigned Texture() const { return mTexture; }
    const Matrix& ViewProjection() const { return mViewProjection; }
    Matrix ToTexture() const;                       // from the world to its coordinates and depth, 0 to 1
    float TexelSize() const { return mTexelSize; }  // in the world

private:
    int mResolution = 0;
    unsigned mFramebuffer = 0, mTexture = 0;
    Matrix mViewProjection{1};
    float mTexelSize = 0;
};
