/*
 * Shows a ship in a basin that is loaded separately. The constructor starts the load, and a ship
 * asked for before it ends waits in mWanted until OnBasinLoaded places it. A set mCamera marks the
 * basin as ready. Hide drops the wish, so a basin that arrives afterwards stays empty.
 */
#include "ui/hangar/ship_basin_slot.h"

#include "engine/render/effect_renderer.h"
#include "engine/ui/graph.h"
#include "framework/scene/native_object.h"
#include "scenes/ships/lobby_ship_loader.h"

UIShipBasinSlot::UIShipBasinSlot(int slotIndex, ui::Graph& holder) {
    Init(slotIndex, nullptr, nullptr, nullptr);
    Utils::SetNativeObject(holder, "Assets/InnerResources/Prefab/Ships/Stage/TrainingBasin",
                           Guard(this, &UIShipBasinSlot::OnBasinLoaded));
}

void UIShipBasinSlot::OnBasinLoaded(SceneObject& basin) {
    mCamera = basin.FindChild("Camera");
    // Repeats the constructor's Init, which had no objects to pass yet.
    Init(SlotIndex(), basin.FindChild("Holder"), basin.FindChild("ShipTrainEffect"), basin.FindChild("NullUpdateShip"));
    // Tests the optional, not the pointer in it: a wanted nullptr still goes through and empties
    // the slot.
    if (mWanted) SetShipItemData(*mWanted);
}

void UIShipBasinSlot::ShowInBasin(const Ship& ship) {
    mWanted = ship;
    if (mCamera) SetShipItemData(ship);
}

void UIShipBasinSlot::Hide() {
    mWanted.reset();
    Dispose();
}

void UIShipBasinSlot::ShowGlow(Glow glow) {
    constexpr float kLengthInBasin = 25;
    if (!mShipLoader || !mShipLoader->ShipConfig()) return;
    // Scales all axes alike so that the length becomes 25: a mesh 50 long gets 0.5, one 10 long
    // gets 2.5.
    mShipLoader->Controller()->ShipModeRoot()->SetLocalScale(
        Vector3(kLengthInBasin / mShipLoader->ShipConfig()->ShipMeshSize.z));
    if (glow == Glow::AsItIs) return;
    const auto show = [this](SceneObject* motes, bool isOn) {
        if (!motes) return;
        // Includes inactive effects, because the motes may still be switched off here and are
        // activated only afterwards.
        for (auto* effect : motes->GetComponentsInChildren<EffectRenderer>(Inactive::Include))
            effect->seenFrom = mCamera;
        motes->SetActive(isOn);
    };
    show(mEffectYellowTrans, glow == Glow::Yellow);
    show(mEffecBlueTrans, glow == Glow::Blue);
}
