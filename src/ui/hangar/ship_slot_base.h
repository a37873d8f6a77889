// A ship's model, or an empty berth, in one of a row of slots of a window.
#pragma once

#include <memory>

#include "base/tracked.h"

class LobbyShipLoader;
class SceneObject;
class ShipItemData;

class UIShipSlotBase : public Tracked {
public:
    using Ship = std::shared_ptr<::ShipItemData>;
    static constexpr float SCALE_ZOOM_FACTOR = 0.5f;

    virtual ~UIShipSlotBase() = default;

    // Both templates are copied. That of the effects has the children ShipTrainMask, FX_UI_shiptrain_lvup and
    // FX_UI_shiptrain_lvmax; "ship", whose place the model takes; and FX_Size_S to FX_Size_XXXL, the glows' scales.
    void Init(int slotIndex, SceneObject* holder, SceneObject* shipEffectPrefab, SceneObject* nullShipPrefab);
    void SetShipItemData(const Ship& ship);  // null for none
    void Dispose();

    const Ship& ShipItemData() const { return mShipItemData; }
    int SlotIndex() const { return mSlotIndex; }

protected:
    virtual void SetEffect() {}  // a new model has its effects

    Ref<SceneObject> mEffectYellowTrans, mEffecBlueTrans;  // she can level up; she is at her limit
    Ref<LobbyShipLoader> mShipLoader;                      // null until her model has come
    bool mIsLoadingShip = false;

private:
    void StartLoadShip();
    void OnShipLoaded(LobbyShipLoader& loader);
    void PlaceModel();
    void SetShipEffects(SceneObject& effect);
    void ShowNullShip();
    void HideNullShip();
    void DisposeShip();

    int mSlotIndex = 0;
    Ship mShipItemData;
    Ref<SceneObject> mShipHolderTrans, mShipEffectPrefab, mNullShipPrefab;
    Ref<SceneObject> mShipMaskTrans, mExmShipTrans, mNullShipTrans;
};
