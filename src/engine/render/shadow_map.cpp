#include "engine/render/shadow_map.h"

#include <GLES3/gl32.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/camera.h"

ShadowMap::~ShadowMap() {
    glDeleteFramebuffers(1, &mFramebuffer);
    glDeleteTextures(1, &mTexture);
}

void ShadowMap::Fit(const Camera& camera, const Vector3& toSun, float distance, int resolution) {
    if (resolution != mResolution) {
        glDeleteFramebuffers(1, &mFramebuffer);
        glDeleteTextures(1, &mTexture);
        mFramebuffer = mTexture = 0;
        mResolution = resolution;
    }
    // A ball around the corners of the part that gets shadows: as large however the camera turns.
    const Matrix toWorld = glm::inverse(camera.ProjectionMatrix() * camera.ViewMatrix());
    Vector3 corners[8], center(0);
    for (int i = 0; i < 4; ++i) {
        const Vector2 corner((i & 1) * 2 - 1, (i & 2) - 1);
        const Vector4 low = toWorld * Vector4(corner, -1, 1), high = toWorld * Vector4(corner, 1, 1);
        const Vector3 nearCorner = Vector3(low) / low.w, way = Vector3(high) / high.w - nearCorner;
        corners[i] = nearCorner;
        corners[i + 4] = nearCorner + Normalized(way) * std::min(distance, glm::length(way));
        center += (corners[i] + corners[i + 4]) / 8.0f;
    }
    float radius = 0;
    for (const Vector3& corner : corners) radius = std::max(radius, glm::distance(corner, center));
    radius = std::ceil(radius * 2) / 2;
    mTexelSize = 2 * radius / static_cast<float>(resolution);

    const Quaternion rotation = LookRotation(-toSun);
    const Matrix turned = glm::mat4_cast(glm::inverse(rotation));
    Vector3 seen(turned * Vector4(center, 1));
    for (int i = 0; i < 2; ++i) seen[i] = std::floor(seen[i] / mTexelSize) * mTexelSize;
    const float behind = radius + 200;  // whatever stands between there and the sun casts shadows too
    mViewProjection =
        glm::orthoLH_NO(-radius, radius, -radius, radius, -behind, behind) * glm::translate(Matrix(1), -seen) * turned;
}

void ShadowMap::Begin() {
    if (!mTexture) {
        glGenTextures(1, &mTexture);
        glBindTexture(GL_TEXTURE_2D, mTexture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, mResolution, mResolution);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        for (const unsigned filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const unsigned wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
        glGenFramebuffers(1, &mFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mTexture, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, mFramebuffer);
    glViewport(0, 0, mResolution, mResolution);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

Matrix ShadowMap::ToTexture() const {
    return glm::translate(Matrix(1), Vector3(0.5f)) * glm::scale(Matrix(1), Vector3(0.5f)) * mViewProjection;
}
