// Merges the small quads below the component's object, such as pennants and tiles, into one mesh for each material.
#include <tsl/ordered_map.h>

#include "base/gathered.h"
#include "engine/render/renderer.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"

namespace {

// Works once, in Awake(). The vertices are baked in the local space of this component's object, so
// the merged quads follow that object, but no longer their own objects.
class RuntimeBatchMeshes : public Component {
public:
    void Awake() override { ConvertToProxy(); }

private:
    struct BatchedMesh {
        std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
        uint32_t validCount = 0;

        void Add(const MeshRenderer& meshRenderer, const Matrix& matrix) {
            const Mesh& quad = *meshRenderer.mesh;
            for (MeshVertex vertex : std::span(quad.vertices).first(4)) {
                vertex.position = Vector3(matrix * Vector4(vertex.position, 1));
                mesh->vertices.push_back(vertex);
            }
            // Indices are shifted past the quads already added: for the third quad, index 3
            // becomes 3 + 4 * 2 = 11.
            for (const uint32_t index : FirstSixIndices(quad)) mesh->indices.push_back(index + 4 * validCount);
            ++validCount;
        }
        void ConvertMesh() { mesh->Update(); }
    };

    // Needs a first submesh with 6 indices; CanBeMerged() checks that before it calls this.
    static std::span<const uint32_t> FirstSixIndices(const Mesh& mesh) {
        return std::span(mesh.indices).subspan(mesh.submeshes[0].firstIndex, 6);
    }

    // Returns true only for single quads, because other parts of a larger mesh would be lost.
    static bool CanBeMerged(const MeshRenderer* renderer) {
        const Mesh* mesh = renderer->mesh.get();
        // The order matters, since the submesh tests guard the call of FirstSixIndices(). Its
        // indices must be below 4 because Add() copies just the first four vertices.
        return renderer->materials.size() <= 1 && mesh && mesh->vertices.size() >= 4 && !mesh->submeshes.empty() &&
               mesh->submeshes[0].indexCount == 6 && std::ranges::max(FirstSixIndices(*mesh)) < 4;
    }

    // Collects the renderers before it creates the merged children, so these aren't merged again.
    // Sources are hidden after their quads have been copied.
    void ConvertToProxy() {
        auto renderers = Owner().GetComponentsInChildren<MeshRenderer>(Inactive::Skip);
        std::erase_if(renderers, std::not_fn(CanBeMerged));
        // Keeps the materials in order of first use, so the order of the children doesn't depend
        // on pointer hashes. Renderers without a material share the null key.
        tsl::ordered_map<std::shared_ptr<Material>, BatchedMesh> batches;
        const Matrix toLocal = Owner().WorldToLocal();
        for (const MeshRenderer* renderer : renderers)
            batches[renderer->materials.empty() ? nullptr : renderer->materials[0]].Add(
                *renderer, toLocal * renderer->Owner().LocalToWorld());
        for (MeshRenderer* renderer : renderers) Hide(*renderer);
        for (auto batch = batches.begin(); batch != batches.end(); ++batch) {
            // The map's iterator gives only const access through ->, so changing the mesh takes
            // value().
            batch.value().ConvertMesh();
            SceneObject& child = SceneObject::Create("child", &Owner());
            child.layer = Owner().layer;
            auto& merged = child.AddComponent<MeshRenderer>();
            merged.materials = {batch->first};
            merged.mesh = batch->second.mesh;
        }
    }

    // Hides the whole object, unless that would also hide something that isn't merged.
    void Hide(MeshRenderer& renderer) {
        SceneObject& object = renderer.Owner();
        const auto below = object.GetComponentsInChildren<MeshRenderer>(Inactive::Skip);
        // The component's own object must stay active, because the merged meshes become its
        // children. Elsewhere, one renderer below that can't be merged is enough to disable just
        // this renderer.
        if (&object != &Owner() && std::ranges::all_of(below, CanBeMerged)) object.SetActive(false);
        else renderer.SetEnabled(false);
    }
};

}  // namespace

GATHERED(TextTypes& types) { types.AddComponent<RuntimeBatchMeshes>("RuntimeBatchMeshes"); }
