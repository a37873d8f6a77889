// Movement of the fleets: gliding in, sailing side by side, and moving to the next wave.
#include "battle/battle.h"
#include "battle/stage/battle_scene_stage.h"
#include "engine/motion/object_tweens.h"

namespace {

// The time is in seconds. The speed-up makes the player's fleet outrun the layout when a wave
// ends: at a forward speed of 10 it heads for a point 10 * 1.3 * 2 = 26 ahead.
constexpr float kWaveMoveTime = 2, kWaveMoveSpeedUp = 1.3f;

}  // namespace

// The flag decides which of the two layouts the other methods here read and change. Without round
// points they get a placeholder layout, so callers need no null check.
BattleGroupsPosition& BattleSceneStage::CurrentPositionInfo() const {
    if (!mRoundPoints) return mNoLayout;
    return mUsesLastPositions ? mRoundPoints->LevelLastPositionInfo : mRoundPoints->LevelNormalPositionInfo;
}

// The player's group and the current enemy group must each have an entry in mFormations. Which
// formation `false` gives changes as soon as another enemy group becomes the current one.
const GroupPositionController& BattleSceneStage::Formation(bool isPlayerSide) const {
    return *mFormations.at(isPlayerSide ? Battle().PlayerShipGroup() : Battle().CurrentEnemyGroup());
}

// The speed is 0 without round points or while the round does not move forward. Code that
// multiplies by it then leaves the fleets where they are.
float BattleSceneStage::CurrentForwardSpeed() const {
    return mRoundPoints && Rounds().IsMovingForward ? mRoundPoints->NormalForwardSpeed : 0;
}

Vector3 BattleSceneStage::CurrentSpeed() const {
    return CurrentPositionInfo().ForwardDirection * CurrentForwardSpeed();
}

void BattleSceneStage::UseNormalPositions() {
    mUsesLastPositions = false;
    CurrentPositionInfo().SetStartRootPosition(Vector3(0));
}

// Switches to the layout of the last round. Unless it happens immediately, the new layout takes
// over both root positions, so that the fleets carry on from where they are.
void BattleSceneStage::UseLastRoundPositions(bool immediately) {
    // Both must be read before the flag changes, because CurrentPositionInfo() returns the other
    // layout afterwards.
    const Vector3 start = CurrentPositionInfo().StartRootPosition(),
                  current = CurrentPositionInfo().CurrentRootPosition();
    mUsesLastPositions = true;
    CurrentPositionInfo().SetStartRootPosition(immediately ? Vector3(0) : start);
    if (!immediately) CurrentPositionInfo().SetCurrentRootPosition(current);
}

// Returns the positions of each ship's bow, stern and masthead in its slot, relative to the fleets' moving root.
std::vector<Vector3> BattleSceneStage::PointsOfFleets() const {
    // Uses the slots and not the ships' present places, so the result does not depend on how far a
    // fleet has glided in.
    std::vector<Vector3> points;
    for (const bool isPlayer : {true, false}) {
        const ShipGroupPositions* places = Formation(isPlayer).GroupPositions;
        const ShipGroup* fleet = isPlayer ? Battle().PlayerShipGroup() : Battle().CurrentEnemyGroup();
        const Vector3 middle =
            isPlayer ? CurrentPositionInfo().PlayerRelatedPosition : CurrentPositionInfo().EnemyRelatedPosition;
        if (!places) continue;
        for (const ShipObject* ship : fleet->ShipObjectsOnBattleField()) {
            const int slot = ship->SlotIndexOnBattleField;
            // Skips ships that have no scene object or whose slot is not in the formation.
            if (!ship->View().Trans() || slot < 0 || slot >= std::ssize(places->Positions)) continue;
            const ShipView::Hull hull = ship->View().GetHull();
            const Vector3 place = places->Positions[slot]->LocalPosition(), up(0, hull.height, 0);
            // Ships lie along z in their slots. A hull 200 long and 60 high in a slot at (50, 0,
            // 0) gives (50, 0, 100), (50, 0, -100) and (50, 60, 0), which are then turned by the
            // layout's rotation and moved to the fleet's middle.
            const Vector3 half(0, 0, glm::distance(hull.bow, hull.stern) / 2);
            for (const Vector3& end : {half, -half, up})
                points.push_back(middle + CurrentPositionInfo().Rotation * (place + end));
        }
    }
    return points;
}

// --- The first wave

void BattleSceneStage::PlaceFleetsForEntry(bool cameraStartsFurtherBack) {
    const BattleGroupsPosition& layout = CurrentPositionInfo();
    // MoveFleets subtracts the glide offset only while this is set. Without it the fleets would
    // jump to their final places on the first update.
    mFleetsGlideIn = true;
    mUpdateEnemyShipGroupPosition = false;
    Formation(true).SetPositionAndRotation(layout.PlayerPosition() - layout.GetInitOffsetWithDeltaTime(0, true),
                                           layout.Rotation);
    Formation(false).SetPositionAndRotation(layout.EnemyPosition() - layout.GetInitOffsetWithDeltaTime(0, false),
                                            layout.Rotation);
    if (!Rig()) return;
    Rig()->FrameFleets(PointsOfFleets());
    Rig()->InitVirtualCameraProperties(layout.VirtualCamera, layout.CameraFov(),
                                       cameraStartsFurtherBack ? layout.BackDistance : 0);
}

