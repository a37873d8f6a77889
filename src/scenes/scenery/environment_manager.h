// An endless row of objects moving towards -x, which reappear at the other end.
#pragma once

#include "engine/box_collider.h"
#include "scenes/scenery/world_boxes.h"

class EnvironmentObject : public Component {
public:
    SceneObject& TempTransform() const { return Owner(); }
    BoxCollider& TempBoxCollider();
    Bounds GetBounds() { return WorldBoxOf(TempBoxCollider()); }

private:
    Ref<BoxCollider> tempBoxCollider;
};

class EnvironmentManager : public Component {
public:
    AuthoredBox recycleBounds;  // in world space
    std::vector<Ref<EnvironmentObject>> spawningObjects;
    float moveSpeed = 5;
    bool isPause = false, spawnOnAwake = false;
    FIELDS(recycleBounds, spawningObjects, moveSpeed, isPause, spawnOnAwake)

    bool isSpawned = false;
    std::vector<Ref<EnvironmentObject>> objects;

    void SpawnObjects();

    void Awake() override;
    void Update() override;
};
