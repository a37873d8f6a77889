// Renders a camera into a texture for the UI.
#pragma once

#include "engine/render/camera.h"

ENUM(ResolutionMulltiplier, Full, Half, Third, Quarter)

class RenderToTextureBase : public Component {
public:
    ResolutionMulltiplier ResolutionScale = ResolutionMulltiplier::Full;
    Vector2 Resolution{0, 0};  // fixed size, if both values are set
    FIELDS(ResolutionScale, Resolution)

    // Saves the current settings, to restore them after rendering.
    class RenderingSettingData {
    public:
        RenderingSettingData();
        void Set(Camera& camera) const;
        void Restore(Camera& camera) const;

    private:
        bool _fog;
        int _maxLod;
        float _lodBias;
    };

    Camera* TargetCamera() const { return mTargetCamera; }
    void SetTargetCamera(Camera* camera);
    void InitCamera();
    void UpdateRenderCamera() {}
    bool CheckRenderTexture() const;  // whether the texture exists and has the right size
    void UpdateRenderTexture();
    const std::shared_ptr<Image>& RenderTexture() const { return mRenderTexture; }
    Vector2 GetResolution(const Camera* camera, float scale) const;
    float GetScaleValue() const;
    void Clear();

    void OnDisable() override { Clear(); }
    void OnDestroy() override { Clear(); }

private:
    Vector2 WantedSize() const;

    Ref<Camera> mTargetCamera;
    std::shared_ptr<Image> mRenderTexture;
};
