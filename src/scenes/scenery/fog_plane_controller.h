// A layer of fog that covers the camera's view. Its height and colour depend on the camera's height.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/particle_system.h"

class FogPlaneController : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraFollowers;

    Ref<Camera> MainCamera;  // if null, the main camera
    std::shared_ptr<Material> FogPlaneMatrial;
    Vector2 FogHeightMinMax{5, 100}, CameraHeightStartEnd{20, 200};
    Gradient FogColorGradiantToCameraHeight;
    float FogTideHeight = 0;  // the fog also extends beyond the view by this distance
    float FogTideSpeed = 0;
    Ref<ParticleSystem> CloudParticleSystem;  // optional
    Vector2 CouldStartEndSizeScale{20, 50}, CouldStartEndHeight{30, 100};
    int FogPlaneSplitCount = 1;  // cells along each side
    uint32_t RendererMask = 0;   // mask of layers; the fog is drawn on the lowest one
    FIELDS(MainCamera, FogPlaneMatrial, FogHeightMinMax, CameraHeightStartEnd, FogColorGradiantToCameraHeight,
           FogTideHeight, FogTideSpeed, CloudParticleSystem, CouldStartEndSizeScale, CouldStartEndHeight,
           FogPlaneSplitCount, RendererMask)

    void InitializeMeshInfoArray();
    void UpdateFogPlaneMesh();  // does nothing if the camera hasn't changed
    void UpdateMesh(const std::array<Vector3, 4>& bound, float height);
    void UpdateFogTide();
    void UpdateCloudParticleSystem();
    // The result is behind the point if the ray leads away from the plane, and far away if it is parallel.
    static Vector3 GetIntersectWithLineAndPlane(const Vector3& point, const Vector3& direct, const Vector3& planeNormal,
                                                const Vector3& planePoint);
    static int GetFirstLayerIndex(uint32_t layerMask);

    void Awake() override;
    void LateUpdate() override;

private:
    Vector3 mCamPosition{0};
    Quaternion mCamRotation = kNoRotation;
    Matrix mCamProjection{0};
    std::shared_ptr<Mesh> mFogPlaneMesh;
    int mSplitCount = 1;
    Range mStartSize;
};
