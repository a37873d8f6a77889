/*
 * Keeps a fleet's ships in the slots of a formation object and moves that object, either at once
 * or by tweens. GroupPositionController loads the prefab and passes calls on to its
 * ShipGroupPositions, which does the work on the scene. Ships become children of the slots, so
 * they follow each movement without being touched again. A new placement or movement first stops
 * the one before it, so the latest call wins.
 */
#include "battle/stage/formation.h"

#include "base/gathered.h"
#include "battle/rules/ship_object.h"
#include "battle/stage/battle_scene_stage.h"
#include "engine/motion/object_tweens.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"

// Moves the formation under the stage's root without changing its place in the world. Without a
// current stage it stays where it was created.
void ShipGroupPositions::Awake() {
    if (BattleSceneStage* stage = BattleSceneStage::Current())
        Owner().SetParent(&stage->SceneGoRoot(), KeepPlace::World);
}

void ShipGroupPositions::SetShipInPos(SceneObject& shipTrans, int posIdx) const {
    if (posIdx < 0 || posIdx >= std::ssize(Positions)) return;
    // Once the ship is a child of the slot, zero position and no rotation put it exactly on the
    // slot.
    shipTrans.SetParent(Positions[posIdx], KeepPlace::Local);
    shipTrans.SetLocalPosition(Vector3(0));
    shipTrans.SetLocalRotation(kNoRotation);
}

std::string ShipGroupPositions::GetEntryCutscenePath() const {
    const int count = static_cast<int>(EntryCutscenes.size());
    if (count == 0) return "";
    // A single cut-scene is taken without drawing a random number.
    return GetPathWithoutExt(EntryCutscenes[count == 1 ? 0 : Random::Instance().Range(0, count)].PrefabPath);
}

void ShipGroupPositions::StopMoving() {
    // The flag is not cleared when a tween runs out by itself, so it tells that a movement was
    // started, not that one is still running.
    if (std::exchange(mIsMoving, false)) Tweens::Instance().KillAllOf(&Owner());
}

void ShipGroupPositions::SetGroupPosition(const Vector3& pos) {
    // A running tween would otherwise overwrite the new position.
    StopMoving();
    Owner().SetPosition(pos);
}

void ShipGroupPositions::SetPositionAndRotation(const Vector3& pos, const Quaternion& rot) {
    SetGroupPosition(pos);
    Owner().SetRotation(rot);
}

// The position eases in and out, while the rotation keeps the default easing. A target from
// another object is read once by the overload below, so the formation does not follow that object
// if it moves later.
void ShipGroupPositions::MoveToTarget(const Vector3& pos, const Quaternion& rot, float deltaTime) {
    StopMoving();
    mIsMoving = true;
    TweenRotation(Owner(), rot, deltaTime);
    TweenPosition(Owner(), pos, deltaTime).SetEase(Ease::InOutSine);
}

void ShipGroupPositions::MoveToTarget(const SceneObject& trans, float deltaTime) {
    StopMoving();
    mIsMoving = true;
    TweenRotation(Owner(), trans.Rotation(), deltaTime);
    TweenPosition(Owner(), trans.Position(), deltaTime);
}

// `onLoaded` is called even if the file is missing, so that whoever waits for the formations is
// not held up.
void GroupPositionController::LoadPositionPrefab(AssetLoadKit& loader, Callback<void()> onLoaded) {
    loader.LoadGameObject(GlobalDefine::SHIP_GROUP_POSITIONS_PATH_PREFIX + PositionType,
                          Guard(this, [this, onLoaded](SceneObject* object) {
                              if (object) GroupPositions = object->GetComponent<ShipGroupPositions>();
                              else LogError("Formation file {} does not exist!", PositionType);
                              onLoaded();
                          }));
}

void GroupPositionController::PutShipOnPosition(const ShipObject& shipObj) const {
    if (SceneObject* node = shipObj.View().Trans(); node && GroupPositions)
        GroupPositions->SetShipInPos(*node, shipObj.SlotIndexOnBattleField);
}

void GroupPositionController::PutAllShipsOnPosition(const Ships& shipList) const {
    for (const ShipObject* ship : shipList) PutShipOnPosition(*ship);
}

void GroupPositionController::SetGroupPosition(const Vector3& pos) const {
    if (GroupPositions) GroupPositions->SetGroupPosition(pos);
}

void GroupPositionController::SetPositionAndRotation(const Vector3& pos, const Quaternion& rot) const {
    if (GroupPositions) GroupPositions->SetPositionAndRotation(pos, rot);
}

void GroupPositionController::MoveToTarget(const Vector3& pos, const Quaternion& rot, float deltaTime) const {
    if (GroupPositions) GroupPositions->MoveToTarget(pos, rot, deltaTime);
}

void GroupPositionController::MoveToTarget(const SceneObject& trans, float deltaTime) const {
    if (GroupPositions) GroupPositions->MoveToTarget(trans, deltaTime);
}

// The reference is cleared before disposal, so a second call does nothing and later movements are
// ignored.
void GroupPositionController::Dispose() {
    if (ShipGroupPositions* positions = std::exchange(GroupPositions, nullptr)) positions->Dispose();
}

GATHERED(TextTypes& types) { types.AddComponent<ShipGroupPositions>("ShipGroupPositions"); }
