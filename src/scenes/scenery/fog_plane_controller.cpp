/*
 * Stretches a grid over the area where the camera's view meets a horizontal plane, and draws it as
 * fog. The camera's height sets the plane's height, the fog's colour, and the emission and size of
 * an optional cloud particle system. LateUpdate() draws the mesh every time, but recomputes it
 * only after the camera has moved, turned or changed its projection. The grid's topology is built
 * once in Awake(); later updates just move its vertices.
 */
#include "scenes/scenery/fog_plane_controller.h"

#include <bit>

#include "base/gathered.h"
#include "engine/render/loose_meshes.h"
#include "engine/scene/prefab.h"

namespace {

const int kFogColorTintId = ShaderPropertyId("_FogColorTint");

// Keeps a band from being empty or reversed: (20, 20) becomes (20, 20.01), and (50, 20) becomes
// (50, 50.01).
void GiveSomeWidth(Vector2& band) {
    if (band.y <= band.x) band.y = band.x + 0.01f;
}

// Maps a value to 0 to 1 within the band, so 110 in 20 to 200 gives 0.5. A band without width acts
// as a step, which avoids a division by zero.
float ShareOfBand(float value, const Vector2& band) {
    if (band.y == band.x) return value > band.x ? 1 : 0;
    return std::clamp((value - band.x) / (band.y - band.x), 0.0f, 1.0f);
}

}  // namespace

void FogPlaneController::Awake() {
    if (!MainCamera) MainCamera = Camera::Main();
    // Must be saved before UpdateFogPlaneMesh() runs, since that may already scale the particle
    // system's start size.
    if (CloudParticleSystem) mStartSize = CloudParticleSystem->startSize;
    mFogPlaneMesh = std::make_shared<Mesh>();
    InitializeMeshInfoArray();
    UpdateFogPlaneMesh();
    UpdateFogTide();
}

void FogPlaneController::LateUpdate() {
    UpdateFogPlaneMesh();
    LooseMeshes::Instance().Draw(
        {.mesh = mFogPlaneMesh, .material = FogPlaneMatrial, .layer = GetFirstLayerIndex(RendererMask)});
}

// Creates vertices and triangles but leaves the positions to UpdateMesh(). A split count of 2
// gives 3 x 3 vertices and 4 cells, so 24 indices.
void FogPlaneController::InitializeMeshInfoArray() {
    mSplitCount = std::max(FogPlaneSplitCount, 1);
    const auto side = static_cast<uint32_t>(mSplitCount + 1);
    Mesh& mesh = *mFogPlaneMesh;
    mesh.vertices.clear();
    mesh.indices.clear();
    mesh.submeshes.clear();
    for (uint32_t i = 0; i < side; ++i)
        for (uint32_t k = 0; k < side; ++k) {
            mesh.vertices.push_back({.uv = Vector2(k, i) / static_cast<float>(side)});
            // Vertices in the last row or column start no cell. With 3 vertices a side, cell 0
            // consists of the triangles 0, 3, 4 and 0, 4, 1.
            if (const uint32_t v = i * side + k; i + 1 < side && k + 1 < side)
                mesh.indices.insert(mesh.indices.end(), {v, v + side, v + side + 1, v, v + side + 1, v + 1});
        }
    mesh.Update();
}

void FogPlaneController::UpdateFogPlaneMesh() {
    if (!MainCamera) return;
    const Vector3 eye = MainCamera->Owner().Position();
    const Quaternion rotation = MainCamera->Owner().Rotation();
    const Matrix projection = MainCamera->ProjectionMatrix();
    // The stored projection starts as a zero matrix, so the first call gets past this test.
    // Changed fog settings have no effect here until the camera changes too.
    if (glm::length2(eye - mCamPosition) < 9.9999994e-11f && glm::dot(rotation, mCamRotation) > 0.999999f &&
        projection == mCamProjection)
        return;
    mCamPosition = eye;
    mCamRotation = rotation;
    mCamProjection = projection;

    GiveSomeWidth(CameraHeightStartEnd);
    GiveSomeWidth(FogHeightMinMax);
    // With the default bands, a camera at height 110 gives t = 0.5 and a fog height of 5 + 95 *
    // 0.5 = 52.5.
    const float t = ShareOfBand(eye.y, CameraHeightStartEnd);
    const float fogHeight = FogHeightMinMax.x + (FogHeightMinMax.y - FogHeightMinMax.x) * t;
    std::array<Vector3, 4> bounds = MainCamera->ViewCornersAt(MainCamera->farPlane);
    for (Vector3& corner : bounds) corner = GetIntersectWithLineAndPlane(eye, corner - eye, kUp, {0, fogHeight, 0});
    UpdateMesh(bounds, fogHeight);
    if (FogPlaneMatrial) FogPlaneMatrial->Set(kFogColorTintId, FogColorGradiantToCameraHeight.At(t));
    UpdateCloudParticleSystem();
}

