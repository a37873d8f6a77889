// Lets a camera draw into a picture that the UI shows, as large as the main camera's or of a size of its own.
#pragma once

#include "engine/render/camera.h"

ENUM(ResolutionMulltiplier, Full, Half, Third, Quarter)

class RenderToTextureBase : public Component {
public:
    ResolutionMulltiplier ResolutionScale = ResolutionMulltiplier::Full;
    Vector2 Resolution{0, 0};  // of its own, when both are given
    FIELDS(ResolutionScale, Resolution)

    // The settings as they are when this is made, to come back to after a cheap, mirrored picture.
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
    bool CheckRenderTexture() const;  // there is one, and of the right size
    void UpdateRenderTexture();       // a new one if not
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
