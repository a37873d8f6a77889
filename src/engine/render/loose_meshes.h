// Meshes that are drawn in this frame only, without a scene object.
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
    const Camera* camera = nullptr;  // the only one that sees it; null: all do
    size_t submesh = 0;
    bool castsShadows = true;
    ShaderValues properties = {};                     // before those of the material
    std::shared_ptr<const Instances> instances = {};  // their places and properties hold, when there are any
};

class LooseMeshes : public Singleton<LooseMeshes> {
public:
    // During the frame, or when a camera begins to draw.
    void Draw(LooseMesh mesh) { OfThisFrame().push_back(std::move(mesh)); }
    std::vector<LooseMesh>& OfThisFrame();

private:
    std::vector<LooseMesh> mMeshes;
    int64_t mFrame = 0;
};
