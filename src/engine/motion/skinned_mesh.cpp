/*
 * Deforms a copy of the mesh to follow scene objects that serve as bones. A changed mesh makes
 * LateUpdate look up or create the bones; after that, the vertices are recomputed in frames where
 * a joint has moved relative to this object.
 */
#include "engine/motion/skinned_mesh.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void SkinnedMeshRenderer::FindBones() {
    mBound = mesh;
    mBones.clear();
    mBent = mesh ? std::make_shared<Mesh>(*mesh) : nullptr;
    if (!mesh) return;
    // Zero matrices differ from real joint matrices, so the first ReadJoints reports a move and
    // the copy gets bent.
    mJoints.assign(mesh->joints.size(), Matrix(0));
    SceneObject* root = Owner().Parent() ? Owner().Parent() : &Owner();
    for (const SkinnedMesh::Bone& bone : mesh->bones) {
        // Parents precede their children in the list, so the parent's object is already in mBones.
        SceneObject* parent = bone.parent < 0 ? root : static_cast<SceneObject*>(mBones[bone.parent]);
        SceneObject* object = parent->FindChild(bone.name);
        // Objects found by name keep their current pose; new ones get the rest pose.
        if (!object) {
            object = &SceneObject::Create(bone.name, parent);
            object->SetLocalPosition(bone.position);
            object->SetLocalRotation(bone.rotation);
            object->SetLocalScale(bone.scale);
        }
        mBones.push_back(object);
    }
}

bool SkinnedMeshRenderer::ReadJoints() {
    const Matrix toLocal = Owner().WorldToLocal();
    bool hasMoved = false;
    for (size_t i = 0; i < mJoints.size(); ++i) {
        const SkinnedMesh::Joint& joint = mesh->joints[i];
        const SceneObject* bone = mBones[joint.bone];
        // A joint whose bone is gone keeps its last matrix.
        if (!bone) continue;
        // Read from right to left: from the mesh to the bone, to the world, to this object.
        const Matrix now = toLocal * bone->LocalToWorld() * joint.meshToBone;
        hasMoved |= std::exchange(mJoints[i], now) != now;
    }
    return hasMoved;
}

void SkinnedMeshRenderer::Bend() {
    for (size_t i = 0; i < mesh->vertices.size(); ++i) {
        const SkinnedMesh::Pull& pull = mesh->pulls[i];
        Matrix matrix(0);
        for (int n = 0; n < 4; ++n)
            if (pull.weights[n] > 0) matrix += mJoints[pull.joints[n]] * pull.weights[n];
        // Reads from the original mesh and writes to the copy, so deformations do not add up over
        // frames.
        mBent->vertices[i].position = Vector3(matrix * Vector4(mesh->vertices[i].position, 1));
        mBent->vertices[i].normal = Normalized(glm::mat3(matrix) * mesh->vertices[i].normal);
    }
    mBent->Update();
}

void SkinnedMeshRenderer::LateUpdate() {
    if (mBound != mesh) FindBones();
    if (mesh && ReadJoints()) Bend();
}

GATHERED(TextTypes& types) { types.AddComponent<SkinnedMeshRenderer>("SkinnedMeshRenderer"); }
