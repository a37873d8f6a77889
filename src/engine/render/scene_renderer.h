// Draws what the cameras see: the lit scene, its shadows, the sky and the sea.
#pragma once

#include <map>

#include "engine/draw/graphics_device.h"
#include "engine/render/camera.h"
#include "engine/render/frustum.h"
#include "engine/render/mesh_cache.h"
#include "engine/render/scene_targets.h"
#include "engine/render/shader_library.h"
#include "engine/render/shadow_map.h"

class Renderer;

class SceneRenderer {
public:
    explicit SceneRenderer(GraphicsDevice& device);  // which lives longer
    ~SceneRenderer();

    // Between the device's BeginFrame and the drawing of the UI: all cameras, in the order of their depth.
    void Draw();
    void Draw(Camera& camera);  // this one, now

private:
    struct Item {  // a part of a mesh at a place
        DrawPass pass;
        float distance;
        const Shader* shader;
        const Material* material;
        const std::shared_ptr<Mesh>* mesh;
        const Submesh* part;
        Renderer* renderer;
    };
    struct FrameValues;

    void Collect(const Camera& camera, const Frustum& frustum);
    void AddItems(Renderer& renderer, float distance);
    const Shader& ShaderOf(const Material& material);
    void Sort();
    void DrawShadows(const Camera& camera, const Vector3& toSun);
    void DrawSky(const Matrix& viewProjection);
    void DrawItems(DrawPass first, DrawPass last);
    bool NeedsDepth() const;
    void SetFrameValues(const FrameValues& values);
    FrameValues ValuesFor(const Camera& camera) const;
    void UpdateVisibility();

    GraphicsDevice& mDevice;
    ShaderLibrary mShaders;
    MeshCache mMeshes;
    ShadowMap mShadowMap;
    std::map<std::pair<int, int>, SceneTargets> mTargets;  // by size
    unsigned mFrameBuffer = 0, mEmptyArray = 0;
    const Material mDefaultMaterial, mDefaultSky;
    std::unordered_map<const Material*, const Shader*> mShaderOf;  // for one camera
    std::vector<Item> mItems;
    std::vector<MeshCache::Placed> mPlaces;
    int64_t mFrame = 0;
};
