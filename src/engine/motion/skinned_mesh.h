// A mesh deformed by its bones, from a glTF file with a skin.
#pragma once

#include <array>
#include <map>

#include "engine/motion/animation_clip.h"
#include "engine/render/renderer.h"
#include "engine/scene/late_order.h"

struct SkinnedMesh : Mesh {
    struct Bone {  // in the rest pose, relative to its parent
        std::string name;
        int parent = -1;  // index of the parent, which precedes this bone; -1: none
        Vector3 position{0}, scale{1};
        Quaternion rotation = kNoRotation;
    };
    struct Joint {
        int bone = 0;
        Matrix meshToBone{1};
    };
    struct Pull {  // influence of the joints on a vertex
        std::array<uint32_t, 4> joints{};
        Vector4 weights{1, 0, 0, 0};
    };

    std::vector<Bone> bones;
    std::vector<Joint> joints;
    std::vector<Pull> pulls;                                // one per vertex
    std::map<std::string, std::vector<ClipChannel>> takes;  // the file's animations by name
};

// Each bone is a scene object below this object's parent. Awake creates missing ones.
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
    bool ReadJoints();  // returns whether a joint has moved
    void Bend();

    std::shared_ptr<SkinnedMesh> mBound;
    std::vector<Ref<SceneObject>> mBones;
    std::vector<Matrix> mJoints;
    std::shared_ptr<Mesh> mBent;
};
