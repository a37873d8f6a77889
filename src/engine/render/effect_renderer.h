// Base class of particles, trails and lines, whose mesh is rebuilt each frame to face the camera.
#pragma once

#include "engine/render/renderer.h"
#include "engine/scene/late_order.h"

class EffectRenderer : public Renderer {
public:
    static constexpr int kOrder = LateOrder::kMeshBuilders;

    Ref<SceneObject> seenFrom;  // the mesh faces this object; null: the main camera

    const std::shared_ptr<Mesh>& DrawnMesh() const override { return mMesh; }
    const Matrix& DrawnPlace() const override;

protected:
    EffectRenderer() { castsShadows = false; }

    const SceneObject& Eye() const;
    // Adds a material with this shader if the renderer has no materials.
    void UseShaderIfBare(const std::string& shader);
    void ClearMesh();
    void MeshChanged(const Bounds& bounds);

    std::shared_ptr<Mesh> mMesh = std::make_shared<Mesh>();
};
