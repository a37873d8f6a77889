/*
 * Gives a camera a texture to render into and keeps that texture at the wanted size. The size
 * comes from the fixed Resolution, the main camera or the screen, in that order, and is then
 * scaled down. A separate settings object captures the global render settings when constructed, so
 * it must be created before Set changes them, and Restore must follow the rendering.
 */
#include "scenes/render_to_texture.h"

#include <cmath>

#include "base/gathered.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"

RenderToTextureBase::RenderingSettingData::RenderingSettingData()
    : _fog(RenderSettings::Instance().fog),
      _maxLod(RenderSettings::Instance().quality.maximumLodLevel),
      _lodBias(RenderSettings::Instance().quality.lodBias) {}

void RenderToTextureBase::RenderingSettingData::Set(Camera& camera) const {
    RenderSettings& settings = RenderSettings::Instance();
    camera.invertsCulling = true;
    settings.fog = false;
    settings.quality.maximumLodLevel = 1;
    // Computed from the saved value, so calling Set repeatedly doesn't halve the bias again and
    // again.
    settings.quality.lodBias = _lodBias / 2;
}

void RenderToTextureBase::RenderingSettingData::Restore(Camera& camera) const {
    RenderSettings& settings = RenderSettings::Instance();
    // Culling is switched back to normal rather than to a saved state, unlike the other settings.
    camera.invertsCulling = false;
    settings.fog = _fog;
    settings.quality.maximumLodLevel = _maxLod;
    settings.quality.lodBias = _lodBias;
}

void RenderToTextureBase::SetTargetCamera(Camera* camera) {
    mTargetCamera = camera;
    if (camera) InitCamera();
}

void RenderToTextureBase::InitCamera() { UpdateRenderTexture(); }

Vector2 RenderToTextureBase::WantedSize() const {
    return GetResolution(Camera::Main(), RenderSettings::Instance().quality.renderScale);
}

bool RenderToTextureBase::CheckRenderTexture() const {
    // Comparing floats exactly works here because GetResolution cuts the size to whole pixels.
    return mRenderTexture && Vector2(mRenderTexture->Width(), mRenderTexture->Height()) == WantedSize();
}

void RenderToTextureBase::UpdateRenderTexture() {
    if (!mTargetCamera) return;
    if (!CheckRenderTexture()) {
        const Vector2 size = WantedSize();
        mRenderTexture = Image::RenderTarget(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    // Assigned even if the texture is kept, since the camera may have been set just now.
    mTargetCamera->target = mRenderTexture;
}

Vector2 RenderToTextureBase::GetResolution(const Camera* camera, float scale) const {
    Vector2 size(Screen::Instance().width, Screen::Instance().height);
    if (Resolution.x != 0 && Resolution.y != 0) size = Resolution;
    else if (camera) size = camera->TargetSize();
    // For example, 1920x1080 with a scale of 1 and Third gives 633.6x356.4, cut to 633x356.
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
    // The camera has to let go of the texture too, or it would go on rendering into it.
    if (mTargetCamera) mTargetCamera->target = nullptr;
    mRenderTexture = nullptr;
}

GATHERED(TextTypes& types) { types.AddComponent<RenderToTextureBase>("RenderToTextureBase"); }