// The camera takes as long as the slower fleet: with glide times of 4 and 6 it moves for 6.
// Without a rig `done` is called at once.
void BattleSceneStage::PlayEntryCameraMove(Done done) {
    const BattleGroupsPosition& layout = CurrentPositionInfo();
    if (!Rig()) return done();
    Rig()->VirtualCameraMoveToFinalLocation(std::max(layout.PlayerInitDuration, layout.EnemyInitDuration), done);
}

// Does nothing while the fleets still count as gliding in. Otherwise the root position reached so
// far becomes the new start, and tweens on the rig's root are stopped so that they do not go on
// moving it.
void BattleSceneStage::EndEntry() {
    if (mFleetsGlideIn) return;
    mUpdateEnemyShipGroupPosition = false;
    CurrentPositionInfo().SetStartRootPosition(CurrentPositionInfo().CurrentRootPosition());
    if (Rig()) Tweens::Instance().KillAllOf(Rig()->Root);
}

void BattleSceneStage::MoveFleets(float time) {
    BattleGroupsPosition& layout = CurrentPositionInfo();
    const auto glide = [&](bool isPlayer) {
        return mFleetsGlideIn ? layout.GetInitOffsetWithDeltaTime(time, isPlayer) : Vector3(0);
    };
    // The layout moves first, because the positions of the fleets and the camera are read from it
    // below. At time 3 and speed 20 it is given a distance of 60.
    layout.UpdateRootPosition(time * CurrentForwardSpeed());
    Formation(true).SetGroupPosition(layout.PlayerPosition() - glide(true));
    Formation(false).SetGroupPosition(layout.EnemyPosition() - glide(false));
    if (!Rig()) return;
    Rig()->UpdateCameraRootPosition(layout.CameraPosition);
    Rig()->MainVirtualCamera->fieldOfView = layout.CameraFov();
    Rig()->FrameFleets(PointsOfFleets());
    Rig()->FollowFleets();
}

// True only when the level wants a stop, the fleets hardly move and both have finished gliding in.
// With glide times of 4 and 6 that is after 6 at the earliest.
bool BattleSceneStage::FleetsStopAt(float time) const {
    return mRoundPoints && mRoundPoints->WillStopMoveAfterInit && CurrentForwardSpeed() < 0.1f &&
           time > CurrentPositionInfo().PlayerInitDuration && time > CurrentPositionInfo().EnemyInitDuration;
}

// --- To the next wave

void BattleSceneStage::BeginWaveMove() {
    BattleGroupsPosition& layout = CurrentPositionInfo();
    const Vector3 root = layout.CurrentRootPosition();
    mFleetsGlideIn = mUpdateEnemyShipGroupPosition = false;
    layout.SetStartRootPosition(root);
    Formation(true).MoveToTarget(layout.PlayerPosition() + CurrentSpeed() * kWaveMoveSpeedUp * kWaveMoveTime,
                                 layout.Rotation, kWaveMoveTime);
    mNextStartPoint = root + (mRoundPoints ? mRoundPoints->NextRoundDistance : Vector3(0));
}

// The player's formation is left out on purpose: SetGroupPosition would stop the tween that
// BeginWaveMove or CatchUp has started on it.
void BattleSceneStage::MoveBetweenWaves(float time) {
    if (Rounds().IsMovingForward) CurrentPositionInfo().UpdateRootPosition(time * CurrentForwardSpeed());
    if (mUpdateEnemyShipGroupPosition) Formation(false).SetGroupPosition(CurrentPositionInfo().EnemyPosition());
}

// Places whichever enemy group is the current one at the time of the call. The player's fleet is
// not placed here but in CatchUp.
void BattleSceneStage::PlaceNextWave() {
    BattleGroupsPosition& layout = CurrentPositionInfo();
    layout.SetStartRootPosition(mNextStartPoint);
    Formation(false).SetPositionAndRotation(layout.EnemyPosition(), layout.Rotation);
    if (!Rig()) return;
    Rig()->FrameFleets(PointsOfFleets());
    Rig()->InitVirtualCameraProperties(layout.VirtualCamera, layout.CameraFov(), 0);
}

void BattleSceneStage::ChangeToBossScene(const std::string& scene, Done done) {
    CurrentPositionInfo().SetStartRootPosition(Vector3(0));
    LoadScene(scene, Guard(this, [this, done] {
                  // The layout is asked for again after loading, not kept from before it. Both
                  // formations are placed before `done` runs.
                  Formation(true).SetGroupPosition(CurrentPositionInfo().PlayerPosition());
                  Formation(false).SetGroupPosition(CurrentPositionInfo().EnemyPosition());
                  done();
              }));
}

// The player's fleet comes from behind and ends where the layout will be after the move time. At
// speed 10 it starts 20 behind its place and goes to 20 ahead, so it covers 40 in 2 seconds while
// the layout sails 20.
void BattleSceneStage::CatchUp() {
    const BattleGroupsPosition& layout = CurrentPositionInfo();
    const Vector3 way = CurrentSpeed() * kWaveMoveTime;
    if (Rig()) Rig()->UpdateCameraRootPosition(layout.CameraPosition);
    mCameraController.TransformToTarget(layout.CurrentRootPosition() + way, kWaveMoveTime);
    // This must come before MoveToTarget: the tween starts from here, and setting the position
    // later would stop it.
    Formation(true).SetGroupPosition(layout.PlayerPosition() - way);
    Formation(true).MoveToTarget(layout.PlayerPosition() + way, layout.Rotation, kWaveMoveTime);
    if (IsLastRoundMove()) mUpdateEnemyShipGroupPosition = true;
}
