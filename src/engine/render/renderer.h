#pragma once

#include "base/names.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class Renderer : public Component {
public:
    // One per part of the mesh; additional ones draw the last part again.
    std::vector<std::shared_ptr<Material>> materials;
    bool castsShadows = true;
    float sortingBias = 0;  // added to the distance from the camera when transparent objects are sorted
    FIELDS(materials, castsShadows, sortingBias)

    ShaderValues properties;  // override the materials' values for this renderer only

    Material* SharedMaterial() const { return materials.empty() ? nullptr : materials[0].get(); }
    Material& OwnMaterial();  // copies the material on first use, for this renderer only

    virtual const std::shared_ptr<Mesh>& DrawnMesh() const = 0;
    virtual const Matrix& DrawnPlace() const { return Owner().LocalToWorld(); }
    Bounds WorldBounds() const;
    bool IsVisible() const { return mVisible; }  // whether a camera has seen the object in the last frame

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class SceneRenderer;
    void SetVisible(bool visible);

    std::shared_ptr<Material> mOwnMaterial;
    bool mVisible = false;
    int64_t mSeenInFrame = -1;
};

class MeshRenderer : public Renderer {
public:
    std::shared_ptr<Mesh> mesh;
    FIELDS_AND_BASE(Renderer, mesh)

    const std::shared_ptr<Mesh>& DrawnMesh() const override { return mesh; }
};
