/*
 * Keeps enabled renderers in RendererList, where the drawing code finds them, and tells an
 * object's components when it comes into view or leaves it.
 */
#include "engine/render/renderer.h"

#include "base/gathered.h"
#include "engine/render/renderer_list.h"
#include "engine/scene/prefab.h"

// Copies again if materials[0] was replaced since the last call; changes made to the earlier copy
// do not carry over.
Material& Renderer::OwnMaterial() {
    if (!mOwnMaterial || materials.empty() || materials[0] != mOwnMaterial) {
        mOwnMaterial = std::make_shared<Material>(materials.empty() || !materials[0] ? Material() : *materials[0]);
        if (materials.empty()) materials.push_back(nullptr);
        materials[0] = mOwnMaterial;
    }
    return *mOwnMaterial;
}

Bounds Renderer::WorldBounds() const {
    const Matrix& place = DrawnPlace();
    return DrawnMesh() ? Transformed(DrawnMesh()->bounds, place) : Bounds{Vector3(place[3]), Vector3(place[3])};
}

void Renderer::OnEnable() { RendererList::Instance().all.push_back(this); }

void Renderer::OnDisable() {
    auto& all = RendererList::Instance().all;
    // The last entry fills the gap, so the order changes and nobody may be walking the list
    // meanwhile.
    if (const auto found = std::find(all.begin(), all.end(), this); found != all.end()) {
        *found = all.back();
        all.pop_back();
    }
    // UpdateVisibility visits only listed renderers, so the change must be reported here.
    SetVisible(false);
}

void Renderer::SetVisible(bool visible) {
    if (visible == mVisible) return;
    mVisible = visible;
    for (const auto& component : Owner().Components())
        visible ? component->OnBecameVisible() : component->OnBecameInvisible();
}

GATHERED(TextTypes& types) { types.AddComponent<MeshRenderer>("MeshRenderer"); }
