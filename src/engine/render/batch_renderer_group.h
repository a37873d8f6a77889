// Batches of one mesh and material at fixed places. Before a camera draws, the owner is asked which of them are seen.
#pragma once

#include "base/parallel_job.h"
#include "engine/render/instances.h"
#include "engine/render/loose_meshes.h"

struct BatchVisibility {
    int offset = 0;  // of its stretch in the visible indices
    int instancesCount = 0, visibleCount = 0;
};

struct BatchCullingContext {
    std::span<BatchVisibility> batchVisibility;
    std::span<int> visibleIndices;  // each counts within its batch
};

class BatchRendererGroup : public Tracked {
public:
    using Culling = Callback<ParallelJob*(BatchRendererGroup&, const BatchCullingContext&)>;  // gives the job it began

    explicit BatchRendererGroup(Culling culling);

    // Of the look, the place and the camera do not count. Returns the batch's number.
    int AddBatch(LooseMesh look, bool receivesShadows, const Bounds& bounds, std::span<const Matrix> matrices);

    bool isDrawn = true;

private:
    struct Batch {
        LooseMesh look;
        std::shared_ptr<Instances> instances;
        std::vector<glm::mat3x4> rows;
        std::vector<int> shown;  // what its buffer holds
    };

    void OnBeginDraw(Camera& camera, SceneRenderer&);
    void Show(Batch& batch, std::span<const int> visible);

    Culling mCulling;
    std::vector<Batch> mBatches;
    std::vector<BatchVisibility> mVisibility;
    std::vector<int> mVisibleIndices;
    std::vector<glm::mat3x4> mVisibleRows;
};
