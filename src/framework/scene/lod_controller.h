// One level of detail for a whole model, by its distance from the camera or as the code that shows it wants.
#pragma once

#include "engine/scene/late_order.h"
#include "framework/scene/lod_levels_collector.h"

class Camera;

// On a part of a model, until the model's controller has taken its levels over.
class LodCollector : public Component {
public:
    ::LodLevelsCollector LodLevelsCollector;
    std::vector<Ref<LodCollector>> ChildLodCollectors;  // taken over with it
    FIELDS(LodLevelsCollector, ChildLodCollectors)
};

class LodController : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraFollowers;  // or the first frame after a cut has the wrong detail

    std::vector<LodLevelsCollector> LodCollectorList;
    int CurrentLodIndex = 0;
    int FixedLodIndex = -1;  // below 0: by the distance

    void AddLodCollector(LodCollector& lodCollector);
    void AddLodCollectorOf(const SceneObject& part);  // if it has one
    void InitMainCamera();
    void UpdateLod();
    void UpdateLod(int lodIndex);

    void Awake() override;
    void LateUpdate() override { UpdateLod(); }

private:
    void TakeOver(LodCollector& collector);

    std::vector<Ref<LodCollector>> mTaken;  // they live until the frame ends
    Ref<Camera> mMainCamera;
    bool mNeedForceUpdate = true;
};
