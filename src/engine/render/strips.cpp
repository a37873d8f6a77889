/*
 * Builds camera-facing ribbons from paths. In LateUpdate, LineRenderer copies its points to mPath
 * and TrailRenderer its ageing trail; both then call BuildStrip, which replaces the mesh. The path
 * must be in world space, as the ribbon is turned towards the eye's position.
 */
#include "engine/render/strips.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

void StripRenderer::BuildStrip(bool closed) {
    ClearMesh();
    mPath.erase(std::unique(mPath.begin(), mPath.end()), mPath.end());
    if (mPath.size() < 2) return;
    // Repeating the first point closes the loop. A, B, C becomes A, B, C, A, so the neighbours
    // across the seam are C and B, and both ends get the same direction.
    if (closed && mPath.back() != mPath[0]) mPath.push_back(mPath[0]);
    const size_t last = mPath.size() - 1;
    float length = 0, gone = 0;
    for (size_t i = 0; i < last; ++i) length += glm::distance(mPath[i], mPath[i + 1]);
    if (length <= 0) return;

    const Vector3 eye = Eye().Position();
    Bounds bounds;
    for (size_t i = 0; i <= last; ++i) {
        const Vector3& point = mPath[i];
        const Vector3& before = mPath[i > 0 ? i - 1 : closed ? last - 1 : 0];
        const Vector3& after = mPath[i < last ? i + 1 : closed ? 1 : last];
        if (i > 0) gone += glm::distance(before, point);
        const float share = gone / length, half = widthMultiplier * (widths.keys.empty() ? 1 : widths.At(share)) / 2;
        // The sum of both unit directions halves the angle at a bend, so neighbouring segments
        // share one edge.
        const Vector3 direction = Normalized(point - before) + Normalized(after - point);
        const Vector3 side = Normalized(glm::cross(point - eye, direction)) * half;
        for (const float v : {0.0f, 1.0f}) {
            MeshVertex& vertex = mMesh->vertices.emplace_back();
            vertex.position = v == 0 ? point + side : point - side;
            vertex.uv = {share, v};
            vertex.color = colors.At(share);
            bounds.Add(vertex.position);
        }
        // Point i owns vertices 2i and 2i + 1, so segment 1 uses 2, 4, 5 and 2, 5, 3.
        if (i < last)
            for (const uint32_t corner : {0, 2, 3, 0, 3, 1})
                mMesh->indices.push_back(static_cast<uint32_t>(i) * 2 + corner);
    }
    MeshChanged(bounds);
}

void LineRenderer::LateUpdate() {
    mPath.clear();
    for (const Vector3& point : points) mPath.push_back(worldSpace ? point : Owner().PointToWorld(point));
    BuildStrip(closed);
}

void TrailRenderer::Clear() {
    mPoints.assign(1, {Owner().Position(), 0});
    ClearMesh();
}

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    // Pooled objects are often moved after OnEnable, so LateUpdate adds the first point.
    mPoints.clear();
    ClearMesh();
}

// Shortens the tail smoothly by moving the last expired point to where the age equals `time`. With
// time 1 and ages 1.2 and 0.8, it moves halfway. This relies on the points being sorted by age.
void TrailRenderer::DropOldPoints() {
    const auto young = std::ranges::find_if(mPoints, [&](const Point& point) { return point.age <= time; });
    if (young == mPoints.end()) return mPoints.clear();
    if (young == mPoints.begin()) return;
    Point& end = young[-1];
    end = {glm::mix(end.place, young->place, (end.age - time) / (end.age - young->age)), time};
    mPoints.erase(mPoints.begin(), young - 1);
}

void TrailRenderer::LateUpdate() {
    const Vector3 head = Owner().Position();
    for (Point& point : mPoints) point.age += Frame::Instance().deltaTime;
    if (mPoints.empty() || glm::distance(mPoints.back().place, head) >= shortestStep) mPoints.push_back({head, 0});
    DropOldPoints();
    // The last point has expired while the object stood still, so the trail starts again here.
    if (mPoints.empty()) mPoints.push_back({head, 0});
    // The path starts at the object itself, so the ribbon stays attached between two recorded
    // points.
    mPath.assign(1, head);
    for (auto point = mPoints.rbegin(); point != mPoints.rend(); ++point) mPath.push_back(point->place);
    BuildStrip(false);
}

GATHERED(TextTypes& types) {
    types.AddComponent<LineRenderer>("LineRenderer");
    types.AddComponent<TrailRenderer>("TrailRenderer");
}