Vector3 FogPlaneController::GetIntersectWithLineAndPlane(const Vector3& point, const Vector3& direct,
                                                         const Vector3& planeNormal, const Vector3& planePoint) {
    const Vector3 d = Normalized(direct);
    const float height = glm::dot(planeNormal, planePoint - point), approach = glm::dot(planeNormal, d);
    // The division below would blow up for a nearly parallel ray. This result still lies in the
    // plane, 100000 units along the ray.
    if (std::abs(approach) < 1e-6f) return point + planeNormal * height + d * 1e5f;
    return point + d * (height / approach);
}

void FogPlaneController::UpdateMesh(const std::array<Vector3, 4>& bound, float) {
    const Vector3 center = bound[0] + (bound[2] - bound[0]) * 0.5f;
    std::array<Vector3, 4> e = bound;
    for (Vector3& corner : e) corner += Normalized(corner - center) * FogTideHeight;
    const auto n = static_cast<float>(mSplitCount);
    auto vertex = mFogPlaneMesh->vertices.begin();
    // Rows run from edge 0-1 to edge 3-2, in the vertex order of InitializeMeshInfoArray(). The
    // loops use the stored split count, because the public field may have changed since the
    // vertices were made.
    for (float i = 0; i <= n; ++i) {
        const Vector3 a = e[0] + (e[1] - e[0]) * i / n, b = e[3] + (e[2] - e[3]) * i / n;
        for (float k = 0; k <= n; ++k) vertex++->position = a + (b - a) * k / n;
    }
    mFogPlaneMesh->Update();
}

// LateUpdate() doesn't call this, so later changes of the two fields need another call to reach
// the material.
void FogPlaneController::UpdateFogTide() {
    if (!FogPlaneMatrial) return;
    FogPlaneMatrial->Set("_FogTideHeight", FogTideHeight);
    FogPlaneMatrial->Set("_FogTideSpeed", FogTideSpeed);
}

void FogPlaneController::UpdateCloudParticleSystem() {
    if (!CloudParticleSystem || !MainCamera) return;
    ParticleSystem& clouds = *CloudParticleSystem;
    const float height = MainCamera->Owner().Position().y, c = ShareOfBand(height, CouldStartEndHeight);
    // With the default band of 30 to 100, clouds are emitted between heights of about 30.7 and
    // 99.3.
    clouds.emission = c > 0.01f && c < 0.99f;
    if (!clouds.emission) return;
    const auto p = [&](size_t k) { return mFogPlaneMesh->vertices[k].position; };
    clouds.Owner().SetPosition({(p(0).x + p(3).x) * 0.5f, height * 0.5f, (p(0).z + p(1).z) * 0.5f});
    clouds.shapeScale = {p(1).z - p(0).z, 2, p(2).x - p(1).x};
    const float factor = CouldStartEndSizeScale.x + (CouldStartEndSizeScale.y - CouldStartEndSizeScale.x) * c;
    // Scales the saved size, not the current one, or the factor would pile up with each camera
    // change.
    clouds.startSize.least = mStartSize.least * factor;
    clouds.startSize.most = mStartSize.most * factor;
}

// Gives the lowest set bit, so 0b10100 yields 2. An empty mask yields 0, because counting its
// zeros would give 32.
int FogPlaneController::GetFirstLayerIndex(uint32_t layerMask) { return layerMask ? std::countr_zero(layerMask) : 0; }

GATHERED(TextTypes& types) { types.AddComponent<FogPlaneController>("FogPlaneController"); }
