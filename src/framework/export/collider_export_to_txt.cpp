/*
 * Turns the box colliders beneath the given objects into a text file with a count at its head, one
 * block of lines per box. SplitExport gathers the blocks, BoxText writes one of them, and
 * IndexPath gives each a name from its place in the scene tree. Companion files with a zero count
 * and the time of the export go into the same folder.
 */
#include "framework/export/collider_export_to_txt.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/box_collider.h"
#include "engine/files.h"
#include "engine/scene/scenes.h"
#include "framework/time_text.h"

namespace {

// "3_0_2": the third child of the first child of the scene's fourth root. Names need not be unique.
std::string IndexPath(const SceneObject& object) {
    // A root has no parent to list it, so its index comes from the scene's roots, and the
    // recursion ends there.
    const auto& siblings = object.Parent() ? object.Parent()->Children() : object.GetScene()->Roots();
    const auto index = std::ranges::find(siblings, &object, [](const auto& sibling) { return sibling.get(); }) - siblings.begin();
    return (object.Parent() ? IndexPath(*object.Parent()) + "_" : "") + std::to_string(index);
}

std::string Numbers(const Vector3& vector) { return fmt::format("{:.5f} {:.5f} {:.5f}\n", vector.x, vector.y, vector.z); }

// The center is written as the collider stores it, but the size is scaled and halved. A scale of
// -2 and a size of 3 give 3: abs keeps a mirrored object from producing a negative extent.
std::string BoxText(const BoxCollider& box) {
    const SceneObject& object = box.Owner();
    return "#name " + IndexPath(object) + "\n#type 3\n#position " + Numbers(object.Position()) + "#rotation " +
           Numbers(object.EulerAngles()) + "#center " + Numbers(box.center) + "size " +
           Numbers(glm::abs(object.LossyScale() * box.size * 0.5f));
}

}  // namespace

void ColliderExportToTxt::SplitExport(const std::vector<SceneObject*>& targets, const std::filesystem::path& folder, bool onlyActive) {
    // The count stands ahead of the boxes in the file, so the blocks are collected before anything
    // is written.
    std::string boxes;
    int count = 0;
    for (const SceneObject* target : targets)
        for (const BoxCollider* box : target->GetComponentsInChildren<BoxCollider>(Inactive::Include))
            if (!onlyActive || box->Owner().IsActive()) {
                boxes += BoxText(*box);
                ++count;
            }
    WriteFile(folder / "boxs.txt", fmt::format("#allcount {}\n{}", count, boxes));
    for (const char* file : {"spheres.txt", "capsules.txt"}) WriteFile(folder / file, "#allcount 0\n");  // no scene has any
    WriteFile(folder / "version.txt", HotfixUtils::GetLocTime());
    LogInfo("Export Finish");
}
