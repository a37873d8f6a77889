#include "scenes/render_to_texture.h"

#include <cmath>

#include "engine/render/render_settings.h"
#include "engine/screen.h"

void RenderToTextureBase::SetTargetCamera(Camera* camera) {
    mTargetCamera = camera;
    UpdateRenderTexture();
}

void RenderToTextureBase::UpdateRenderTexture() {
    if (!mTargetCamera) return;
    const Vector2 size = GetResolution(Camera::Main(), RenderSettings::Instance().quality.renderScale);
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    if (!mRenderTexture || mRenderTexture->Width() != width || mRenderTexture->Height() != height)
        mRenderTexture = Image::RenderTarget(width, height);
    mTargetCamera->target = mRenderTexture;
}

Vector2 RenderToTextureBase::GetResolution(const Camera* camera, float scale) const {
    Vector2 size(Screen::Instance().width, Screen::Instance().height);
    if (Resolution.x != 0 && Resolution.y != 0) size = Resolution;
    else if (camera) size = camera->TargetSize();
    return glm::trunc(size * scale * GetScaleValue());
}

float RenderToTextureBase::GetScaleValue() const {
    switch (ResolutionScale) {
        case ResolutionMulltiplier::Full: return 1;
        case ResolutionMulltiplier::Third: return 0.33f;
        case ResolutionMulltiplier::Quarter: return 0.25f;
        default: return 0.5f;
    }
}

void RenderToTextureBase::Clear() {
    if (mTargetCamera) mTargetCamera->target = nullptr;
    mRenderTexture = nullptr;
}
