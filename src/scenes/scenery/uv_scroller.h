// Lets the picture of a material run, as water does down a cliff.
#pragma once

#include "engine/render/renderer.h"

class UVScroller2 : public Component {
public:
    int targetMaterialSlot = 0;
    float speedX = 0, speedY = 0.5f;  // widths of the picture in a second
    // By a timer while it is seen, in place of each frame. A step still goes only as far as a frame does.
    bool IsInvokeUpdate = true;
    float UpdateInterval = 0.05f;
    FIELDS(targetMaterialSlot, speedX, speedY, IsInvokeUpdate, UpdateInterval)

    void FindMaterial();
    void UpdateUV();
    void SetAlpha(float a);  // of 255

    void Awake() override { FindMaterial(); }
    void Update() override;
    void OnBecameVisible() override;
    void OnBecameInvisible() override;

private:
    void Tick();

    float timeWentX = 0, timeWentY = 0;
    std::shared_ptr<Material> mMat;
    int64_t mTimer = 0;
};
