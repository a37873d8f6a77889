/*
 * Before a camera draws, a callback decides which instances of each batch it sees, and only those
 * are uploaded and passed on for drawing. AddBatch gives every batch its own slice of one shared
 * index array. The callback fills these slices and sets visibleCount, then OnBeginDraw reads both
 * and sends each batch that has something visible through Show to LooseMeshes.
 */
#include "engine/render/batch_renderer_group.h"

#include <algorithm>

BatchRendererGroup::BatchRendererGroup(Culling culling) : mCulling(std::move(culling)) {
    CameraEvents::Instance().OnBeginDraw.Add(this, &BatchRendererGroup::OnBeginDraw);
}

int BatchRendererGroup::AddBatch(LooseMesh look, bool receivesShadows, const Bounds& bounds,
                                 std::span<const Matrix> matrices) {
    Batch& batch = mBatches.emplace_back();
    batch.look = std::move(look);
    batch.look.instances = batch.instances = std::make_shared<Instances>();
    batch.instances->places = std::make_shared<GraphicsBuffer>(matrices.size(), sizeof(glm::mat3x4));
    batch.instances->bounds = bounds;
    batch.instances->SetReceivesShadows(receivesShadows);
    for (const Matrix& matrix : matrices) batch.rows.emplace_back(glm::transpose(matrix));
    // The offset is the array's size before it grows: after batches of 3 and 5 instances, the next
    // slice starts at 8.
    mVisibility.push_back({static_cast<int>(mVisibleIndices.size()), static_cast<int>(matrices.size())});
    mVisibleIndices.resize(mVisibleIndices.size() + matrices.size());
    return static_cast<int>(mBatches.size()) - 1;
}

void BatchRendererGroup::OnBeginDraw(Camera& camera, SceneRenderer&) {
    if (!isDrawn) return;
    // A job may still be writing to the spans, so it must complete before they are read below.
    if (ParallelJob* job = mCulling(*this, {mVisibility, mVisibleIndices})) job->Complete();
    for (size_t i = 0; i < mBatches.size(); ++i) {
        const BatchVisibility& seen = mVisibility[i];
        if (seen.visibleCount == 0) continue;
        Show(mBatches[i], std::span(mVisibleIndices).subspan(seen.offset, seen.visibleCount));
        mBatches[i].look.camera = &camera;
        LooseMeshes::Instance().Draw(mBatches[i].look);
    }
}

void BatchRendererGroup::Show(Batch& batch, std::span<const int> visible) {
    // The same indices in the same order mean that the uploaded rows and the count still hold.
    if (std::ranges::equal(batch.shown, visible)) return;
    batch.shown.assign(visible.begin(), visible.end());
    mVisibleRows.clear();
    for (const int index : visible) mVisibleRows.push_back(batch.rows[index]);
    batch.instances->places->SetData(mVisibleRows);
    batch.instances->count = visible.size();
}
