/*
 * Builds the mesh of the sea once and moves it in x and z with the main camera, but keeps its
 * height. Makes a water material only if no materials are set.
 */
#include "engine/render/ocean.h"

#include "engine/render/camera.h"
#include "engine/render/shape_mesh.h"

void Ocean::Awake() {
    mMesh = ReadShapes(R"(Mesh "Sea" { sea { radius = 6000 } })", "sea");
    if (!materials.empty()) return;
    auto water = std::make_shared<Material>();
    water->shader = "Custom/OceanWater";
    water->keywords = {"_WATER_WAVE_ON"};
    materials = {water};
}

void Ocean::LateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Vector3 eye = camera->Owner().Position();
    Owner().SetPosition({eye.x, Owner().Position().y, eye.z});
}
