/*
 * Turns the colliders and terrain meshes of the given objects into text. SplitExport gathers the
 * components by class with Find; AllTexts puts their number in front and leaves the records to the
 * overloads of TextOf. A record gives the object's index path, type, position and rotation, then
 * the collider's center and its size with the object's scale applied.
 */
#include "spare/exports/collider_export_to_txt.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/box_collider.h"
#include "engine/files.h"
#include "engine/render/renderer.h"
#include "engine/round_colliders.h"
#include "engine/scene/scenes.h"
#include "framework/text/time_text.h"
#include "spare/exports/mesh_export_to_obj.h"

namespace {

// Returns "3_0_2" for the third child of the first child of the scene's fourth root, since names may not be unique.
std::string IndexPath(const SceneObject& object) {
    if (!object.Parent() && !object.GetScene()) return "0";  // the root object of a prefab has no siblings
    const auto& siblings = object.Parent() ? object.Parent()->Children() : object.GetScene()->Roots();
    const auto index =
        std::ranges::find(siblings, &object, [](const auto& sibling) { return sibling.get(); }) - siblings.begin();
    return (object.Parent() ? IndexPath(*object.Parent()) + "_" : "") + std::to_string(index);
}

// Ends the line itself, so callers append the next field directly.
std::string Numbers(const Vector3& vector) {
    return fmt::format("{:.5f} {:.5f} {:.5f}\n", vector.x, vector.y, vector.z);
}

// type: the file format's number for the shape: 0 sphere, 2 capsule, 3 box, 5 terrain.
std::string PlaceText(const SceneObject& object, int type) {
    return fmt::format("#type {}\n#position {}#rotation {}", type, Numbers(object.Position()),
                       Numbers(object.EulerAngles()));
}

std::string ShapeText(const SceneObject& object, int type, const Vector3& center) {
    return "#name " + IndexPath(object) + "\n" + PlaceText(object, type) + "#center " + Numbers(center);
}

std::string TextOf(const BoxCollider& box) {
    // Half the edges, with the scale applied: a size of 2 scaled by 3 gives 3. The abs keeps
    // mirrored objects, whose scale is negative, from getting negative sizes.
    return ShapeText(box.Owner(), 3, box.center) + "size " +
           Numbers(glm::abs(box.Owner().LossyScale() * box.size * 0.5f));
}

std::string TextOf(const SphereCollider& sphere) {
    const Vector3 scale = sphere.Owner().LossyScale();
    // A scale of (1, 2, 3) and a radius of 0.5 give 1.5: one factor serves all directions, so that
    // the shape stays a sphere.
    return ShapeText(sphere.Owner(), 0, sphere.center) +
           fmt::format("size {:.5f}\n", std::abs(std::max({scale.x, scale.y, scale.z}) * sphere.radius));
}

// The size is the radius and half of the length between the round ends.
std::string TextOf(const CapsuleCollider& capsule) {
    const Vector3 scale = capsule.Owner().LossyScale();
    // With a scale of 1, a radius of 0.5 and a height of 4, the size is 0.5 and 4 * 0.5 - 0.5 =
    // 1.5. A height below twice the radius gives 0, a plain sphere.
    const float radius = std::max(scale.x, scale.z) * capsule.radius;
    return ShapeText(capsule.Owner(), 2, capsule.center) +
           fmt::format("size {:.5f} {:.5f}\ndirection {}\n", std::abs(radius),
                       std::max(0.0f, scale.y * capsule.height * 0.5f - radius), capsule.direction);
}

std::string TextOfTerrain(const MeshRenderer& ground) {
    return "#allcount 1\n#name " + IndexPath(ground.Owner()) + " 1\n" + PlaceText(ground.Owner(), 5) +
           MeshExportToObj::MeshToString(*ground.mesh, ground.Owner());
}

template <class Part>
std::vector<const Part*> Find(const std::vector<SceneObject*>& targets, bool onlyActive) {
    std::vector<const Part*> found;
    // Searches inactive objects too and filters afterwards. A target below another target would be
    // found twice, so pass separate ones.
    for (const SceneObject* target : targets)
        for (const Part* part : target->GetComponentsInChildren<Part>(Inactive::Include))
            if (!onlyActive || part->Owner().IsActive()) found.push_back(part);
    return found;
}

template <class Collider>
std::string AllTexts(const std::vector<const Collider*>& colliders) {
    // Without colliders the text is just the line with the count 0, and the file is still written.
    std::string text = fmt::format("#allcount {}\n", colliders.size());
    for (const Collider* collider : colliders) text += TextOf(*collider);
    return text;
}

}  // namespace

void ColliderExportToTxt::SplitExport(const std::vector<SceneObject*>& targets, const std::filesystem::path& folder,
                                      bool onlyActive) {
    int fileCount = 0;
    // A name that merely contains "terrain" in lower case counts. Skipped objects don't take a
    // number, so the file names have no gaps.
    for (const MeshRenderer* ground : Find<MeshRenderer>(targets, onlyActive))
        if (ground->mesh && ground->Owner().Name().find("terrain") != std::string::npos)
            WriteFile(folder / fmt::format("{}.txt", fileCount++), TextOfTerrain(*ground));
    WriteFile(folder / "boxs.txt", AllTexts(Find<BoxCollider>(targets, onlyActive)));
    WriteFile(folder / "spheres.txt", AllTexts(Find<SphereCollider>(targets, onlyActive)));
    WriteFile(folder / "capsules.txt", AllTexts(Find<CapsuleCollider>(targets, onlyActive)));
    WriteFile(folder / "version.txt", HotfixUtils::GetLocTime());
    LogInfo("Export Finish");
}
