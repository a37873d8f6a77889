#include "engine/render/lens_flare.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

// The normals carry each spot's place and size to the shader.
void LensFlare::Refresh() {
    mMaterial->shader = "Flare";
    mMesh->vertices.clear();
    mMesh->indices.clear();
    mMesh->submeshes.clear();
    for (const FlareSpot& spot : spots) {
        const auto first = static_cast<uint32_t>(mMesh->vertices.size());
        for (const Vector2& corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)}) {
            MeshVertex& vertex = mMesh->vertices.emplace_back();
            vertex.normal = {spot.place, spot.size, spot.isRing};
            vertex.uv = corner;
            vertex.color = spot.color;
        }
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mMesh->indices.push_back(first + corner);
    }
    mMesh->Update();
}

void LensFlare::OnEnable() {
    Refresh();
    CameraEvents::Instance().OnBeginDraw.Add(this, [this](Camera& drawing, SceneRenderer&) { Draw(drawing); });
}

void LensFlare::OnDisable() { CameraEvents::Instance().OnBeginDraw.Remove(this); }

void LensFlare::Draw(Camera& drawing) {
    if (&drawing != (camera ? static_cast<Camera*>(camera) : Camera::Main())) return;
    // Places the mesh directly in front of the camera, so that it is always in view and drawn last.
    const Vector3 place = drawing.Owner().Position() + drawing.Owner().Forward() * drawing.nearPlane * 2.0f;
    LooseMeshes::Instance().Draw(
        {mMesh, Placement(place, kNoRotation, Vector3(1)), mMaterial, Owner().layer, &drawing});
}

GATHERED(TextTypes& types) { types.AddComponent<LensFlare>("LensFlare"); }
