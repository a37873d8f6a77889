/*
 * Builds batches of instanced meshes once from an asset, then decides for the culling callback
 * which instances are drawn. An instance has a slot in one flat array with its world box, position
 * and distance range. Update() records the camera, and OnPerformCulling() passes that record and
 * the slots to a parallel job, which lists the visible instances batch by batch. Code that changes
 * the job or the arrays it reads must complete the job first, as is done when a remover component
 * adds its boxes.
 */
#include "scenes/scenery/batch_render.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void BatchRender::InitOnAwake() {
    if (!TargetCamera) TargetCamera = Camera::Main();
    mCameraTrans = &Need<Camera>(TargetCamera, "camera of the batches").Owner();
    mCameraData = {};
    mBoundingFrustum.Init();
    mBatchRendererGroup = std::make_unique<BatchRendererGroup>(Guard(this, &BatchRender::OnPerformCulling));
    mBatchRendererGroup->isDrawn = false;  // not drawn until this component is enabled
    // ApplyRenderGroupData() writes into these slots, so they must exist first. A batch gets the
    // full 1023 however few it uses: 3 batches take 3069.
    mCullData.resize(Need(RenderGroupData.get(), "data of the batches").BatchGroup.size() * kMostInBatch);
    // Boxes of zero size mark the unused end of the list, where IsDrawn() stops.
    mRemoveInstanceBounds.assign(kMostRemoveBoxes, {Vector3(0), Vector3(0)});
    ApplyRenderGroupData();
}

void BatchRender::ApplyRenderGroupData() {
    std::vector<Matrix> matrices;
    for (size_t g = 0; g < RenderGroupData->BatchGroup.size(); ++g) {
        const BatchProtoTypeInstance& entry = RenderGroupData->BatchGroup[g];
        const BatchProtoType& proto = RenderGroupData->ProtoTypes.at(static_cast<size_t>(entry.ProtoTypeIndex));
        const Bounds& localBounds = Need(proto.Mesh.get(), "mesh of a batch").bounds;
        // Instances beyond the limit are logged and dropped, because their slots would run into
        // those of the next batch.
        if (entry.BatchDataArray.size() > kMostInBatch)
            LogError("{}: batch {} has more than {} instances", RenderGroupData->name, g, kMostInBatch);
        matrices.clear();
        for (size_t k = 0; k < std::min<size_t>(entry.BatchDataArray.size(), kMostInBatch); ++k) {
            const BatchData& data = entry.BatchDataArray[k];
            matrices.push_back(Placement(data.Pos, data.Rot, data.Scale));
            // Batch 2, instance 5 lands in slot 2 * 1023 + 5 = 2051. The job repeats this sum with
            // its batch index, so AddBatch() must run once for each g, in order, even for an empty
            // entry.
            mCullData[g * kMostInBatch + k] = {TransformBounds(matrices.back(), localBounds), data.Pos,
                                               proto.MinDistance, proto.MaxDistance};
        }
        mBatchRendererGroup->AddBatch({.mesh = proto.Mesh,
                                       .material = proto.Material,
                                       .layer = Owner().layer,
                                       .castsShadows = proto.CastShadows != ShadowCastingMode::Off},
                                      false, entry.Bounds.ToBounds(), matrices);
    }
}

// A scene that is hidden under another one also hides its batches.
void BatchRender::OnEnable() {
    if (mBatchRendererGroup) mBatchRendererGroup->isDrawn = true;
}

void BatchRender::OnDisable() {
    if (mBatchRendererGroup) mBatchRendererGroup->isDrawn = false;
}

void BatchRender::Update() {
    if (mCameraTrans) mCameraData.CameraPos = mCameraTrans->Position();
    if (TargetCamera) mBoundingFrustum.Update(*TargetCamera);
}

ParallelJob* BatchRender::OnPerformCulling(BatchRendererGroup&, const BatchCullingContext& cullingContext) {
    // Workers may still be reading mCullJob, so the last run has to end before it is overwritten.
    // The job holds the frustum and camera position by value but refers to the arrays through
    // spans.
    mCullingDependency.Complete();
    mCullJob = {
        mBoundingFrustum,     mCameraData, mCullData, cullingContext.batchVisibility, cullingContext.visibleIndices,
        mRemoveInstanceBounds};
    mCullingDependency.Schedule(static_cast<int>(cullingContext.batchVisibility.size()), 32);
    return &mCullingDependency;
}

// Packs the numbers of the visible instances at the start of the batch's range. If instance 1 of 4
// is culled and the offset is 100, entries 100 to 102 hold 0, 2 and 3, and visibleCount is 3.
void BatchRender::MyCullJob::Execute(int index) const {
    BatchVisibility& batch = Batches[index];
    int visible = 0;
    for (int j = 0; j < batch.instancesCount; ++j)
        if (IsDrawn(CullDatas[index * kMostInBatch + j])) IndexList[batch.offset + visible++] = j;
    batch.visibleCount = visible;
}

bool BatchRender::MyCullJob::IsDrawn(const CullData& slot) const {
    const float distance = glm::distance(CameraData.CameraPos, slot.Pos);
    // The near limit is inclusive and the far one exclusive, so with ranges 0 to 50 and 50 to 200
    // an instance at exactly 50 passes just the second.
    if (distance >= slot.MaxDistance || distance < slot.MinDistance) return false;
    if (BoundingFrustum.GetBoxIntersection(slot.Bounds, 0) == ::BoundingFrustum::Outside) return false;
    for (const Bounds& box : RemoveInstanceBounds) {
        // A diagonal shorter than about 0.00001 counts as zero size and ends the search.
        if (glm::dot(box.Size(), box.Size()) < 9.9999994e-11f) break;
        if (Intersects(box, slot.Bounds)) return false;
    }
    return true;
}

void BatchRender::AddRemoveInstanceBounds(const Bounds& bounds) {
    if (mRemoveInstanceBoundsIndex == std::ssize(mRemoveInstanceBounds))
        return LogError("the batches have no room for more than {} remove boxes", mRemoveInstanceBounds.size());
    // The job reads this list on other threads, so it must finish before a box is written. The new
    // box takes effect at the next culling.
    mCullingDependency.Complete();
    mRemoveInstanceBounds[mRemoveInstanceBoundsIndex++] = bounds;
}

void BatchRender::ReleaseOnDestroy() {
    if (!mBatchRendererGroup) return;
    // The job's spans point into the arrays freed below.
    mCullingDependency.Complete();
    mBatchRendererGroup.reset();
    mCullData = {};
    mRemoveInstanceBounds = {};
    mBoundingFrustum.Dispose();
}

void BatchGPUInstanceRemover::Start() {
    for (Component* component : Owner().GetComponentsInChildren<Component>(Inactive::Skip))
        if (WorldBoxIfCollider(*component)) mColliders.emplace_back(component);
    if (AutoStart) Apply();
}

// Adds the world boxes as they are now; a collider that moves later doesn't move its cleared area.
// Another call adds them again and uses up more of the limited room. Colliders destroyed since
// Start() are skipped.
void BatchGPUInstanceRemover::Apply() {
    for (Component* collider : mColliders)
        if (collider)
            Need(BatchRender::Instance(), "BatchRender").AddRemoveInstanceBounds(*WorldBoxIfCollider(*collider));
}

GATHERED(TextTypes& types) {
    types.AddRecord<BatchGroupData>("BatchGroupData");
    types.AddComponent<BatchRender>("BatchRender");
    types.AddComponent<BatchGPUInstanceRemover>("BatchGPUInstanceRemover");
}
