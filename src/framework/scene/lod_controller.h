// Selects one level of detail for a whole model, by distance from the camera or as set by code.
#pragma once

#include "engine/scene/late_order.h"
#include "framework/scene/lod_levels_collector.h"

class Camera;

// Holds the levels of detail of a part of a model, until the model's LodController takes them over.
class LodCollector : public Component {
public:
    ::LodLevelsCollector LodLevelsCollector;
    std::vector<Ref<LodCollector>> ChildLodCollectors;
    FIELDS(LodLevelsCollector, ChildLodCollectors)
};

class LodController : public Component {
public:
    // Update after the camera: otherwise the wrong detail is visible for a frame when the camera jumps.
    static constexpr int kOrder = LateOrder::kCameraFollowers;

    std::vector<LodLevelsCollector> LodCollectorList;
    int CurrentLodIndex = 0;
    int FixedLodIndex = -1;  // if negative, the distance determines the level

    void AddLodCollector(LodCollector& lodCollector);
    void AddLodCollectorOf(const SceneObject& part);  // does nothing if the part has no LodCollector
    void InitMainCamera();
    void UpdateLod();
    void UpdateLod(int lodIndex);

    void Awake() override;
    void LateUpdate() override { UpdateLod(); }

private:
    void TakeOver(LodCollector& collector);

    std::vector<Ref<LodCollector>> mTaken;  // collectors already taken over; they are destroyed at the end of the frame
    Ref<Camera> mMainCamera;
    bool mNeedForceUpdate = true;
};
