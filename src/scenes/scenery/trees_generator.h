// Draws woods without an object for each tree. The GPU selects the visible trees, or the CPU if there are no compute
// shaders. Positions are relative to the generator's object.
#pragma once

#include "engine/assets/fields.h"
#include "engine/render/bounding_frustum.h"
#include "engine/render/compute_shader.h"
#include "engine/render/instances.h"
#include "engine/render/loose_meshes.h"
#include "engine/scene/late_order.h"

struct TreeDrawMeshInfo {
    struct Matrices : std::vector<Matrix> {  // a text file has five numbers for each tree: x, y, z, yaw, scale
        void ReadText(const TextValue& text, const FieldReader& reader);
    };

    Matrices TreeMatrixs;
    std::shared_ptr<Mesh> InstanceMesh;
    std::shared_ptr<Material> IntanceMaterial;
    ::Bounds Bounds{Vector3(0), Vector3(0)};  // contains the origin and the positions of all trees
    FIELDS(TreeMatrixs, InstanceMesh, IntanceMaterial)
};

struct TreesDrawMeshInfoData : DataAsset {
    std::vector<TreeDrawMeshInfo> Trees;
    FIELDS(Trees)

    void AddTree(const SceneObject& trans);  // ignores objects without a mesh renderer
    void OnLoaded() override;
};

class TreesGenerator : public Component {
public:
    static constexpr int kOrder = LateOrder::kMeshBuilders;  // runs after the camera and the islands have moved

    Ref<Camera> MainCamera;  // if null, the main camera
    ShadowCastingMode CastShadows = ShadowCastingMode::On;
    bool ReceiveShadows = true;
    int SubMeshIndex = 0;
    std::shared_ptr<::ComputeShader> ComputeShader;
    std::shared_ptr<TreesDrawMeshInfoData> DrawMeshInfoData;
    FIELDS(MainCamera, CastShadows, ReceiveShadows, SubMeshIndex, ComputeShader, DrawMeshInfoData)

    class Generator {  // draws one kind of tree
    public:
        static constexpr int THREAD_NUM = 64;

        Generator(const TreesGenerator& settings, const TreeDrawMeshInfo& info);
        ~Generator() { Dispose(); }
        Generator(const Generator&) = delete;

        void Init();
        void Update(const Matrix& localToWorld);
        void Dispose();

        const TreeDrawMeshInfo& DrawMeshInfo;
        std::shared_ptr<::ComputeShader> ComputeShader;
        Ref<Camera> MainCamera;
        int SubMeshIndex, Layer;
        ShadowCastingMode CastShadows;
        bool ReceiveShadows;

    private:
        struct AllTrees {  // trees of all generators, in one buffer
            std::shared_ptr<GraphicsBuffer> sTreeBuffer;
            std::vector<Matrix> sTreeMatrices;
            std::vector<Generator*> generators;
        };
        static std::shared_ptr<AllTrees> ShareAllTrees();

        void InitTrees();
        void InitComputeShader();
        void InitBuffers();
        void CullOnTheCard(const Matrix& viewProjection, const Matrix& localToWorld);
        void CullHere(const BoundingFrustum& frustum, const Matrix& localToWorld);

        std::shared_ptr<AllTrees> mAllTrees;
        int mKernel = 0;
        std::shared_ptr<GraphicsBuffer> mArgsBuffer, mTreeCullResultBuffer;
        std::array<uint32_t, 5> mArgs{};
        // Input of the compute shader: index of the first tree, number of trees, 1 for OpenGL ES.
        glm::ivec4 mTreeArgs{0};
        float mTreeReach = 0;  // radius around the position of a tree of size 1 that contains the tree and its shadow
        Bounds mReached;       // bounds of all trees of the generator
        std::shared_ptr<Instances> mInstances;
        std::vector<Matrix> mVisible;
    };

    // Merges generators with equal settings into the first of them, to save draw calls. Call before the generators
    // start; they must not move relative to each other afterwards.
    static void Join(const std::vector<TreesGenerator*>& woods);

    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override { mTreesGenerator.clear(); }

private:
    std::vector<std::unique_ptr<Generator>> mTreesGenerator;
};
