// Lets a camera draw into a picture that the UI shows, as large as the main camera's or of a size of its own.
#pragma once

#include "engine/render/camera.h"

ENUM(ResolutionMulltiplier, Full, Half, Third, Quarter)

class RenderToTextureBase : public Component {
public:
    ResolutionMulltiplier ResolutionScale = ResolutionMulltiplier::Full;
    Vector2 Resolution{0, 0};  // of its own, when both are given
    FIELDS(ResolutionScale, Resolution)

    void SetTargetCamera(Camera* camera);
    void UpdateRenderTexture();  // a new one when the size has changed
    const std::shared_ptr<Image>& RenderTexture() const { return mRenderTexture; }
    Vector2 GetResolution(const Camera* camera, float scale) const;

    void OnDisable() override { Clear(); }

protected:
    void Clear();

private:
    float GetScaleValue() const;

    Ref<Camera> mTargetCamera;
    std::shared_ptr<Image> mRenderTexture;
};
