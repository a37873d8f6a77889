// Components that something is drawn for.
#pragma once

#include "base/names.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class Renderer : public Component {
public:
    std::vector<std::shared_ptr<Material>> materials;  // one a part of the mesh; more draw the last part once more
    bool castsShadows = true;
    float sortingBias = 0;  // among things that are seen through, it counts as so much farther away
    FIELDS(materials, castsShadows, sortingBias)

    ShaderValues properties;  // for this renderer only, before those of its materials

    Material* SharedMaterial() const { return materials.empty() ? nullptr : materials[0].get(); }
    Material& OwnMaterial();  // a copy that only this renderer has, made when first asked for

    virtual const std::shared_ptr<Mesh>& DrawnMesh() const = 0;
    virtual const Matrix& DrawnPlace() const { return Owner().LocalToWorld(); }
    Bounds WorldBounds() const;
    bool IsVisible() const { return mVisible; }  // by any camera in the last frame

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
