/*
 * Advances a texture offset by speed and frame time and writes it to a material taken from the
 * object's renderer. Either Update does this every frame, or Tick does it on a timer that runs
 * from OnBecameVisible until OnBecameInvisible.
 */
#include "scenes/scenery/uv_scroller.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

void UVScroller2::FindMaterial() {
    auto* renderer = Owner().GetComponent<Renderer>();
    if (!renderer || targetMaterialSlot < 0 || targetMaterialSlot >= std::ssize(renderer->materials)) return;
    auto& slot = renderer->materials[targetMaterialSlot];
    // The other slots get a copy, so that other users of that material don't scroll too.
    if (targetMaterialSlot == 0) renderer->OwnMaterial();
    else if (slot) slot = std::make_shared<Material>(*slot);
    mMat = slot;
}

void UVScroller2::Update() {
    if (!IsInvokeUpdate) UpdateUV();
}

void UVScroller2::OnBecameVisible() {
    if (IsInvokeUpdate) Tick();
}

void UVScroller2::OnBecameInvisible() { Clock::Instance().game.Cancel(mTimer); }

void UVScroller2::Tick() {
    UpdateUV();
    // Schedules itself again; an interval of 0 or less becomes 0.1 seconds.
    mTimer = Clock::Instance().game.After(UpdateInterval > 0 ? UpdateInterval : 0.1f, Guard(this, &UVScroller2::Tick));
}

void UVScroller2::UpdateUV() {
    static const int mainTex = ShaderPropertyId("_MainTex");
    if (!mMat) FindMaterial();
    // Keeps the offset within one texture width: 0.98 + 0.05 becomes 0.03.
    timeWentY = std::fmod(timeWentY + Frame::Instance().deltaTime * speedY, 1.0f);
    timeWentX = std::fmod(timeWentX + Frame::Instance().deltaTime * speedX, 1.0f);
    if (mMat) mMat->SetTextureOffset(mainTex, {timeWentX, timeWentY});
}

void UVScroller2::SetAlpha(float a) {
    if (!mMat) return;
    Color tint = mMat->GetColor(ShaderPropertyId("_TintColor"));
    tint.a = std::clamp(a / 255, 0.0f, 1.0f);
    mMat->Set("_TintColor", tint);
}

GATHERED(TextTypes& types) { types.AddComponent<UVScroller2>("UVScroller2"); }
