// Draws what the cameras see.
#pragma once

#include <deque>
#include <map>

#include "engine/draw/graphics_device.h"
#include "engine/render/bounding_frustum.h"
#include "engine/render/camera.h"
#include "engine/render/compute_runner.h"
#include "engine/render/mesh_cache.h"
#include "engine/render/scene_targets.h"
#include "engine/render/screen_passes.h"
#include "engine/render/shader_library.h"
#include "engine/render/shadow_map.h"

class Renderer;
struct Instances;

// Works from a flat list. The methods that sort, merge and draw take no list as a parameter but
// share mItems, so the order in which they run matters.
class SceneRenderer {
public:
    explicit SceneRenderer(GraphicsDevice& device);  // the device must outlive it
    ~SceneRenderer();

    // Call it after the device's BeginFrame, before drawing the UI.
    void Draw();
    void Draw(Camera& camera);
    ScreenPasses& Passes() { return mPasses; }
    GraphicsDevice& Device() { return mDevice; }

    // Counts formats rather than cameras, since mTargets has one entry for each Format.
    size_t KeptTargets() const { return mTargets.size(); }

private:
    // Owns nothing: `mesh` points at a shared_ptr held elsewhere and adds no reference. Whatever
    // these pointers lead to must stay at its address until the item is drawn.
    struct Item {  // part of a mesh to draw
        DrawPass pass;
        float distance;
        size_t number;
        const Shader* shader;
        const Material* material;
        const std::shared_ptr<Mesh>* mesh;
        const Submesh* part;
        const Matrix* place;
        const ShaderValues* properties;
        const Instances* instances = nullptr;

        bool Culls() const;
        bool LooksLike(const Item& other) const;
        // Compares the matrix exactly, so a shift by 0.001 already makes this false. The `>=`
        // depends on the order of DrawPass: a pass inserted after Transparent counts here too.
        bool IsShapedInTheWorld() const { return pass >= DrawPass::Transparent && !instances && *place == Matrix(1); }
        bool CanBeDrawnWith(const Item& other) const;
    };
    struct Variant {
        std::string name;
        std::set<std::string> keywords;
        // Points to a shader that ShaderLibrary holds by shared_ptr, so compiling further shaders
        // does not move it.
        const Shader* shader = nullptr;
        int64_t usedInFrame = 0;
    };
    // Only declared here. A function declaration may return an incomplete type by value, so the
    // definition can stay in a source file.
    struct FrameValues;

    void TakeUpSettings();
    SceneTargets& TargetsFor(const Camera& camera, bool hasEffects);
    FrameValues ValuesFor(const Camera& camera, const SceneTargets& targets) const;
    void SetFrameValues(const FrameValues& values);

    void Collect(const Camera& camera, const Matrix& viewProjection);
    void CollectSolid(const Camera& camera, const Matrix& viewProjection, bool forShadows);
    void AddItems(Renderer& renderer, float distance);
    void AddLooseItems(const Camera& camera, const BoundingFrustum& frustum, bool forShadows);
    void AddItem(const std::shared_ptr<Mesh>& mesh, size_t part, const Material* material, const Matrix& place,
                 const ShaderValues& properties, float distance);
    const Shader& ShaderOf(const Material& material);
    void Sort();
    void SetPlaces();

    // These functions save draw calls without changing the image. They are in scene_batches.cpp.
    void ShareEqualMaterials();
    void GroupSeenThrough(const Matrix& viewProjection);
    void JoinEffects();

    void DrawShadows(const Camera& camera, FrameValues& values);
    void DrawDepthOnly(const Camera& camera);
    void DrawDepthOfItems(const Matrix& viewProjection);
    void Clear(const Camera& camera);
    void DrawScene(const Camera& camera, SceneTargets& targets, const Matrix& viewProjection);
    void DrawSky(const Camera& camera);
    void DrawItems(DrawPass first, DrawPass last);
    void DrawRun(size_t first, size_t end);  // draws adjacent items with the same part of a mesh
    void UpdateVisibility();

    GraphicsDevice& mDevice;
    ShaderLibrary mShaders;
    // Keeps a reference to the ShaderLibrary it is given. Members are destroyed in reverse order,
    // so mShaders has to stay declared above it.
    ScreenPasses mPasses;
    MeshCache mMeshes;
    BufferCache mBuffers;
    ComputeRunner mCompute;
    ShadowMap mShadowMap;
    // Formats compare by width, height, samples and isFloat: 1280x720 with 4 samples takes two
    // entries if one is float and the other is not. A map does not move its entries, so references
    // to them stay valid while others are added.
    std::map<SceneTargets::Format, SceneTargets> mTargets;
    unsigned mFrameBuffer = 0;
    const Material mDefaultMaterial, mDefaultSky;
    std::unordered_map<const Material*, Variant> mVariants;
    std::set<std::string> mGlobalKeywords;
    bool mSoftShadows = false;
    std::vector<Ref<Camera>> mCameras;
    std::vector<Item> mItems;
    std::vector<MeshCache::Placed> mPlaces;
    // Meshes of effects with the same material, merged to draw them at once.
    std::deque<std::shared_ptr<Mesh>> mJoined;
    int64_t mFrame = 0;
};
