// Scrolls a material's texture, as for a waterfall.
#pragma once

#include "engine/render/renderer.h"

class UVScroller2 : public Component {
public:
    int targetMaterialSlot = 0;
    float speedX = 0, speedY = 0.5f;  // texture widths per second
    // If true, moves the texture every UpdateInterval seconds while visible, instead of every frame. It then scrolls
    // more slowly than speedX and speedY, because each step only covers the time of one frame.
    bool IsInvokeUpdate = true;
    float UpdateInterval = 0.05f;
    FIELDS(targetMaterialSlot, speedX, speedY, IsInvokeUpdate, UpdateInterval)

    void FindMaterial();
    void UpdateUV();
    void SetAlpha(float a);  // `a` is from 0 to 255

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
