// Batches of instances of one mesh and material. A callback determines the visible ones for each camera.
#pragma once

#include "base/parallel_job.h"
#include "engine/render/instances.h"
#include "engine/render/loose_meshes.h"

struct BatchVisibility {
    int offset = 0;  // index of the batch's first entry in visibleIndices
    int instancesCount = 0, visibleCount = 0;
};

struct BatchCullingContext {
    std::span<BatchVisibility> batchVisibility;
    std::span<int> visibleIndices;  // indices of instances in their batches
};

class BatchRendererGroup : public Tracked {
public:
    // Determines the visible instances. Returns the job started for this, or null.
    using Culling = Callback<ParallelJob*(BatchRendererGroup&, const BatchCullingContext&)>;

    explicit BatchRendererGroup(Culling culling);

    // Adds one instance per matrix.
    int AddBatch(LooseMesh look, bool receivesShadows, const Bounds& bounds, std::span<const Matrix> matrices);

    bool isDrawn = true;

private:
    struct Batch {
        LooseMesh look;
        std::shared_ptr<Instances> instances;
        std::vector<glm::mat3x4> rows;
        std::vector<int> shown;
    };

    void OnBeginDraw(Camera& camera, SceneRenderer&);
    void Show(Batch& batch, std::span<const int> visible);

    Culling mCulling;
    std::vector<Batch> mBatches;
    std::vector<BatchVisibility> mVisibility;
    std::vector<int> mVisibleIndices;
    std::vector<glm::mat3x4> mVisibleRows;
};
