/*
 * Base for a UI slot that shows one ship's model, or a placeholder without a ship. Call Init once
 * before SetShipItemData, and Dispose to release the model and the objects made for the slot.
 * Loading ends in a callback, so subclasses should do their model-dependent work in SetEffect.
 */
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

    void Init(int slotIndex, SceneObject* holder, SceneObject* shipEffectPrefab, SceneObject* nullShipPrefab);
    void SetShipItemData(const Ship& ship);  // pass nullptr for an empty slot
    void Dispose();

    const Ship& ShipItemData() const { return mShipItemData; }
    int SlotIndex() const { return mSlotIndex; }

protected:
    virtual void SetEffect() {}  // called when a new model and its effects are ready

    Ref<SceneObject> mEffectYellowTrans, mEffecBlueTrans;
    Ref<LobbyShipLoader> mShipLoader;  // null until the model is loaded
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
    // Supplied by the caller of Init. Dispose leaves these alone, unlike the objects below.
    Ref<SceneObject> mShipHolderTrans, mShipEffectPrefab, mNullShipPrefab;
    Ref<SceneObject> mShipMaskTrans, mExmShipTrans, mNullShipTrans;
};
