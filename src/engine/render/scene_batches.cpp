// The part of SceneRenderer that saves draw calls.
#include <algorithm>

#include "engine/render/scene_renderer.h"

namespace {

// Returns a rectangle around the box on the screen, in coordinates from -1 to 1.
Rect CoverOnScreen(const Bounds& box, const Matrix& toScreen) {
    // Starts inside out, so that the first corner sets both limits.
    Vector2 least(1e30f), most(-1e30f);
    for (int corner = 0; corner < 8; ++corner) {
        // Each bit of `corner` picks the least or greatest value on one axis: 5 is binary 101 and
        // gives greatest x, least y, greatest z.
        const Vector3 point = glm::mix(box.least, box.most, glm::bvec3(corner & 1, corner & 2, corner & 4));
        const Vector4 seen = toScreen * Vector4(point, 1);
        if (seen.w < 1e-3f) return {-1, -1, 2, 2};  // a box partly behind the camera may cover the whole screen
        least = glm::min(least, Vector2(seen) / seen.w);
        most = glm::max(most, Vector2(seen) / seen.w);
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void AppendPart(Mesh& joined, const Mesh& mesh, const Submesh& part) {
    // All vertices are copied, even those that the part does not use, so that indices need only a
    // shift: behind 100 vertices, index 3 becomes 103.
    const auto firstVertex = static_cast<uint32_t>(joined.vertices.size());
    joined.vertices.insert(joined.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    for (uint32_t i = 0; i < part.indexCount; ++i)
        joined.indices.push_back(firstVertex + mesh.indices[part.firstIndex + i]);
}

}  // namespace

bool SceneRenderer::Item::Culls() const {
    static const int cull = ShaderPropertyId("_Cull");
    return material->Has(cull) ? material->GetFloat(cull) != 0 : !shader->isTwoSided;
}

bool SceneRenderer::Item::LooksLike(const Item& other) const {
    // Pointers are compared first because this is cheap; only then are the values compared that
    // the shader really reads.
    if (shader != other.shader) return false;
    if (material == other.material && properties == other.properties) return true;
    const ShaderValues* global = &GlobalShaderValues::Instance();
    return Culls() == other.Culls() &&
           shader->ReadsTheSameFrom({properties, material, global}, {other.properties, other.material, global});
}

bool SceneRenderer::Item::CanBeDrawnWith(const Item& other) const {
    // Compares addresses, not contents, so equal materials match only after ShareEqualMaterials
    // has run.
    return material == other.material && properties == other.properties &&
           (part == other.part || (IsShapedInTheWorld() && other.IsShapedInTheWorld()));
}

// Replaces equal materials by one, because each ship has its own copies and most are never changed.
void SceneRenderer::ShareEqualMaterials() {
    std::vector<const Item*> looks;
    for (Item& item : mItems) {
        const auto same = std::ranges::find_if(looks, [&](const Item* look) { return look->LooksLike(item); });
        if (same == looks.end()) looks.push_back(&item);
        else item.material = (*same)->material, item.properties = (*same)->properties;
    }
}

// Moves transparent items that can be drawn together next to each other, unless this would change the image.
void SceneRenderer::GroupSeenThrough(const Matrix& viewProjection) {
    struct Drawn {
        Rect cover;
        size_t group;
    };
    // The binary search needs items sorted by pass, so Sort must come first.
    const auto first = std::ranges::lower_bound(mItems, DrawPass::Transparent, {}, &Item::pass);
    std::vector<const Item*> groups;
    std::vector<Drawn> drawn;
    for (Item& item : std::ranges::subrange(first, mItems.end())) {
        const Rect cover = CoverOnScreen((*item.mesh)->bounds, viewProjection * *item.place);
        // An item may join only the highest group that it overlaps or a later one, or it would
        // slip behind something it should cover. With smoke in group 0 and fire in group 1, more
        // smoke joins group 0 if it does not touch the fire, but opens group 2 if it does. Added
        // light skips the test, because sums do not depend on their order.
        size_t group = 0;
        if (item.pass != DrawPass::Added)
            for (const Drawn& behind : drawn)
                if (behind.group > group && !behind.cover.Intersection(cover).IsEmpty()) group = behind.group;
        while (group < groups.size() && !groups[group]->CanBeDrawnWith(item)) ++group;
        if (group == groups.size()) groups.push_back(&item);
        // The group replaces the item's number as the sort key; the stable sort keeps the order
        // from back to front within a group.
        drawn.push_back({cover, item.number = group});
    }
    std::ranges::stable_sort(first, mItems.end(), {}, &Item::number);
}

// Joins the meshes of adjacent particle systems and trails with the same look.
void SceneRenderer::JoinEffects() {
    // `kept` never overtakes `i`, so writing back overwrites only items that have already been
    // read.
    size_t kept = 0, used = 0;
    for (size_t i = 0, end = 0; i < mItems.size(); i = end) {
        Item item = mItems[i];
        end = i + 1;
        if (item.IsShapedInTheWorld())
            while (end < mItems.size() && mItems[end].IsShapedInTheWorld() && mItems[end].CanBeDrawnWith(item)) ++end;
        if (end - i > 1) {
            if (used == mJoined.size()) mJoined.push_back(std::make_shared<Mesh>());
            item.mesh = &mJoined[used++];
            Mesh& joined = **item.mesh;
            joined.vertices.clear();
            joined.indices.clear();
            // Vertices are appended without applying any place, which is right only for meshes
            // shaped in the world; the joined item keeps the place of the first.
            for (size_t each = i; each < end; ++each) AppendPart(joined, **mItems[each].mesh, *mItems[each].part);
            joined.submeshes.assign(1, {0, static_cast<uint32_t>(joined.indices.size())});
            // The same Mesh object is refilled with other contents, so its version has to change
            // as well.
            ++joined.version;
            item.part = &joined.submeshes[0];
        }
        mItems[kept++] = item;
    }
    mItems.resize(kept);
}
