/*
 * Fits up to four shadow cascades to the camera's view and prepares the depth texture they are
 * drawn into. Fit must come first, because it picks the resolution, the number of cascades and the
 * matrix of each. Begin then makes the texture if there is none, and BeginCascade selects the
 * square of it that one cascade draws to. All cascades share the texture, so a new resolution
 * frees it and the next Begin makes another.
 */
#include "engine/render/shadow_map.h"

#include <GLES3/gl32.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/draw/graphics_card.h"
#include "engine/draw/texture_cache.h"
#include "engine/render/camera.h"
#include "engine/render/render_settings.h"

ShadowMap::~ShadowMap() { Free(); }

void ShadowMap::Free() {
    glDeleteFramebuffers(1, &mFramebuffer);
    glDeleteTextures(1, &mTexture);
    mFramebuffer = mTexture = 0;
}

void ShadowMap::Fit(const Camera& camera, const Vector3& toSun, const RenderQuality& quality) {
    const int resolution = std::clamp(quality.shadowResolution, 16, GraphicsCard::Instance().largestTexture);
    if (std::exchange(mResolution, resolution) != resolution) Free();
    mCount = std::clamp(quality.shadowCascades, 1, kMostCascades);
    // Element i is the share of the shadow distance at which cascade i ends and the next one
    // starts. With two cascades, a split of 0.25 and a distance of 100, they cover 0 to 25 and 25
    // to 100.
    const Vector4 ends = mCount == 2   ? Vector4(quality.cascade2Split, 1, 1, 1)
                         : mCount == 3 ? Vector4(quality.cascade3Split, 1, 1)
                         : mCount == 4 ? Vector4(quality.cascade4Split, 1)
                                       : Vector4(1);
    for (int i = 0; i < mCount; ++i)
        mCascades[i] = FitCascade(camera, toSun, i > 0 ? ends[i - 1] * quality.shadowDistance : 0,
                                  ends[i] * quality.shadowDistance);
}

ShadowMap::Cascade ShadowMap::FitCascade(const Camera& camera, const Vector3& toSun, float from, float to) const {
    // Uses the bounding sphere of the view between the distances `from` and `to`, because its size does not change when
    // the camera turns.
    const Matrix toWorld = glm::inverse(camera.ProjectionMatrix() * camera.ViewMatrix());
    Vector3 corners[8], center(0);
    for (int i = 0; i < 4; ++i) {
        const Vector2 corner((i & 1) * 2 - 1, (i & 2) - 1);
        const Vector4 low = toWorld * Vector4(corner, -1, 1), high = toWorld * Vector4(corner, 1, 1);
        const Vector3 nearCorner = Vector3(low) / low.w, way = Vector3(high) / high.w - nearCorner;
        // Distances run along each edge of the view, from its near corner, and stop at the far
        // plane.
        corners[i] = nearCorner + Normalized(way) * std::min(from, glm::length(way));
        corners[i + 4] = nearCorner + Normalized(way) * std::min(to, glm::length(way));
        center += (corners[i] + corners[i + 4]) / 8.0f;
    }
    float radius = 0.5f;
    for (const Vector3& corner : corners) radius = std::max(radius, glm::distance(corner, center));
    // Rounded up to half units, so that tiny errors in the corners rarely change the texel size:
    // 7.3 becomes 7.5.
    radius = std::ceil(radius * 2) / 2;
    const float texelSize = 2 * radius / static_cast<float>(CascadeSide());

    const Matrix turned = glm::mat4_cast(glm::inverse(LookRotation(-toSun)));
    Vector3 seen(turned * Vector4(center, 1));
    // Done after turning, since x and y then run along the texture's sides.
    for (int i = 0; i < 2; ++i) seen[i] = std::floor(seen[i] / texelSize) * texelSize;
    const float behind = radius + 200;  // objects outside the view can cast shadows into it
    const Matrix projection = glm::orthoLH_NO(-radius, radius, -radius, radius, -behind, behind);
    return {projection * glm::translate(Matrix(1), -seen) * turned, texelSize};
}

void ShadowMap::Begin() {
    if (!mTexture) {
        mTexture = MakeTargetTexture(GL_DEPTH_COMPONENT24, mResolution, mResolution, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        glGenFramebuffers(1, &mFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mTexture, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    // glClear leaves the depth unchanged while depth writes are off.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::BeginCascade(int cascade) {
    const int side = CascadeSide();
    // Two cascades per row: cascade 3 starts at (side, side).
    glViewport(cascade % 2 * side, cascade / 2 * side, side, side);
}
