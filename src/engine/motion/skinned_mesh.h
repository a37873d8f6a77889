// A mesh that bends with its bones. It comes from a glTF file that has a skin.
#pragma once

#include <array>
#include <map>

#include "engine/motion/animation_clip.h"
#include "engine/render/renderer.h"
#include "engine/scene/late_order.h"

struct SkinnedMesh : Mesh {
    struct Bone {  // at rest
        std::string name;
        int parent = -1;  // stands before it
        Vector3 position{0}, scale{1};
        Quaternion rotation = kNoRotation;
    };
    struct Joint {
        int bone = 0;
        Matrix meshToBone{1};
    };
    struct Pull {  // on a vertex
        std::array<uint32_t, 4> joints{};
        Vector4 weights{1, 0, 0, 0};
    };

    std::vector<Bone> bones;
    std::vector<Joint> joints;
    std::vector<Pull> pulls;                                // one a vertex
    std::map<std::string, std::vector<ClipChannel>> takes;  // the file's animations
};

// Its bones are objects below its parent, where the player of the clips stands, or below itself if it has none. Those
// that the prefab does not have are made when it wakes.
class SkinnedMeshRenderer : public Renderer {
public:
    static constexpr int kOrder = LateOrder::kMeshBuilders;

    std::shared_ptr<SkinnedMesh> mesh;
    FIELDS_AND_BASE(Renderer, mesh)

    const std::shared_ptr<Mesh>& DrawnMesh() const override { return mBent; }
    void Awake() override { LateUpdate(); }
    void LateUpdate() override;

private:
    void FindBones();
    bool ReadJoints();  // whether one has moved
    void Bend();

    std::shared_ptr<SkinnedMesh> mBound;  // the mesh that the following belong to
    std::vector<Ref<SceneObject>> mBones;
    std::vector<Matrix> mJoints;
    std::shared_ptr<Mesh> mBent;
};
