/*
 * Rebuilds a curve from the control objects in each update and shows it as one mesh of coloured
 * lines. Update() fills the curve first, because the sampled points and the pieces for
 * DrawSegments() are both derived from it. The Draw methods then append to a shared list of lines,
 * which ShowLines() turns into triangles at the end.
 */
#include "scenes/authoring/catmull_rom_drawer.h"

#include "base/gathered.h"
#include "engine/random.h"
#include "engine/render/loose_meshes.h"
#include "engine/scene/prefab.h"

void CatmullRomDrawer::Update() {
    mLines.clear();
    mCurve.IsClosedLoop = ClosedLoop;
    mCurve.Clear();
    for (SceneObject* point : ControlPointsList)
        if (point) mCurve.AddControlPoint(point->Position());
    GeneratePointList();
    mCurveSegment.GenerateSegment(mCurve, SegmentLength);
    // This counts sampled points, not control points: 3 spans at Resolution 1 give 3 points and
    // draw nothing. DrawSpline() relies on the check, since count - 1 would wrap around for an
    // empty list.
    if (mCurvePointsList.size() < 4) return;

    DrawSegment ? DrawSegments() : DrawSpline({1, 1, 1, 1});
    if (DrawNormal) DrawNormals(NormalExtrusion, {1, 0, 0, 1});
    if (DrawTangent) DrawTangents(TangentExtrusion, {0, 1, 1, 1});
    ShowLines();
}

void CatmullRomDrawer::GeneratePointList() {
    mCurvePointsList.clear();
    for (int first = 0; first < mCurve.SpanCount(); ++first) {
        // A section ends at the first point of the next one, so only the last section includes its own end.
        const bool reachesTheEnd = first == mCurve.SpanCount() - 1;
        // With Resolution 5, t goes from 0 to 0.8 in steps of 0.2, but from 0 to 1 in steps of
        // 0.25 in the last section. The lower limit of 1 prevents a division by zero when
        // Resolution is 1.
        const float step = 1 / static_cast<float>(std::max(reachesTheEnd ? Resolution - 1 : Resolution, 1));
        for (int i = 0; i < Resolution; ++i) {
            const float t = step * static_cast<float>(i);
            const Vector3 tangent = mCurve.EvaluateTangent(first, t);
            mCurvePointsList.push_back({mCurve.EvaluatePosition(first, t), tangent, mCurve.NormalFromTangent(tangent)});
        }
    }
}

void CatmullRomDrawer::DrawSpline(const Color& color) {
    const size_t count = mCurvePointsList.size();
    // A closed loop needs one more line: with 8 points, i = 7 joins point 7 to point 0 through the
    // modulo.
    for (size_t i = 0; i < (ClosedLoop ? count : count - 1); ++i)
        mLines.push_back({mCurvePointsList[i].position, mCurvePointsList[(i + 1) % count].position, color});
}

void CatmullRomDrawer::DrawSegments() {
    Random& random = Random::Instance();
    random.Seed(128);  // to get the same colours in each frame
    const auto at = [&](size_t i) {
        const SegmentInfo& entry = mCurveSegment.SegmentList[i];
        return mCurve.EvaluatePosition(entry.StartPointIndex, entry.CurrentCurveT);
    };
    for (size_t i = 1; i < mCurveSegment.SegmentList.size(); ++i)
        mLines.push_back({at(i - 1), at(i), {random.Value(), random.Value(), random.Value(), 1}});
}

void CatmullRomDrawer::DrawNormals(float extrusion, const Color& color) {
    for (const CatmullRomPoint& point : mCurvePointsList)
        mLines.push_back({point.position, point.position + point.normal * extrusion, color});
}

void CatmullRomDrawer::DrawTangents(float extrusion, const Color& color) {
    for (const CatmullRomPoint& point : mCurvePointsList)
        mLines.push_back({point.position, point.position + point.tangent * extrusion, color});
}

// Draws each line as a strip that faces the main camera.
void CatmullRomDrawer::ShowLines() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    mMesh->vertices.clear();
    mMesh->indices.clear();
    mMesh->submeshes.clear();
    for (const auto& [from, to, color] : mLines) {
        const Vector3 view = from - camera->Owner().Position();
        // The cross product is at right angles to both the line and the view. Scaling it by the
        // distance keeps the apparent width about constant: 0.015 to each side at distance 10.
        const Vector3 side = Normalized(glm::cross(to - from, view)) * glm::length(view) * 0.0015f;
        const auto v = static_cast<uint32_t>(mMesh->vertices.size());
        for (const Vector3& corner : {from - side, from + side, to + side, to - side})
            mMesh->vertices.push_back({.position = corner, .color = color});
        mMesh->indices.insert(mMesh->indices.end(), {v, v + 1, v + 2, v, v + 2, v + 3});
    }
    mMesh->Update();
    mMaterial->shader = "Unlit";
    mMaterial->Set("_Cull", 0.0f);
    LooseMeshes::Instance().Draw({.mesh = mMesh, .material = mMaterial, .castsShadows = false});
}

GATHERED(TextTypes& types) { types.AddComponent<CatmullRomDrawer>("CatmullRomDrawer"); }
