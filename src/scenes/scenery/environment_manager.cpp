/*
 * Fills a box with a row of randomly chosen pieces, then slides them towards -x. The list is kept
 * in order along x, so Update() needs to test just the front piece. Once that has left the box, it
 * is placed behind the last one and moved to the end of the list.
 */
#include "scenes/scenery/environment_manager.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "scenes/scenery/scenery_dice.h"

BoxCollider& EnvironmentObject::TempBoxCollider() {
    if (!tempBoxCollider) tempBoxCollider = Owner().GetComponent<BoxCollider>();
    return Need<BoxCollider>(tempBoxCollider, "box of a piece of scenery");
}

void EnvironmentManager::Awake() {
    if (spawnOnAwake) SpawnObjects();
}

// Replaces the pieces of an earlier call. For pieces 4 wide whose boxes start at their positions,
// a row from 0 to 10 gets them at 0, 4, 8 and 12. The last lies outside, which ends the loop, but
// is kept as a reserve.
void EnvironmentManager::SpawnObjects() {
    for (; !objects.empty(); objects.pop_back())
        if (objects.back()) objects.back()->Owner().Destroy();
    isSpawned = true;
    const Bounds row = recycleBounds.ToBounds();
    Vector3 place(row.least.x, row.most.y, row.Center().z);
    while (!spawningObjects.empty()) {
        EnvironmentObject* original = spawningObjects[SceneryDice().Range(0, static_cast<int>(spawningObjects.size()))];
        // Make it a child of this object, so that it is hidden and unloaded with the scene.
        SceneObject& piece = SceneObject::Instantiate(Need(original, "piece of scenery").Owner(), &Owner());
        piece.SetPosition(place);
        piece.SetActive(true);
        const Bounds box = objects.emplace_back(piece.GetComponent<EnvironmentObject>())->GetBounds();
        const bool fillsTheRow = box.least.x <= row.least.x && box.most.x >= row.most.x;
        const float next = place.x + box.Size().x;
        // A piece without width would never advance the place, so it also ends the loop.
        if (!Intersects(box, row) || fillsTheRow || next == place.x) break;
        place.x = next;
    }
}

void EnvironmentManager::Update() {
    if (isPause || !isSpawned) return;
    // Pieces destroyed elsewhere must go first, because the code below dereferences the rest.
    std::erase_if(objects, [](EnvironmentObject* piece) { return !piece; });
    for (EnvironmentObject* piece : objects)
        piece->Owner().SetPosition(piece->Owner().Position() - kRight * moveSpeed * Frame::Instance().deltaTime);
    if (objects.empty() || Intersects(objects.front()->GetBounds(), recycleBounds.ToBounds())) return;
    SceneObject& first = objects.front()->TempTransform();
    const float end = objects.back()->TempTransform().Position().x + objects.back()->GetBounds().Size().x;
    first.SetPosition({end, first.Position().y, first.Position().z});
    // Restores the order along x, on which the test of the front piece relies.
    std::ranges::rotate(objects, objects.begin() + 1);
}

GATHERED(TextTypes& types) {
    types.AddComponent<EnvironmentObject>("EnvironmentObject");
    types.AddComponent<EnvironmentManager>("EnvironmentManager");
}
