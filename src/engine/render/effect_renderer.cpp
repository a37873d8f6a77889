/*
 * Provides what mesh-building renderers share: a viewpoint, a fallback material and the handling
 * of the mesh. A rebuild clears the mesh, fills in vertices in world space, and ends with
 * MeshChanged, which makes one submesh of all indices and raises the version.
 */
#include "engine/render/effect_renderer.h"

#include <map>

#include "engine/render/camera.h"

namespace {

struct PlainEffectMaterials : Singleton<PlainEffectMaterials> {
    std::map<std::string, std::shared_ptr<Material>> byShader;
};

}  // namespace

const Matrix& EffectRenderer::DrawnPlace() const {
    static const Matrix kWorld(1);
    return kWorld;
}

const SceneObject& EffectRenderer::Eye() const {
    if (seenFrom) return *seenFrom;
    const Camera* camera = Camera::Main();
    return camera ? camera->Owner() : Owner();
}

void EffectRenderer::UseShaderIfBare(const std::string& shader) {
    if (!materials.empty()) return;
    // One material per shader name serves all bare renderers, so changing it affects each of them.
    auto& material = PlainEffectMaterials::Instance().byShader[shader];
    if (!material) {
        material = std::make_shared<Material>();
        material->shader = shader;
    }
    materials = {material};
}

void EffectRenderer::ClearMesh() {
    mMesh->vertices.clear();
    mMesh->indices.clear();
    mMesh->submeshes.clear();
    mMesh->bounds = {};
}

void EffectRenderer::MeshChanged(const Bounds& bounds) {
    mMesh->submeshes.assign(1, {0, static_cast<uint32_t>(mMesh->indices.size())});
    mMesh->bounds = bounds;
    ++mMesh->version;
}
