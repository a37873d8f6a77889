/*
 * Puts a ship's model into one UI slot and dresses it with effects, or shows a placeholder when
 * the slot has no ship. SetShipItemData starts a load through LobbyShipManager when the ship's id
 * is new to the slot. OnShipLoaded receives the loader, PlaceModel fits the model into the holder,
 * and SetShipEffects moves the effect parts onto it before calling the SetEffect hook. Init has to
 * come first, because the slot index identifies the slot to the manager and the holder receives
 * the model.
 */
#include "ui/hangar/ship_slot_base.h"

#include "battle/ships/named_animation_player.h"
#include "engine/scene/object_tools.h"
#include "items/ship_item_data.h"
#include "scenes/ships/lobby_ship_manager.h"

namespace {

constexpr int kSlotLayer = 5;
constexpr Vector3 kPlaceInSlot{0, 0, 1500};

// The enum value is the index into the names, so both must keep the same order: value 3 finds
// FX_Size_XL. A value outside the table gives null, and the glows then keep their own scale.
SceneObject* SizeMarkerOf(const SceneObject& effect, ShipSizeTypeEnum size) {
    constexpr const char* kNames[] = {"FX_Size_S", "FX_Size_M", "FX_Size_L", "FX_Size_XL", "FX_Size_XXXL"};
    const auto index = static_cast<size_t>(size);
    return index < std::size(kNames) ? effect.FindChild(kNames[index]) : nullptr;
}

}  // namespace

void UIShipSlotBase::Init(int slotIndex, SceneObject* holder, SceneObject* shipEffectPrefab,
                          SceneObject* nullShipPrefab) {
    mSlotIndex = slotIndex;
    mShipHolderTrans = holder;
    mShipEffectPrefab = shipEffectPrefab;
    mNullShipPrefab = nullShipPrefab;
}

void UIShipSlotBase::SetShipItemData(const Ship& ship) {
    if (!ship) {
        if (mShipItemData) DisposeShip();
        return ShowNullShip();
    }
    // Ships are compared by id, so passing the slot's current ship again does not reload its
    // model.
    if (!mShipItemData || mShipItemData->Id() != ship->Id()) {
        if (mShipItemData)
            LogInfo("===== try load ship slot {}, id = {} cfg = {}, oid = {}, ocfg = {}", mSlotIndex,
                    mShipItemData->Id(), mShipItemData->ShipCfgId(), ship->Id(), ship->ShipCfgId());
        else LogInfo("===== try load ship slot {}, oid = {}, ocfg = {}", mSlotIndex, ship->Id(), ship->ShipCfgId());
        mShipItemData = ship;
        StartLoadShip();
    }
    HideNullShip();
}

void UIShipSlotBase::StartLoadShip() {
    mIsLoadingShip = true;
    if (LobbyShipManager* models = LobbyShipManager::Current())
        models->LoadShipForUI(mSlotIndex, mShipItemData, Guard(this, &UIShipSlotBase::OnShipLoaded));
}

void UIShipSlotBase::OnShipLoaded(LobbyShipLoader& loader) {
    // Cleared before the checks, so that a load without a usable model also ends the loading
    // state.
    mIsLoadingShip = false;
    if (!loader.ShipConfig() || !loader.Controller()->ShipModeRoot() || !mShipHolderTrans) return;
    mShipLoader = &loader;
    PlaceModel();
    LogInfo("==== slotindex = {}, name = {}", mSlotIndex, loader.ShipGo()->Name());
    if (mShipEffectPrefab) SetShipEffects(SceneObject::Instantiate(*mShipEffectPrefab));
}

void UIShipSlotBase::PlaceModel() {
    if (ShipAnimationPlayer* clips = mShipLoader->ShipConfig()->ShipAnimationController) clips->SetEnabled(false);
    mShipLoader->Controller()->StopAnimation();
    SceneObject& model = *mShipLoader->ShipGo();
    model.SetParent(mShipHolderTrans, KeepPlace::Local);
    model.SetLocalPosition(kPlaceInSlot);
    SetLayerRecursively(model, kSlotLayer);
    // Multiplies the model's own scale instead of replacing it: a model at 2 ends up at 1.
    model.SetLocalScale(model.LocalScale() * SCALE_ZOOM_FACTOR);
    model.SetActive(true);
}

void UIShipSlotBase::SetShipEffects(SceneObject& effect) {
    ShipViewController& ship = *mShipLoader->Controller();
    SceneObject& root = *ship.ShipModeRoot();
    // Moves a named part out of the effect to a new parent. Returns null if the effect has no such
    // part, so the fields below may be null.
    const auto take = [&](const char* name, SceneObject* parent) {
        SceneObject* part = effect.FindChild(name);
        if (part) part->SetParent(parent, KeepPlace::Local);
        return part;
    };
    mShipMaskTrans = take("ShipTrainMask", &root);
    mEffectYellowTrans = take("FX_UI_shiptrain_lvup", &root);
    mEffecBlueTrans = take("FX_UI_shiptrain_lvmax", &root);
    mExmShipTrans = take("ship", ship.Trans());
    if (const SceneObject* marker = SizeMarkerOf(effect, ship.ShipSizeType()))
        for (SceneObject* glow : {mEffectYellowTrans, mEffecBlueTrans})
            if (glow) glow->SetLocalScale(marker->LocalScale());
    if (mExmShipTrans) {
        root.SetLocalRotation(mExmShipTrans->LocalRotation());
        root.SetLocalPosition(mExmShipTrans->LocalPosition());
        root.SetLocalScale(mExmShipTrans->LocalScale());
    }
    ship.InitializeShipScale(1);
    // Must follow the reading of the size marker and the moving of the parts, since whatever still
    // hangs under the effect goes with it.
    effect.Destroy();
    SetEffect();
}

void UIShipSlotBase::ShowNullShip() {
    // The placeholder is made on first need and then only switched on and off.
    if (!mNullShipTrans && mNullShipPrefab && mShipHolderTrans) {
        mNullShipTrans = &SceneObject::Instantiate(*mNullShipPrefab);
        mNullShipTrans->SetParent(mShipHolderTrans, KeepPlace::Local);
        mNullShipTrans->SetLocalPosition(kPlaceInSlot);
    }
    if (mNullShipTrans) mNullShipTrans->SetActive(true);
}

void UIShipSlotBase::HideNullShip() {
    if (mNullShipTrans) mNullShipTrans->SetActive(false);
}

void UIShipSlotBase::DisposeShip() {
    mShipItemData = nullptr;
    mShipLoader = nullptr;
    mIsLoadingShip = false;
    if (LobbyShipManager* models = LobbyShipManager::Current()) models->DisposeShipForUI(mSlotIndex);
}

void UIShipSlotBase::Dispose() {
    DisposeShip();
    // Each field is emptied as its object is destroyed, so a second Dispose finds nothing left
    // here.
    for (Ref<SceneObject>* part :
         {&mShipMaskTrans, &mEffectYellowTrans, &mEffecBlueTrans, &mExmShipTrans, &mNullShipTrans})
        if (SceneObject* object = std::exchange(*part, nullptr)) object->Destroy();
}
