// Meshes without a scene object, drawn only in this frame.
#pragma once

#include <vector>

#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

struct Instances;

struct LooseMesh {
    std::shared_ptr<Mesh> mesh;
    Matrix place{1};
    std::shared_ptr<Material> material;
    int layer = 0;
    const Camera* camera = nullptr;  // the only camera that draws the mesh; null: all
    size_t submesh = 0;
    bool castsShadows = true;
    ShaderValues properties = {};
    std::shared_ptr<const Instances> instances = {};  // if set, replaces `place` and `properties`
};

class LooseMeshes : public Singleton<LooseMeshes> {
public:
    void Draw(LooseMesh mesh) { OfThisFrame().push_back(std::move(mesh)); }
    std::vector<LooseMesh>& OfThisFrame();

private:
    std::vector<LooseMesh> mMeshes;
    int64_t mFrame = 0;
};
