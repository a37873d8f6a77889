// Draws thousands of rocks and bushes at positions from an asset. Skips those that are out of view, too near or too
// far, or in an area that was cleared.
#pragma once

#include "engine/render/batch_renderer_group.h"
#include "engine/render/bounding_frustum.h"
#include "engine/scene/mono_singleton.h"
#include "scenes/scenery/world_boxes.h"

struct BatchProtoType {
    std::shared_ptr<::Mesh> Mesh;
    std::shared_ptr<::Material> Material;
    float MinDistance = 0, MaxDistance = 0;
    ShadowCastingMode CastShadows = ShadowCastingMode::Off;
    FIELDS(Mesh, Material, MinDistance, MaxDistance, CastShadows)
};

struct BatchData {
    Vector3 Pos{0};
    Quaternion Rot = kNoRotation;
    Vector3 Scale{1};
    int ProtoTypeIndex = 0;  // ignored; BatchProtoTypeInstance has the index
    FIELDS(Pos, Rot, Scale, ProtoTypeIndex)
};

struct BatchProtoTypeInstance {
    int ProtoTypeIndex = 0;
    std::vector<BatchData> BatchDataArray;
    AuthoredBox Bounds;
    FIELDS(ProtoTypeIndex, BatchDataArray, Bounds)
};

struct BatchGroupData : DataAsset {
    std::vector<BatchProtoTypeInstance> BatchGroup;
    std::vector<BatchProtoType> ProtoTypes;
    FIELDS(BatchGroup, ProtoTypes)
};

class BatchRender : public MonoSingleton<BatchRender> {
public:
    static constexpr int kMostInBatch = 1023, kMostRemoveBoxes = 1023;  // larger numbers are rejected

    std::shared_ptr<BatchGroupData> RenderGroupData;
    Ref<Camera> TargetCamera;  // if null, the main camera
    FIELDS(RenderGroupData, TargetCamera)

    ParallelJob* OnPerformCulling(BatchRendererGroup& rendererGroup, const BatchCullingContext& cullingContext);
    void AddRemoveInstanceBounds(const Bounds& bounds);  // removes the instances within the bounds permanently
    static Bounds TransformBounds(const Matrix& rts, const Bounds& localBounds) {
        return Transformed(localBounds, rts);
    }

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

protected:
    void InitOnAwake() override;
    void ReleaseOnDestroy() override;

private:
    struct CullData {
        ::Bounds Bounds;
        Vector3 Pos{0};
        float MinDistance = 0, MaxDistance = 0;
    };
    struct CameraData {
        Vector3 CameraPos{0};
    };
    struct MyCullJob {
        ::BoundingFrustum BoundingFrustum;
        BatchRender::CameraData CameraData;
        std::span<const CullData> CullDatas;
        std::span<BatchVisibility> Batches;
        std::span<int> IndexList;
        std::span<const Bounds> RemoveInstanceBounds;

        void Execute(int index) const;
        bool IsDrawn(const CullData& slot) const;
    };

    void ApplyRenderGroupData();

    std::unique_ptr<BatchRendererGroup> mBatchRendererGroup;
    std::vector<CullData> mCullData;  // kMostInBatch entries for each batch
    std::vector<Bounds> mRemoveInstanceBounds;
    int mRemoveInstanceBoundsIndex = 0;
    BoundingFrustum mBoundingFrustum;
    CameraData mCameraData;
    Ref<SceneObject> mCameraTrans;
    MyCullJob mCullJob;
    ParallelJob mCullingDependency{[this](int index) { mCullJob.Execute(index); }};
};

// Removes the instances within the colliders on and below the object.
class BatchGPUInstanceRemover : public Component {
public:
    bool AutoStart = false;
    FIELDS(AutoStart)

    void Apply();
    void Start() override;

private:
    std::vector<Ref<Component>> mColliders;
};
